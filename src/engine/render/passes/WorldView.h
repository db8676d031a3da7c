#pragma once

#include "engine/render/GivingWay.h"
#include "engine/render/GpuMesh.h"
#include "engine/render/Lamps.h"
#include "engine/render/passes/ShaderProgram.h"

namespace Render
{

// What all passes share: the meshes in graphics memory, the view and the light of the current picture, and the drawing
// of instances.
class WorldView
{
public:
    WorldView();
    ~WorldView();
    WorldView(const WorldView&) = delete;
    WorldView& operator=(const WorldView&) = delete;

    void Begin(const World& world, const Meshes& own);
    void ChooseLamps(std::span<const PointLight> lights, const Fog& fog);
    // Uses the program, and sets what most shaders need.
    void SetLight(const ShaderProgram& program, const World& world) const;
    void Submit(const ShaderProgram& program, size_t mesh, const GpuInstance* instances, size_t count);
    void Submit(const ShaderProgram& program, const Instance& instance);

    static GpuInstance ToGpu(const Instance& instance);
    Ball Around(const Instance& instance) const;
    GpuMesh& FarMesh(GpuMesh& mesh) { return size_t(mesh.far) < meshes.size() ? meshes[size_t(mesh.far)] : mesh; }

    std::vector<GpuMesh> meshes;
    Vector3 eye = {}, toSun = {}, sunColor = {};
    Sight sight;
    Matrix4 viewProjection = {}, shadowProjection = {};
    bool hasShadows = false;

private:
    void LoadMeshes(const Meshes& own);
    void Tell(const ShaderProgram& program, bool isCapsule, bool isFlatShaded);
    void Light(const ShaderProgram& program, const GpuMesh& mesh, const GpuInstance* instances, size_t count);

    Lamps _lamps;
    std::tuple<unsigned, bool, bool> _told = {};       // the last values that Tell set
    std::optional<std::pair<unsigned, uint32_t>> _lit; // the program and lamps that Light set last
};

} // namespace Render
