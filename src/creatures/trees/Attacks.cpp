/*
 * Deals the damage of enemies that are driven by a behaviour tree: blows, arrows, explosions and
 * sprints. Blows, arrows and sprints ask the tree for its current target and do nothing if there
 * is none. A kill of that target is told twice, to the tree as "KillTarget" and to the listeners
 * of OnKillTarget, through which OnTargetDeath passes it on to the models. The explosion only sets
 * off its barrel and tells no kill here.
 */
#include "creatures/trees/Attacks.h"

#include "control/combat/IDamageable.h"
#include "control/combat/ranged/ShaftedProjectile.h"
#include "core/ids/AudioID.h"
#include "core/ids/EnemyID.h"
#include "core/IHealth.h"
#include "core/ModelsSystem.h"
#include "creatures/AnimalsModel.h"
#include "creatures/behaviours/ExplosiveBarrel.h"
#include "creatures/enemies/EnemiesModel.h"
#include "creatures/enemies/EnemyContext.h"
#include "creatures/enemies/EnemyDamageReciver.h"
#include "creatures/Target.h"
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

// Asks the tree anew on each call, so a change of target counts at once.
Ref<GameObject> AttackBase::TargetObject() const
{
    const auto variable = _behaviourTree->GetVariable<Ref<GameObject>>(SkeletonParams::Target);
    return variable ? variable->value : nullptr;
}

// Draws one sound at random. An entry of None is a silent draw, so such entries in the list make
// the shout rarer.
void AttackBase::Shout() const
{
    if (_audioIDs.empty())
        return;
    const AudioID sound = Application::Current().GetRandom().Element(_audioIDs);
    if (sound != AudioID::None)
        AudioSystem::Instance()->PlayOnce(sound, GetTransform().Position());
}

// Looks for something to damage on the target's object or above it, and only then below it. With
// zero damage it returns early, so that neither Damage is called nor OnTargetDamaged raised.
void AttackBase::Hurt(Target& target, float damage)
{
    const GameObject& object = target.GetGameObject();
    Ref<IDamageable> damageable = object.GetComponentInParent<IDamageable>();
    if (!damageable)
        damageable = object.GetComponentInChildren<IDamageable>();
    if (!damageable || damage == 0)
        return;
    damageable->Damage(damage, StrikerFor(target, *this));
    OnTargetDamaged(target);
}

// Must come after the damage, since it reads the health that the damage has left. A target without
// health is never told as killed.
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

// The string is the name under which the method can be called from outside the code, so it must
// stay the same if the method is renamed.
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
    // The agent gets a slightly shorter reach than the blow: with a range of 2 it works with 1.8,
    // and OnAnimationDamage still accepts a target at 1.9.
    if (const auto agent = _behaviourTree->GetComponent<NavMeshAgent>())
        agent->reach = _attackRange - toSpare;
}

// The scaler applies only to the damage from the config: 20 with a scaler of 1.5 gives 30, whereas
// _damage is used as it stands. Both the flag and the config must be set for the first case.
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

// Tests the target again at the moment of the damage, because it may have moved away or taken
// cover since the attack began. The range is exclusive: at exactly _attackRange the blow misses,
// without a sound.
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

// Aims from the shoot point at the shifted position of the target: from a height of 2 at a target
// at 0 with a shift of 1 upwards, the way drops by 1. The damage comes later, from the arrow, so a
// kill is heard through its OnKillTarget.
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
    arrow.Shooter = GetGameObject();
    arrow.OnKillTarget.Add(this, &AttackRange::KillTarget);
}

// By the time the arrow kills, the tree may have chosen another target, or the arrow may have hit
// somebody else. Only the death of the tree's current target is told.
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

// Sets the fuse anew in each frame, so it also goes out when the target is lost or moves away.
// With a distance of 7 it burns at 6.9 but not at 7.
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

// The tree decides when a sprint begins and ends; its two events switch the zone on and off.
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

// Only the tree's own target counts, and the Target must sit on the very object whose collider
// came in. A contact that is turned down leaves the zone on, so a later one in the same sprint can
// still hurt.
void SprintAttack::OnTriggerEnter(Collider& other)
{
    const Ref<Target> target = other.GetComponent<Target>();
    const Ref<GameObject> wanted = TargetObject();
    if (!_collider->IsEnabled() || !target || !wanted || wanted->GetComponent<Target>() != target ||
        !IsExposed(*target, _behaviourTree->GetTransform().Position()))
        return;
    if (const auto damageable = other.GetGameObject().GetComponentInParent<IDamageable>())
        damageable->Damage(_damage, StrikerFor(*target, *this));
    CheckKill(target);
    // Off until the next "StartSprintAttack", which keeps it to one hit in each sprint.
    _collider->SetEnabled(false);
}

// Reports what the attacks of an enemy have killed.
class OnTargetDeath : public Component
{
public:
    // Either attack may be missing, since an enemy need not have both kinds.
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
    // The receiver above this object tells who the killer is. Every type other than Enemy is
    // reported as an animal, with the AnimalID; without a receiver nothing is reported.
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
} // namespace Game::AI::Arborix
