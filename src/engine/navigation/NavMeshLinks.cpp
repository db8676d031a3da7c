/*
 * Goes through the links that lead out of a tile and looks in the polygon at the other end for one
 * that leads back. Where it is missing, a link is taken from the other tile's free list and put at
 * the front of that polygon's list. It starts from existing links, so the tile has to be connected
 * to its neighbours first. If the other tile has no free link left, the way stays open in one
 * direction only.
 */
#include "engine/navigation/NavMeshLinks.h"

#include <DetourNavMesh.h>

#include <algorithm>
#include <cmath>

namespace
{
// The two ends of an edge, and the axis along which it runs: an edge at the border of a tile follows x or z.
std::pair<float, float> EdgeOf(const dtMeshTile& tile, const dtPoly& polygon, int edge, int axis)
{
    const auto end = [&](int vertex) { return tile.verts[polygon.verts[vertex] * 3 + axis]; };
    return {end(edge), end((edge + 1) % polygon.vertCount)};
}
} // namespace

void LinkBack(const dtNavMesh& mesh, const dtMeshTile& tile)
{
    for (int i = 0; i < tile.header->polyCount; ++i)
    {
        const dtPoly& polygon = tile.polys[i];
        const dtPolyRef own = mesh.getPolyRefBase(&tile) | static_cast<dtPolyRef>(i);
        for (unsigned at = polygon.firstLink; at != DT_NULL_LINK; at = tile.links[at].next)
        {
            const dtLink& link = tile.links[at];
            if (link.side == 0xff)
                continue; // it doesn't lead out of the tile
            const dtMeshTile* found = nullptr;
            const dtPoly* unused = nullptr;
            mesh.getTileAndPolyByRefUnsafe(link.ref, &found, &unused);
            auto& other = const_cast<dtMeshTile&>(*found); // the library offers no other way to add a link
            dtPoly& neighbour = other.polys[unused - found->polys];
            unsigned back = neighbour.firstLink;
            while (back != DT_NULL_LINK && other.links[back].ref != own)
                back = other.links[back].next;
            // Either there is a way back already, or the other tile can't hold another link.
            if (back != DT_NULL_LINK || other.linksFreeList == DT_NULL_LINK)
                continue;

            // Sides 0 and 4 face along x, so their edges run along z; the others run along x.
            const int axis = link.side == 0 || link.side == 4 ? 2 : 0;
            const auto [start, end] = EdgeOf(tile, polygon, link.edge, axis);
            // The same border seen from the other tile: 0 becomes 4, and 6 becomes 2.
            const int side = (link.side + 4) % 8;
            for (int edge = 0; edge < neighbour.vertCount; ++edge)
            {
                if (neighbour.neis[edge] != (DT_EXT_LINK | side))
                    continue;
                const auto [first, last] = EdgeOf(other, neighbour, edge, axis);
                // The position along the neighbour's edge from 0 to 1, whichever way it runs. On
                // an edge from 8 to 0, places 2 and 4 give 0.75 and 0.5.
                const auto share = [&](float place)
                { return std::clamp((place - first) / (last - first), 0.0f, 1.0f); };
                const auto [from, to] = std::minmax({share(start), share(end)});
                // The edges don't overlap, or meet only in a point.
                if (to - from <= 0)
                    continue;
                const unsigned made = std::exchange(other.linksFreeList, other.links[other.linksFreeList].next);
                // The shared part is kept in bytes and rounded inwards: 0.5 to 0.75 becomes 128 to
                // 191.
                other.links[made] = {
                    own,
                    neighbour.firstLink,
                    static_cast<unsigned char>(edge),
                    static_cast<unsigned char>(side),
                    static_cast<unsigned char>(std::ceil(from * 255)),
                    static_cast<unsigned char>(to * 255)};
                neighbour.firstLink = made;
                break;
            }
        }
    }
}
