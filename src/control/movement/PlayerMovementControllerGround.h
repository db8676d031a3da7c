#pragma once

#include "control/movement/MovementControllerBase.h"
#include "engine/math/Curve.h"

class CharacterController;
struct ControllerHit;
namespace Sundrift
{
class PlayerEventHandler;
}
namespace Game::Models
{
class JoystickModel;
class PlayerLandModel;
class PlayerMovementModel;
class PlayerRunModel;
class PlayerStaminaModel;
} // namespace Game::Models

namespace Game::Controllers
{
// The player's speeds on the ground with the worn equipment, and the push that loose things get when the player runs
// into them. It can also move the player, without any animation.
class PlayerMovementControllerGround : public MovementControllerBase
{
public:
    void SetEquipmentPercentageBonus(float percentageBonus) { _equipmentBonus = percentageBonus / 100; }
    float EquipmentFactor() const { return 1 + _equipmentBonus; }
    float ForwardSpeed() const { return _forwardSpeed * EquipmentFactor(); }
    float SidewaysSpeed() const { return _sidewaysSpeed * EquipmentFactor(); }
    float BackwardSpeed() const { return _backwardSpeed * EquipmentFactor(); }
    bool IsGrounded() const;
    float GetJumpSpeed(float heightToReach) const { return std::sqrt(2 * _gravity * heightToReach); }

    void Move(float deltaTime) override;

    void Awake() override;
    void OnEnable() override;
    void Describe(Fields& fields) override;

private:
    void Push(const ControllerHit& hit);
    bool CanJump();
    void OnJump() { _isJump = true; }
    Vector3 TargetVelocity(Vector2 stick) const;
    void UpdateSlope();
    void KeepRunOrStop(Vector2 stick) const;

    Ref<CharacterController> _characterController;
    float _forwardSpeed = 4.5f;
    float _sidewaysSpeed = 4;
    float _backwardSpeed = 3;
    float _pushForce = 60;
    float _equipmentBonus = 0; // 0.25 is a quarter more

    // Everything below serves Move.
    float _acceleration = 8, _airAccelerationModifier = 0.2f, _damping = 10;
    float _antiBumpFactor = 2; // downward speed that keeps the player on the ground
    float _runSpeedMultiplier = 1.5f;
    float _jumpHeight = 1.1f;
    float _gravity = 15;
    float _slopeVelosityLimitForJump = 1;
    Curve _slopeUp, _slopeDown; // sliding speed by the degrees of a slope, for going up and down
    Vector3 _hitNormal{0, 1, 0};
    Vector3 _slopeVelocity, _velocity;
    bool _isJump = false;
    bool _wasGrounded = true;

    Ref<Sundrift::PlayerEventHandler> _player;
    Ref<Models::JoystickModel> _joystickModel;
    Ref<Models::PlayerLandModel> _landModel;
    Ref<Models::PlayerMovementModel> _movementModel;
    Ref<Models::PlayerRunModel> _runModel;
    Ref<Models::PlayerStaminaModel> _staminaModel;
};
} // namespace Game::Controllers
