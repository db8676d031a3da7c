#include "engine/navigation/NavMeshGeometry.h"

#include "engine/math/Math.h"

void NavMeshGeometry::AddTriangles(
    std::span<const Vector3> vertices, std::span<const int> indices, const Matrix4& toWorld)
{
    const int first = static_cast<int>(_vertices.size());
    for (const Vector3& vertex : vertices)
        _vertices.emplace_back(toWorld * Vector4(vertex, 1));
    const bool isMirrored = glm::determinant(glm::mat3(toWorld)) < 0;
    for (std::size_t i = 0; i + 2 < indices.size(); i += 3)
    {
        _indices.push_back(first + indices[i]);
        _indices.push_back(first + indices[i + (isMirrored ? 2 : 1)]);
        _indices.push_back(first + indices[i + (isMirrored ? 1 : 2)]);
    }
}

void NavMeshGeometry::AddBox(const Vector3& center, const Vector3& halfExtents, const Matrix4& toWorld)
{
    const Vector3 corner = center - halfExtents;
    const Vector3 far = center + halfExtents;
    const Vector3 outline[] = {
        corner, {corner.x, corner.y, far.z}, {far.x, corner.y, far.z}, {far.x, corner.y, corner.z}};
    AddPrism(outline, halfExtents.y * 2, toWorld);
}

void NavMeshGeometry::AddCylinder(const Vector3& center, float radius, float halfHeight, const Matrix4& toWorld)
{
    std::vector<Vector3> outline;
    for (int i = 0; i < 8; ++i)
    {
        const float angle = static_cast<float>(i) * Math::Pi / 4;
        outline.push_back(center + Vector3(std::sin(angle) * radius, -halfHeight, std::cos(angle) * radius));
    }
    AddPrism(outline, halfHeight * 2, toWorld);
}

void NavMeshGeometry::AddPrism(std::span<const Vector3> outline, float height, const Matrix4& toWorld)
{
    const int count = static_cast<int>(outline.size());
    std::vector<Vector3> vertices(outline.begin(), outline.end());
    for (const Vector3& point : outline)
        vertices.push_back(point + Vector3(0, height, 0));
    std::vector<int> indices;
    const auto add = [&](int a, int b, int c) { indices.insert(indices.end(), {a, b, c}); };
    for (int i = 0; i < count; ++i)
    {
        const int next = (i + 1) % count;
        add(i, next, i + count);
        add(next, next + count, i + count);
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

void NavMeshGeometry::Add(const NavMeshGeometry& other)
{
    const int firstVertex = static_cast<int>(_vertices.size());
    const std::size_t firstIndex = _indices.size();
    _vertices.insert(_vertices.end(), other._vertices.begin(), other._vertices.end());
    for (int index : other._indices)
        _indices.push_back(firstVertex + index);
    for (const Solid& solid : other._solids)
        _solids.push_back({firstIndex + solid.first, firstIndex + solid.end});
}
