#pragma once

#include "engine/math/Shapes.h"
#include "engine/physics/Physics.h"

class Camera;

namespace Framewright::Runtimes
{
class PartBehaviour;

// Where the player stands in this frame, and what he looks at while he builds.
struct BuilderSight
{
    const Camera& camera;
    bool isThirdPerson;    // the camera is behind him: what it sees isn't always in front of him
    Ray ray;               // from the camera through the dot
    Vector3 feet;          // of the player, or the place that he points at from above; distances are measured from here
    float reach;           // metres
    float extraReach;      // some steps that he may stand farther away, if he clearly means a house
    float width;           // degrees from the dot, within which he means a socket
    int obstacles, ground; // layers
    // He has just put up an outer wall and still stands and looks the same way: he means to close the house, not to
    // divide it.
    bool closesWalls;

    void FindDot();               // sets all that follows
    Ray rayFromPlayer;            // the same, without what is between the camera and him
    Ref<PartBehaviour> partAtDot; // within reach and extraReach
    RaycastHit dot;               // there, or on the ground; without a collider: nothing is near enough
    bool isOnAPart = false;       // he stands on one

    float FarReach() const { return reach + (isThirdPerson && partAtDot ? extraReach : 0); }
    bool IsAtAWall() const; // has the dot on one that is in reach
    bool IsInView(const Vector3& place) const;
    bool IsNearDot(const Vector3& place, float degrees = 25) const; // he aims there, even if he can't have that place
};
} // namespace Framewright::Runtimes
