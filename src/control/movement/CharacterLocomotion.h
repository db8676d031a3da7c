#pragma once

#include "engine/object/Event.h"
#include "engine/scene/Component.h"

class Animator;
class CharacterController;
class Collider;
class PlayerMovementFacade;
struct ControllerHit;
namespace Game::Controllers
{
class PlayerMovementControllerGround;
}
namespace Game::Models
{
class PlayerRunModel;
}

// Moves the figure by the player's input. Its animation carries it on the ground; in the air it keeps its speed, and in
// the sea the water carries it.
class CharacterLocomotion : public Component
{
public:
    enum class Preset
    {
        Aiming,
        Run,
    };
    struct Settings
    {
        float AnimationSpeed = 1; // the highest value that the animator gets in each direction
        float MovementSpeed = 1;  // how many times faster than its animation the figure goes
        void Describe(Fields& fields);
    };
    struct MoveSettings
    {
        float JumpHeight = 1;
        float Gravity = 10;
        float StepDown = 5; // downward speed that keeps the figure on the ground
        float AirControl = 1;
        float JumpDamp = 1; // the share of its speed that the figure takes into the air
        float GroundSpeed = 1;
        float MaxGroundSpeed = 10;
        float InputMultiplier = 1;
        float RunLegSpeed = 1; // how many times faster the legs move when running
        float RunStride = 1;   // how many times longer the steps are when running
        void Describe(Fields& fields);
    };
    struct MoveThresholdSettings
    {
        float RunThreshold = 1; // deflections of the stick
        float WalkThreshold = 0;
        float MoveInputThreshold = 0.1f;
        int SpeedPenalty = 0;         // below WalkThreshold
        int AdditionalSpeedToRun = 0; // from RunThreshold on, unless aiming
        void Describe(Fields& fields);
    };

    Event<> OnJump;
    bool IsInAir() const { return _isJump; }
    const Settings& PresetSettings() const { return _preset == Preset::Aiming ? _aimingSettings : _runSettings; }

    void OnEnable() override;
    void OnDisable() override;
    void Start() override;
    void Update() override;
    void Describe(Fields& fields) override;

private:
    void CalculateInput();
    void AnimateMove();
    bool IsAtRest() const;
    void ShowHeldUp(float weight);
    void ShowTurn(float speed);
    void Jump();
    void EnterAir(float verticalSpeed);
    void Stand(); // ends any jump or fall
    void MoveOnGround();
    void OnObstacle(const ControllerHit& hit);
    Vector3 SlipOffCreature();
    bool IsStepBelow() const;
    bool IsSwimming() const;
    bool IsRunning() const;
    void MoveInWater();
    void MoveInAir();
    Vector3 HorizontalSpeed() const;
    float SpeedModifier() const;
    void OnAnimatorMove();
    void OnAimChanged(bool isAiming) { _preset = isAiming ? Preset::Aiming : Preset::Run; }

    Ref<PlayerMovementFacade> _playerMovementFacade;
    Settings _aimingSettings;
    Settings _runSettings;
    MoveThresholdSettings _thresholdSettings;
    MoveSettings _moveSettings;
    float _animationDamp = 0; // seconds in which the animation follows the input

    Ref<Animator> _animator;
    Ref<CharacterController> _characterController;
    Ref<Game::Models::PlayerRunModel> _runModel;
    Ref<Game::Controllers::PlayerMovementControllerGround> _groundMovement; // knows the effect of the worn equipment
    Preset _preset = Preset::Run;
    Vector2 _input{0, 0};     // for the animator
    Vector2 _moveInput{0, 0}; // as the player gives it
    Vector3 _rootMotion;      // since the last move
    float _rootTime = 0;      // the time that this took
    Vector3 _velocity;        // in the air; up and down also in water
    bool _isJump = false;     // in the air, jumping or falling
    float _heldUp = 0;        // the share of its way that an obstacle has just kept the figure from
    float _shownHeldUp = 0;
    Ref<Collider> _creatureBelow;
    float _heading = 0; // degrees
    float _turn = 0;    // degrees a second to the right, as the legs show it
};
