/*
 * Builds meshes around the origin as lists of positions, normals and indices. The built-in shapes
 * go through AddNet, which turns a function of two parameters into a grid of points and triangles.
 * MakePillar writes its corners itself and MakeLump dents a ball; both leave the normals out.
 * Append joins finished meshes into one and renumbers their indices.
 */
#include "engine/render/Shapes.h"

#include <glm/geometric.hpp>
#include <glm/gtc/constants.hpp>
#include <glm/gtc/matrix_inverse.hpp>

namespace Render
{
namespace
{

struct Point
{
    Vector3 position, normal;
};

// A net of points from a function of u and v, both 0..1. `u` runs to the right and `v` up when seen from outside.
template <typename Function>
void AddNet(MeshData& mesh, int columns, int rows, const Function& at)
{
    const uint32_t first = uint32_t(mesh.positions.size());
    for (int row = 0; row <= rows; ++row)
        for (int column = 0; column <= columns; ++column)
        {
            const Point point = at(float(column) / float(columns), float(row) / float(rows));
            mesh.positions.push_back(point.position);
            mesh.normals.push_back(point.normal);
        }
    for (int row = 0; row < rows; ++row)
        for (int column = 0; column < columns; ++column)
        {
            // Both triangles run clockwise seen from outside. In an empty mesh, a net of 1 x 1 has
            // the points 0, 1 (low) and 2, 3 (high) and gives 0 2 1 and 1 2 3.
            const uint32_t low = first + uint32_t(row * (columns + 1) + column), high = low + uint32_t(columns) + 1;
            mesh.indices.insert(mesh.indices.end(), {low, high, low + 1, low + 1, high, high + 1});
        }
}

// A direction on the horizon; seen from outside, growing `u` runs to the right.
Vector3 Around(float u)
{
    // u = 0 points to -x, 0.25 to -z and 0.5 to +x.
    return {-std::cos(u * glm::two_pi<float>()), 0, -std::sin(u * glm::two_pi<float>())};
}

void AddBox(MeshData& mesh)
{
    const Vector3 axes[3] = {{1, 0, 0}, {0, 1, 0}, {0, 0, 1}};
    for (int axis = 0; axis < 3; ++axis)
        for (const float side : {-1.f, 1.f})
        {
            // Derives `right` from `up` and the normal, so that opposite faces both wind outwards;
            // a fixed axis would turn one of them inside out.
            const Vector3 normal = axes[axis] * side, up = axes[(axis + 1) % 3], right = glm::cross(up, -normal);
            AddNet(
                mesh, 1, 1,
                [&](float u, float v) {
                    return Point{normal * 0.5f + right * (u - 0.5f) + up * (v - 0.5f), normal};
                });
        }
}

void AddBall(MeshData& mesh, int columns, int rows)
{
    AddNet(
        mesh, columns, rows,
        [](float u, float v)
        {
            // v = 0 is the lower pole and 1 the upper one. There a whole row of points falls
            // together, so half the triangles beside it have no area.
            const float angle = (v - 0.5f) * glm::pi<float>();
            const Vector3 normal = Around(u) * std::cos(angle) + Vector3(0, std::sin(angle), 0);
            return Point{normal * 0.5f, normal};
        });
}

// Two half balls, half a metre above and below the middle, and a tube between them. The vertex shader moves them apart.
void AddCapsule(MeshData& mesh)
{
    constexpr int rows = 9;
    AddNet(
        mesh, 16, rows,
        [](float u, float v)
        {
            // Rows 0 to 4 run from the lower pole to the equator, rows 5 to 9 from the equator to
            // the upper pole. Rows 4 and 5 have the same angle but stand a metre apart: that is
            // the tube.
            const int row = int(std::lround(v * rows));
            const bool upper = row > rows / 2;
            const float angle =
                float(upper ? row - rows / 2 - 1 : row - rows / 2) / float(rows / 2) * glm::half_pi<float>();
            const Vector3 normal = Around(u) * std::cos(angle) + Vector3(0, std::sin(angle), 0);
            return Point{normal * 0.5f + Vector3(0, upper ? 0.5f : -0.5f, 0), normal};
        });
}

void AddRound(MeshData& mesh, float topRadius)
{
    constexpr int sides = 20;
    AddNet(
        mesh, sides, 1,
        [&](float u, float v)
        {
            // v is just 0 or 1 here. Over a height of 1 the radius shrinks by 0.5 - topRadius, so
            // the normal rises by that much: 0.5 for a cone, 0 for a cylinder.
            const Vector3 out = Around(u);
            return Point{
                out * (v > 0.5f ? topRadius : 0.5f) + Vector3(0, v - 0.5f, 0),
                glm::normalize(out + Vector3(0, 0.5f - topRadius, 0))};
        });
    AddNet(
        mesh, sides, 1,
        [](float u, float v) {
            return Point{Around(u) * 0.5f * v + Vector3(0, -0.5f, 0), {0, -1, 0}};
        });
    if (topRadius > 0)
        AddNet(
            mesh, sides, 1,
            [&](float u, float v) {
                return Point{Around(u) * topRadius * (1 - v) + Vector3(0, 0.5f, 0), {0, 1, 0}};
            });
}

float Random(uint32_t& seed)
{
    // Overflow wraps. The low 8 bits, the least random ones, are dropped; the other 24 fit a float
    // exactly, so the result stays below 1.
    seed = seed * 1664525 + 1013904223;
    return float(seed >> 8) / float(1 << 24);
}

} // namespace

MeshData MakeShape(MeshId builtIn)
{
    MeshData mesh;
    switch (builtIn)
    {
    case MeshId::Box:
        AddBox(mesh);
        break;
    case MeshId::Sphere:
        AddBall(mesh, 20, 12);
        break;
    case MeshId::Capsule:
        AddCapsule(mesh);
        break;
    case MeshId::Cylinder:
        AddRound(mesh, 0.5f);
        break;
    case MeshId::Cone:
        AddRound(mesh, 0);
        break;
    case MeshId::Plane:
        AddNet(mesh, 1, 1, [](float u, float v) { return Point{{u - 0.5f, 0, v - 0.5f}, {0, 1, 0}}; });
        break;
    case MeshId::Quad:
        AddNet(mesh, 1, 1, [](float u, float v) { return Point{{u - 0.5f, v - 0.5f, 0}, {0, 0, -1}}; });
        break;
    case MeshId::FirstOwn:
    case MeshId::None:
        break;
    }
    return mesh;
}

// The lower ring has the indices from 0 to count - 1; then comes the upper ring or, if `top` isn't
// positive, a single tip at `count`. Six sides make 20 triangles with an upper end and 10 with a
// tip.
MeshData MakePillar(int sides, float top)
{
    MeshData mesh;
    const auto count = uint32_t(std::clamp(sides, 3, 64));
    const auto corner = [&](uint32_t i, float radius, float y)
    { mesh.positions.push_back(Around(float(i) / float(count)) * radius + Vector3(0, y, 0)); };
    for (uint32_t i = 0; i < count; ++i)
        corner(i, 0.5f, -0.5f);
    if (top > 0)
        for (uint32_t i = 0; i < count; ++i)
            corner(i, top * 0.5f, 0.5f);
    else
        mesh.positions.emplace_back(0, 0.5f, 0);
    for (uint32_t i = 0; i < count; ++i)
    {
        const uint32_t next = (i + 1) % count;
        if (top > 0)
            mesh.indices.insert(mesh.indices.end(), {i, count + i, next, next, count + i, count + next});
        else
            mesh.indices.insert(mesh.indices.end(), {i, count, next});
        // Each end is a fan from its corner 0, and the two sides that touch this corner would add
        // triangles without area. The upper fan winds the other way, as it faces up.
        if (i == 0 || next == 0)
            continue;
        mesh.indices.insert(mesh.indices.end(), {0, i, next});
        if (top > 0)
            mesh.indices.insert(mesh.indices.end(), {count + i, count, count + next});
    }
    return mesh;
}

MeshData MakeLump(uint32_t seed, float rough, int coarseness)
{
    // `coarseness` is an index into these, so it must be 0, 1 or 2.
    constexpr int columns[] = {9, 6, 4}, rows[] = {6, 4, 2};
    constexpr float larger[] = {1, 1.1f, 1.25f}; // makes up for the volume that fewer corners lose
    MeshData mesh;
    AddBall(mesh, columns[coarseness], rows[coarseness]);
    mesh.normals.clear();
    // Points at the same place (the seam, the poles) must move alike.
    std::map<std::array<int, 3>, float> moved;
    for (Vector3& position : mesh.positions)
    {
        // Compares in thousandths: rounding errors put u = 1 a little beside u = 0, and exact keys
        // would tear the seam open.
        const Vector3 rounded = glm::round(position * 1000.f);
        const auto [found, isNew] = moved.try_emplace({int(rounded.x), int(rounded.y), int(rounded.z)});
        // With a roughness of 0.4 the factor lies between 0.72 and 1.28. Each new place uses up
        // one random number, so a coarser ball of the same seed has other dents.
        if (isNew)
            found->second = 1 + rough * (Random(seed) - 0.5f) * 1.4f;
        position *= found->second * larger[coarseness];
    }
    return mesh;
}

void Append(MeshData& whole, const MeshData& part, const Matrix4& matrix, const Color& color)
{
    const uint32_t first = uint32_t(whole.positions.size());
    // Gives a colour to earlier positions that came without one, so that colours and positions
    // stay in step.
    whole.colors.resize(first);
    for (size_t i = 0; i < part.positions.size(); ++i)
    {
        whole.positions.push_back(Vector3(matrix * Vector4(part.positions[i], 1)));
        const Color own = part.colors.empty() ? Color{} : part.colors[i];
        whole.colors.push_back({own.r * color.r, own.g * color.g, own.b * color.b, own.a * color.a});
    }
    // Keeps normals upright on their faces when the scale is uneven: stretched by 2 along x, (1,
    // 1, 0) becomes (0.5, 1, 0) before it is normalized.
    const glm::mat3 turn = glm::inverseTranspose(glm::mat3(matrix));
    for (const Vector3& normal : part.normals)
        whole.normals.push_back(glm::normalize(turn * normal));
    for (const uint32_t index : part.indices)
        whole.indices.push_back(first + index);
}

} // namespace Render
