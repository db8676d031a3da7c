#include "engine/render/ShapeMesh.h"

#include "engine/math/Math.h"
#include "engine/render/Shapes.h"

#include <glm/gtc/matrix_transform.hpp>

REGISTER_TYPE(ShapeMesh)

void ShapeMesh::Part::Describe(Fields& fields)
{
    fields("shape", shape);
    fields("position", position);
    fields("rotation", rotation);
    fields("size", size);
    fields("color", color);
    fields("sides", sides);
    fields("top", top);
    fields("rough", rough);
    fields("seed", seed);
}

Render::MeshData ShapeMesh::Part::MakeShape(int coarseness) const
{
    if (shape == ShapeKind::Lump)
        return Render::MakeLump(seed, rough, coarseness);
    if (sides > 0 && (shape == ShapeKind::Cylinder || shape == ShapeKind::Cone))
        return Render::MakePillar(
            coarseness > 0 ? std::min(sides, 5 - coarseness) : sides, shape == ShapeKind::Cone ? 0 : top);
    return Render::MakeShape(Render::MeshId(shape));
}

Render::MeshData ShapeMesh::Part::Make(int coarseness) const
{
    Render::MeshData shape = MakeShape(coarseness);
    shape.normals.clear();
    const Matrix4 matrix =
        glm::translate(Matrix4(1), position) * glm::mat4_cast(Math::FromEuler(rotation)) * glm::scale(Matrix4(1), size);
    Render::MeshData part;
    Render::Append(part, shape, matrix, color);
    return part;
}

ShapeMesh::ShapeMesh()
{
    far = Share<Mesh>();
    far->far = Share<Mesh>();
}

void ShapeMesh::SetParts(const std::vector<Part>& parts)
{
    _parts = parts;
    SetData([this] { return Join(0); });
    far->SetData([this] { return Join(1); });
    far->far->SetData([this] { return Join(2); });
}

Render::MeshData ShapeMesh::Join(int coarseness) const
{
    Render::MeshData whole;
    for (const Part& part : _parts)
        Render::Append(whole, part.Make(coarseness), Matrix4(1), {});
    return whole;
}

void ShapeMesh::Describe(Fields& fields)
{
    fields("parts", _parts);
    if (fields.IsReading())
        SetParts(_parts);
}
