#pragma once

#include "engine/math/Shapes.h"
#include "engine/object/Object.h"

namespace Framewright::Runtimes
{
class SocketBehaviour;

// Where the player stands in this frame, and where he looks while he builds.
struct BuilderSight
{
    Ray ray;                    // from the camera through the dot
    float start = 0, end = 0;   // metres along it: level with the player, and at what the dot lies on
    Vector3 feet;               // of the player, or the place that he points at from above
    float reach;                // metres from there
    float width;                // degrees from the dot
    int obstacles, ground;      // layers
    Ref<SocketBehaviour> shown; // where the preview stands, or none
};
} // namespace Framewright::Runtimes
