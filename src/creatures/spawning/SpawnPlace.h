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
} // namespace Game
