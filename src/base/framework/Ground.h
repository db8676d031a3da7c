#pragma once

#include "engine/math/Shapes.h"
#include "engine/object/Object.h"

class Renderer;

// The point that a walker reaches who starts at `from` and goes `way`, following the ground up and down. hasGround is
// false if there is no ground within 0.75 below the last step.
Vector3 WalkOverGround(const Vector3& from, const Vector3& way, int groundMask, bool& hasGround);

// How far the sea covers all that is seen of a thing; 0 if a part of it sticks out. Caves have no sea.
float DepthUnderSea(const std::vector<Ref<Renderer>>& look);
