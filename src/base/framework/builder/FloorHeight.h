#pragma once

#include <vector>

// How high a foundation stands. Each function leaves the preview where it was.
namespace Framewright::Runtimes
{
class PartBehaviour;

// By how much a free one stands above the ground that is aimed at, at least: a slope may reach into it, and in shallow
// water it stands on its poles.
float LeastLift(PartBehaviour& preview);
// The best lift, which is no less than that. On a slope it stands higher than it must, so that the floors which are
// built on to it can be level with it, as long as the player can climb its sides.
float BestLift(PartBehaviour& preview, float least, int ground);

struct FloorStep
{
    float height = 0; // above the place that the socket gives
    bool isHigher = false;
    bool isTooHigh = false; // for a floor beside it
};
// Where the ground doesn't leave room for a floor that is level with the one it joins, it goes higher. It is level with
// as many floors around it as possible, and no more than the highest step from any.
FloorStep StepOverGround(PartBehaviour& preview, const std::vector<float>& steps);
} // namespace Framewright::Runtimes
