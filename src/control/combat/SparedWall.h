#pragma once

#include "engine/scene/GameObject.h"

// Whether it belongs to a building that has been struck before.
bool IsBattered(const GameObject& thing);

// Keeps the player's walls from blows that were meant for the tree or the rock beside them. Whoever fells that tree
// easily has the dot on the wall, so an intact wall only gives way at the third press, or after some seconds of blows,
// as he has been told twice by then.
class SparedWall
{
public:
    // Whether a blow at the wall shall do nothing yet but warn. It counts as a warning.
    bool Warn(const Ref<GameObject>& wall);
    void Forget() { _warnings = 0; } // he doesn't insist on the wall

private:
    Ref<GameObject> _wall;
    int _warnings = 0, _warnedPress = -1;
    double _warnedAt = 0;
};
