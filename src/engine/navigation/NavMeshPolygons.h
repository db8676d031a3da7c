#pragma once

#include "engine/navigation/NavMeshCuts.h"

#include <vector>

// What agents are of a polygon's way: all, those that open gates, or those that fit through doorways.
inline constexpr unsigned short wayFlag = 1, shutGateFlag = 2, doorwayFlag = 4;

// The polygons of a layer, without what these cuts take away, in the library's form. None if nobody can walk there.
std::vector<unsigned char> MakePolygons(const NavMeshLayer& ground, const std::vector<NavMeshCut>& cuts);
