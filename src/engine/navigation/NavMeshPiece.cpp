/*
 * Sorts the triangles and solids of one shape by the tiles they can affect, then gathers what
 * several shapes bring to a single tile. The shares hold only numbers that point into the piece's
 * own geometry, and NavMeshSoup::Of follows them to copy the corners out. It looks the tile up
 * with at(), so each piece handed to it must have a share for that place, or std::out_of_range is
 * thrown.
 */
#include "engine/navigation/NavMeshPiece.h"

#include "engine/navigation/NavMeshLayers.h"

#include <algorithm>
#include <cmath>
#include <limits>

using namespace MeshGrid;

namespace
{
constexpr int worldTiles = 32;   // in each direction from the middle
constexpr float tooFar = 10'000; // metres; no object of this world reaches there

// The tile that holds a coordinate, or the nearest tile of the world.
int TileOf(float coordinate)
{
    // Clamping comes before the cast, because turning a float beyond the range of int into an int
    // is undefined. The result runs from -32 to 31.
    return static_cast<int>(std::fmin(std::fmax(std::floor(coordinate / tileSize), -worldTiles), worldTiles - 1));
}
} // namespace

std::pair<NavMeshPlace, NavMeshPlace> TilesBetween(const Vector3& min, const Vector3& max, float margin)
{
    return {
        {TileOf(min.x - margin), TileOf(min.z - margin)},
        {TileOf(max.x + margin), TileOf(max.z + margin)},
    };
}

NavMeshPiece::NavMeshPiece(NavMeshGeometry geometry) : _geometry(std::move(geometry))
{
    const std::vector<int>& indices = _geometry.Indices();
    // Neighbouring triangles mostly lie on the same tile.
    std::pair<NavMeshPlace, Share*> latest;
    // Visits the tiles under the box around the indices from first up to end, widened by the
    // border. A slanted triangle may so be listed in a tile that it doesn't touch itself.
    const auto forEachShare = [&](std::size_t first, std::size_t end, const auto& call)
    {
        Vector3 min(std::numeric_limits<float>::max());
        Vector3 max(std::numeric_limits<float>::lowest());
        for (std::size_t i = first; i < end; ++i)
        {
            const Vector3& point = _geometry.Vertices()[static_cast<std::size_t>(indices[i])];
            min = glm::min(min, point);
            max = glm::max(max, point);
        }
        const Vector3 reach = glm::max(glm::abs(min), glm::abs(max));
        // One corner too far out drops the whole triangle or solid. An empty range ends here too,
        // as its box still has the extreme starting values.
        if (!(std::max({reach.x, reach.y, reach.z}) < tooFar))
            return;
        const auto [from, to] = TilesBetween(min, max, borderCells * cellSize);
        for (int z = from.second; z <= to.second; ++z)
            for (int x = from.first; x <= to.first; ++x)
            {
                // The pointer may be kept because a std::map never moves its entries when others
                // are added.
                if (const NavMeshPlace place(x, z); !latest.second || latest.first != place)
                    latest = {place, &_shares[place]};
                call(*latest.second);
            }
    };
    std::size_t next = 0;
    const auto putTriangles = [&](std::size_t end)
    {
        // Takes the triangles outside of solids. With 60 indices and one solid from 6 to 42, these
        // start at 0 and 3, then at 42 to 57. The solids must therefore be sorted and must not
        // overlap.
        for (; next < end; next += 3)
            forEachShare(
                next, next + 3, [&](Share& share) { share.triangles.push_back(static_cast<std::uint32_t>(next)); });
    };
    const auto& solids = _geometry.Solids();
    for (std::size_t i = 0; i < solids.size(); ++i)
    {
        putTriangles(solids[i].first);
        forEachShare(
            solids[i].first, solids[i].end,
            [&](Share& share) { share.solids.push_back(static_cast<std::uint32_t>(i)); });
        next = solids[i].end;
    }
    putTriangles(indices.size());
}

NavMeshSoup NavMeshSoup::Of(
    const std::vector<std::shared_ptr<const NavMeshPiece>>& pieces, const NavMeshPlace& place, float lowest)
{
    NavMeshSoup soup;
    const auto add = [&](const NavMeshGeometry& geometry, std::size_t first, std::size_t end)
    {
        const std::size_t begin = soup.corners.size();
        float top = std::numeric_limits<float>::lowest();
        for (std::size_t i = first; i < end; ++i)
        {
            const Vector3& corner = geometry.Vertices()[static_cast<std::size_t>(geometry.Indices()[i])];
            top = std::max(top, corner.y);
            soup.corners.push_back(corner);
        }
        // A shape goes only if its highest corner is too low; one that reaches up to the limit
        // stays whole.
        if (top < lowest)
            soup.corners.resize(begin);
        return soup.corners.size() > begin;
    };
    const auto addTriangles = [&](bool ofRoofs)
    {
        for (const auto& piece : pieces)
            if (piece->Geometry().IsRoof() == ofRoofs)
                for (const std::uint32_t first : piece->Shares().at(place).triangles)
                    add(piece->Geometry(), first, first + 3);
        return soup.corners.size();
    };
    soup.groundEnd = addTriangles(false);
    soup.roofsEnd = addTriangles(true);
    for (const auto& piece : pieces)
        for (const std::uint32_t i : piece->Shares().at(place).solids)
        {
            const NavMeshGeometry::Solid& solid = piece->Geometry().Solids()[i];
            // The start is noted before add() appends, as the solid needs its range in the soup,
            // not in its piece. A solid that was left out gets no entry.
            if (const std::size_t first = soup.corners.size(); add(piece->Geometry(), solid.first, solid.end))
                soup.solids.push_back({first, soup.corners.size(), solid.isBank});
        }
    return soup;
}
