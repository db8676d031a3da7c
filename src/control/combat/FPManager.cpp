#include "control/combat/FPManager.h"

#include "items/definitions/SavableItem.h"

namespace Sundrift
{
REGISTER_TYPE(FPManager)

void FPManager::SetEquipped(Ref<Game::SavableItem> item, PlayerWeaponID id, const Ref<GameObject>& object)
{
    _itemCurrent = std::move(item);
    _objectCurrent = object;
    onPreEquipeWeapon(id);
    if (id != PlayerWeaponID::None && object)
        onChangeEquipedItem(object);
}

void FPManager::Describe(Fields& fields)
{
    fields("weaponPoolLimit", weaponPoolLimit);
}
} // namespace Sundrift
