#include "control/combat/HeldWeapon.h"

#include "items/definitions/ItemData.h"
#include "items/definitions/SavableItem.h"

namespace Game
{
PlayerWeaponID WeaponIdOf(const Ref<SavableItem>& item)
{
    const ItemProperty::Value* const kind =
        item && item->ItemData ? item->ItemData->GetProperty(ItemProperty::Name::PlayerWeaponID) : nullptr;
    return kind ? kind->PlayerWeaponID : PlayerWeaponID::None;
}
} // namespace Game
