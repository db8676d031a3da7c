/*
 * Reads from an item's properties which weapon it stands for, and lowers its durability with use;
 * an item without that property doesn't wear.
 */
#include "control/combat/HeldWeapon.h"

#include "core/EditorGameSettings.h"
#include "items/definitions/ItemData.h"
#include "items/definitions/SavableItem.h"
#include "ui/audio/AudioSystem.h"

namespace Game
{
PlayerWeaponID WeaponIdOf(const Ref<SavableItem>& item)
{
    const ItemProperty::Value* const kind =
        item && item->ItemData ? item->ItemData->GetProperty(ItemProperty::Name::PlayerWeaponID) : nullptr;
    return kind ? kind->PlayerWeaponID : PlayerWeaponID::None;
}

void WearItem(const Ref<SavableItem>& item, const Vector3& place, AudioID broken)
{
    ItemProperty::Value* const durability = item ? item->GetProperty(ItemProperty::Name::Durability) : nullptr;
    if (!durability)
        return;
    float& current = durability->Float.Current;
    // From 1, an ordinary use leads to 0, which is the point where the sound plays.
    current = EditorGameSettings::Instance()->BreakWeaponImmediately() ? 0 : current - 1;
    if (current <= 0)
        AudioSystem::Instance()->PlayOnce(broken, place);
    item->SetProperty(*durability);
}
} // namespace Game
