#pragma once

#include "core/controllers/IController.h"
#include "engine/object/Injected.h"

namespace Sundrift
{
class PlayerEventHandler;
}
namespace Game::Models
{
class GameUpdateModel;
class PlayerMovementModel;
} // namespace Game::Models

namespace Game::Controllers
{
class MovementControllerBase;
class PlayerMovementControllerGround;
class PlayerMovementControllerWater;

// Moves the player by the on-screen stick. It does nothing until Begin is called, since CharacterLocomotion moves the
// figure.
class PlayerMovementController : public Core::Controllers::Controller
{
public:
    void Begin();
    const Ref<MovementControllerBase>& MovementController() const { return _movementController; }

private:
    void OnUpdate();
    void OnMedium();
    void OnBlock(bool isBlocked);

    Injected<PlayerMovementControllerGround> _ground;
    Injected<PlayerMovementControllerWater> _water;
    Injected<Models::PlayerMovementModel> _playerMovementModel;
    Injected<Models::GameUpdateModel> _gameUpdateModel;
    Injected<Sundrift::PlayerEventHandler> _player;
    Ref<MovementControllerBase> _movementController; // the one in use
};
} // namespace Game::Controllers
