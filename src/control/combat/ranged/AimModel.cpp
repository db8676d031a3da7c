/*
 * Stores the aim flag and announces it, and separately ends the player's aim when the hot bar
 * changes. The controller works on the player's Aim activity and doesn't touch the flag.
 */
#include "control/combat/ranged/AimModel.h"

#include "control/player/PlayerEventHandler.h"
#include "core/controllers/IController.h"
#include "core/Order.h"
#include "items/containers/HotBarModel.h"

namespace Game::Models
{
REGISTER_TYPE(AimModel, Order::Model)

void AimModel::SetActive(bool isActive)
{
    // Set before the event, so that listeners read the new value. The event is also sent if the
    // value stays the same.
    _isActive = isActive;
    OnChangeAim();
}
} // namespace Game::Models

namespace Game::Controllers
{
using namespace Models;

// Ends the aim when the player no longer holds the weapon.
class PlayerAimController : public Core::Controllers::Controller
{
public:
    void Enable() override
    {
        Listen(_hotBarModel->OnChangeEquipItem, &PlayerAimController::OnChangeEquipItem);
        Listen(_hotBarModel->OnChangeEquipCell, &PlayerAimController::StopAim);
    }

private:
    void OnChangeEquipItem()
    {
        // A change that leaves an item in the cell keeps the aim, whereas a switch to another cell
        // ends it in any case.
        if (_hotBarModel->EquipCell().IsEmpty())
            StopAim();
    }
    void StopAim()
    {
        if (_player->Aim.Active())
            _player->Aim.ForceStop();
    }

    Injected<Sundrift::PlayerEventHandler> _player;
    Injected<HotBarModel> _hotBarModel;
};
REGISTER_TYPE(PlayerAimController)
} // namespace Game::Controllers
