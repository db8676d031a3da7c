#pragma once

#include "core/ids/ItemIDs.h"
#include "engine/object/Object.h"

namespace Game
{
class SavableItem;

// The weapon or tool that an item is; None for others, and for none.
PlayerWeaponID WeaponIdOf(const Ref<SavableItem>& item);
} // namespace Game
