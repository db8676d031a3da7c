#include "control/movement/CharacterLocomotion.h"

#include "control/input/PlayerInput.h"
#include "control/movement/PlayerLandModel.h"
#include "control/movement/PlayerMovementControllerGround.h"
#include "control/movement/PlayerMovementFacade.h"
#include "control/player/PlayerEventHandler.h"
#include "control/player/PlayerMovementModel.h"
#include "control/player/PlayerRunModel.h"
#include "control/scenes/PlayerScenesModel.h"
#include "core/EditorGameSettings.h"
#include "core/ModelsSystem.h"
#include "core/Order.h"
#include "engine/animation/Animator.h"
#include "engine/math/Math.h"
#include "engine/navigation/NavMeshAgent.h"
#include "engine/physics/CharacterController.h"
#include "engine/physics/Physics.h"

using Game::Controllers::PlayerMovementControllerGround;
using namespace Game::Models;

REGISTER_TYPE(CharacterLocomotion, Order::CharacterLocomotion)

namespace
{
const AnimatorId inputX("InputX"), inputY("InputY"), isJumping("isJumping"), isSwimming("isSwimming"),
    legSpeed("LegSpeed"), stepsRight("StepsRight");

float Max(const Vector2& vector)
{
    return std::max(std::abs(vector.x), std::abs(vector.y));
}
} // namespace

void CharacterLocomotion::OnEnable()
{
    OnAimChanged(_playerMovementFacade->Aim());
    Listen(_playerMovementFacade->OnAimChanged, &CharacterLocomotion::OnAimChanged);
    _animator = GetComponent<Animator>();
    Listen(_animator->OnAnimatorMove, &CharacterLocomotion::OnAnimatorMove);
    Listen(GetComponent<Sundrift::PlayerEventHandler>()->OnPlaced, &CharacterLocomotion::Stand);
    Stand(); // a dead player may have been put elsewhere
}

void CharacterLocomotion::OnDisable()
{
    ShowHeldUp(0);
    ShowTurn(0);
}

void CharacterLocomotion::Start()
{
    _characterController = GetComponent<CharacterController>();
    Listen(_characterController->OnControllerHit, &CharacterLocomotion::OnObstacle);
    _groundMovement = GetComponent<PlayerMovementControllerGround>();
    _runModel = Core::Model<PlayerRunModel>();
}

void CharacterLocomotion::Update()
{
    if (Core::Model<PlayerScenesModel>()->IsPlayerHeld())
        return ShowTurn(0);
    CalculateInput();
    AnimateMove();
    if (PlayerInput::Instance()->JumpInput())
        Jump();
    if (IsSwimming())
        MoveInWater();
    else if (_isJump)
        MoveInAir();
    else
        MoveOnGround();
    _rootMotion = {};
    _rootTime = 0;
}

void CharacterLocomotion::CalculateInput()
{
    const float limit = PresetSettings().AnimationSpeed;
    _moveInput = PlayerInput::Instance()->MoveInput();
    if (Max(_moveInput) < _thresholdSettings.MoveInputThreshold)
        _moveInput = {0, 0};
    _input = glm::clamp(_moveInput * _moveSettings.InputMultiplier, Vector2(-limit), Vector2(limit));
}

void CharacterLocomotion::AnimateMove()
{
    constexpr float seconds = 0.25f;         // in which the legs come to rest
    constexpr float few = 0.4f, most = 0.9f; // slopes and steps take a share of the way, too
    const bool isOnFeet = !_isJump && !IsSwimming(), isStanding = isOnFeet && _input == Vector2();
    if (isOnFeet && !isStanding && IsAtRest())
        ShowHeldUp(1); // the figure goes at once, but its legs don't leap into the stride
    _animator->SetFloat(inputX, _input.x, _animationDamp, Time::DeltaTime());
    _animator->SetFloat(inputY, _input.y, _animationDamp, Time::DeltaTime());
    _animator->SetFloat(legSpeed, IsRunning() ? _moveSettings.RunLegSpeed : 1, _animationDamp, Time::DeltaTime());
    _animator->SetBool(isSwimming, IsSwimming());
    const float heldUp = isOnFeet ? Math::Clamp01((_heldUp - few) / (most - few)) : 0;
    ShowHeldUp(Math::MoveTowards(_shownHeldUp, heldUp, Time::DeltaTime() / seconds));

    constexpr float fastest = 720; // degrees a second; a player who is put elsewhere may face another way there
    const float heading = GetTransform().EulerAngles().y;
    const float turned = Math::DeltaAngle(std::exchange(_heading, heading), heading);
    const float turn = isStanding && Time::DeltaTime() > 0 ? turned / Time::DeltaTime() : 0;
    ShowTurn(Math::Lerp(_turn, Math::Clamp(turn, -fastest, fastest), 1 - std::exp(-12 * Time::DeltaTime())));
}

