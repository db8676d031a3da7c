/*
 * Swims the player by the stick, at a higher speed while running, and keeps him near the surface.
 * Each step first settles the run and the height, then moves the character controller and
 * publishes the velocity that came of it.
 */
#include "control/movement/PlayerMovementControllerWater.h"

#include "control/input/JoystickModel.h"
#include "control/player/PlayerEventHandler.h"
#include "control/player/PlayerMovementModel.h"
#include "control/player/PlayerRunModel.h"
#include "core/ModelsSystem.h"
#include "engine/physics/CharacterController.h"
#include "vitals/stamina/PlayerStaminaModel.h"

namespace Game::Controllers
{
REGISTER_TYPE(PlayerMovementControllerWater)

void PlayerMovementControllerWater::Move(float deltaTime)
{
    const auto run = Core::Model<Models::PlayerRunModel>();
    // Checked before the speed is chosen, as IsRun is read again for it below.
    if (run->IsRun() && !Core::Model<Models::PlayerStaminaModel>()->IsHasStamina())
        run->RunStop();

    Transform& body = GetTransform();
    const float surface = Core::Model<Models::PlayerMovementModel>()->WaterLevel();
    // With the surface at 10 and the threshold at 0.4, a player at 9.5 is lifted to 9.8, while one
    // at 9.7 stays. The new place is still under the water level, so the lift itself doesn't
    // switch the medium back to ground.
    if (Vector3 place = body.Position(); place.y < surface - _yThreshold)
    {
        place.y = surface - 0.5f * _yThreshold;
        body.SetPosition(place);
    }
    const Vector2 stick = Core::Model<Models::JoystickModel>()->AxesNormalized();
    _characterController->Move(
        (body.Forward() * stick.y + body.Right() * stick.x) * GetSpeed(run->IsRun()) * deltaTime);
    GetComponent<Sundrift::PlayerEventHandler>()->Velocity.Set(_characterController->Velocity());
}

void PlayerMovementControllerWater::Describe(Fields& fields)
{
    fields("_characterController", _characterController);
    fields("_speed", _speed);
    fields("_runSpeedMultiplier", _runSpeedMultiplier);
    fields("_yThreshold", _yThreshold);
}
} // namespace Game::Controllers
