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

// Keeps the player's walls from blows that were meant for the tree or the rock beside them. Whoever fells that tree
// easily has the dot on the wall, so an intact wall only gives way at the third press, or after some seconds of blows,
// as he has been told twice by then.
class SparedWall
{
public:
    // Whether a blow at what he looks at shall do nothing yet but warn. It counts as a warning.
    bool Warn(const Transform& player, const BlowTarget& target, float tool);
    void Forget() { _warnings = 0; } // he doesn't insist on the wall

private:
    bool Warn(const Ref<GameObject>& wall);

    Ref<GameObject> _wall;
    int _warnings = 0, _warnedPress = -1;
    double _warnedAt = 0;
};
