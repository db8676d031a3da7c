/*
 * Changes the cells of a tile cache layer where obstacles, gates and doorways stand. Apply closes
 * the cells round a cut, and Open then lays a strip of gate cells through the middle of a gate and
 * links them to their neighbours. Open must come after Apply, which would close the strip again.
 * Both pick their cells through ForEachCell, which works in the cut's own space, and ReachOf tells
 * how far round a cut the mesh may change.
 */
#include "engine/navigation/NavMeshCuts.h"

#include "engine/navigation/NavMesh.h"
#include "engine/navigation/NavMeshLayers.h"

#include <DetourTileCacheBuilder.h>

#include <algorithm>
#include <cmath>

using namespace MeshGrid;

namespace
{
// Calls with each cell that is near the cut's height, and with its place in the cut's own space.
template <class Call>
void ForEachCell(const NavMeshCut& cut, const dtTileCacheLayerHeader& header, const auto& heightAt, Call call)
{
    // Turns the offset from the world's axes to the cut's. With a yaw of 90 degrees, a cell 2
    // metres along the world's x gets the place (0, 2), which is on the cut's own z.
    const float cosine = std::cos(cut.yawRadians);
    const float sine = std::sin(cut.yawRadians);
    for (int z = 0; z < header.height; ++z)
        for (int x = 0; x < header.width; ++x)
        {
            // The half leads to the middle of the cell instead of its edge.
            const float dx = header.bmin[0] + (static_cast<float>(x) + 0.5f) * cellSize - cut.center.x;
            const float dz = header.bmin[2] + (static_cast<float>(z) + 0.5f) * cellSize - cut.center.z;
            const float y = header.bmin[1] + static_cast<float>(heightAt(z * header.width + x)) * cellHeight;
            // An agent standing in the cell takes up the heights from y to y + agentHeight, and
            // these must meet the cut's. A cut from 0 to 2 thus concerns ground from -agentHeight
            // up to 2.
            if (y <= cut.center.y + cut.halfExtents.y && y + agentHeight >= cut.center.y - cut.halfExtents.y)
                call(x, z, dx * cosine - dz * sine, dx * sine + dz * cosine);
        }
}
} // namespace

float ReachOf(const NavMeshCut& cut)
{
    // The distance to a corner holds for any yaw: half extents of 3 and 4 give 5. What is added
    // matches the length in Open and exceeds the margin in Apply, so it has to grow along with
    // them.
    return std::max(cut.radius, std::hypot(cut.halfExtents.x, cut.halfExtents.z)) + NavMesh::AgentRadius + 4 * cellSize;
}

void Apply(const NavMeshCut& cut, dtTileCacheLayer& layer)
{
    constexpr float margin = NavMesh::AgentRadius + cellSize;
    constexpr float halfWay = 0.2f; // so narrow that bodies keep clear of the posts
    ForEachCell(
        cut, *layer.header, [&](int cell) { return layer.heights[cell]; },
        [&](int x, int z, float placeX, float placeZ)
        {
            // How far the cell lies beyond the sides, 0 within them. Half extents of 2 and 0.5 and
            // a place of (5, 4.5) give 3 and 4, so the cell is 5 away from the box's corner.
            const float outX = std::max(0.0f, std::abs(placeX) - cut.halfExtents.x);
            const float outZ = std::max(0.0f, std::abs(placeZ) - cut.halfExtents.z);
            const float out = cut.radius > 0 ? std::hypot(placeX, placeZ) - cut.radius : std::hypot(outX, outZ);
            unsigned char& area = layer.areas[z * layer.header->width + x];
            // Closed cells stay closed, so a doorway can't open a way through something else.
            if (out >= margin || area == DT_TILECACHE_NULL_AREA)
                return;
            const bool isWay = cut.gate == NavMeshCut::Gate::Doorway && std::abs(placeX) < halfWay;
            if (!isWay)
                area = DT_TILECACHE_NULL_AREA;
            else if (area == DT_TILECACHE_WALKABLE_AREA)
                area = doorway;
        });
}

void Open(const NavMeshCut& gate, const NavMeshLayer& ground, dtTileCacheLayer& layer)
{
    constexpr float halfWidth = 0.35f, length = NavMesh::AgentRadius + 4 * cellSize;
    constexpr std::pair<int, int> directions[] = {{-1, 0}, {0, 1}, {1, 0}, {0, -1}}; // in the library's order
    const dtTileCacheLayerHeader& header = *layer.header;
    // The ground's heights are stored with an offset, and without it they may fall below 0, which
    // the layer's bytes can't hold.
    const auto heightAt = [&](int cell)
    { return ground.heights[static_cast<std::size_t>(cell)] - NavMeshLayer::below; };
    const auto forEachCell = [&](const auto& call)
    {
        ForEachCell(
            gate, header, heightAt,
            [&](int x, int z, float placeX, float placeZ)
            {
                if (std::abs(placeX) < halfWidth && std::abs(placeZ) < gate.halfExtents.z + length)
                    call(x, z, z * header.width + x);
            });
    };
    // All cells get their areas and heights before any are linked, as a link depends on both of
    // its cells. Choosing by the ground's heights gives both passes the same cells, although this
    // one changes the layer's.
    forEachCell(
        [&](int, int, int cell)
        {
            if (layer.areas[cell] != DT_TILECACHE_NULL_AREA || !ground.hasGround[static_cast<std::size_t>(cell)])
                return;
            layer.areas[cell] = gate.gate == NavMeshCut::Gate::Open ? openGate : shutGate;
            layer.heights[cell] = static_cast<unsigned char>(std::max(heightAt(cell), 0));
        });
    forEachCell(
        [&](int x, int z, int cell)
        {
            if (layer.areas[cell] == DT_TILECACHE_NULL_AREA)
                return;
            for (int way = 0; way < 4; ++way)
            {
                const int toX = x + directions[way].first, toZ = z + directions[way].second;
                const int beside = toZ * header.width + toX;
                if (toX < 0 || toX >= header.width || toZ < 0 || toZ >= header.height)
                    layer.cons[cell] |= static_cast<unsigned char>(1 << (way + 4)); // on to the next tile
                else if (
                    layer.areas[beside] != DT_TILECACHE_NULL_AREA &&
                    std::abs(layer.heights[beside] - layer.heights[cell]) <= climbCells)
                {
                    layer.cons[cell] |= static_cast<unsigned char>(1 << way);
                    // The neighbour may lie outside the strip and so not get its own turn. The
                    // opposite of way 1 is 3, so bit 1 is set here and bit 3 there.
                    layer.cons[beside] |= static_cast<unsigned char>(1 << ((way + 2) % 4));
                }
            }
        });
}
