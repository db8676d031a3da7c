/*
 * Finds two kinds of fault among convex pieces in world space: groups that nothing carries, and
 * faces of different colours that share a plane and a direction. Both searches take their
 * candidates from ForEachPair, which compares only boxes, and then measure exactly. FindFloating
 * joins pieces for which Touch finds a small enough distance. FindFlickering gets the common
 * outlines from SharedAreas and samples how much of them can be seen. Pieces have to be added
 * before a search, and those of the surrounding solids carry and hide but are not reported.
 */
#include "game/scenery/Solids.h"

#include <glm/geometric.hpp>
#include <glm/vector_relational.hpp>
#include <numeric>

namespace
{
constexpr float widestGap = 0.02f;           // metres that nobody sees between things that touch
constexpr float samePlane = 0.002f;          // metres that can't be told apart from 60 metres away
constexpr float barelySeen = 0.001f;         // square metres of white on black
constexpr float covers[] = {0.004f, 0.025f}; // metres above a face: a thin board, and a gap that nobody looks into
constexpr float lowestView = 0.3f;           // metres above the ground: nobody looks up from there

// The part of a polygon where the function isn't negative.
template <class Function>
Solids::Polygon Cut(const Solids::Polygon& whole, const Function& height)
{
    // Walks round the outline, so the corners stay in order. The function must be linear, because
    // the crossing is found by proportion: with 3 at one end and -1 at the other it lies at 3 / 4
    // of the edge. The two signs differ there, so the divisor is never zero. A cut adds at most
    // one corner to a convex outline.
    Solids::Polygon part;
    for (std::size_t i = 0; i < whole.Count(); ++i)
    {
        const Vector3 &from = whole[i], &to = whole[(i + 1) % whole.Count()];
        const float start = height(from), end = height(to);
        if (start >= 0)
            part.Add(from);
        if ((start >= 0) != (end >= 0))
            part.Add(glm::mix(from, to, start / (start - end)));
    }
    return part;
}

// The point of a simplex of up to four corners that is nearest to the origin. Keeps only the corners that it lies
// between.
Vector3 Nearest(Solids::Polygon& simplex)
{
    Vector3 nearest(1e6f);
    Solids::Polygon between;
    // Each bit stands for a corner, so this tries every choice of corners but the empty one: 5 is
    // binary 101 and takes the first and the third. The nearest point is the best among those that
    // lie within their own choice.
    for (std::size_t choice = 1; choice < std::size_t(1) << simplex.Count(); ++choice)
    {
        Solids::Polygon p;
        for (std::size_t i = 0; i < simplex.Count(); ++i)
            if (choice >> i & 1)
                p.Add(simplex[i]);
        Vector3 point = p[0];
        bool isInside = true;
        if (p.Count() == 2)
        {
            const Vector3 way = p[1] - p[0];
            // The foot of the perpendicular from the origin, as a share of the edge. From -1 to 3
            // on one axis it is 4 / 16 = 0.25, which is the origin itself. Two equal corners give
            // 0 and are refused, since a single corner covers that case.
            const float share = -glm::dot(p[0], way) / std::max(glm::dot(way, way), 1e-12f);
            isInside = share > 0 && share < 1;
            point += way * share;
        }
        else if (p.Count() == 3)
        {
            const Vector3 normal = glm::cross(p[1] - p[0], p[2] - p[0]);
            const float square = glm::dot(normal, normal);
            // A triangle this thin has no dependable normal. Its edges and corners are tried as
            // choices of their own.
            isInside = square > 1e-14f;
            point = normal * (glm::dot(p[0], normal) / std::max(square, 1e-14f));
            for (std::size_t i = 0; i < 3; ++i)
                isInside = isInside && glm::dot(glm::cross(p[(i + 1) % 3] - p[i], point - p[i]), normal) >= 0;
        }
        else if (p.Count() == 4)
        {
            point = {};
            for (std::size_t i = 0; i < 4; ++i)
            {
                const Vector3& corner = p[i];
                const Vector3 normal = glm::cross(p[(i + 1) % 4] - corner, p[(i + 2) % 4] - corner);
                const float inward = glm::dot(normal, p[(i + 3) % 4] - corner);
                // The origin is inside if, for each side, it lies on the same side as the fourth
                // corner. The point then stays at zero, which means that the pieces overlap. Flat
                // tetrahedra are refused.
                isInside = isInside && std::abs(inward) > 1e-12f && inward * glm::dot(normal, -corner) >= 0;
            }
        }
        if (isInside && glm::dot(point, point) < glm::dot(nearest, nearest))
        {
            nearest = point;
            between = p;
        }
    }
    simplex = between;
    return nearest;
}

const Vector3& Farthest(const std::vector<Vector3>& corners, const Vector3& way)
{
    // The list must not be empty, because the result is read without a check.
    return *std::ranges::max_element(corners, {}, [&](const Vector3& corner) { return glm::dot(corner, way); });
}

float Size(const Solids::Polygon& area)
{
    // Adds up a fan of triangles from the first corner. The length of the sum is twice the area,
    // and fewer than three corners give zero.
    Vector3 sum(0);
    for (std::size_t i = 1; i + 1 < area.Count(); ++i)
        sum += glm::cross(area[i] - area[0], area[i + 1] - area[0]);
    return glm::length(sum) / 2;
}

// How much of an area can be seen, and a place there. The normal leads out of the face.
template <class Function>
float SeenSize(const Solids::Polygon& area, const Vector3& normal, const Function& isHidden, Vector3& place)
{
    // Gives the shares 0.125, 0.375, 0.625 and 0.875. Those with x + y below 1 make six samples
    // for each triangle, so the count is never zero.
    constexpr float step = 0.25f;
    float seen = 0;
    for (std::size_t i = 1; i + 1 < area.Count(); ++i)
    {
        const Vector3 right = area[i] - area[0], up = area[i + 1] - area[0];
        int count = 0, free = 0;
        for (float x = step / 2; x < 1; x += step)
            for (float y = step / 2; x + y < 1; y += step)
            {
                const Vector3 sample = area[0] + right * x + up * y;
                ++count;
                if (std::ranges::any_of(covers, [&](float above) { return isHidden(sample + normal * above); }))
                    continue;
                ++free;
                // Keeps the last visible sample. When nothing is seen, the caller's place stays as
                // it was.
                place = sample;
            }
        // With two of six samples free, a triangle of 3 square metres counts as 1.
        seen += glm::length(glm::cross(right, up)) / 2 * static_cast<float>(free) / static_cast<float>(count);
    }
    return seen;
}

float Contrast(const Color& a, const Color& b)
{
    // The strongest difference of one channel decides, and alpha isn't compared.
    return std::max({std::abs(a.r - b.r), std::abs(a.g - b.g), std::abs(a.b - b.b)});
}
} // namespace

