#pragma once

#include "core/ids/AudioID.h"
#include "core/ids/ItemIDs.h"
#include "engine/object/Object.h"

namespace Game
{
class SavableItem;

// The weapon or tool that an item stands for; None for other items, and without an item.
PlayerWeaponID WeaponIdOf(const Ref<SavableItem>& item);
// Takes one use from an item that wears, or all if a developer's flag says so. A broken one sounds at this place.
void WearItem(const Ref<SavableItem>& item, const Vector3& place, AudioID broken);
} // namespace Game
