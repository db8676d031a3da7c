/*
 * Runs the kraken's fight from the animator's parameters. KrakenContext hands the config to the
 * parts; the attack behaviour then polls a bool each frame, aims a random leg and starts its
 * timeline. The leg reports the smash, which freezes its timeline until time or damage frees it,
 * and later reports the end, which clears the way for the next attack. The config must arrive
 * before the first attack, since the legs and the attack behaviour read it directly.
 */
#include "creatures/kraken/KrakenParts.h"

#include "control/player/PlayerEventHandler.h"
#include "core/ModelsSystem.h"
#include "core/update/UpdateModels.h"
#include "creatures/health/EnemyHealthModel.h"
#include "creatures/kraken/FirstKrakenModel.h"
#include "creatures/states/Hit.h"
#include "engine/animation/Animator.h"
#include "engine/log/Log.h"
#include "engine/math/Math.h"
#include "engine/math/Random.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/scene/GameEvent.h"

namespace Game::AI::Behaviours::Kraken
{

REGISTER_TYPE(KrakenContext)
REGISTER_TYPE(KrakenHealthSetter)
REGISTER_TYPE(ColliderDamager)
REGISTER_TYPE(KrakenLeg)
REGISTER_TYPE(AttackRangeProvider)
REGISTER_TYPE(RunAwayProvider)
REGISTER_TYPE(KrakenAttackStateBehaviour)
REGISTER_TYPE(PlayPlayable)

namespace
{
Ref<Models::FirstKrakenModel> Model()
{
    return Core::Model<Models::FirstKrakenModel>();
}

Ref<Sundrift::PlayerEventHandler> Player()
{
    return Core::Model<Sundrift::PlayerEventHandler>();
}

Event<>& EachFrame()
{
    return Core::Model<Models::GameUpdateModel>()->OnUpdate;
}
} // namespace

void KrakenContext::Awake()
{
    // The list is built once here; parts added to the kraken afterwards aren't in it.
    configurables = GetGameObject().GetComponentsInChildren<IKrakenConfigurable>(true);
}

void KrakenContext::Configurate()
{
    if (const Ref<KrakenConfig> config = Model()->Config())
        for (const Ref<IKrakenConfigurable>& part : configurables)
            part->Configurate(config);
}

void KrakenContext::Methods(MethodList& list)
{
    Component::Methods(list);
    list("Configurate", &KrakenContext::Configurate);
}

void KrakenHealthSetter::Init()
{
    GetGameObject().GetComponentInChildren<IHealth>(true)->SetHealth(Model()->Health());
}

void KrakenHealthSetter::Methods(MethodList& list)
{
    Component::Methods(list);
    list("Init", &KrakenHealthSetter::Init);
}

void ColliderDamager::Awake()
{
    if (!_collider)
        _collider = GetComponent<Collider>();
}

void ColliderDamager::OnEnable()
{
    Listen(_hit->OnTargetDamaged, &ColliderDamager::OnHitTarget);
}

void ColliderDamager::OnTriggerEnter(Collider& other)
{
    // Trigger colliders and other layers don't use up the strike: the exchange runs only for a
    // matching body, and then disarms the damager until SetActive(true).
    const bool isBody = !other.IsTrigger() && Layers::Contains(_activatorLayer, other.GetGameObject().Layer());
    if (isBody && std::exchange(_active, false))
        _hit->DoDamage();
}

void ColliderDamager::Describe(Fields& fields)
{
    fields("_activatorLayer", _activatorLayer);
    fields("_hit", _hit);
    fields("_collider", _collider);
    fields("_active", _active);
}

void KrakenLeg::OnEnable()
{
    Listen(_colliderDamager->OnTargetDamaged, &KrakenLeg::OnTargetDamaged);
}

void KrakenLeg::Attack()
{
    // The waiting animation stops before the timeline plays, so that the two don't move the leg at
    // once; ReadyToAttack swaps them back in the same way.
    _simpleAnimation->Stop();
    _playableDirector->Stop();
    _playableDirector->Play();
}

void KrakenLeg::ReadyToAttack()
{
    _playableDirector->Stop();
    _simpleAnimation->Play();
}

void KrakenLeg::RecivedDamage()
{
    OnRecivedDamage();
    _onRecivedDamage();
}

void KrakenLeg::OnTargetDamaged(Ref<Target>, Ref<Collider> damager)
{
    const Vector3 from = Physics::BoundsOf(damager->GetGameObject()).center;
    const Ref<Sundrift::PlayerEventHandler> player = Player();
    // Normalized, so the distance doesn't change the strength: a player at (3, 0, 4) from the
    // damager's centre is pushed along (0.6, 0, 0.8) with ThrowForce, 50 by default.
    player->AddImpact(Math::Normalize(player->GetTransform().Position() - from), _config->ThrowForce());
}

void KrakenLeg::Describe(Fields& fields)
{
    fields("_colliderDamager", _colliderDamager);
    fields("_playableDirector", _playableDirector);
    fields("_simpleAnimation", _simpleAnimation);
    fields("_config", _config);
    fields("_onRecivedDamage", _onRecivedDamage);
}

void KrakenLeg::Methods(MethodList& list)
{
    Component::Methods(list);
    list("KrakenSmashLeg", &KrakenLeg::KrakenSmashLeg);
    list("KrakenAttackFinished", &KrakenLeg::KrakenAttackFinished);
    list("RecivedDamage", &KrakenLeg::RecivedDamage);
    list("TestRecivedDamage", &KrakenLeg::TestRecivedDamage);
    list("ReadyToAttack", &KrakenLeg::ReadyToAttack);
}

bool AttackRangeProvider::PlayerIsInrange()
{
    // Squared lengths spare a square root. With _range 5 the limit is 25: a distance of 4 gives 16
    // and is in range, exactly 5 isn't.
    _aproximetDistance = Math::SqrMagnitude(Player()->GetTransform().Position() - GetTransform().Position());
    return _aproximetDistance < _range * _range;
}

void AttackRangeProvider::Describe(Fields& fields)
{
    fields("_range", _range);
    fields("_isDrawGizmos", _isDrawGizmos);
    fields("_gizmosColor", _gizmosColor);
}

void RunAwayProvider::Awake()
{
    _health = GetGameObject().GetComponentInChildren<IHealth>(true);
}

bool RunAwayProvider::IsRunAway()
{
    const Ref<Models::FirstKrakenModel> model = Model();
    // Once told to, it flees whatever its health; otherwise the config must allow it and the
    // health must be at or below the threshold.
    return _isToldTo || (model->RunAway() && _health->Health() <= model->HealthToRunAway());
}

void KrakenAttackStateBehaviour::OnEnable()
{
    Listen(EachFrame(), &KrakenAttackStateBehaviour::OnUpdate);
    Listen(_krakenHealth->OnChangeHealth, &KrakenAttackStateBehaviour::OnChangeHealth);
    for (const Ref<KrakenLeg>& leg : _legs)
    {
        Listen(leg->OnKrakenSmash, &KrakenAttackStateBehaviour::OnKrakenSmash);
        Listen(leg->OnKrakenAttackFinished, &KrakenAttackStateBehaviour::OnKrakenAttackFinished);
    }
}

// An attack that was interrupted must not continue later.
void KrakenAttackStateBehaviour::OnDisable()
{
    // The leg is resumed first because OnKrakenAttackFinished forgets it. Otherwise its timeline
    // would keep speed 0, and _movementIsStoped would stay set into the next attack.
    if (_movementIsStoped && _lastActiveLeg)
        ResumeLeg();
    OnKrakenAttackFinished();
}

void KrakenAttackStateBehaviour::OnStateActiveChanged(bool isActive)
{
    _lookAtPlayer->SetEnabled(isActive);
}

bool KrakenAttackStateBehaviour::IsWarningSmash() const
{
    // The count rises at the smash, not at the start of an attack, so an attack broken off earlier
    // doesn't use up a warning. With one warning, count 0 misses on purpose and count 1 aims true.
    return _config->UseWarningSmash() && _smashesCount < _config->WarningSmashesCount();
}

void KrakenAttackStateBehaviour::OnUpdate()
{
    const bool isActive = _animator->GetBool(_canAttack);
    // _init forces a call on the first update, so _lookAtPlayer is switched off even if the bool
    // is false from the start and no change would be seen.
    if (std::exchange(_init, false) || isActive != _stateWasActive)
        OnStateActiveChanged(isActive);
    _stateWasActive = isActive;
    if (_atackBehaviourStartedAndActive)
        HoldLeg(); // also when the player has stepped back, or the leg would stay on the beach
    else if (isActive)
        BeginAttack();
}

void KrakenAttackStateBehaviour::BeginAttack()
{
    _lastActiveLeg = Application::Current().GetRandom().Element(_legs);
    Transform& leg = _lastActiveLeg->GetTransform();
    leg.LookAt(Player()->GetTransform().Position());
    Vector3 angles = leg.EulerAngles();
    // LookAt gives the yaw to the player, and the offsets are added to it: 90 with a calibration
    // of 10 and an error of 20 becomes 120 for a warning smash and 100 for a real one.
    angles.y += _calibrationAngle + (IsWarningSmash() ? _errorAngle : 0);
    leg.SetEulerAngles(angles);

    _lastActiveLeg->SetDamagerActive(true);
    _lastActiveLeg->Attack();
    _atackBehaviourStartedAndActive = true;
    _holdLegTimeLeft = _config->HoldLegOnGroundTime();
    _damageRecived = 0;
    _healthBefoureAttack = _krakenHealth->Health();
    _enoughDamageToResumeLegMovement = false;
}

void KrakenAttackStateBehaviour::HoldLeg()
{
    // The time runs only while the leg lies on the ground, not during its fall.
    if (!_movementIsStoped)
        return;
    _holdLegTimeLeft -= Time::DeltaTime();
    if (_holdLegTimeLeft <= 0 || _enoughDamageToResumeLegMovement)
        ResumeLeg();
}

void KrakenAttackStateBehaviour::ResumeLeg()
{
    _lastActiveLeg->ResumeMovement();
    _movementIsStoped = false;
}

void KrakenAttackStateBehaviour::OnKrakenSmash()
{
    _genericShake.Shake(_config->ShakeScale());
    if (_lastActiveLeg)
        _lastActiveLeg->PauseMovement();
    _movementIsStoped = true;
    ++_smashesCount;
}

void KrakenAttackStateBehaviour::OnKrakenAttackFinished()
{
    // OnDisable also calls this when no attack is running, hence the check.
    if (_lastActiveLeg)
    {
        _lastActiveLeg->ReadyToAttack();
        _lastActiveLeg->SetDamagerActive(false);
        _lastActiveLeg = nullptr;
    }
    _atackBehaviourStartedAndActive = false;
}

void KrakenAttackStateBehaviour::OnChangeHealth()
{
    // The net loss since the attack began, hits during the fall included: from 400 down to 380 is
    // 20, below the default 25; down to 370 is 30, which frees a held leg at the next update.
    // Healing in between lowers it again.
    _damageRecived = _healthBefoureAttack - _krakenHealth->Health();
    _enoughDamageToResumeLegMovement = _damageRecived >= _config->DamageToCancelHoldLegOnGround();
}

void KrakenAttackStateBehaviour::Describe(Fields& fields)
{
    fields("_config", _config);
    fields("_canAttack", _canAttack);
    fields("_animator", _animator);
    fields("_legs", _legs);
    fields("_calibrationAngle", _calibrationAngle);
    fields("_errorAngle", _errorAngle);
    fields("_genericShake", _genericShake);
    fields("_krakenHealth", _krakenHealth);
    fields("_lookAtPlayer", _lookAtPlayer);
}

void PlayPlayable::OnEnable()
{
    Listen(EachFrame(), &PlayPlayable::OnUpdate);
}

void PlayPlayable::OnUpdate()
{
    // Nothing here clears the flag, so turning the component off and on doesn't play the timeline
    // again.
    if (_behaviourActivated || _animator->GetBool(_targetBoolParamName) != _targetValue)
        return;
    _behaviourActivated = true;
    _onBefoureBeginPlay();
    _playable->Play();
    for (const Ref<TimelineDirector>& playable : _playablesToDisable)
        playable->SetEnabled(false);
    if (_gameEventPlayableStrted)
        _gameEventPlayableStrted->Raise();
}

void PlayPlayable::Describe(Fields& fields)
{
    fields("_playable", _playable);
    fields("_animator", _animator);
    fields("_targetBoolParamName", _targetBoolParamName);
    fields("_targetValue", _targetValue);
    fields("_playablesToDisable", _playablesToDisable);
    fields("_onBefoureBeginPlay", _onBefoureBeginPlay);
    fields("_gameEventPlayableStrted", _gameEventPlayableStrted);
}
} // namespace Game::AI::Behaviours::Kraken
