#pragma once

#include "engine/math/Vectors.h"

#include <memory>
#include <vector>

struct NavMeshSoup;
struct dtTileCacheAlloc;
struct dtTileCacheLayer;
struct dtTileCacheLayerHeader;
struct rcCompactHeightfield;
struct rcHeightfieldLayer;

// The navigation mesh is made from square cells, and so are its tiles. All lengths are in metres.
namespace MeshGrid
{
inline constexpr float cellSize = 0.25f;
inline constexpr float cellHeight = 0.2f;
inline constexpr int tileCells = 64;
inline constexpr float tileSize = tileCells * cellSize;
inline constexpr float agentRadius = 0.4f;
inline constexpr float agentHeight = 1.8f;
inline constexpr float agentClimb = 0.4f;
inline constexpr int climbCells = static_cast<int>(agentClimb / cellHeight);
inline constexpr int borderCells = 5; // around a tile: the agent's radius and 3 more
} // namespace MeshGrid

// One storey of the ground on a tile.
struct NavMeshLayer
{
    static constexpr int none = 0xff; // the height of a cell without ground
    // How far gates and the edges of polygons reach beyond the cells that agents can enter.
    static constexpr int ledgeCells = 6;
    static constexpr int below = ledgeCells * 2; // cells of height; the ground beside the layer may be lower than it

    NavMeshLayer();

    std::unique_ptr<unsigned char, void (*)(unsigned char*)> data; // of the library
    int size = 0;
    // Of each cell, counted from `below` the layer's lowest one. Agents can't enter the outermost of these cells, but
    // the edges of polygons run there.
    std::vector<unsigned char> heights;
    std::vector<unsigned char> hasGround; // also where a wall is too near for an agent

    std::vector<unsigned char> polygons; // while nothing is cut out of them; see MakePolygons

    // The layout that dtBuildTileCacheLayer writes begins with it.
    const dtTileCacheLayerHeader& Header() const
    {
        return *reinterpret_cast<const dtTileCacheLayerHeader*>(data.get());
    }
    // A copy of the library's data that can be changed; none if it fails.
    dtTileCacheLayer* Copy(dtTileCacheAlloc& allocator) const;
    void FindHeights(const rcHeightfieldLayer& layer, const rcCompactHeightfield& field);
};

// The ground of a tile: x and z on the grid.
std::vector<NavMeshLayer> BuildLayers(const NavMeshSoup& soup, const std::pair<int, int>& place);
