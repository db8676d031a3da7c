/*
 * Gathers shapes as triangles in world space, all in one pair of arrays. Boxes, banks and
 * cylinders become prisms, a prism becomes a convex solid, and a solid is its triangles plus the
 * range of indices that they take up. The ranges hold because indices are only ever appended.
 */
#include "engine/navigation/NavMeshGeometry.h"

#include "engine/math/Math.h"

void NavMeshGeometry::AddTriangles(
    std::span<const Vector3> vertices, std::span<const int> indices, const Matrix4& toWorld)
{
    const int first = static_cast<int>(_vertices.size());
    for (const Vector3& vertex : vertices)
        _vertices.emplace_back(toWorld * Vector4(vertex, 1));
    // A mirroring matrix would turn the triangles over, so two corners are swapped to keep the
    // walkable side up.
    const bool isMirrored = glm::determinant(glm::mat3(toWorld)) < 0;
    // One or two indices left over at the end are dropped.
    for (std::size_t i = 0; i + 2 < indices.size(); i += 3)
    {
        _indices.push_back(first + indices[i]);
        _indices.push_back(first + indices[i + (isMirrored ? 2 : 1)]);
        _indices.push_back(first + indices[i + (isMirrored ? 1 : 2)]);
    }
}

namespace
{
// The four corners of a box seen from above, at this height, moved out by so much.
std::array<Vector3, 4> Outline(const Vector3& center, const Vector3& halfExtents, float height, float outside = 0)
{
    const float x = halfExtents.x + outside, z = halfExtents.z + outside;
    const Vector3 middle(center.x, height, center.z);
    return {
        middle + Vector3(-x, 0, -z), middle + Vector3(-x, 0, z), middle + Vector3(x, 0, z), middle + Vector3(x, 0, -z)};
}
} // namespace

void NavMeshGeometry::AddBox(const Vector3& center, const Vector3& halfExtents, const Matrix4& toWorld)
{
    AddPrism(
        Outline(center, halfExtents, center.y - halfExtents.y), Outline(center, halfExtents, center.y + halfExtents.y),
        toWorld);
}

void NavMeshGeometry::AddBank(const Vector3& center, const Vector3& halfExtents, float rise, const Matrix4& toWorld)
{
    constexpr float steepness = 0.75f; // steeper ground could be too uneven to walk on
    const float top = center.y + halfExtents.y;
    // A rise of 0.3 m moves the foot out by 0.3 / 0.75 = 0.4 m, a slope of about 37 degrees.
    AddPrism(Outline(center, halfExtents, top - rise, rise / steepness), Outline(center, halfExtents, top), toWorld);
    // AddPrism has just appended this solid.
    _solids.back().isBank = true;
}

void NavMeshGeometry::AddCylinder(const Vector3& center, float radius, float halfHeight, const Matrix4& toWorld)
{
    std::array<Vector3, 8> bottom, top;
    for (std::size_t i = 0; i < bottom.size(); ++i)
    {
        // The corners lie on the circle and run the same way round as those of Outline, or the
        // faces would point inwards.
        const float angle = static_cast<float>(i) * Math::Pi / 4;
        bottom[i] = center + Vector3(std::sin(angle) * radius, -halfHeight, std::cos(angle) * radius);
        top[i] = bottom[i] + Vector3(0, halfHeight * 2, 0);
    }
    AddPrism(bottom, top, toWorld);
}

// Both rings need equally many corners in the same order. In the joined list, corner i of the
// bottom lies below corner i + count.
void NavMeshGeometry::AddPrism(std::span<const Vector3> bottom, std::span<const Vector3> top, const Matrix4& toWorld)
{
    const int count = static_cast<int>(bottom.size());
    std::vector<Vector3> vertices(bottom.begin(), bottom.end());
    vertices.insert(vertices.end(), top.begin(), top.end());
    std::vector<int> indices;
    const auto add = [&](int a, int b, int c) { indices.insert(indices.end(), {a, b, c}); };
    for (int i = 0; i < count; ++i)
    {
        const int next = (i + 1) % count;
        add(i, next, i + count);
        add(next, next + count, i + count);
        // Fans from the first corner close both ends. A box gets 8 triangles for its sides and 2
        // for each end.
        if (i >= 2)
        {
            add(0, i, i - 1);
            add(count, count + i - 1, count + i);
        }
    }
    AddConvex(vertices, indices, toWorld);
}

void NavMeshGeometry::AddConvex(std::span<const Vector3> vertices, std::span<const int> indices, const Matrix4& toWorld)
{
    const std::size_t first = _indices.size();
    AddTriangles(vertices, indices, toWorld);
    _solids.push_back({first, _indices.size()});
}
