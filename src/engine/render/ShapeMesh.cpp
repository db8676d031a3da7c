/*
 * Joins many coloured parts into one mesh, at three levels of detail linked through `far`. Level 0
 * keeps everything, level 1 has simpler shapes and drops box sides that other boxes cover, and
 * level 2 first unites neighbouring boxes as well. SetParts stores the parts and hands each level
 * a function that calls Join. These functions read `_parts` through `this`, so the object must
 * live as long as they can be called.
 */
#include "engine/render/ShapeMesh.h"

#include "engine/math/Math.h"
#include "engine/math/Shapes.h"
#include "engine/render/Shapes.h"

#include <glm/gtc/matrix_transform.hpp>

REGISTER_TYPE(ShapeMesh)

namespace
{
constexpr float crack = 0.03f; // metres; nobody sees from afar what is narrower

// The place and size of a box in its own directions.
struct OwnBox
{
    explicit OwnBox(const ShapeMesh::Part& part)
        : turn(glm::inverse(Math::FromEuler(part.rotation))),
          bounds{turn * part.position, part.size / 2.0f},
          middle(part.position),
          reach(glm::length(part.size) / 2 + crack)
    {
    }
    // Compares the balls around both boxes, a cheap test that misses no contact. Two cubes of side
    // 1 are near up to about 1.79 between their middles.
    bool IsNear(const OwnBox& other) const
    {
        const Vector3 way = middle - other.middle;
        return glm::dot(way, way) < (reach + other.reach) * (reach + other.reach);
    }
    bool Holds(const Vector3& place) const
    {
        return glm::all(glm::lessThan(glm::abs(turn * place - bounds.center), bounds.extents + crack / 2));
    }

