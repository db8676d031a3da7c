#pragma once

#include "engine/scene/Transform.h"

// Where somebody comes who walks straight ahead over the ground, up and down with it. Without ground within 0.75 below
// the last step, hasGround is false.
Vector3 WalkOverGround(const Transform& from, float distance, int groundMask, bool& hasGround);
