#pragma once

#include "core/ids/Ids.h"

namespace Game
{
namespace AI::Behaviours
{
class CreatureDamageReceiver;
}

// What the player calls a creature that has hurt him, as in "Killed by: boar". None for those that have no name.
LocalizationKeyID NameOfDanger(const AI::Behaviours::CreatureDamageReceiver& creature);
} // namespace Game
