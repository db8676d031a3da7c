/*
 * Turns one layer of walkable cells into the data of a Detour tile. It marks the cuts in a copy of
 * the layer, so the same ground can be used again with others, then goes from regions over
 * outlines to polygons and packs them. An empty result stands for a failed step as well as for a
 * tile without polygons.
 */
#include "engine/navigation/NavMeshPolygons.h"

#include "engine/navigation/NavMeshLayers.h"

#include <DetourCommon.h>
#include <DetourNavMesh.h>
#include <DetourNavMeshBuilder.h>
#include <DetourTileCacheBuilder.h>

using namespace MeshGrid;

std::vector<unsigned char> MakePolygons(const NavMeshLayer& ground, const std::vector<NavMeshCut>& cuts)
{
    constexpr float maxOutlineError = 1.3f;
    dtTileCacheAlloc allocator;
    // One deleter serves all three types and refers to the allocator, which is declared first so
    // that it outlives them.
    const auto free = [&](auto* object)
    {
        if constexpr (std::is_same_v<decltype(object), dtTileCacheLayer*>)
            dtFreeTileCacheLayer(&allocator, object);
        else if constexpr (std::is_same_v<decltype(object), dtTileCacheContourSet*>)
            dtFreeTileCacheContourSet(&allocator, object);
        else
            dtFreeTileCachePolyMesh(&allocator, object);
    };
    const std::unique_ptr<dtTileCacheLayer, decltype(free)> layer(ground.Copy(allocator), free);
    if (!layer)
        return {};
    // All gates are applied before the first is opened, and the other cuts come last, so they have
    // the final word over whatever Open writes.
    for (const NavMeshCut& cut : cuts)
        if (cut.IsGate())
            Apply(cut, *layer);
    for (const NavMeshCut& cut : cuts)
        if (cut.IsGate())
            Open(cut, ground, *layer);
    for (const NavMeshCut& cut : cuts)
        if (!cut.IsGate())
            Apply(cut, *layer);

    const std::unique_ptr<dtTileCacheContourSet, decltype(free)> outlines(dtAllocTileCacheContourSet(&allocator), free);
    const std::unique_ptr<dtTileCachePolyMesh, decltype(free)> polygons(dtAllocTileCachePolyMesh(&allocator), free);
    // Each step reads what the one before it made, so the chain stops at the first failure.
    if (dtStatusFailed(dtBuildTileCacheRegions(&allocator, *layer, climbCells)) ||
        dtStatusFailed(dtBuildTileCacheContours(&allocator, *layer, climbCells, maxOutlineError, *outlines)) ||
        dtStatusFailed(dtBuildTileCachePolyMesh(&allocator, *outlines, *polygons)) || polygons->npolys == 0)
        return {};

    for (int i = 0; i < polygons->npolys; ++i)
    {
        const unsigned char area = polygons->areas[i];
        polygons->flags[i] = area == shutGate ? shutGateFlag : area == doorway ? doorwayFlag : wayFlag;
    }
    dtNavMeshCreateParams params{};
    params.verts = polygons->verts;
    params.vertCount = polygons->nverts;
    params.polys = polygons->polys;
    params.polyAreas = polygons->areas;
    params.polyFlags = polygons->flags;
    params.polyCount = polygons->npolys;
    // Vertices count cells from bmin; cs and ch turn them into world units and must match the
    // layer's grid.
    params.nvp = DT_VERTS_PER_POLYGON;
    params.walkableHeight = agentHeight;
    params.walkableRadius = agentRadius;
    params.walkableClimb = agentClimb;
    params.tileX = layer->header->tx;
    params.tileY = layer->header->ty;
    params.cs = cellSize;
    params.ch = cellHeight;
    dtVcopy(params.bmin, layer->header->bmin);
    dtVcopy(params.bmax, layer->header->bmax);
    unsigned char* data = nullptr;
    int size = 0;
    if (!dtCreateNavMeshData(&params, &data, &size))
        return {};
    // Detour allocated the data, so it is copied and then given back through dtFree.
    std::vector<unsigned char> result(data, data + size);
    dtFree(data);
    return result;
}
