#pragma once

#include "engine/scene/GameObject.h"

class BlowTarget;
class Collider;

// Whether it belongs to a building that has been struck before.
bool IsBattered(const GameObject& thing);
// Such parts show their health, so that whoever takes a house down sees it give way, unless he is building.
bool ShowsHealth(const Collider& part);
// The part of a building that a blow would damage, with a tool that reaches so far, or none.
Ref<GameObject> FindStruckBuilding(const Transform& player, float tool);

// Keeps the player's walls from a click that was meant for something else. An intact wall only gives way at the second
// press, or to whoever holds the button, as he has been told by then. Whoever fells the tree beside it easily has the
// dot on the wall, so he is told twice.
class SparedWall
{
public:
    // Whether a blow that would strike this thing, or none, shall do nothing yet but warn. It counts as a warning.
    bool Warn(const Transform& player, const BlowTarget& target, const Ref<GameObject>& wall);
    void Forget() { _warnings = 0; } // he doesn't insist on the wall

private:
    bool Warn(const Ref<GameObject>& wall, bool isBesideWork);

    Ref<GameObject> _wall;
    int _warnings = 0, _warnedPress = -1;
    double _warnedAt = 0;
};