bool Solids::Piece::IsNear(const Piece& other, float gap) const
{
    return glm::all(glm::lessThanEqual(low - gap, other.high)) && glm::all(glm::lessThanEqual(other.low - gap, high));
}

bool Solids::Piece::Holds(const Vector3& place) const
{
    // The box sorts out most places cheaply. The comparisons are strict, so a place on the surface
    // isn't held, and a piece without thickness along an axis holds nothing.
    return glm::all(glm::lessThan(low, place)) && glm::all(glm::lessThan(place, high)) &&
           std::ranges::all_of(faces, [&](const Face& face) { return glm::dot(face.normal, place) < face.distance; });
}

void Solids::Add(const Render::MeshData& mesh, std::size_t thing)
{
    if (mesh.indices.empty())
        return;
    // The first colour stands for the whole piece, which is why callers must split meshes of
    // several colours.
    Piece piece{.corners = mesh.positions, .color = mesh.colors.empty() ? Color{} : mesh.colors[0], .thing = thing};
    piece.low = piece.high = piece.corners[0];
    for (const Vector3& corner : piece.corners)
    {
        piece.low = glm::min(piece.low, corner);
        piece.high = glm::max(piece.high, corner);
    }
    // Normals are turned away from this point, so the winding of the triangles doesn't matter. It
    // must therefore lie behind every face of the piece.
    const Vector3 middle = (piece.low + piece.high) / 2.0f;
    for (std::size_t i = 0; i < mesh.indices.size(); i += 3)
    {
        Face face;
        for (std::size_t corner = 0; corner < 3; ++corner)
            face.corners[corner] = mesh.positions[mesh.indices[i + corner]];
        const auto& [a, b, c] = face.corners;
        const Vector3 normal = glm::cross(b - a, c - a);
        // A triangle without area has no direction to normalize. Its corners still count for
        // touching.
        if (glm::length(normal) < 1e-8f)
            continue;
        face.normal = glm::normalize(glm::dot(normal, a - middle) < 0 ? -normal : normal);
        face.distance = glm::dot(face.normal, a);
        piece.faces.push_back(face);
    }
    _pieces.push_back(std::move(piece));
}

