#pragma once

class dtNavMesh;
struct dtMeshTile;

// The library links an edge at the border of a tile to no more than four polygons of the next tile. Others could be
// left through this edge, but not entered: agents would take detours, or turn back for ever. This adds the missing
// links from other tiles to the polygons of this one.
void LinkBack(const dtNavMesh& mesh, const dtMeshTile& tile);
