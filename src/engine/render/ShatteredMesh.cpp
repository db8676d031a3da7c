/*
 * Cuts a body into a piece for each centre of the pattern, made of what is nearer to it than to
 * the other centres. Pieces() does this through Shatter when it has no pieces yet. Shatter takes
 * the body's parts one by one and lets Cut slice away what lies beyond the plane halfway to each
 * other centre. What is left of the parts is joined and moved to its own middle.
 */
#include "engine/render/ShatteredMesh.h"

#include "engine/math/Math.h"
#include "engine/math/Shapes.h"
#include "engine/render/ShapeMesh.h"
#include "engine/render/Shapes.h"

REGISTER_TYPE(ShatterPattern)
REGISTER_TYPE(ShatteredMesh)

namespace
{
// The part of a solid body behind a plane. The cut is closed with a face that is paler than the skin.
Render::MeshData Cut(const Render::MeshData& body, const Vector3& onPlane, const Vector3& normal)
{
    constexpr std::uint32_t none = ~0u;
    Render::MeshData rest;
    const auto add = [&](const Vector3& position, const Color& color)
    {
        rest.positions.push_back(position);
        rest.colors.push_back(color);
        return static_cast<std::uint32_t>(rest.positions.size() - 1);
    };
    std::vector<std::uint32_t> kept(body.positions.size(), none);
    const auto keep = [&](std::uint32_t corner)
    { return kept[corner] != none ? kept[corner] : kept[corner] = add(body.positions[corner], body.colors[corner]); };

    std::vector<std::pair<Vector3, Vector3>> edges; // of the cut, in the skin's direction
    for (std::size_t i = 0; i + 2 < body.indices.size(); i += 3)
    {
        std::array<std::uint32_t, 4> corners; // cutting off one corner of a triangle leaves four
        std::size_t count = 0;
        Vector3 leaves, enters;
        for (std::size_t side = 0; side < 3; ++side)
        {
            const std::uint32_t from = body.indices[i + side], to = body.indices[i + (side + 1) % 3];
            const float before = glm::dot(body.positions[from] - onPlane, normal);
            const float after = glm::dot(body.positions[to] - onPlane, normal);
            if (before <= 0)
                corners[count++] = keep(from);
            if ((before <= 0) == (after <= 0))
                continue;
            // The two distances lie on different sides, so the divisor isn't 0. With -1 and 3 the
            // crossing is a quarter of the way along.
            const Vector3 crossing = glm::mix(body.positions[from], body.positions[to], before / (before - after));
            (before <= 0 ? leaves : enters) = crossing;
            corners[count++] = add(crossing, body.colors[from]);
        }
        for (std::size_t corner = 2; corner < count; ++corner)
            rest.indices.insert(rest.indices.end(), {corners[0], corners[corner - 1], corners[corner]});
        // A triangle that meets the plane in one point leaves and enters at the same place and
        // adds no edge.
        if (leaves != enters)
            edges.emplace_back(leaves, enters);
    }
    // There is no cut to close: either the whole body is left or nothing.
    if (edges.empty())
        return rest;
    Vector3 center;
    for (const auto& [from, to] : edges)
        center += (from + to) / (2 * static_cast<float>(edges.size()));
    // Fresh wood or stone: the same colour, but brighter.
    const Color& bark = body.colors.front();
    // The lower limit keeps black from dividing by 0. A bark of (0.4, 0.2, 0.1) has (1, 0.5, 0.25)
    // as its brightest form and gives an inside of (0.64, 0.32, 0.16).
    const float brightest = std::max({bark.r, bark.g, bark.b, 0.01f});
    const Color inside = Math::Lerp(bark, Color(bark.r / brightest, bark.g / brightest, bark.b / brightest, 1), 0.4f);
    const std::uint32_t middle = add(center, inside);
    // The skin follows each edge from `from` to `to`, so the lid takes it backwards to face
    // outwards. Its corners are new ones, since they have another colour than the skin's.
    for (const auto& [from, to] : edges)
        rest.indices.insert(rest.indices.end(), {add(to, inside), add(from, inside), middle});
    return rest;
}
} // namespace

void ShatteredMesh::Describe(Fields& fields)
{
    fields("body", _body);
    fields("pattern", _pattern);
}

const std::vector<ShatteredMesh::Piece>& ShatteredMesh::Pieces()
{
    if (_pieces.empty())
        Shatter();
    return _pieces;
}

void ShatteredMesh::Shatter()
{
    for (const Vector3& center : _pattern->centers)
    {
        Render::MeshData piece;
        for (const ShapeMesh::Part& part : _body->Parts())
        {
            Render::MeshData share = part.Make();
            // Of two centres at x = 0 and x = 2, the first keeps what has x <= 1.
            for (const Vector3& other : _pattern->centers) // keeps only the part that is nearer to this centre
                if (other != center && !share.indices.empty())
                    share = Cut(share, (center + other) * 0.5f, glm::normalize(other - center));
            Render::Append(piece, share, Matrix4(1), {});
        }
        // A centre may get nothing of the body, so a piece's index can differ from its centre's.
        if (piece.indices.empty())
            continue;
        Bounds bounds{piece.positions.front()};
        for (const Vector3& position : piece.positions)
            bounds.Encapsulate(position);
        for (Vector3& position : piece.positions)
            position -= bounds.center;
        _pieces.push_back({bounds.center, Share<Mesh>(std::move(piece))});
    }
}
