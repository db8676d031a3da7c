/*
 * Copies mesh data into graphics memory and computes a tileable noise pattern. The first load of a
 * mesh creates its vertex array and three buffers and ties the attributes to them; each load then
 * refills vertices and indices and updates the bounds. The instance buffer only gets its layout
 * here, not its contents.
 */
#include "engine/render/GpuMesh.h"
#include "engine/render/OpenGl.h"

#include <epoxy/gl.h>
#include <glm/geometric.hpp>

namespace Render
{
namespace
{

struct Vertex
{
    Vector3 position, normal;
    uint8_t color[4];
};

} // namespace

void Load(GpuMesh& mesh, const MeshData& data)
{
    // A mesh that is loaded again keeps its vertex array and buffers, so only their contents
    // change.
    if (mesh.vertexArray == 0)
    {
        glGenVertexArrays(1, &mesh.vertexArray);
        glGenBuffers(3, mesh.buffers);
        glBindVertexArray(mesh.vertexArray);
        glBindBuffer(GL_ARRAY_BUFFER, mesh.buffers[0]);
        SetAttribute(0, 3, sizeof(Vertex), offsetof(Vertex, position));
        SetAttribute(1, 3, sizeof(Vertex), offsetof(Vertex, normal));
        SetByteColor(2, sizeof(Vertex), offsetof(Vertex, color));
        // The vertex array remembers this binding. That is why the upload below needs only the
        // vertex array bound to reach the index buffer.
        glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, mesh.buffers[1]);
        // An attribute takes its data from the buffer bound when it is set, so this must come
        // after the vertex attributes and before those of the instances.
        glBindBuffer(GL_ARRAY_BUFFER, mesh.buffers[2]);
        // A matrix doesn't fit into one attribute, so its four columns take 3 to 6, each 16 bytes
        // after the last.
        for (unsigned column = 0; column < 4; ++column)
            SetAttribute(3 + column, 4, sizeof(GpuInstance), int(column) * 16, true);
        SetAttribute(7, 4, sizeof(GpuInstance), offsetof(GpuInstance, color), true);
        SetAttribute(8, 1, sizeof(GpuInstance), offsetof(GpuInstance, glow), true);
    }
    std::vector<Vertex> vertices(data.positions.size());
    // Inside out at first, so that the first position replaces both.
    Vector3 low(1e30f), high(-1e30f);
    for (size_t i = 0; i < vertices.size(); ++i)
    {
        vertices[i].position = data.positions[i];
        vertices[i].normal = i < data.normals.size() ? data.normals[i] : Vector3(0, 1, 0);
        const Color color = i < data.colors.size() ? data.colors[i] : Color{};
        const uint8_t bytes[4] = {ToByte(color.r), ToByte(color.g), ToByte(color.b), ToByte(color.a)};
        std::copy(bytes, bytes + 4, vertices[i].color);
        low = glm::min(low, data.positions[i]);
        high = glm::max(high, data.positions[i]);
    }
    // An index without a vertex would read foreign memory.
    const bool sound =
        std::all_of(data.indices.begin(), data.indices.end(), [&](uint32_t index) { return index < vertices.size(); });
    // With one bad index the whole mesh draws nothing.
    mesh.indexCount = sound ? int(data.indices.size()) : 0;
    mesh.flatShaded = data.normals.empty();
    mesh.isSkin = data.isSkin;
    mesh.center = vertices.empty() ? Vector3(0) : (low + high) * 0.5f;
    mesh.extents = vertices.empty() ? Vector3(0) : (high - low) * 0.5f;
    // Half the diagonal of the box, so the ball around the center holds every vertex.
    mesh.radius = vertices.empty() ? 0 : glm::length(high - low) * 0.5f;
    glBindVertexArray(mesh.vertexArray);
    glBindBuffer(GL_ARRAY_BUFFER, mesh.buffers[0]);
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(vertices.size() * sizeof(Vertex)), vertices.data(), GL_STATIC_DRAW);
    glBufferData(
        GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(data.indices.size() * sizeof(uint32_t)), data.indices.data(),
        GL_STATIC_DRAW);
}

void Free(GpuMesh& mesh)
{
    // OpenGL ignores the name 0, so a mesh that was never loaded may be freed too.
    glDeleteVertexArrays(1, &mesh.vertexArray);
    glDeleteBuffers(3, mesh.buffers);
}

// Adds up five layers of random grids, from 4 to 64 cells a side, each half as strong as the one
// before. The weights sum to about 1.07, so ToByte may clip the brightest spots.
std::vector<uint8_t> MakeNoise(int size)
{
    std::vector<float> values(size_t(size) * size_t(size) * 2);
    // A fixed seed gives the same pattern on every run.
    uint32_t seed = 7;
    for (int cells = 4, octave = 0; octave < 5; cells *= 2, ++octave)
    {
        std::vector<float> grid(size_t(cells) * size_t(cells) * 2);
        for (float& value : grid)
        {
            // Overflow wraps around, as intended. The upper 24 bits fit a float exactly and give 0
            // up to just below 1.
            seed = seed * 1664525 + 1013904223;
            value = float(seed >> 8) / float(1 << 24);
        }
        const float weight = 0.55f / float(1 << octave);
        for (int y = 0; y < size; ++y)
            for (int x = 0; x < size; ++x)
            {
                const float fx = float(x * cells) / float(size), fy = float(y * cells) / float(size);
                // The last cell blends into the first, which hides the seam: with 4 cells and size
                // 256, x = 255 lies between columns 3 and 0.
                const int x0 = int(fx), y0 = int(fy), x1 = (x0 + 1) % cells, y1 = (y0 + 1) % cells;
                // Eases in and out of each grid point, as a straight blend would show creases
                // along the cells.
                const float tx = glm::smoothstep(0.f, 1.f, fx - float(x0)),
                            ty = glm::smoothstep(0.f, 1.f, fy - float(y0));
                for (int part = 0; part < 2; ++part)
                {
                    const auto at = [&](int gx, int gy) { return grid[size_t((gy * cells + gx) * 2 + part)]; };
                    values[size_t((y * size + x) * 2 + part)] +=
                        weight *
                        glm::mix(glm::mix(at(x0, y0), at(x1, y0), tx), glm::mix(at(x0, y1), at(x1, y1), tx), ty);
                }
            }
    }
    std::vector<uint8_t> bytes(values.size());
    std::transform(values.begin(), values.end(), bytes.begin(), ToByte);
    return bytes;
}

} // namespace Render