// Whether the figure has stood still until now.
bool CharacterLocomotion::IsAtRest() const
{
    constexpr float still = 0.05f;
    return std::hypot(_animator->GetFloat(inputX), _animator->GetFloat(inputY)) < still &&
           _animator->GetCurrentState(0).IsName("Move") && !_animator->IsInTransition(0);
}

// The legs of a player who looks round while he stands step round, too.
void CharacterLocomotion::ShowTurn(float speed)
{
    constexpr float few = 60; // degrees a second for which the legs take whole steps
    if (!_animator || (speed == 0 && _turn == 0))
        return;
    _turn = std::abs(speed) < 1 ? 0 : speed;
    _animator->SetFloat(stepsRight, _turn > 0 ? 1 : 0);
    _animator->SetProgress(0, _turn);
    _animator->SetLayerWeight(_animator->GetLayerIndex("Turn"), std::abs(_turn) / few);
}

// The animation carries the figure, so it has to go on while a wall holds up the figure. Another layer lets the legs
// stand meanwhile.
void CharacterLocomotion::ShowHeldUp(float weight)
{
    if (_animator && std::exchange(_shownHeldUp, weight) != weight)
        _animator->SetLayerWeight(_animator->GetLayerIndex("Held up"), weight);
}

void CharacterLocomotion::Jump()
{
    if (_isJump)
        return;
    OnJump();
    EnterAir(std::sqrt(2 * _moveSettings.Gravity * _moveSettings.JumpHeight));
}

void CharacterLocomotion::EnterAir(float verticalSpeed)
{
    if (verticalSpeed == 0 && _preset == Preset::Aiming)
        return; // an aiming player steps down without falling
    _isJump = true;
    _velocity = _animator->Velocity() *
                (_moveSettings.JumpDamp * _moveSettings.GroundSpeed * _groundMovement->EquipmentFactor());
    _velocity.y = verticalSpeed;
    _animator->SetBool(isJumping, true);
}

void CharacterLocomotion::Stand()
{
    _isJump = false;
    _velocity = {};
    _animator->SetBool(isJumping, false);
    Core::Model<PlayerLandModel>()->SetLanded();
}

// The speed of the animation, so that the figure goes equally fast at every frame rate.
Vector3 CharacterLocomotion::HorizontalSpeed() const
{
    Vector3 speed = _rootTime > 0 ? _rootMotion * (_moveSettings.GroundSpeed / _rootTime) : Vector3();
    speed.y = 0;
    return Math::ClampMagnitude(speed, _moveSettings.MaxGroundSpeed) * _groundMovement->EquipmentFactor();
}

// A leap out of the water isn't swimming until it goes down again.
bool CharacterLocomotion::IsSwimming() const
{
    return Core::Model<PlayerMovementModel>()->MovementID() == PlayerMovementID::Water && !(_isJump && _velocity.y > 0);
}

// As on the ground, but the sea carries the figure.
void CharacterLocomotion::MoveInWater()
{
    constexpr float depth = 0.25f; // below the level where swimming begins, so that it doesn't begin again and again
    constexpr float seconds = 0.35f;
    _isJump = false;
    _animator->SetBool(isJumping, false);
    if (_characterController->IsEnabled() && Time::DeltaTime() > 0)
    {
        const float height = GetTransform().Position().y;
        const float surface = Core::Model<PlayerMovementModel>()->WaterLevel() - depth;
        const float next = Math::SmoothDamp(height, surface, _velocity.y, seconds, Time::DeltaTime());
        Vector3 way = HorizontalSpeed() * (SpeedModifier() * Time::DeltaTime());
        way.y = next - height;
        _characterController->Move(way);
    }
    Core::Model<PlayerLandModel>()->SetLanded(); // the water catches a falling player
}

void CharacterLocomotion::OnObstacle(const ControllerHit& hit)
{
    if (hit.normal.y > 0.5f && hit.collider->GetGameObject().GetComponentInParent<NavMeshAgent>())
        _creatureBelow = hit.collider;
}

// A beast's back is no place to stand: the player would seem to grow out of it, and it couldn't reach him.
Vector3 CharacterLocomotion::SlipOffCreature()
{
    constexpr float speed = 3;
    const Ref<Collider> creature = std::exchange(_creatureBelow, nullptr);
    if (!creature)
        return {};
    const Vector3 away = (GetTransform().Position() - creature->GetBounds().center) * Vector3(1, 0, 1);
    return speed * (glm::length(away) < 0.01f ? GetTransform().Right() : Math::Normalize(away));
}

