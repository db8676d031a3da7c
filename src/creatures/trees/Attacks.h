#pragma once

#include "core/ids/Ids.h"
#include "creatures/Blows.h"
#include "engine/behaviour_tree/BehaviourTree.h"

class Collider;

namespace Sundrift
{
class ShaftedProjectile;
}

namespace Game
{
class Target;

namespace AI
{
namespace Components
{
class ExplosiveBarrel;
}

// The attacks of enemies with a tree. Their animations give the moment of the damage.
namespace Arborix
{
class EnemyConfig;

class AttackBase : public Component
{
public:
    Event<Ref<Target>> OnTargetDamaged;
    Event<Ref<Target>> OnKillTarget;
    void Describe(Fields& fields) override;

protected:
    Ref<GameObject> TargetObject() const; // the tree's "Target", or none
    void Shout() const;
    void Hurt(Target& target, float damage);
    void CheckKill(const Ref<Target>& target); // also tells the tree
    void TellKill(const Ref<Target>& target);

    Ref<BehaviourTree> _behaviourTree;
    std::vector<AudioID> _audioIDs;
};

// A blow: hits the target if it is still near enough, and straight ahead of the creature.
class Attack : public AttackBase, public IBlow
{
public:
    float Damage() const;
    void OnAnimationDamage();
    std::optional<BlowAim> Aim() override;
    void Start() override;
    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

private:
    float _damage = 10; // without a config
    bool _useConfig = false;
    Ref<EnemyConfig> _config;
    float _attackRange = 0;
    float _reach = 1; // metres at which its blow touches somebody by itself
};

// Shoots an arrow, which deals the damage.
class AttackRange : public AttackBase
{
public:
    void OnAnimationDamageRange();
    void KillTarget(Ref<Target> deadTarget);
    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

private:
    Ref<Sundrift::ShaftedProjectile> _arrowPrefab;
    Ref<Transform> _shootPoint;
    Vector3 _playerShift; // from the target's position to the point to hit
};

// Explodes together with the barrel that the enemy carries. Its fuse burns as soon as the target is so near that it
// should back off.
class AttackExplosive : public AttackBase
{
public:
    void Update() override;
    void OnAnimationDamage();
    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

private:
    Ref<Components::ExplosiveBarrel> _explosiveBarrel;
    Ref<GameObject> _fuse;
    float _fuseDistance = 7; // metres
};

// Runs into its target: a zone in front of the enemy hurts once in each sprint.
class SprintAttack : public AttackBase
{
public:
    void OnEnable() override;
    void OnDisable() override;
    void OnTriggerEnter(Collider& other) override;
    void Describe(Fields& fields) override;

private:
    void OnStartSprint(const Constant&);
    void OnStopSprint(const Constant&);

    float _damage = 10;
    Ref<Collider> _collider;
};
} // namespace Arborix
} // namespace AI
} // namespace Game
