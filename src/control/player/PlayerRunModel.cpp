/*
 * Keeps the player's run state and lets a switched-on run outlast single stops. The model raises
 * events as its two flags are set; the controller starts the run again at each late update while
 * the toggle is on, and drops the toggle when a run ends without stamina, which breaks that loop.
 */
#include "control/player/PlayerRunModel.h"

#include "core/controllers/IController.h"
#include "core/Order.h"
#include "core/update/UpdateModels.h"
#include "vitals/stamina/PlayerStaminaModel.h"

namespace Game::Models
{
REGISTER_TYPE(PlayerRunModel, Order::Model)

void PlayerRunModel::SetRun(bool isRun)
{
    // The new value is stored before the event, so listeners that ask IsRun get it. A repeated
    // value raises nothing, so GoOn can call RunStart at every update.
    if (std::exchange(_isRun, isRun) != isRun)
        OnChangeIsRun();
}

void PlayerRunModel::SetRunToggle(bool isRunToggle)
{
    _isRunToggle = isRunToggle;
    OnChangeIsRunToggle();
}
} // namespace Game::Models

namespace Game::Controllers
{
using namespace Models;

// While running is switched on, starts it again whenever it stops, until the player is out of breath.
class PlayerRunController : public Core::Controllers::Controller
{
public:
    void Enable() override
    {
        Listen(_playerRunModel->OnChangeIsRun, &PlayerRunController::OnChangeIsRun);
        Listen(_gameLateUpdateModel->OnLaterUpdate, &PlayerRunController::GoOn);
    }

private:
    void OnChangeIsRun()
    {
        // A stop with stamina left keeps the toggle, and the next late update starts the run
        // again.
        if (!_playerRunModel->IsRun() && !_playerStaminaModel->IsHasStamina())
            _playerRunModel->RunTogglePassive();
    }
    void GoOn()
    {
        if (_playerRunModel->IsRunToggle())
            _playerRunModel->RunStart();
    }

    Injected<GameLateUpdateModel> _gameLateUpdateModel;
    Injected<PlayerStaminaModel> _playerStaminaModel;
    Injected<PlayerRunModel> _playerRunModel;
};
REGISTER_TYPE(PlayerRunController)
} // namespace Game::Controllers