void CharacterLocomotion::MoveOnGround()
{
    if (_characterController->IsEnabled())
    {
        Vector3 speed = HorizontalSpeed();
        const float wanted = glm::length(speed) * SpeedModifier() * Time::DeltaTime();
        speed.y = -_moveSettings.StepDown;
        const Vector3 before = GetTransform().Position();
        _characterController->Move((speed * SpeedModifier() + SlipOffCreature()) * Time::DeltaTime());
        const Vector3 way = GetTransform().Position() - before;
        _heldUp = wanted > 0 ? 1 - std::min(std::hypot(way.x, way.z) / wanted, 1.0f) : 0;
    }
    if (!_characterController->IsGrounded() && !IsStepBelow())
        EnterAir(0);
}

// A player who runs down stairs doesn't fall from each step.
bool CharacterLocomotion::IsStepBelow() const
{
    constexpr float slack = 0.1f;
    const Ray down{GetTransform().Position() + Math::Up * slack, -Math::Up};
    return Physics::Raycast(down, _characterController->StepOffset() + 2 * slack, Layers::Visible, Triggers::Ignore);
}

// The player only runs forwards.
bool CharacterLocomotion::IsRunning() const
{
    return _runModel->IsRun() && _preset != Preset::Aiming && _moveInput.y > 0 && !IsSwimming();
}

float CharacterLocomotion::SpeedModifier() const
{
    const float speed = PresetSettings().MovementSpeed * (IsRunning() ? _moveSettings.RunStride : 1);
    const float deflection = Max(_moveInput);
    if (_preset != Preset::Aiming && deflection >= _thresholdSettings.RunThreshold)
        return speed + static_cast<float>(_thresholdSettings.AdditionalSpeedToRun);
    if (deflection < _thresholdSettings.WalkThreshold)
        return speed + static_cast<float>(_thresholdSettings.SpeedPenalty);
    return speed;
}

void CharacterLocomotion::MoveInAir()
{
    constexpr float designFrameRate = 60; // AirControl is centimetres for each of its frames
    const float time = Time::DeltaTime();
    if (!EditorGameSettings::Instance()->IsPerformanceTest())
        _velocity.y -= _moveSettings.Gravity * time;
    if (_characterController->IsEnabled())
    {
        const Vector3 steer = GetTransform().Forward() * _input.y + GetTransform().Right() * _input.x;
        const float control = _moveSettings.AirControl / 100 * designFrameRate;
        const int hits = _characterController->Move((_velocity + steer * control) * time);
        if ((hits & CollisionFlags::Above) != 0)
            _velocity.y = std::min(_velocity.y, 0.0f); // the figure doesn't stick to the ceiling
    }
    _isJump = !_characterController->IsGrounded();
    if (_isJump && _characterController->IsEnabled() && time > 0) // against a cliff, the real speed limits the fall
        _velocity.y = std::max(_velocity.y, std::min(_characterController->Velocity().y, 0.0f));
    _animator->SetBool(isJumping, _isJump);
    if (!_isJump)
        Core::Model<PlayerLandModel>()->OnPlayerLand(std::exchange(_velocity, {}));
}

void CharacterLocomotion::OnAnimatorMove()
{
    _rootMotion += _animator->DeltaPosition();
    _rootTime += Time::DeltaTime();
}

void CharacterLocomotion::Settings::Describe(Fields& fields)
{
    fields("AnimationSpeed", AnimationSpeed);
    fields("MovementSpeed", MovementSpeed);
}

void CharacterLocomotion::MoveSettings::Describe(Fields& fields)
{
    fields("JumpHeight", JumpHeight);
    fields("Gravity", Gravity);
    fields("StepDown", StepDown);
    fields("AirControl", AirControl);
    fields("JumpDamp", JumpDamp);
    fields("GroundSpeed", GroundSpeed);
    fields("MaxGroundSpeed", MaxGroundSpeed);
    fields("InputMultiplier", InputMultiplier);
    fields("RunLegSpeed", RunLegSpeed);
    fields("RunStride", RunStride);
}

void CharacterLocomotion::MoveThresholdSettings::Describe(Fields& fields)
{
    fields("RunThreshold", RunThreshold);
    fields("WalkThreshold", WalkThreshold);
    fields("MoveInputThreshold", MoveInputThreshold);
    fields("SpeedPenalty", SpeedPenalty);
    fields("AdditionalSpeedToRun", AdditionalSpeedToRun);
}

void CharacterLocomotion::Describe(Fields& fields)
{
    fields("_playerMovementFacade", _playerMovementFacade);
    fields("_aimingSettings", _aimingSettings);
    fields("_runSettings", _runSettings);
    fields("_thresholdSettings", _thresholdSettings);
    fields("_moveSettings", _moveSettings);
    fields("_animationDamp", _animationDamp);
}
