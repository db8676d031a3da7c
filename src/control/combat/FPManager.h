#pragma once

#include "control/player/PlayerEventHandler.h"
#include "core/ids/ItemIDs.h"

namespace Sundrift
{
// Tells what the player has in hand, once its model is there.
class FPManager : public PlayerBehaviour
{
public:
    // None for empty hands.
    const Ref<Game::SavableItem>& ItemCurrent() const { return _itemCurrent; }
    const Ref<GameObject>& ObjectCurrent() const { return _objectCurrent; }
    Event<PlayerWeaponID> onPreEquipeWeapon;           // None too
    Event<const Ref<GameObject>&> onChangeEquipedItem; // the model; not for empty hands
    // Also called when the same item was only worn.
    void SetEquipped(Ref<Game::SavableItem> item, PlayerWeaponID id, const Ref<GameObject>& object);

    // How many models of a first-person view may wait for use; the developers' menu sets it.
    void SetPoolLimit(int limit) { weaponPoolLimit = limit; }

    int weaponPoolLimit = 0;

    void Describe(Fields& fields) override;

private:
    Ref<Game::SavableItem> _itemCurrent;
    Ref<GameObject> _objectCurrent;
};
} // namespace Sundrift
