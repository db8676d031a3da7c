/*
 * Connects the ground movement to the physics: it reports ground contact, turns a started jump
 * into a request for the next Move, and handles what the character controller runs into. Each hit
 * leaves its surface normal for the slope calculation and may push a loose body.
 */
#include "control/movement/PlayerMovementControllerGround.h"

#include "control/player/PlayerEventHandler.h"
#include "engine/math/Math.h"
#include "engine/physics/CharacterController.h"
#include "engine/physics/Rigidbody.h"
#include "engine/scene/GameObject.h"

namespace Game::Controllers
{
REGISTER_TYPE(PlayerMovementControllerGround)

bool PlayerMovementControllerGround::IsGrounded() const
{
    // Asked anew on each call, since Move compares the answers from before and after its step to
    // notice a landing.
    return _characterController->IsGrounded();
}

void PlayerMovementControllerGround::OnEnable()
{
    Listen(_characterController->OnControllerHit, &PlayerMovementControllerGround::Push);
    Listen(_player->Jump.OnStart, &PlayerMovementControllerGround::OnJump);
}

void PlayerMovementControllerGround::Push(const ControllerHit& hit)
{
    // Stored before the early return, because the floor underfoot, which is never pushed, is what
    // UpdateSlope needs.
    _hitNormal = hit.normal;
    const Ref<Rigidbody> body = hit.collider->GetGameObject().GetComponentInParent<Rigidbody>();
    if (!body || hit.moveDirection.y < -0.3f) // a player who stands on a thing doesn't push it
        return;
    const float speed = glm::length(_characterController->Velocity());
    // At speed 4 the factor is 60 * 4 = 240, so a level hit of unit length gives 240 forwards and
    // 84 upwards.
    body->AddForceAtPosition((hit.moveDirection + Math::Up * 0.35f) * (_pushForce * speed), hit.point);
}

void PlayerMovementControllerGround::Describe(Fields& fields)
{
    fields("_characterController", _characterController);
    fields("_forwardSpeed", _forwardSpeed);
    fields("_sidewaysSpeed", _sidewaysSpeed);
    fields("_backwardSpeed", _backwardSpeed);
    fields("_pushForce", _pushForce);
    fields("_acceleration", _acceleration);
    fields("_airAccelerationModifier", _airAccelerationModifier);
    fields("_damping", _damping);
    fields("_antiBumpFactor", _antiBumpFactor);
    fields("_runSpeedMultiplier", _runSpeedMultiplier);
    fields("_jumpHeight", _jumpHeight);
    fields("_gravity", _gravity);
    fields("_slopeVelosityLimitForJump", _slopeVelosityLimitForJump);
    fields("_slopeUp", _slopeUp);
    fields("_slopeDown", _slopeDown);
}
} // namespace Game::Controllers
