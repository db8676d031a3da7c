/*
 * Moves a figure by its animator and handles its damage, death and return. Each Step reads the
 * input, updates speeds and heading, and sets the animator's parameters. The animator then calls
 * OnAnimatorMove, which moves the body and finds out whether it stands on the ground, for the next
 * Step to use. Damageable reports hits and death through events. Death starts the Respawn routine,
 * and RespawnFinished makes the figure vulnerable again.
 */
#include "control/kit/KitPlayerController.h"

#include "control/cameras/CameraSettings.h"
#include "control/input/PlayerInput.h"
#include "core/ids/ViewConfigID.h"
#include "engine/animation/Animator.h"
#include "engine/camera/Cameras.h"
#include "engine/camera/VirtualCamera.h"
#include "engine/log/Log.h"
#include "engine/math/Math.h"
#include "engine/physics/CharacterController.h"
#include "engine/physics/Physics.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Template.h"
#include "engine/time/Routine.h"
#include "ui/views/ViewsSystem.h"

namespace Vantor3D
{
REGISTER_TYPE_AS("Vantor3D.Damageable", Damageable)
REGISTER_TYPE_AS("Vantor3D.MeleeWeapon", MeleeWeapon)
REGISTER_TYPE_AS("Vantor3D.Checkpoint", Checkpoint)
REGISTER_TYPE_AS("Vantor3D.PlayerController", PlayerController)

namespace
{
// These must match the names of the animator's states.
constexpr const char* comboStates[] = {"Combo1", "Combo2", "Combo3", "Combo4"};
constexpr const char* deathState = "Death";
} // namespace

void Damageable::Damage(float value, Ref<GameObject> from)
{
    // A dead figure takes no more hits, so OnDeath comes once until ResetDamage. With 5 points, a
    // first hit of 3 leaves 2 and is reported as damage; a second leaves -1 and is reported as
    // death.
    if (isInvulnerable || _health <= 0)
        return;
    _health -= value;
    if (_health > 0)
        OnReceiveDamage(std::move(from));
    else
        OnDeath();
}

void PlayerController::Awake()
{
    _animator = GetComponent<Animator>();
    _body = GetComponent<CharacterController>();
    _damageable = GetComponent<Damageable>();
    // Stays attached while the component is disabled, which is why the handler checks for that
    // itself.
    _animator->OnAnimatorMove.Add(this, &PlayerController::OnAnimatorMove);
}

void PlayerController::OnEnable()
{
    if (!_damageable)
        return;
    _damageable->OnReceiveDamage.Add(this, &PlayerController::OnDamaged);
    _damageable->OnDeath.Add(this, &PlayerController::OnDeath);
    // No hit counts until RespawnFinished is called, even at the first start.
    _damageable->isInvulnerable = true;
}

void PlayerController::OnDisable()
{
    if (_damageable)
    {
        _damageable->OnReceiveDamage.Remove(this, &PlayerController::OnDamaged);
        _damageable->OnDeath.Remove(this, &PlayerController::OnDeath);
    }
    // The block may still be on if the figure is disabled in the middle of an animation, and no
    // Step would lift it then.
    if (const Ref<PlayerInput> input = PlayerInput::Instance())
        input->PlayerControllerInputBlocked = false;
    for (const auto& renderer : GetGameObject().GetComponentsInChildren<Renderer>(true))
        renderer->SetEnabled(true);
}

void PlayerController::Update()
{
    // Either Update or FixedUpdate runs Step, never both, and each passes the time that belongs to
    // it.
    if (!_isFixedUpdate)
        Step(Time::DeltaTime());
}

void PlayerController::FixedUpdate()
{
    if (_isFixedUpdate)
        Step(Time::FixedDeltaTime());
}

void PlayerController::Step(float deltaTime)
{
    // The order matters: the block comes before the input is used, _isInCombo before jumping and
    // turning, and the speeds and the target heading before UpdateOrientation.
    UpdateInputBlocking();
    if (meleeWeapon)
        meleeWeapon->GetGameObject().SetActive(true);
    _isInCombo = IsInCombo();
    const float plays = _animator->GetCurrentState().normalizedTime;
    // The whole part counts finished plays, so 2.25 becomes 0.25, a quarter of the way through the
    // current one.
    _animator->SetFloat("StateTime", plays - std::floor(plays));
    Attack();
    CalculateForwardMovement(deltaTime);
    CalculateVerticalMovement(deltaTime);
    SetTargetRotation();
    UpdateOrientation(deltaTime);
    TimeoutToIdle(deltaTime);
}

void PlayerController::UpdateInputBlocking()
{
    // During a transition only the next state counts, so the block starts with the blend into a
    // tagged state and ends with the blend out of it.
    const bool isBlocked = (!_animator->IsInTransition() && _animator->GetCurrentState().IsTag("BlockInput")) ||
                           _animator->GetNextState().IsTag("BlockInput");
    PlayerInput::Instance()->PlayerControllerInputBlocked = isBlocked;
}

bool PlayerController::IsIn(std::string_view state) const
{
    return _animator->GetCurrentState().IsName(state) || _animator->GetNextState().IsName(state);
}

bool PlayerController::IsInCombo() const
{
    return std::ranges::any_of(comboStates, [this](const char* state) { return IsIn(state); });
}

Vector2 PlayerController::MoveInput() const
{
    const Vector2 input = PlayerInput::Instance()->MoveInput();
    const float length = glm::length(input);
    // Shortens only what is too long: (1, 1) becomes about (0.71, 0.71), so that diagonals aren't
    // faster, while (0.3, 0.4) keeps its length of 0.5 and asks for half speed.
    return length > 1 ? input / length : input;
}

void PlayerController::Attack()
{
    // A tap that the animator hasn't used by the next Step is dropped, so it can't strike late.
    _animator->ResetTrigger("MeleeAttack");
    if (PlayerInput::Instance()->AttackTap() && canAttack && Player() && Player()->CanUseWeapon)
        _animator->SetTrigger("MeleeAttack");
}

void PlayerController::CalculateForwardMovement(float deltaTime)
{
    constexpr float acceleration = 20, deceleration = 25;
    const Vector2 input = MoveInput();
    _desiredForwardSpeed = glm::length(input) * maxForwardSpeed;
    // With the default top speed of 8, starting takes 0.4 seconds and stopping 0.32.
    const float change = input == Vector2(0, 0) ? deceleration : acceleration;
    _forwardSpeed = Math::MoveTowards(_forwardSpeed, _desiredForwardSpeed, change * deltaTime);
    _animator->SetFloat("ForwardSpeed", _forwardSpeed);
}

void PlayerController::CalculateVerticalMovement(float deltaTime)
{
    constexpr float stickingShare = 0.3f, jumpAbort = 10;
    const bool isJumping = PlayerInput::Instance()->JumpInput();
    // The button must be let go on the ground before the next jump, so holding it doesn't make the
    // figure hop.
    if (!isJumping && _isGrounded)
        _isReadyToJump = true;
    if (_isGrounded)
    {
        // A steady push down, 6 by default, keeps the body in touch with the ground on slopes and
        // small steps.
        _verticalSpeed = -gravity * stickingShare;
        if (!isJumping || !_isReadyToJump || _isInCombo)
            return;
        _verticalSpeed = jumpSpeed;
        // Cleared at once, so that the next move uses the airborne speed and another Step before
        // it doesn't replace the jump with the push down.
        _isGrounded = _isReadyToJump = false;
        return;
    }
    // Letting go early cuts the jump short: the rise slows by 30 a second instead of 20 with the
    // default gravity.
    if (!isJumping && _verticalSpeed > 0)
        _verticalSpeed -= jumpAbort * deltaTime;
    if (std::abs(_verticalSpeed) < 1e-6f)
        _verticalSpeed = 0;
    _verticalSpeed -= gravity * deltaTime;
}

void PlayerController::SetTargetRotation()
{
    const Vector2 input = MoveInput();
    const Ref<FreeLookCamera> camera = cameraSettings ? cameraSettings->Current() : nullptr;
    // Input to the right is 90 degrees; with the camera heading at 30 the target is 120. Without a
    // camera the input follows the world's axes.
    _targetHeading = glm::degrees(std::atan2(input.x, input.y)) + (camera ? camera->Heading() : 0);
    // The shorter way round, with its sign: from 350 to 10 it is 20, not -340.
    _angleDifference = Math::DeltaAngle(GetTransform().EulerAngles().y, _targetHeading);
}

void PlayerController::UpdateOrientation(float deltaTime)
{
    const bool canTurn = _isInCombo || IsIn("Locomotion") || IsIn("Airborne") || IsIn("Landing");
    if (MoveInput() == Vector2(0, 0) || !canTurn)
        return;
    _animator->SetFloat("AngleDeltaRad", glm::radians(_angleDifference));
    constexpr float airborneTurnShare = 5.4f;
    // The faster the figure runs, the wider it turns: by default 1200 degrees a second from a
    // standstill, 800 at half the desired speed and 400 at the full one.
    const float share = _desiredForwardSpeed > 0 ? _forwardSpeed / _desiredForwardSpeed : 1;
    float speed = Math::Lerp(maxTurnSpeed, minTurnSpeed, share);
    if (!_isGrounded)
        speed *= std::abs(_angleDifference) / 180 * airborneTurnShare;
    const float heading = GetTransform().EulerAngles().y;
    GetTransform().SetRotation(
        Math::FromEuler(0, Math::MoveTowardsAngle(heading, _targetHeading, speed * deltaTime), 0));
}

void PlayerController::TimeoutToIdle(float deltaTime)
{
    const PlayerInput& input = *PlayerInput::Instance();
    const bool isAsked = MoveInput() != Vector2(0, 0) || input.AttackTap() || input.JumpInput();
    _animator->SetBool("InputDetected", isAsked);
    if (isAsked || !_isGrounded)
    {
        _idleTimer = 0;
        // Takes back an idle animation that was asked for but hasn't begun.
        _animator->ResetTrigger("TimeoutToIdle");
        return;
    }
    _idleTimer += deltaTime;
    if (_idleTimer < idleTimeout)
        return;
    // Counting starts again, so another idle animation follows after the same wait.
    _idleTimer = 0;
    _animator->SetTrigger("TimeoutToIdle");
}

void PlayerController::OnAnimatorMove()
{
    if (!IsActiveAndEnabled())
        return;
    // In the air the figure flies by its own speed; on the ground the animation's step replaces
    // this.
    Vector3 motion = GetTransform().Forward() * _forwardSpeed * Time::DeltaTime();
    if (_isGrounded)
    {
        motion = _animator->DeltaPosition();
        RaycastHit hit;
        // Starts half a metre above the figure's position and ends half a metre below it.
        const Ray down{GetTransform().Position() + Vector3(0, 0.5f, 0), {0, -1, 0}};
        if (Physics::Raycast(down, hit, 1, Layers::Visible, Triggers::Ignore))
            motion -= glm::dot(motion, hit.normal) * hit.normal;
    }
    GetTransform().SetRotation(_animator->DeltaRotation() * GetTransform().Rotation());
    _body->Move(motion + Vector3(0, _verticalSpeed * Time::DeltaTime(), 0));
    // Read after Move, since the answer depends on where the body has just ended up.
    _isGrounded = _body->IsGrounded();
    if (!_isGrounded)
        _animator->SetFloat("AirborneVerticalSpeed", _verticalSpeed);
    _animator->SetBool("Grounded", _isGrounded);
}

void PlayerController::OnDamaged(Ref<GameObject> from)
{
    _animator->SetTrigger("Hurt");
    // In the figure's own space, so the animator can tell a hit from the front from one from
    // behind. Without a source it is zero.
    const Vector3 direction =
        from ? GetTransform().InverseTransformDirection(from->GetTransform().Position() - GetTransform().Position())
             : Vector3(0, 0, 0);
    _animator->SetFloat("HurtFromX", direction.x);
    _animator->SetFloat("HurtFromY", direction.z);
    Cameras::Current().Shake(Vector3(0, 0.05f, 0), 0.4f);
    hurtAudioPlayer.Play(ItemSelectionMethod::Randomly, _audioSource);
}

void PlayerController::OnDeath()
{
    _animator->SetTrigger("Death");
    _forwardSpeed = _verticalSpeed = 0;
    _isRespawning = true;
    _damageable->isInvulnerable = true;
    StartRoutine(Respawn());
}

Routine PlayerController::Respawn()
{
    // The trigger takes effect only when the animator handles it, so the darkness waits until the
    // death animation is at least being blended in.
    while (!IsIn(deathState))
        co_await NextFrame();
    const Ref<Game::Views::ViewsSystem> views = Game::Views::ViewsSystem::Instance();
    const Ref<Game::Views::IView> darkness = views ? views->Show(ViewConfigID::Black) : nullptr;
    co_await Seconds(1);
    // The figure is moved while the screen is dark. Without a checkpoint it comes back to life
    // where it died.
    if (_checkpoint)
        GetTransform().SetPositionAndRotation(
            _checkpoint->GetTransform().Position(), _checkpoint->GetTransform().Rotation());
    else
        Log::Error("There is no Checkpoint set, there should always be a checkpoint set. Did you add a checkpoint at "
                   "the spawn?");
    _animator->SetTrigger("Respawn");
    if (_respawnEffect)
        Instantiate(_respawnEffect, GetTransform().Position(), GetTransform().Rotation());
    if (darkness)
        views->Hide(darkness);
    co_await Seconds(1);
    // Only refills the health. The figure stays invulnerable until RespawnFinished.
    _damageable->ResetDamage();
}

void PlayerController::RespawnFinished()
{
    _isRespawning = false;
    _damageable->isInvulnerable = false;
}

void PlayerController::SetCheckpoint(const Ref<Checkpoint>& checkpoint)
{
    // A null keeps the last checkpoint.
    if (checkpoint)
        _checkpoint = checkpoint;
}

std::string PlayerController::SwitchUpdateMethod()
{
    _isFixedUpdate = !_isFixedUpdate;
    return _isFixedUpdate ? "Fixed" : "Normal";
}

std::string PlayerController::SwitchAnimationUpdate()
{
    _isFixedAnimation = !_isFixedAnimation;
    return _isFixedAnimation ? "Physics" : "Normal";
}

void PlayerController::MeleeAttackStart()
{
    if (meleeWeapon)
        meleeWeapon->BeginAttack();
}

void PlayerController::MeleeAttackEnd()
{
    if (meleeWeapon)
        meleeWeapon->EndAttack();
}

void PlayerController::Describe(Fields& fields)
{
    fields("maxForwardSpeed", maxForwardSpeed);
    fields("gravity", gravity);
    fields("jumpSpeed", jumpSpeed);
    fields("minTurnSpeed", minTurnSpeed);
    fields("maxTurnSpeed", maxTurnSpeed);
    fields("idleTimeout", idleTimeout);
    fields("canAttack", canAttack);
    fields("cameraSettings", cameraSettings);
    fields("meleeWeapon", meleeWeapon);
    fields("audioSource", _audioSource);
    fields("hurtAudioPlayer", hurtAudioPlayer);
    fields("respawnEffect", _respawnEffect);
    fields("checkpoint", _checkpoint);
}

void PlayerController::Methods(MethodList& list)
{
    Component::Methods(list);
    // These names are plain text, so renaming a method doesn't change what callers by name must
    // use.
    list("MeleeAttackStart", &PlayerController::MeleeAttackStart);
    list("MeleeAttackEnd", &PlayerController::MeleeAttackEnd);
    list("RespawnFinished", &PlayerController::RespawnFinished);
    list("SwitchUpdateMethod", &PlayerController::SwitchUpdateMethod);
    list("SwitchAnimationUpdate", &PlayerController::SwitchAnimationUpdate);
}
} // namespace Vantor3D
