#pragma once

#include "engine/math/Vectors.h"

// What creatures do when a wall keeps them from their target.
namespace Game::AI
{
// Leads round a target, each time a little further away from it. Mostly it keeps to one direction.
class WayRound
{
public:
    Vector3 Next(const Vector3& here, const Vector3& target, float further = 1.5f, float farthest = 12); // metres

private:
    float _side = 1;
};

// Notices that a creature hardly gets on, whatever holds it up. It has to be asked in each frame.
class Progress
{
public:
    // Whether that has lasted so many seconds. Then the count begins anew, so that the creature can try another way.
    bool IsHeldUp(const Vector3& place, double seconds);

private:
    Vector3 _place;
    double _since = 0, _askedAt = 0;
};
} // namespace Game::AI
