#pragma once

#include "engine/math/Vectors.h"

#include <optional>

namespace Game
{
// A random point within a radius around a place, and the nearest ground if the navigation mesh has some within
// `sampleDistance`. The ground can be reached on foot from the place, so it is never a roof.
struct SpawnPlace
{
    SpawnPlace(const Vector3& around, float radius, float sampleDistance);
    Vector3 point;
    std::optional<Vector3> ground;
};

// Whether the point is neither in a house nor in a cave.
bool IsUnderOpenSky(const Vector3& point);

// Whether the player would notice somebody who appears or vanishes at the place: it is near, or ahead and not far away.
bool IsInSight(const Vector3& place, float near, float far); // metres

// The same for a creature that might attack him at once. While a scene is loading, nobody sees it come.
bool IsSeenToCome(const Vector3& place);

// The place itself, or if the player would see a creature come there, ground about as far from him that he doesn't see
// and from which it can walk there.
Vector3 FindUnseenPlace(const Vector3& place);

// Where to spawn creatures that belong to a place: at the place itself, or on the nearest ground under the open sky if
// the player has built something over it, or walls all around it.
Vector3 FindFreePlace(const Vector3& place);
} // namespace Game
