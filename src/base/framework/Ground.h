#pragma once

#include "engine/math/Shapes.h"

// The point that a walker reaches who starts at `from` and goes `way`, following the ground up and down. hasGround is
// false if there is no ground within 0.75 below the last step.
Vector3 WalkOverGround(const Vector3& from, const Vector3& way, int groundMask, bool& hasGround);
