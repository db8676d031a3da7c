#pragma once

#include "control/cameras/CameraShake.h"
#include "control/combat/IDamageable.h"
#include "creatures/kraken/KrakenConfig.h"
#include "engine/animation/Animation.h"
#include "engine/animation/TimelineDirector.h"
#include "engine/physics/Layers.h"

class Animator;
class Collider;
class IHealth;
class GameEvent;

namespace Game
{
class Target;
namespace StateMachine
{
class Hit;
}
namespace Models
{
class EnemyHealthModel;
}
} // namespace Game

// The kraken stands in the sea and smashes its legs down on the shore. The states of its animator are its stages; these
// components read and write the animator's parameters.
namespace Game::AI::Behaviours::Kraken
{
// Passes the kraken's settings on to all its parts.
class KrakenContext : public Component
{
public:
    void Configurate();
    void Awake() override;
    static void Methods(MethodList& list);

private:
    std::vector<Ref<IKrakenConfigurable>> configurables;
};

// Sets the kraken's health to the saved value.
class KrakenHealthSetter : public Component
{
public:
    void Init();
    static void Methods(MethodList& list);
};

// Damages the first object of certain layers that enters its trigger, each time it is armed.
class ColliderDamager : public Component
{
public:
    Event<Ref<Target>, Ref<Collider>> OnTargetDamaged; // passes this damager's collider
    void SetActive(bool isActive) { _active = isActive; }

    void Awake() override;
    void OnEnable() override;
    void OnTriggerEnter(Collider& other) override;
    void Describe(Fields& fields) override;

private:
    void OnHitTarget(Ref<Target> target) { OnTargetDamaged(target, _collider); }

    LayerMask _activatorLayer;
    Ref<StateMachine::Hit> _hit;
    Ref<Collider> _collider;
    bool _active = false;
};

// A leg. Its timeline raises it, lets it fall, and pulls it back.
class KrakenLeg : public Component, public IKrakenConfigurable
{
public:
    Event<> OnKrakenSmash;          // the leg hits the ground
    Event<> OnKrakenAttackFinished; // the leg is back in the air
    Event<> OnRecivedDamage;

    void Attack();
    void ReadyToAttack();
    void PauseMovement() { _playableDirector->SetSpeed(0); }
    void ResumeMovement() { _playableDirector->SetSpeed(1); }
    void SetDamagerActive(bool isActive) { _colliderDamager->SetActive(isActive); }
    void KrakenSmashLeg() { OnKrakenSmash(); }
    void KrakenAttackFinished() { OnKrakenAttackFinished(); }
    void RecivedDamage();
    void TestRecivedDamage() { RecivedDamage(); }

    void Configurate(const Ref<KrakenConfig>& config) override { _config = config; }
    void OnEnable() override;
    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

private:
    void OnTargetDamaged(Ref<Target> target, Ref<Collider> damager);

    Ref<ColliderDamager> _colliderDamager;
    Ref<TimelineDirector> _playableDirector;
    Ref<Animation> _simpleAnimation; // played while the leg waits
    Ref<KrakenConfig> _config;
    SceneEvent _onRecivedDamage;
};

class IAttackRangeProvider
{
public:
    virtual ~IAttackRangeProvider() = default;
    virtual bool PlayerIsInrange() = 0;
};

class AttackRangeProvider : public Component, public IAttackRangeProvider
{
public:
    bool PlayerIsInrange() override;
    void Describe(Fields& fields) override;

private:
    float _range = 5;
    bool _isDrawGizmos = true;
    Color _gizmosColor{0, 1, 0, 1};
    float _aproximetDistance = 0; // squared
};

class IRunAwayProvider
{
public:
    virtual ~IRunAwayProvider() = default;
    virtual bool IsRunAway() = 0;
};

class RunAwayProvider : public Component, public IRunAwayProvider
{
public:
    void RunAway() { _isToldTo = true; }
    bool IsRunAway() override;
    void Awake() override;

private:
    Ref<IHealth> _health;
    bool _isToldTo = false;
};

// Attacks with one leg after the other while the animator allows it. A leg that has hit the ground stays there for a
// while, or until the kraken has taken enough damage.
class KrakenAttackStateBehaviour : public Component, public IKrakenConfigurable
{
public:
    void OnStateActiveChanged(bool isActive);
    bool IsWarningSmash() const;
    void Configurate(const Ref<KrakenConfig>& config) override { _config = config; }

    void OnEnable() override;
    void OnDisable() override;
    void Describe(Fields& fields) override;

private:
    void OnUpdate();
    void BeginAttack();
    void HoldLeg();
    void ResumeLeg();
    void OnKrakenSmash();
    void OnKrakenAttackFinished();
    void OnChangeHealth();

    Ref<KrakenConfig> _config;
    std::string _canAttack; // name of a bool of the animator
    Ref<Animator> _animator;
    std::vector<Ref<KrakenLeg>> _legs;
    float _calibrationAngle = 0;
    float _errorAngle = 0; // degrees by which a warning smash misses
    Sundrift::GenericShake _genericShake;
    Ref<KrakenLeg> _lastActiveLeg;
    Ref<Models::EnemyHealthModel> _krakenHealth;
    Ref<Component> _lookAtPlayer;

    float _healthBefoureAttack = 0;
    float _damageRecived = 0;
    float _holdLegTimeLeft = 0;
    bool _atackBehaviourStartedAndActive = false;
    bool _movementIsStoped = false; // a leg lies on the ground
    bool _enoughDamageToResumeLegMovement = false;
    int _smashesCount = 0;
    bool _stateWasActive = false;
    bool _init = true;
};

// Plays a timeline once, as soon as a bool of the animator has a certain value.
class PlayPlayable : public Component
{
public:
    void OnEnable() override;
    void Describe(Fields& fields) override;

private:
    void OnUpdate();

    Ref<TimelineDirector> _playable;
    Ref<Animator> _animator;
    std::string _targetBoolParamName;
    bool _targetValue = true;
    std::vector<Ref<TimelineDirector>> _playablesToDisable;
    SceneEvent _onBefoureBeginPlay;
    bool _behaviourActivated = false;
    Ref<GameEvent> _gameEventPlayableStrted; // may be none
};
} // namespace Game::AI::Behaviours::Kraken
