#pragma once

#include "engine/object/Object.h"

class Collider;
class GameObject;
class Transform;

namespace Game
{
// Whether a marker leads to the thing. Houses and creatures don't count.
bool IsForTask(GameObject& thing);
bool IsUsedForTask(GameObject& thing); // such a thing that isn't to be struck
// Whether the dot is on the house or on the ground of its site right before him, or a task marks it. Somebody in
// between hides a building site, but not a finished house, where he has something to do.
bool LooksAtHouse(const Transform& player, const Collider& part, bool isSomebodyBefore = false);
// Whether the thing is a house or a building site that he only walks over, on his way to what a task wants or to a
// finished house beyond.
bool LooksAcrossHouse(const Transform& player, const Collider& thing);
} // namespace Game
