/*
 * Hands each game update to the movement controller of the current medium. Begin subscribes to the
 * update and to the movement model, whose medium decides whether the ground controller, the water
 * controller or none is used. A block from the model halts the movement and silences the
 * footsteps.
 */
#include "control/movement/PlayerMovementController.h"

#include "control/movement/PlayerMovementControllerGround.h"
#include "control/movement/PlayerMovementControllerWater.h"
#include "control/player/PlayerEventHandler.h"
#include "control/player/PlayerMovementModel.h"
#include "core/update/UpdateModels.h"
#include "engine/time/Time.h"

namespace Game::Controllers
{
REGISTER_TYPE(PlayerMovementController)

void PlayerMovementController::Begin()
{
    Listen(_gameUpdateModel->OnUpdate, &PlayerMovementController::OnUpdate);
    Listen(_playerMovementModel->OnChangeMovementID, &PlayerMovementController::OnMedium);
    Listen(_playerMovementModel->OnBlockPlayerMovement, &PlayerMovementController::OnBlock);
    // The event only tells of later changes, so the medium that already holds is taken up here.
    OnMedium();
}

void PlayerMovementController::OnUpdate()
{
    // No controller is set for the medium None, and a paused game has a delta time of zero.
    if (_movementController && Time::DeltaTime() > 0 && !_playerMovementModel->BlockPlayerMovement())
        _movementController->Move(Time::DeltaTime());
}

void PlayerMovementController::OnMedium()
{
    switch (_playerMovementModel->MovementID())
    {
    case Models::PlayerMovementID::Ground:
        _movementController = _ground.Get();
        break;
    case Models::PlayerMovementID::Water:
        _movementController = _water.Get();
        break;
    case Models::PlayerMovementID::None:
        _movementController = nullptr;
    }
}

void PlayerMovementController::OnBlock(bool isBlocked)
{
    // Looked up by name once, at the first call. The result is dereferenced at once, so a type
    // with this name has to be registered by then.
    static const TypeInfo& footsteps = *Types::Find("FootstepPlayer");
    if (const Ref<Object> steps = _player->GetGameObject().GetComponent(footsteps))
        dynamic_cast<Component&>(*steps).SetEnabled(!isBlocked);
}
} // namespace Game::Controllers
