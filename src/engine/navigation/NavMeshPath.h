#pragma once

#include "engine/math/Vectors.h"

#include <vector>

// A way over the navigation mesh.
struct NavMeshPath
{
    enum class Status
    {
        Complete, // it ends at the target
        Partial,  // it ends at the nearest point that can be reached
        Invalid,  // the start or the target is nowhere near the mesh
    };
    Status status = Status::Invalid;
    std::vector<Vector3> corners; // start and end included; none when invalid
};

// Where a line along the mesh ended.
struct NavMeshHit
{
    Vector3 position;
    Vector3 normal; // of the edge that stopped it; none if it got through
    float distance = 0;
};
