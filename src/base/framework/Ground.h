#pragma once

#include "engine/math/Shapes.h"

// Where somebody comes who walks that way over the ground, up and down with it. Without ground within 0.75 below the
// last step, hasGround is false.
Vector3 WalkOverGround(const Vector3& from, const Vector3& way, int groundMask, bool& hasGround);
