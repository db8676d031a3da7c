#pragma once

#include "engine/navigation/NavMeshGeometry.h"

#include <cstdint>
#include <map>
#include <memory>

using NavMeshPlace = std::pair<int, int>; // a tile: x and z on the grid

// A shape that stands in the world, sorted into the tiles whose ground depends on it.
class NavMeshPiece
{
public:
    struct Share // what reaches into one tile
    {
        std::vector<std::uint32_t> triangles; // the first index of each
        std::vector<std::uint32_t> solids;    // by their places in the list
    };

    explicit NavMeshPiece(NavMeshGeometry geometry);

    const NavMeshGeometry& Geometry() const { return _geometry; }
    const std::map<NavMeshPlace, Share>& Shares() const { return _shares; }

private:
    NavMeshGeometry _geometry;
    std::map<NavMeshPlace, Share> _shares;
};

// All that reaches into a tile: triangles, three corners each.
struct NavMeshSoup
{
    std::vector<Vector3> corners; // of the ground, then of roofs, then of each solid
    std::size_t groundEnd = 0;
    std::size_t roofsEnd = 0;
    std::vector<NavMeshGeometry::Solid> solids;

    // Shapes that lie below the lowest height are left out.
    static NavMeshSoup Of(
        const std::vector<std::shared_ptr<const NavMeshPiece>>& pieces, const NavMeshPlace& place, float lowest);
};

// The first and the last tile whose ground depends on objects between these points.
std::pair<NavMeshPlace, NavMeshPlace> TilesBetween(const Vector3& min, const Vector3& max, float margin);
