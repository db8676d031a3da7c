#pragma once

#include "engine/math/Vectors.h"

#include <optional>

// Where to run from a danger, at most `reach` metres: to where it is farthest away, but rather on a free way than to a
// wall, and never to ground below `lowest`. None if there is nowhere to go.
std::optional<Vector3> FindEscape(const Vector3& here, const Vector3& danger, float reach, float lowest);
