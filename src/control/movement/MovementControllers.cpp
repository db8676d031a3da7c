/*
 * Keeps two settings of PlayerMovementModel up to date. One controller compares the player's
 * height with the water on each update and picks the medium, which PlayerMovementController
 * follows to choose what moves the player. The other switches slopes off for as long as it is
 * enabled.
 */
#include "control/player/PlayerEventHandler.h"
#include "control/player/PlayerMovementModel.h"
#include "core/controllers/IController.h"
#include "core/update/UpdateModels.h"
#include "engine/scene/GameObject.h"
#include "world/environment/CoreEnvironmentModel.h"

namespace Game::Controllers
{
using Core::Controllers::Controller;
using namespace Models;

// Tells whether the player is in the sea or on the ground.
class PlayerSwicherMovementController : public Controller
{
public:
    void Enable() override { Listen(_gameUpdateModel->OnUpdate, &PlayerSwicherMovementController::Look); }

private:
    void Look()
    {
        // A height equal to the water level already counts as water. Without active water the
        // answer is Ground, whatever the height.
        const bool isInWater = _coreEnvironmentModel->WaterActive &&
                               _player->GetTransform().Position().y <= _playerMovementModel->WaterLevel();
        const PlayerMovementID id = isInWater ? PlayerMovementID::Water : PlayerMovementID::Ground;
        // Set only on a difference, so the model isn't told the same medium again on each update.
        if (_playerMovementModel->MovementID() != id)
            _playerMovementModel->SetMevementID(id);
    }

    Injected<PlayerMovementModel> _playerMovementModel;
    Injected<Sundrift::PlayerEventHandler> _player;
    Injected<GameUpdateModel> _gameUpdateModel;
    Injected<CoreEnvironmentModel> _coreEnvironmentModel;
};
REGISTER_TYPE(PlayerSwicherMovementController)

// For places whose steep floors must not let the player slide.
class IgnoreSlopesController : public Controller
{
public:
    // While this is set, the ground movement adds no slide and a slide doesn't prevent a jump.
    void Enable() override { _playerMovementModel->SetIgnoreSlopes(true); }
    void Disable() override { _playerMovementModel->SetIgnoreSlopes(false); }

private:
    Injected<PlayerMovementModel> _playerMovementModel;
};
REGISTER_TYPE(IgnoreSlopesController)
} // namespace Game::Controllers
