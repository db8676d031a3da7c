/*
 * Moves the player on the ground and in the air, one step for each call of Move. The stick gives a
 * target velocity, a slope adds its slide, and the kept _velocity is blended towards the sum
 * before the character controller is moved. The outcome then goes to the run model, the landing
 * model and the player's event hub. CanJump reads what the last step left behind: the slide and
 * the grounded flag.
 */
#include "control/input/JoystickModel.h"
#include "control/movement/PlayerLandModel.h"
#include "control/movement/PlayerMovementControllerGround.h"
#include "control/player/PlayerEventHandler.h"
#include "control/player/PlayerMovementModel.h"
#include "control/player/PlayerRunModel.h"
#include "core/ModelsSystem.h"
#include "engine/math/Math.h"
#include "engine/physics/CharacterController.h"
#include "vitals/stamina/PlayerStaminaModel.h"

namespace Game::Controllers
{
void PlayerMovementControllerGround::Awake()
{
    _player = GetComponent<Sundrift::PlayerEventHandler>();
    _joystickModel = Core::Model<Models::JoystickModel>();
    _landModel = Core::Model<Models::PlayerLandModel>();
    _movementModel = Core::Model<Models::PlayerMovementModel>();
    _runModel = Core::Model<Models::PlayerRunModel>();
    _staminaModel = Core::Model<Models::PlayerStaminaModel>();
    // OnEnable listens to _player->Jump, so _player has to be set here first.
    _player->Jump.AddStartTryer(this, &PlayerMovementControllerGround::CanJump);
}

bool PlayerMovementControllerGround::CanJump()
{
    // _slopeVelocity is only renewed on the ground, so with slopes ignored a leftover value must
    // not block the jump.
    const bool slides = !_movementModel->IgnoreSlopes() && glm::length(_slopeVelocity) > _slopeVelosityLimitForJump;
    return !slides && _staminaModel->Stamina() > 5 && _player->IsGrounded.Value();
}

Vector3 PlayerMovementControllerGround::TargetVelocity(Vector2 stick) const
{
    const float aside = std::abs(stick.x);
    // The more the stick leans aside, the nearer the speed comes to the sideways one: for (0.6,
    // 0.8) without a bonus it is 4.5 + (4 - 4.5) * 0.6 = 4.2.
    const float speed = stick.y > 0   ? Math::Lerp(ForwardSpeed(), SidewaysSpeed(), aside)
                        : stick.y < 0 ? Math::Lerp(BackwardSpeed(), SidewaysSpeed(), aside)
                                      : SidewaysSpeed();
    const float run = _runModel->IsRun() && stick.y >= 0 ? _runSpeedMultiplier : 1;
    const Transform& body = GetTransform();
    return (body.Forward() * stick.y + body.Right() * stick.x) * speed * _player->MovementSpeedFactor() * run;
}

void PlayerMovementControllerGround::UpdateSlope()
{
    _slopeVelocity = {};
    if (_movementModel->IgnoreSlopes())
        return;
    const Vector3 downhill = Math::Normalize(Math::ProjectOnPlane(-Math::Up, _hitNormal));
    const bool goesUp = glm::dot(_velocity, downhill) < 0;
    _slopeVelocity = downhill * (goesUp ? _slopeUp : _slopeDown).Evaluate(Math::Angle(_hitNormal, Math::Up));
}

void PlayerMovementControllerGround::Move(float deltaTime)
{
    const Vector3 pull = Math::ClampMagnitude({_joystickModel->AxesNormalized(), 0}, 1);
    const Vector2 stick(pull);
    const bool isGrounded = IsGrounded();
    Vector3 target = TargetVelocity(stick);
    // Chosen before the slide is added, so a player without stick input is damped even on a slope.
    // At 0.02 s, acceleration closes 0.16 of the gap, or 0.032 in the air.
    float change = (target == Vector3() ? _damping : _acceleration) * deltaTime;
    if (isGrounded)
    {
        UpdateSlope();
        target += _slopeVelocity;
    }
    else
        change *= _airAccelerationModifier;
    // Taken before the blend, which overwrites _velocity.y.
    const float vertical = isGrounded ? -_antiBumpFactor : _velocity.y - _gravity * deltaTime;
    _velocity = Math::Lerp(_velocity, target, change);
    // The exchange uses up the jump request, so one start gives one leap: sqrt(2 * 15 * 1.1),
    // about 5.7 upwards.
    _velocity.y = std::exchange(_isJump, false) ? GetJumpSpeed(_jumpHeight) : vertical;
    _characterController->Move(_velocity * deltaTime);

    const Vector3 moved = _characterController->Velocity();
    const bool walks = Math::SqrMagnitude(moved) > 0.1f;
    if (walks != _player->Walk.Active())
        walks ? _player->Walk.ForceStart() : _player->Walk.ForceStop();
    KeepRunOrStop(stick);

    // The vertical speed was chosen before the move, so on touchdown _velocity normally still
    // holds the fall, which the damage depends on.
    if (const bool wasGrounded = std::exchange(_wasGrounded, IsGrounded()); IsGrounded() && !wasGrounded)
    {
        _landModel->OnPlayerLand(_velocity);
        _player->Jump.ForceStop();
    }
    _player->IsGrounded.Set(IsGrounded());
    _player->Velocity.Set(moved);
    _player->SaveCurrentPlayerPosition();
}

void PlayerMovementControllerGround::KeepRunOrStop(Vector2 stick) const
{
    if (!_runModel->IsRun())
        return;
    const bool isOver = stick.y < 0 || Math::SqrMagnitude(_characterController->Velocity()) < 0.1f;
    // Lost breath or lost ground stops the run but leaves the toggle alone; standing still or
    // going back clears both.
    if (isOver || !_staminaModel->IsHasStamina() || !IsGrounded())
        _runModel->RunStop();
    if (isOver)
        _runModel->RunTogglePassive();
}
} // namespace Game::Controllers
