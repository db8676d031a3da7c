/*
 * Keeps what the player holds in step with the hot bar and the way he moves. A change of movement,
 * equipped item or equipped cell leads to the same refresh, and so does enabling. That refresh
 * works the item out anew from both models and offers it to the player's event handler.
 */
#include "control/movement/PlayerMovementControllerGround.h"
#include "control/player/PlayerEventHandler.h"
#include "control/player/PlayerMovementModel.h"
#include "core/controllers/IController.h"
#include "core/ids/AudioID.h"
#include "items/containers/HotBarModel.h"
#include "ui/audio/AudioSystem.h"

namespace Game::Controllers
{
using Core::Controllers::Controller;
using namespace Models;

// Puts the item that is selected in the hot bar into the player's hands. A swimming player holds nothing.
class PlayerSwitcherWeaponController : public Controller
{
public:
    void Enable() override
    {
        Listen(_playerMovementModel->OnChangeMovementID, &PlayerSwitcherWeaponController::RefreshWeapon);
        Listen(_hotBarModel->OnChangeEquipItem, &PlayerSwitcherWeaponController::RefreshWeapon);
        Listen(_hotBarModel->OnChangeEquipCell, &PlayerSwitcherWeaponController::RefreshWeapon);
        RefreshWeapon();
    }

private:
    void RefreshWeapon()
    {
        const CellModel& cell = _hotBarModel->EquipCell();
        const bool isSwimming = _playerMovementModel->MovementID() == PlayerMovementID::Water;
        const Ref<SavableItem> item = isSwimming || cell.IsEmpty() ? nullptr : cell.Item().get();
        // The item is remembered even if the attempt below is refused, so a later refresh with the
        // same one stays silent. Swimming stores null here, so the same tool counts as new again
        // on land.
        const bool isNew = std::exchange(_item, item) != item; // each blow wears the item, which counts as a change
        if (_player->ChangeEquippedItem.Try(item, false) && isNew && _ground->IsGrounded())
            AudioSystem::Instance()->PlayOnce(AudioID::Draw02);
    }

    Injected<PlayerMovementModel> _playerMovementModel;
    Injected<Sundrift::PlayerEventHandler> _player;
    Injected<PlayerMovementControllerGround> _ground;
    Injected<HotBarModel> _hotBarModel;
    Ref<SavableItem> _item;
};
REGISTER_TYPE(PlayerSwitcherWeaponController)
} // namespace Game::Controllers