// Follows the distance between them down to its smallest value, or until it is clear.
bool Solids::Touch(const Piece& a, const Piece& b)
{
    if (!a.IsNear(b, widestGap))
        return false;
    Polygon simplex;
    // Any difference between a corner of one and a corner of the other will do as a start. The
    // pieces touch when the set of all such differences comes close enough to the origin.
    Vector3 apart = a.corners[0] - b.corners[0];
    for (int step = 0; step < 40; ++step)
    {
        const float distance = glm::length(apart);
        if (distance < widestGap)
            return true;
        const Vector3 next = Farthest(a.corners, -apart) - Farthest(b.corners, apart);
        // No difference can be nearer than this. Above the widest gap the pieces are surely apart,
        // and when it has nearly caught up with the distance, no further step would help.
        const float least = glm::dot(apart, next) / distance;
        if (least > widestGap || distance - least < 1e-5f)
            return false;
        // Nearest leaves four corners only when the origin is enclosed, and then the next step
        // returns. So there are never more than four here.
        simplex.Add(next);
        apart = Nearest(simplex);
    }
    // Undecided after all steps, which counts as not touching.
    return false;
}

void Solids::ForEachPair(float gap, const std::function<void(std::size_t, std::size_t)>& visit) const
{
    std::vector<std::size_t> order(_pieces.size());
    std::iota(order.begin(), order.end(), 0);
    std::ranges::sort(order, {}, [&](std::size_t i) { return _pieces[i].low.x; });
    for (std::size_t a = 0; a < order.size(); ++a)
        for (std::size_t b = a + 1; b < order.size(); ++b)
        {
            const Piece &first = _pieces[order[a]], &second = _pieces[order[b]];
            // The order is by the left edge, so everything after this one begins even farther
            // right. If the first ends at 2 and the gap is 0.02, a start at 2.05 ends the search.
            if (second.low.x > first.high.x + gap)
                break;
            if (first.IsNear(second, gap))
                visit(order[a], order[b]);
        }
}

std::vector<Solids::Fault> Solids::FindFloating() const
{
    std::vector<std::size_t> group(_pieces.size()); // each leads to another piece of its group, the last one to itself
    std::iota(group.begin(), group.end(), 0);
    const auto last = [&](std::size_t i)
    {
        // Shortens the chain while following it, so later searches are quicker.
        while (group[i] != i)
            i = group[i] = group[group[i]];
        return i;
    };
    std::vector<bool> isCarried(_pieces.size()); // of the last piece of a group
    const auto isGround = [&](const Vector3& corner) { return _isInGround(corner, widestGap); };
    for (std::size_t i = 0; i < _pieces.size(); ++i)
        isCarried[i] = std::ranges::any_of(_pieces[i].corners, isGround);
    ForEachPair(
        widestGap,
        [&](std::size_t a, std::size_t b)
        {
            const std::size_t first = last(a), second = last(b);
            // Touch is the costly part, so it comes last. Joining two groups that are both carried
            // would change no result.
            if (first == second || (isCarried[first] && isCarried[second]) || !Touch(_pieces[a], _pieces[b]))
                return;
            group[first] = second;
            isCarried[second] = isCarried[second] || isCarried[first];
        });
    // Follows the whole chain of surroundings. What stands there carries without being asked
    // whether it is carried itself, and one touching piece is enough for its group.
    for (const Solids* others = _around; others; others = others->_around)
        for (std::size_t i = 0; i < _pieces.size(); ++i)
            if (!isCarried[last(i)])
                isCarried[last(i)] =
                    std::ranges::any_of(others->_pieces, [&](const Piece& other) { return Touch(_pieces[i], other); });
    std::vector<Fault> faults;
    // Only the last piece of a group speaks for it, so each group is reported once, at the middle
    // of that piece.
    for (std::size_t i = 0; i < _pieces.size(); ++i)
        if (group[i] == i && !isCarried[i])
            faults.push_back({_pieces[i].thing, _pieces[i].thing, (_pieces[i].low + _pieces[i].high) / 2.0f});
    return faults;
}

