#pragma once

#include "engine/scene/GameObject.h"

namespace Game::Tutorial
{
// Adds a marker on the screen that follows the object. If the object already has a marker, that one stays.
void GiveMarker(GameObject& object, int tokenConfigId);
void RemoveMarker(GameObject& object);
} // namespace Game::Tutorial
