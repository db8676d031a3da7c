#pragma once

#include "engine/math/Vectors.h"

#include <array>
#include <cstdint>

class NavMesh;
class dtQueryFilter;

// Queries of the mesh that the navigation and its agents share. The library identifies polygons by numbers.
struct MeshPoint
{
    unsigned polygon = 0; // none if there is no mesh near
    Vector3 position;
};

struct MeshRoute
{
    std::array<unsigned, 256> polygons;
    int count = 0;
    Vector3 end; // the target, or the nearest point to it that can be reached
    bool isComplete = false;
    bool isCut = false; // the search ended early: the way goes on beyond this route
    int searched = 0;   // nodes that the search visited
};

// How far from the mesh the ends of a path may be: inside a building that was cut out of it, or on a roof.
inline constexpr Vector3 reachOfPathEnds{4, 4, 4};

float FlatDistance(const Vector3& a, const Vector3& b); // along the ground
Vector3 ToVector(const float* point);

MeshPoint FindNearest(const NavMesh& mesh, const Vector3& point, const Vector3& reach, const dtQueryFilter& filter);
MeshRoute FindRoute(const NavMesh& mesh, const MeshPoint& from, const MeshPoint& to, const dtQueryFilter& filter);
