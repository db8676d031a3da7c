#pragma once

#include "engine/math/Vectors.h"

namespace Framewright::Runtimes
{
class PartBehaviour;

// Whether stairs that are put where this preview stands would shut off the floor beside them, or the player on it, from
// the ground outside.
bool BlocksWayOut(const PartBehaviour& stairs, const Vector3& player, int obstacles);
} // namespace Framewright::Runtimes
