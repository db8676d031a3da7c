#include "creatures/trees/Attacks.h"

#include "control/combat/IDamageable.h"
#include "control/combat/ranged/ShaftedProjectile.h"
#include "core/ids/AudioID.h"
#include "core/ids/EnemyID.h"
#include "core/IHealth.h"
#include "core/ModelsSystem.h"
#include "core/Order.h"
#include "creatures/AnimalsModel.h"
#include "creatures/behaviours/ExplosiveBarrel.h"
#include "creatures/enemies/EnemiesModel.h"
#include "creatures/enemies/EnemyContext.h"
#include "creatures/enemies/EnemyDamageReciver.h"
#include "creatures/states/Movement.h"
#include "creatures/Target.h"
#include "engine/animation/Animator.h"
#include "engine/log/Log.h"
#include "engine/math/Math.h"
#include "engine/navigation/NavMeshAgent.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Template.h"
#include "ui/audio/AudioSystem.h"

namespace Game::AI::Arborix
{
REGISTER_TYPE(AttackBase)
REGISTER_TYPE(Attack)
REGISTER_TYPE(AttackRange)
REGISTER_TYPE(AttackExplosive)
REGISTER_TYPE(SprintAttack)

void AttackBase::Describe(Fields& fields)
{
    fields("_behaviourTree", _behaviourTree);
    fields("_audioIDs", _audioIDs);
}

Ref<GameObject> AttackBase::TargetObject() const
{
    const auto variable = _behaviourTree->GetVariable<Ref<GameObject>>(SkeletonParams::Target);
    return variable ? variable->value : nullptr;
}

void AttackBase::Shout() const
{
    if (_audioIDs.empty())
        return;
    const AudioID sound = Application::Current().GetRandom().Element(_audioIDs);
    if (sound != AudioID::None)
        AudioSystem::Instance()->PlayOnce(sound, GetTransform().Position());
}

void AttackBase::Hurt(Target& target, float damage)
{
    const GameObject& object = target.GetGameObject();
    Ref<IDamageable> damageable = object.GetComponentInParent<IDamageable>();
    if (!damageable)
        damageable = object.GetComponentInChildren<IDamageable>();
    if (!damageable || damage == 0)
        return;
    damageable->Damage(damage, {});
    OnTargetDamaged(target);
}

void AttackBase::CheckKill(const Ref<Target>& target)
{
    const Ref<IHealth> health = target ? HealthOf(*target) : nullptr;
    if (health && health->IsDead())
        TellKill(target);
}

void AttackBase::TellKill(const Ref<Target>& target)
{
    _behaviourTree->SendEvent("KillTarget");
    OnKillTarget(target);
}

void Attack::Describe(Fields& fields)
{
    AttackBase::Describe(fields);
    fields("_damage", _damage);
    fields("_reach", _reach);
    fields("_useConfig", _useConfig);
    fields("_config", _config);
}

void Attack::Methods(MethodList& list)
{
    AttackBase::Methods(list);
    list("OnAnimationDamage", &Attack::OnAnimationDamage);
}

void Attack::Start()
{
    constexpr float toSpare = 0.2f; // metres; an enemy that is pushed a little can still strike
    if (const auto range = _behaviourTree->GetVariable<float>(SkeletonParams::AttackRange))
        _attackRange = range->value;
    if (const auto agent = _behaviourTree->GetComponent<NavMeshAgent>())
        agent->reach = _attackRange - toSpare;
}

float Attack::Damage() const
{
    return _useConfig && _config ? _config->AttackDamage() * Core::Model<Models::EnemiesModifierModel>()->DamageScaler()
                                 : _damage;
}

std::optional<BlowAim> Attack::Aim()
{
    const Ref<GameObject> object = TargetObject();
    return AimAt(object ? object->GetComponent<Target>() : nullptr, _reach);
}

void Attack::OnAnimationDamage()
{
    const Ref<GameObject> object = TargetObject();
    const Ref<Target> target = object ? object->GetComponent<Target>() : nullptr;
    if (!target || Math::Distance(object->GetTransform().Position(), GetTransform().Position()) >= _attackRange ||
        !IsTouched(*target, _behaviourTree->GetTransform(), _reach) || !IsExposed(*target, GetTransform().Position()))
        return;
    Shout();
    Hurt(*target, EnemiesAttackModificators::GetDamageForTarget(target->ID(), Damage()));
    CheckKill(target);
}

void AttackRange::Describe(Fields& fields)
{
    AttackBase::Describe(fields);
    fields("_arrowPrefab", _arrowPrefab);
    fields("_shootPoint", _shootPoint);
    fields("_playerShift", _playerShift);
}

void AttackRange::Methods(MethodList& list)
{
    AttackBase::Methods(list);
    list("OnAnimationDamageRange", &AttackRange::OnAnimationDamageRange);
}

void AttackRange::OnAnimationDamageRange()
{
    const Ref<GameObject> object = TargetObject();
    if (!object || !object->GetComponent<Target>())
        return;
    Shout();
    const Vector3 from = _shootPoint->Position();
    const Vector3 way = object->GetTransform().Position() + _playerShift - from;
    auto& arrow = Instantiate(_arrowPrefab);
    arrow.GetTransform().SetPosition(from);
    arrow.GetTransform().SetRotation(Math::LookRotation(way));
    arrow.Launch({}, 0);
    arrow.OnKillTarget.Add(this, &AttackRange::KillTarget);
}

void AttackRange::KillTarget(Ref<Target> deadTarget)
{
    const Ref<GameObject> object = TargetObject();
    if (object && object->GetComponent<Target>() == deadTarget)
        TellKill(deadTarget);
}

void AttackExplosive::Describe(Fields& fields)
{
    AttackBase::Describe(fields);
    fields("_explosiveBarrel", _explosiveBarrel);
    fields("_fuse", _fuse);
    fields("_fuseDistance", _fuseDistance);
}

void AttackExplosive::Methods(MethodList& list)
{
    AttackBase::Methods(list);
    list("OnAnimationDamage", &AttackExplosive::OnAnimationDamage);
}

void AttackExplosive::Update()
{
    const Ref<GameObject> target = TargetObject();
    _fuse->SetActive(
        target && Math::Distance(target->GetTransform().Position(), GetTransform().Position()) < _fuseDistance);
}

void AttackExplosive::OnAnimationDamage()
{
    _explosiveBarrel->Explode();
}

void SprintAttack::Describe(Fields& fields)
{
    AttackBase::Describe(fields);
    fields("_damage", _damage);
    fields("_collider", _collider);
}

void SprintAttack::OnEnable()
{
    Listen(_behaviourTree->OnEvent("StartSprintAttack"), &SprintAttack::OnStartSprint);
    Listen(_behaviourTree->OnEvent("StopSprintAttack"), &SprintAttack::OnStopSprint);
}

void SprintAttack::OnDisable()
{
    if (_collider)
        _collider->SetEnabled(false); // an enemy that died while sprinting must hurt nobody when it is reused
}

void SprintAttack::OnStartSprint(const Constant&)
{
    Log::Info("StartSprintAttack");
    _collider->SetEnabled(true);
}

void SprintAttack::OnStopSprint(const Constant&)
{
    Log::Info("StopSprintAttack");
    _collider->SetEnabled(false);
}

void SprintAttack::OnTriggerEnter(Collider& other)
{
    const Ref<Target> target = other.GetComponent<Target>();
    const Ref<GameObject> wanted = TargetObject();
    if (!_collider->IsEnabled() || !target || !wanted || wanted->GetComponent<Target>() != target ||
        !IsExposed(*target, _behaviourTree->GetTransform().Position()))
        return;
    if (const auto damageable = other.GetGameObject().GetComponentInParent<IDamageable>())
        damageable->Damage(_damage, {});
    CheckKill(target);
    _collider->SetEnabled(false);
}

// Reports what the attacks of an enemy have killed.
class OnTargetDeath : public Component
{
public:
    void OnEnable() override
    {
        for (const Ref<AttackBase>& attack : {_attack, _attackRange})
            if (attack)
                Listen(attack->OnKillTarget, &OnTargetDeath::OnKillTarget);
    }
    void Describe(Fields& fields) override
    {
        fields("_attack", _attack);
        fields("_attackRange", _attackRange);
    }

private:
    void OnKillTarget(Ref<Target> target)
    {
        const auto killer = GetGameObject().GetComponentInParent<EnemyDamageReciver>();
        if (killer && killer->EnemyType() == EnemyType::Enemy)
            Core::Model<Models::EnemiesModel>()->EnemyKillTarget(killer->EnemyID(), target);
        else if (killer)
            Core::Model<Models::AnimalsModel>()->AnimalKillTarget(killer->AnimalID(), target);
    }

