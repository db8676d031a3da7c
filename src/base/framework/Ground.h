#pragma once

#include "engine/math/Shapes.h"
#include "engine/object/Object.h"

class Renderer;

// Too steep to stand on: a wall, a cliff, a ceiling.
bool IsSteep(const Vector3& normal);

// The point that a walker reaches who starts at `from` and goes `way`, following the ground up and down, as far as he
// can be seen from the start. hasGround is false if there is no ground within 0.75 below him there.
Vector3 WalkOverGround(const Vector3& from, const Vector3& way, int groundMask, bool& hasGround);

// How far the sea covers all that is seen of a thing; 0 if a part of it sticks out. Caves have no sea.
float DepthUnderSea(const std::vector<Ref<Renderer>>& look);
// Whether the ground below this place lies under the sea, so that nobody can build on it.
bool IsOverSea(const Vector3& place, int groundMask);
