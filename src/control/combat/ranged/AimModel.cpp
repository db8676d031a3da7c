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
    _isActive = isActive;
    OnChangeAim();
}
} // namespace Game::Models

namespace Game::Controllers
{
using namespace Models;

// Nobody aims on with what they no longer hold.
class PlayerAimController : public Core::Controllers::Controller
{
public:
    void Enable() override
    {
        _hotBarModel->OnChangeEquipItem.Add(this, &PlayerAimController::OnChangeEquipItem);
        _hotBarModel->OnChangeEquipCell.Add(this, &PlayerAimController::StopAim);
    }
    void Disable() override
    {
        _hotBarModel.Remove(&HotBarModel::OnChangeEquipItem, this, &PlayerAimController::OnChangeEquipItem);
        _hotBarModel.Remove(&HotBarModel::OnChangeEquipCell, this, &PlayerAimController::StopAim);
    }

private:
    void OnChangeEquipItem()
    {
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
