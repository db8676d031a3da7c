/*
 * Holds triangle data, given outright or by a function that runs on first use, and builds a
 * collision shape from it on demand. Each change raises the revision and drops the cached shape,
 * so the next CollisionShape call builds a new one, while holders of the old shape keep theirs
 * alive.
 */
#include "engine/physics/Mesh.h"

#include "engine/object/Fields.h"

#include <btBulletCollisionCommon.h>

REGISTER_TYPE(Mesh)

void Mesh::SetData(Render::MeshData data)
{
    _make = nullptr;
    _data = std::move(data);
    ++_revision;
    _shape.reset();
}

void Mesh::SetData(std::function<Render::MeshData()> make)
{
    _make = std::move(make);
    ++_revision;
    _shape.reset();
}

void Mesh::Make() const
{
    _data = _make();
    // Cleared only after success: if the function throws, the next Data() call tries again.
    _make = nullptr;
}

void Mesh::Describe(Fields& fields)
{
    fields("positions", _data.positions);
    fields("normals", _data.normals);
    fields("colors", _data.colors);
    fields("indices", _data.indices);
    if (!fields.IsReading())
        return;
    ++_revision;
    _shape.reset();
}

std::shared_ptr<btBvhTriangleMeshShape> Mesh::CollisionShape() const
{
    const Render::MeshData& data = Data();
    if (_shape || data.indices.size() < 3)
        return _shape;
    // The library reads vertices and indices in place, so the shape keeps its own copy.
    struct Triangles
    {
        std::vector<Vector3> positions;
        std::vector<int> indices;
        btTriangleIndexVertexArray array;
    };
    const auto triangles = std::make_shared<Triangles>();
    triangles->positions = data.positions;
    for (const std::uint32_t index : data.indices)
    {
        // An index past the end would make the library read foreign memory.
        if (index >= data.positions.size())
            throw std::out_of_range("the mesh \"" + Name() + "\" names a vertex that it doesn't have");
        triangles->indices.push_back(static_cast<int>(index));
    }
    btIndexedMesh part;
    // The division drops an incomplete last triangle: 7 indices give 2 triangles.
    part.m_numTriangles = static_cast<int>(triangles->indices.size() / 3);
    part.m_triangleIndexBase = reinterpret_cast<const unsigned char*>(triangles->indices.data());
    part.m_triangleIndexStride = 3 * sizeof(int);
    part.m_numVertices = static_cast<int>(triangles->positions.size());
    part.m_vertexBase = reinterpret_cast<const unsigned char*>(triangles->positions.data());
    part.m_vertexStride = sizeof(Vector3);
    triangles->array.addIndexedMesh(part);
    auto* const shape = new btBvhTriangleMeshShape(&triangles->array, /*useQuantizedAabbCompression*/ true);
    shape->setMargin(0);
    // The deleter holds `triangles`, so the buffers last as long as the shape that points into
    // them.
    _shape = {shape, [triangles](btBvhTriangleMeshShape* old) { delete old; }};
    return _shape;
}