    // Must stay declared before `bounds`, whose initializer uses it. It turns directions of the
    // mesh into those of the box.
    glm::mat3 turn;
    Bounds bounds;
    Vector3 middle;
    float reach;
};

// Makes one box of two that lie side by side and look alike. False if they don't.
bool Unite(ShapeMesh::Part& box, const ShapeMesh::Part& next)
{
    constexpr float alike = 0.2f;
    const auto contrast = [](float a, float b) { return std::abs(a - b) > alike; };
    if (box.shape != ShapeKind::Box || next.shape != ShapeKind::Box || box.rotation != next.rotation ||
        contrast(box.color.r, next.color.r) || contrast(box.color.g, next.color.g) ||
        contrast(box.color.b, next.color.b) ||
        2 * glm::distance(box.position, next.position) > glm::length(box.size) + glm::length(next.size) + crack)
        return false;
    const OwnBox own(box);
    Bounds both = own.bounds;
    both.Encapsulate({own.turn * next.position, next.size / 2.0f});
    const Vector3 size = both.Size();
    const auto isLonger = glm::greaterThan(size, glm::min(box.size, next.size) + crack);
    // The union may outgrow the smaller box in one direction only, and there by no more than a
    // crack between the two. Planks of 2 x 0.2 x 0.05 stacked edge to edge give 2 x 0.4 x 0.05 and
    // pass; shifted sideways by 0.5 as well, they would grow in two directions and are refused.
    if (isLonger.x + isLonger.y + isLonger.z > 1 || glm::any(glm::greaterThan(size, box.size + next.size + crack)))
        return false;
    const auto volume = [](const Vector3& sides) { return sides.x * sides.y * sides.z + 1e-9f; };
    // Weighted by volume, so it must come before the size changes. The tiny addend in `volume`
    // avoids dividing by zero for flat boxes.
    box.color = Math::Lerp(box.color, next.color, volume(next.size) / (volume(box.size) + volume(next.size)));
    // The transpose of a rotation is its inverse, so this leads back to the directions of the
    // mesh.
    box.position = glm::transpose(own.turn) * both.center;
    box.size = size;
    return true;
}

// Makes one box of all the planks of a wall.
std::vector<ShapeMesh::Part> JoinBoxes(const std::vector<ShapeMesh::Part>& parts)
{
    // Each part is tried against the boxes so far, but these aren't compared with each other
    // again, so order matters: planks 1, 3, 2 of a wall end as two boxes, 1 with 2 and 3 alone.
    std::vector<ShapeMesh::Part> joined;
    for (const ShapeMesh::Part& part : parts)
    {
        bool isPartOfOther = false;
        for (std::size_t i = 0; i < joined.size() && !isPartOfOther; ++i)
            isPartOfOther = Unite(joined[i], part);
        if (!isPartOfOther)
            joined.push_back(part);
    }
    return joined;
}

// Leaves out the sides of a box that others cover, as between planks.
void RemoveCoveredSides(Render::MeshData& shape, const OwnBox& box, const std::vector<OwnBox>& boxes)
{
    std::vector<const OwnBox*> others; // most of a large building is far from each box
    for (const OwnBox& other : boxes)
        if (box.IsNear(other))
            others.push_back(&other);
    const std::vector<std::uint32_t> all = std::exchange(shape.indices, {});
    // Relies on MakeShape giving a box four corners and six indices for each side, in the same
    // order of sides.
    for (std::size_t side = 0; side < 6; ++side)
    {
        const auto corners = std::span(shape.positions).subspan(side * 4, 4);
        // A full crack outward, while Holds allows only half of one: the box, which is among
        // `others` too, thus can't cover its own sides. A neighbour still covers across a gap of
        // less than 0.045.
        const Vector3 out = Math::Normalize((corners[0] + corners[3]) / 2.0f - box.middle) * crack;
        const auto covers = [&](const OwnBox* other)
        { return std::ranges::all_of(corners, [&](const Vector3& corner) { return other->Holds(corner + out); }); };
        // One box alone must hold all four corners; two that cover half a side each leave it in
        // place.
        if (std::ranges::none_of(others, covers))
            shape.indices.insert(shape.indices.end(), all.begin() + side * 6, all.begin() + side * 6 + 6);
    }
}
} // namespace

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
    // A pillar with 8 sides keeps 8 at level 0 and has 4 at level 1 and 3 at level 2. With `sides`
    // at 0, the built-in shape is used at every level.
    if (sides > 0 && (shape == ShapeKind::Cylinder || shape == ShapeKind::Cone))
        return Render::MakePillar(
            coarseness > 0 ? std::min(sides, 5 - coarseness) : sides, shape == ShapeKind::Cone ? 0 : top);
    return Render::MakeShape(Render::MeshId(shape));
}

Render::MeshData ShapeMesh::Part::Make(int coarseness) const
{
    Render::MeshData shape = MakeShape(coarseness);
    // Without normals the part is flat-shaded.
    shape.normals.clear();
    const Matrix4 matrix =
        glm::translate(Matrix4(1), position) * glm::mat4_cast(Math::FromEuler(rotation)) * glm::scale(Matrix4(1), size);
    Render::MeshData part;
    Render::Append(part, shape, matrix, color);
    return part;
}

ShapeMesh::ShapeMesh()
{
    // SetParts fills both coarser meshes and expects them to exist.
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
    const std::vector<Part> parts = coarseness > 1 ? JoinBoxes(_parts) : _parts;
    std::vector<OwnBox> boxes;
    for (const Part& part : parts)
        if (coarseness > 0 && part.shape == ShapeKind::Box)
            boxes.emplace_back(part);
    Render::MeshData whole;
    for (const Part& part : parts)
    {
        Render::MeshData shape = part.Make(coarseness);
        // Has to happen before the part joins the whole, as sides are counted from the part's
        // first corner. At level 2, `boxes` holds the united ones.
        if (coarseness > 0 && part.shape == ShapeKind::Box)
            RemoveCoveredSides(shape, OwnBox(part), boxes);
        Render::Append(whole, shape, Matrix4(1), {});
    }
    return whole;
}

void ShapeMesh::Describe(Fields& fields)
{
    fields("parts", _parts);
    // After reading, the functions must be set again so that the meshes follow the new parts;
    // writing changes nothing.
    if (fields.IsReading())
        SetParts(_parts);
}
