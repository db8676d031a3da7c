#pragma once

#include "engine/render/Picture.h"

// Meshes and patterns in graphics memory.
namespace Render
{

inline uint8_t ToByte(float value)
{
    return uint8_t(std::clamp(value, 0.f, 1.f) * 255 + 0.5f);
}

inline Vector3 Rgb(const Color& color)
{
    return {color.r, color.g, color.b};
}

struct GpuInstance
{
    Matrix4 matrix;
    Color color;
    float glow;
};

struct GpuMesh
{
    unsigned vertexArray = 0, buffers[3] = {}; // vertices, indices, instances
    int indexCount = 0;
    uint32_t revision = 0;
    MeshId far = MeshId::None; // the mesh that is shown instead from far away
    bool flatShaded = false;
    bool isSkin = false;
    Surface surface = Surface::Solid; // of the instances that use it
    Vector3 center = {0, 0, 0}, extents = {0, 0, 0};
    float radius = 0;
    std::vector<GpuInstance> seen, holed, shading, mirrored; // of this frame
};

void Load(GpuMesh& mesh, const MeshData& data);
void Free(GpuMesh& mesh);

// Two cloudy patterns (red and green) that repeat without seams.
std::vector<uint8_t> MakeNoise(int size);

} // namespace Render
