#include "engine/render/ShatteredMesh.h"

#include "engine/math/Math.h"
#include "engine/render/ShapeMesh.h"
#include "engine/render/Shapes.h"

REGISTER_TYPE(ShatterPattern)
REGISTER_TYPE(ShatteredMesh)

namespace
{
// What of a solid body lies behind a plane. The cut is closed with a face that is paler than the skin.
Render::MeshData Cut(const Render::MeshData& body, const Vector3& onPlane, const Vector3& normal)
{
    Render::MeshData rest;
    const auto add = [&](const Vector3& a, const Vector3& b, const Vector3& c, const Color& color)
    {
        for (const Vector3& corner : {a, b, c})
        {
            rest.indices.push_back(static_cast<std::uint32_t>(rest.positions.size()));
            rest.positions.push_back(corner);
            rest.colors.push_back(color);
        }
    };
    std::vector<std::pair<Vector3, Vector3>> edges; // of the cut, as the skin runs along them
    for (std::size_t i = 0; i + 2 < body.indices.size(); i += 3)
    {
        std::array<Vector3, 4> corners; // a triangle without one corner has four
        std::size_t count = 0;
        Vector3 leaves, enters;
        for (std::size_t corner = 0; corner < 3; ++corner)
        {
            const Vector3& from = body.positions[body.indices[i + corner]];
            const Vector3& to = body.positions[body.indices[i + (corner + 1) % 3]];
            const float before = glm::dot(from - onPlane, normal), after = glm::dot(to - onPlane, normal);
            if (before <= 0)
                corners[count++] = from;
            if ((before <= 0) != (after <= 0))
                (before <= 0 ? leaves : enters) = corners[count++] = glm::mix(from, to, before / (before - after));
        }
        const Color& color = body.colors[body.indices[i]];
        for (std::size_t corner = 2; corner < count; ++corner)
            add(corners[0], corners[corner - 1], corners[corner], color);
        if (count > 0 && leaves != enters)
            edges.emplace_back(leaves, enters);
    }
    Vector3 middle;
    for (const auto& [from, to] : edges)
        middle += (from + to) / (2 * static_cast<float>(edges.size()));
    const Color inside = edges.empty() ? Color() : Math::Lerp(body.colors.front(), Color(1, 1, 1, 1), 0.3f);
    for (const auto& [from, to] : edges)
        add(to, from, middle, inside);
    return rest;
}
} // namespace

void ShatteredMesh::Describe(Fields& fields)
{
    fields("body", _body);
    fields("pattern", _pattern);
    fields("lostPieces", _lostPieces);
}

void ShatteredMesh::OnEnable()
{
    if (_body && _pattern)
        Shatter(*_body, _pattern->centers);
}

void ShatteredMesh::Shatter(const ShapeMesh& body, const std::vector<Vector3>& centers)
{
    _pieces.clear();
    Render::MeshData rest;
    for (const Vector3& center : centers)
    {
        Render::MeshData whole;
        for (const ShapeMesh::Part& part : body.Parts())
        {
            Render::MeshData share = part.Make();
            for (const Vector3& other : centers) // nearer to this centre than to the others
                if (other != center)
                    share = Cut(share, (center + other) * 0.5f, glm::normalize(other - center));
            Render::Append(whole, share, Matrix4(1), {});
        }
        if (whole.indices.empty())
            continue;
        if (static_cast<int>(_pieces.size()) >= _lostPieces)
            Render::Append(rest, whole, Matrix4(1), {});
        Bounds bounds{whole.positions.front()};
        for (const Vector3& position : whole.positions)
            bounds.Encapsulate(position);
        for (Vector3& position : whole.positions)
            position -= bounds.center;
        _pieces.push_back({bounds.center, Share<Mesh>(std::move(whole))});
    }
    SetData(std::move(rest));
}
