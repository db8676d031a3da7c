#pragma once

#include "engine/math/Vectors.h"

class NavMesh;
class dtPathCorridor;
class dtQueryFilter;

// Steps along an agent's path that get it over gaps between polygons. The corridor holds its place and its path.

// Where tiles meet, polygons may leave a gap as thin as a hair. A step that ends in it would lead to the nearest wall,
// however far away, so it goes a little further.
void StepTo(dtPathCorridor& corridor, const NavMesh& mesh, const dtQueryFilter& filter, Vector3 target);
// Rounding may keep an agent at a corner of the mesh, or turn it to and fro where polygons of its path meet in a point.
// So it steps into the farthest polygon that touches its place. No wall is as thin as the gap that it may cross. False
// if there is no such polygon.
bool StepOver(dtPathCorridor& corridor, const NavMesh& mesh);
