#pragma once

#include "core/pools/Cachepool.h"
#include "engine/behaviour_tree/BehaviourTree.h"

namespace Game
{
class Target;

// Enemies that are driven by a behaviour tree.
namespace AI::Arborix
{
// Decides which model a kill is reported to.
NAMED_ENUM(EnemyType, Animal, Enemy)

// The settings of an enemy.
class EnemyConfig : public Asset
{
public:
    float Health() const { return health; }
    float MoveSpead() const { return moveSpead; }
    float AttackDamage() const { return attackDamage; }
    float AttackDistance() const { return attackDistance; }
    float TimeBetweenAttack() const { return timeBetweenAttack; }
    float PlayerAgroDistance() const { return playerAgroDistance; }
    float PlayerShelterModAgroDistance() const { return playerShelterModAgroDistance; }
    float SeekAriveDistance() const { return seekAriveDistance; }
    float PatrolRadius() const { return patrolRadius; }
    float ChaseTargetTime() const { return chaseTargetTime; }
    float ChaseDistance() const { return chaseDistance; }
    static bool ValidateInput(float value) { return value > 0; }
    void Describe(Fields& fields) override;

private:
    float health = 100;
    float moveSpead = 3;
    float attackDamage = 10;
    float attackDistance = 2;
    float timeBetweenAttack = 2;            // seconds
    float playerAgroDistance = 12;          // metres
    float playerShelterModAgroDistance = 5; // while it attacks the shelter
    float seekAriveDistance = 1.5f;
    float patrolRadius = 10;
    float chaseTargetTime = 4;
    float chaseDistance = 4;
};

// The variables and events by which the game and the trees of enemies communicate. Trees declare those that they use.
namespace SkeletonParams
{
inline constexpr const char* Player = "Player";
inline constexpr const char* AttackShelterModeAgroDistance = "AttackShelterModeAgroDistance";
inline constexpr const char* AgroDistance = "AgroDistance";
inline constexpr const char* RunSpeed = "RunSpeed";
inline constexpr const char* TimeBetweenAttack = "TimeBetweenAttack";
inline constexpr const char* AttackRange = "AttackRange";
inline constexpr const char* SeekAriveDistance = "SeekAriveDistance";
inline constexpr const char* PatrolRadius = "PatrolRadius";
inline constexpr const char* ChaseTargetTime = "ChaseTargetTime";
inline constexpr const char* ChaseDistance = "ChaseDistance";
inline constexpr const char* PatrolPoints = "PatrolPoints";
inline constexpr const char* RunAway = "RunAway";
inline constexpr const char* AttackShelter = "AttackShelter";
inline constexpr const char* OverrideTarget = "OverrideTarget";
inline constexpr const char* HaveRightToAttackPlayer = "HaveRightToAttackPlayer";
inline constexpr const char* AttackPlayer = "AttackPlayer";
inline constexpr const char* AfraidPlayer = "AfraidPlayer";
inline constexpr const char* Target = "Target";
} // namespace SkeletonParams

// On the object of an enemy's tree. Passes the enemy's settings on to the tree once, and the game's wishes at any time.
// Without a tree, or without the variable, setters do nothing and getters return false.
class EnemyContext : public Component, public Core::Pools::IResettable
{
public:
    void Init();
    void ResetObject() override;

    bool HaveRightToAttackPlayer() const { return Is(_haveRightToAttackPlayerVariable); }
    bool AttackPlayer() const { return Is(_attackPlayerVariable); }
    bool AfraidPlayer() const { return Is(_afraidPlayerVariable); }
    bool GoesForPlayer() const; // also an attacker of the base that has merely met him
    void SetHaveRightToAttackPlayer(bool value) { Bind(_haveRightToAttackPlayerVariable, value); }
    void SetAttackPlayer(bool value) { Bind(_attackPlayerVariable, value); }
    void SetAfraidPlayer(bool value) { Bind(_afraidPlayerVariable, value); }
    void SetRunAway(bool value) { Bind(SkeletonParams::RunAway, value); }
    void SetAttackShelter(bool value) { Bind(SkeletonParams::AttackShelter, value); }
    void SetOverrideTarget(const Ref<Target>& target);
    void SetPatrolPoins(const std::vector<Ref<GameObject>>& points);

    template <class T>
    void Bind(const char* variable, T value)
    {
        if (_tree)
            _tree->SetVariable(variable, std::move(value));
    }
    template <class T>
    static void Bind(const Ref<SharedVariable<T>>& variable, T value)
    {
        if (variable)
            variable->value = std::move(value);
    }

    // These use the test values, for calls that are bound in scene data.
    void TestHaveRightToAttackPlayer() { SetHaveRightToAttackPlayer(test_haveRightToAttackPlayer); }
    void TestAttackShelter() { SetAttackShelter(test_haveRightToAttackShelter); }
    void TestAfraidPlayer() { SetAfraidPlayer(test_setAfraidOfPlayer); }
    void TestOverrideTarget() { SetOverrideTarget(test_target); }

    void Awake() override { Init(); }
    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

private:
    static bool Is(const Ref<SharedBool>& variable) { return variable && variable->value; }
    void BindStaticParams();
    void BindPlayer();
    void ResetDynamicParams();

    std::vector<Ref<GameObject>> _defaultPatrollPoints;
    Ref<EnemyConfig> _config;
    Ref<BehaviourTree> _tree;
    Ref<SharedBool> _haveRightToAttackPlayerVariable, _attackPlayerVariable, _afraidPlayerVariable;
    Ref<SharedVariable<Ref<GameObject>>> _playerVariable, _targetVariable;
    bool _inited = false;
    bool test_haveRightToAttackPlayer = false;
    bool test_haveRightToAttackShelter = false;
    bool test_setAfraidOfPlayer = false;
    Ref<Target> test_target;
};
} // namespace AI::Arborix
} // namespace Game
