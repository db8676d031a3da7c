#pragma once

class Collider;

// Takes the player to a thing that he wants to use and that is a little out of reach.
class IWayToThings
{
public:
    virtual ~IWayToThings() = default;
    virtual bool BeginUse(const Collider& thing) = 0; // false: he has to walk there himself
};
