#pragma once

#include "engine/math/Vectors.h"

#include <optional>

// Where to run from a danger, at most `reach` metres: straight away from it, or as little aside as possible, if that
// way is free or has enough room before a wall; else to where the danger is farthest. It never leads to ground below
// `lowest`. None if there is nowhere to go.
std::optional<Vector3> FindEscape(const Vector3& here, const Vector3& danger, float reach, float enough, float lowest);
