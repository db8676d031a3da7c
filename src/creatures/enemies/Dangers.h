#pragma once

#include "engine/math/Math.h"

namespace Game
{
// Whether an enemy is near that could strike, or that has just died, as the player may still strike then. Not for prey.
bool IsAnEnemyNear(const Vector3& place);
} // namespace Game