    Ref<AttackBase> _attack;
    Ref<AttackBase> _attackRange; // the attack from a distance
};
REGISTER_TYPE(OnTargetDeath)

// Tells the animator how fast the creature gets on and turns, so that its feet stay where it sets them down, and its
// legs stand still whenever the creature does, whatever its mind wants. It has the last word, after the states.
class MoveSpeedAnimation : public Component
{
public:
    void OnEnable() override
    {
        _last = Place();
        _facing = Facing();
        speed = _turn = 0;
        const Ref<Transform> figure = _animator ? _animator->GetTransform().Find("Figure") : nullptr;
        _scale = figure ? figure->LossyScale().z : 1;
    }
    void Update() override
    {
        const float time = Time::DeltaTime();
        if (time <= 0)
            return;
        const Vector3 place = Place();
        const Vector3 way = place - std::exchange(_last, place);
        const float fullSpeed = _movement ? _movement->SpeedRun() : _fullSpeed;
        float now = std::hypot(way.x, way.z) / (time * fullSpeed);
        if (now > fastest)
            now = 0; // it was put elsewhere
        // Changes smoothly, as a body doesn't go from standing to running in one frame.
        const float change = 1 - std::exp(-time * 9);
        speed = Math::Lerp(speed, std::min(now, 1.0f), change);
        if (speed < 0.001f)
            speed = 0;
        _turn = Math::Lerp(_turn, Math::Clamp(Turned() / time, -fastestTurn, fastestTurn), change);
        if (std::abs(_turn) < 1)
            _turn = 0;
        _animator->SetFloat(AnimatorPropertyIdSpeedMove, speed);
        // The faster it walks, the less its legs show of a turn.
        const float ahead = speed * std::max(now, 1.0f) * fullSpeed / _scale;
        const float round = glm::radians(std::abs(_turn)) * Animator::FootRadius;
        const float share = round > 0 ? round / (round + ahead) : 0;
        _animator->SetFloat(turnId, Math::Clamp(_turn / fullTurn, -1, 1) * share);
        _animator->SetProgress(ahead, _turn);
    }
    void Describe(Fields& fields) override
    {
        fields("_navMeshAgent", _navMeshAgent);
        fields("_animator", _animator);
        fields("_movement", _movement);
        fields("_fullSpeed", _fullSpeed);
    }

private:
    static constexpr float fastest = 4;       // times its full speed: nobody goes as fast as that
    static constexpr float fullTurn = 60;     // degrees a second that are 1 for the animator
    static constexpr float fastestTurn = 720; // degrees a second; more is seen where it is put elsewhere
    Vector3 Place() const { return _navMeshAgent->GetTransform().Position(); }
    Quaternion Facing() const { return _navMeshAgent->GetTransform().Rotation(); }
    // Degrees since the last frame.
    float Turned()
    {
        const Quaternion now = Facing(), last = std::exchange(_facing, now);
        if (now == last)
            return 0;
        const Vector3 ahead = glm::inverse(last) * (now * Math::Forward);
        return glm::degrees(std::atan2(ahead.x, ahead.z));
    }

    inline static const AnimatorId AnimatorPropertyIdSpeedMove{"Speed"}, turnId{"Turn"};
    Ref<NavMeshAgent> _navMeshAgent;
    Ref<Animator> _animator;
    Ref<StateMachine::Movement> _movement; // gives the full speed, if there is one
    float _fullSpeed = 1;                  // metres a second that are 1 for the animator
    float speed = 0;
    float _turn = 0;  // degrees a second to the right
    float _scale = 1; // of the figure, whose steps are as long as it is large
    Vector3 _last;
    Quaternion _facing;
};
REGISTER_TYPE(MoveSpeedAnimation, Order::GameUpdate + 1)
} // namespace Game::AI::Arborix
