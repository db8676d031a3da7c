#pragma once

#include "engine/math/Shapes.h"

namespace Framewright::Runtimes
{
// Where the player stands in this frame, and where he looks while he builds.
struct BuilderSight
{
    Ray ray;               // from the camera through the dot
    Vector3 feet;          // of the player, or the place that he points at from above
    float reach;           // metres from there
    float width;           // degrees from the dot
    int obstacles, ground; // layers
};
} // namespace Framewright::Runtimes
