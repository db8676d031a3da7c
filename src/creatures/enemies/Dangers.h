#pragma once

#include "engine/math/Math.h"

namespace Game
{
// Whether somebody alive is about who could strike. Prey doesn't count.
bool IsAnEnemyNear(const Vector3& place);
} // namespace Game