std::vector<Solids::Area> Solids::SharedAreas(const Piece& a, const Piece& b)
{
    std::vector<Area> areas;
    for (const Face& face : a.faces)
        for (const Face& other : b.faces)
        {
            // Allows about 2.6 degrees between the two. Faces that look at each other, as where
            // two boxes are pressed together, have a negative product and drop out.
            if (glm::dot(face.normal, other.normal) < 0.999f)
                continue;
            const auto above = [&](const Vector3& point) { return glm::dot(other.normal, point) - other.distance; };
            const auto [lowest, highest] = std::ranges::minmax(face.corners, {}, above);
            if (above(lowest) > samePlane || above(highest) < -samePlane)
                continue;
            Polygon area;
            for (const Vector3& corner : face.corners)
                area.Add(corner);
            const Vector3 middle = (other.corners[0] + other.corners[1] + other.corners[2]) / 3.0f;
            for (std::size_t i = 0; i < 3; ++i)
            {
                const Vector3& corner = other.corners[i];
                const Vector3 side = glm::cross(other.normal, other.corners[(i + 1) % 3] - corner);
                // Turned towards the middle of the triangle, so its winding doesn't matter. Three
                // such cuts leave what both triangles cover.
                const Vector3 inward = glm::normalize(glm::dot(side, middle - corner) < 0 ? -side : side);
                area = Cut(area, [&](const Vector3& point) { return glm::dot(inward, point - corner); });
            }
            // Two faces may be slightly tilted to each other. These cuts leave the strip where
            // they are within the limit on either side. With the three before, a triangle grows to
            // eight corners at most, which a Polygon can hold.
            area = Cut(area, [&](const Vector3& point) { return samePlane - above(point); });
            area = Cut(area, [&](const Vector3& point) { return samePlane + above(point); });
            if (area.Count() > 2)
                areas.push_back({area, face.normal});
        }
    return areas;
}

std::vector<Solids::Fault> Solids::FindFlickering() const
{
    std::vector<Fault> faults;
    ForEachPair(
        samePlane,
        [&](std::size_t a, std::size_t b)
        {
            const Piece &first = _pieces[a], &second = _pieces[b];
            const float contrast = Contrast(first.color, second.color);
            if (contrast == 0)
                return;
            const std::vector<Area> areas = SharedAreas(first, second);
            const auto sum = [&](const auto& size)
            {
                return std::accumulate(
                    areas.begin(), areas.end(), 0.0f, [&](float all, const Area& area) { return all + size(area); });
            };
            // What is seen can't be more than the whole, so this saves the sampling for small
            // areas. A contrast of 0.1 needs at least 0.01 square metres.
            if (sum([](const Area& area) { return Size(area.outline); }) * contrast < barelySeen)
                return;
            std::vector<const Piece*> near;
            for (const Solids* solids = this; solids; solids = solids->_around)
                for (const Piece& other : solids->_pieces)
                    if (&other != &first && &other != &second && other.IsNear(first, covers[1]))
                        near.push_back(&other);
            Vector3 place;
            const auto seen = [&](const Area& area)
            {
                // Only faces that look down get the larger height. At 0.2 above flat ground such a
                // face counts as hidden, while one that looks up is seen.
                const float view = area.normal.y < -0.9f ? lowestView : 0;
                const auto isHidden = [&](const Vector3& point)
                {
                    return _isInGround(point, view) ||
                           std::ranges::any_of(near, [&](const Piece* piece) { return piece->Holds(point); });
                };
                return SeenSize(area.outline, area.normal, isHidden, place);
            };
            // The sum is worked out first and sets the place. To reach the limit at least one
            // sample must have been free, so the place is valid here.
            if (sum(seen) * contrast >= barelySeen)
                faults.push_back({first.thing, second.thing, place});
        });
    return faults;
}
