#pragma once

#include "engine/math/Math.h"

namespace Game
{
// Whether somebody is about who could strike, or has just died: one still strikes then. Prey doesn't count.
bool IsAnEnemyNear(const Vector3& place);
} // namespace Game
