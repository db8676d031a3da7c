#pragma once

#include "core/ids/AudioID.h"
#include "core/ids/ItemIDs.h"
#include "engine/object/Object.h"

namespace Game
{
class SavableItem;

// The weapon or tool that an item is; None for others, and for none.
PlayerWeaponID WeaponIdOf(const Ref<SavableItem>& item);
// One use less, or the last one if developers want to see it break; that sounds at this place. Some items don't wear.
void WearItem(const Ref<SavableItem>& item, const Vector3& place, AudioID broken);
} // namespace Game
