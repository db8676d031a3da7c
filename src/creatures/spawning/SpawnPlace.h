#pragma once

#include "engine/math/Vectors.h"

#include <optional>

namespace Game
{
// A random point around a place, up to so far away, and the ground nearest to it if the navigation mesh has some within
// `sampleDistance`. One can walk there from the place: it is on no roof.
struct SpawnPlace
{
    SpawnPlace(const Vector3& around, float radius, float sampleDistance);
    Vector3 point;
    std::optional<Vector3> ground;
};

// Not in a house, nor in a cave.
bool IsUnderOpenSky(const Vector3& point);

// Where creatures appear that belong to a place: there, or on the nearest ground under the open sky if the player has
// built something over it, or walls all around it.
Vector3 FindFreePlace(const Vector3& place);
} // namespace Game
