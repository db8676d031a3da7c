#pragma once

#include "engine/scene/GameObject.h"

namespace Game::Tutorial
{
// A marker on the screen that follows the object. One that has a marker keeps it.
void GiveMarker(GameObject& object, int tokenConfigId);
void RemoveMarker(GameObject& object);
} // namespace Game::Tutorial
