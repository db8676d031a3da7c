#pragma once

#include "core/ids/Ids.h"

class GameObject;

namespace Game
{
// What the player calls the thing or creature to which this belongs, such as "Barrel". None for what has no name.
LocalizationKeyID NameOfThing(const GameObject& part);
} // namespace Game
