#pragma once

#include "control/combat/IDamageable.h"
#include "control/player/PlayerEventHandler.h"
#include "ui/audio/SoundPlayer.h"

class Animator;
class AudioSource;
class CharacterController;
namespace Game::Views
{
class IView;
}

namespace Vantor3D
{
class CameraSettings;

// The health of a figure of the kit.
class Damageable : public Component, public IDamageable
{
public:
    bool isInvulnerable = false;
    Event<Ref<GameObject>> OnReceiveDamage; // the source
    Event<> OnDeath;

    void Damage(float value, Ref<GameObject> from) override;
    void ResetDamage() { _health = _maxHealth; }
    void Awake() override { ResetDamage(); }
    void Describe(Fields& fields) override { fields("maxHitPoints", _maxHealth); }

private:
    float _maxHealth = 5;
    float _health = 0;
};

// The figure's weapon, which strikes from MeleeAttackStart to MeleeAttackEnd.
class MeleeWeapon : public Component
{
public:
    bool InAttack() const { return _isInAttack; }
    void BeginAttack() { _isInAttack = true; }
    void EndAttack() { _isInAttack = false; }

private:
    bool _isInAttack = false;
};

// Where the figure comes back to life.
class Checkpoint : public Component
{
};

// Another way to move a figure: its animator walks, turns, strikes, suffers, dies and comes back to life. Only for
// separate scenes: it takes the player's input away while an animation requires that.
class PlayerController : public Sundrift::PlayerBehaviour
{
public:
    float maxForwardSpeed = 8; // metres a second
    float gravity = 20;
    float jumpSpeed = 10;
    float minTurnSpeed = 400; // degrees a second
    float maxTurnSpeed = 1200;
    float idleTimeout = 5; // seconds
    bool canAttack = false;

    void SetCanAttack(bool can) { canAttack = can; }
    void SetCheckpoint(const Ref<Checkpoint>& checkpoint);
    // Each returns the new caption of the button that calls it.
    std::string SwitchUpdateMethod();
    std::string SwitchAnimationUpdate();
    bool IsRespawning() const { return _isRespawning; }

    void MeleeAttackStart();
    void MeleeAttackEnd();
    void RespawnFinished();

    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;
    void Update() override;
    void FixedUpdate() override;
    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

private:
    void Step(float deltaTime);
    void UpdateInputBlocking();
    void Attack();
    void CalculateForwardMovement(float deltaTime);
    void CalculateVerticalMovement(float deltaTime);
    void SetTargetRotation();
    void UpdateOrientation(float deltaTime);
    void TimeoutToIdle(float deltaTime);
    bool IsIn(std::string_view state) const; // now or next
    bool IsInCombo() const;
    void OnAnimatorMove();
    void OnDamaged(Ref<GameObject> from);
    void OnDeath();
    Routine Respawn();
    Vector2 MoveInput() const;

    Ref<CameraSettings> cameraSettings;
    Ref<MeleeWeapon> meleeWeapon;
    Ref<AudioSource> _audioSource;
    Sundrift::SoundPlayer hurtAudioPlayer;
    Ref<GameObject> _respawnEffect; // a template
    Ref<Checkpoint> _checkpoint;
    Ref<Animator> _animator;
    Ref<CharacterController> _body;
    Ref<Damageable> _damageable;
    bool _isFixedUpdate = false;
    bool _isFixedAnimation = true;

    float _forwardSpeed = 0;
    float _desiredForwardSpeed = 0;
    float _verticalSpeed = 0;
    float _targetHeading = 0; // degrees
    float _angleDifference = 0;
    float _idleTimer = 0;
    bool _isGrounded = true;
    bool _isReadyToJump = false;
    bool _isInCombo = false;
    bool _isRespawning = false;
};
} // namespace Vantor3D
