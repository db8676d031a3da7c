/*
 * Copies an enemy's settings and the game's wishes into the variables of its behaviour tree. Init
 * finds the tree, keeps handles to some variables, then writes the fixed settings and the changing
 * state. ResetObject repeats only the changing part when the enemy is reused. Setters write
 * through a kept handle or by name through the tree, so both ways depend on Init having found it.
 */
#include "creatures/enemies/EnemyContext.h"

#include "control/player/PlayerEventHandler.h"
#include "core/ModelsSystem.h"
#include "creatures/enemies/EnemiesModel.h"
#include "creatures/Target.h"

namespace Game::AI::Arborix
{
REGISTER_TYPE(EnemyConfig)
REGISTER_TYPE(EnemyContext)

void EnemyConfig::Describe(Fields& fields)
{
    fields("health", health);
    fields("moveSpead", moveSpead);
    fields("attackDamage", attackDamage);
    fields("attackDistance", attackDistance);
    fields("timeBetweenAttack", timeBetweenAttack);
    fields("playerAgroDistance", playerAgroDistance);
    fields("playerShelterModAgroDistance", playerShelterModAgroDistance);
    fields("seekAriveDistance", seekAriveDistance);
    fields("patrolRadius", patrolRadius);
    fields("chaseTargetTime", chaseTargetTime);
    fields("chaseDistance", chaseDistance);
}

void EnemyContext::Init()
{
    // Awake and ResetObject both come here. The flag is set only at the very end, so a call that
    // finds no tree leaves it false and a later call tries again.
    if (_inited)
        return;
    _tree = GetComponent<BehaviourTree>();
    if (!_tree)
        return;
    // The handles must be fetched before ResetDynamicParams below, because three of its setters
    // write through them and would silently do nothing while they are null.
    _haveRightToAttackPlayerVariable = _tree->GetVariable<bool>(SkeletonParams::HaveRightToAttackPlayer);
    _attackPlayerVariable = _tree->GetVariable<bool>(SkeletonParams::AttackPlayer);
    _afraidPlayerVariable = _tree->GetVariable<bool>(SkeletonParams::AfraidPlayer);
    _playerVariable = _tree->GetVariable<Ref<GameObject>>(SkeletonParams::Player);
    _targetVariable = _tree->GetVariable<Ref<GameObject>>(SkeletonParams::Target);
    BindStaticParams();
    ResetDynamicParams();
    _inited = true;
}

bool EnemyContext::GoesForPlayer() const
{
    // An empty target must not count as a match: without the test of its value, an enemy with
    // neither target nor player would seem to go for him.
    return _playerVariable && _targetVariable && _targetVariable->value &&
           _targetVariable->value == _playerVariable->value;
}

void EnemyContext::BindStaticParams()
{
    BindPlayer();
    Bind(SkeletonParams::AttackShelterModeAgroDistance, _config->PlayerShelterModAgroDistance());
    Bind(SkeletonParams::AgroDistance, _config->PlayerAgroDistance());
    const auto modifier = Core::Model<Models::EnemiesModifierModel>();
    // The scaler is read only here, and ResetObject doesn't bind the speed again. A speed of 3
    // with a scaler of 1.5 gives 4.5, which a later preset doesn't change.
    Bind(SkeletonParams::RunSpeed, _config->MoveSpead() * modifier->SpeedScaler());
    Bind(SkeletonParams::TimeBetweenAttack, _config->TimeBetweenAttack());
    Bind(SkeletonParams::AttackRange, _config->AttackDistance());
    Bind(SkeletonParams::SeekAriveDistance, _config->SeekAriveDistance());
    Bind(SkeletonParams::PatrolRadius, _config->PatrolRadius());
    Bind(SkeletonParams::ChaseTargetTime, _config->ChaseTargetTime());
    Bind(SkeletonParams::ChaseDistance, _config->ChaseDistance());
}

void EnemyContext::BindPlayer()
{
    // If there is no player yet, the variable is left alone and ResetObject gets another chance to
    // fill it.
    if (const auto player = Core::Model<Sundrift::PlayerEventHandler>())
        Bind(SkeletonParams::Player, Ref<GameObject>(player->GetGameObject()));
}

void EnemyContext::ResetObject()
{
    Init();
    if (!_tree)
        return;
    if (_playerVariable && !_playerVariable->value)
        BindPlayer();
    ResetDynamicParams();
}

void EnemyContext::ResetDynamicParams()
{
    // Overwrites whatever the game had set before the reuse. All flags go back to false except the
    // right to attack the player, which an enemy has by default.
    SetPatrolPoins(_defaultPatrollPoints);
    SetRunAway(false);
    SetAttackPlayer(false);
    SetAfraidPlayer(false);
    SetAttackShelter(false);
    SetHaveRightToAttackPlayer(true);
    SetOverrideTarget({});
}

void EnemyContext::SetOverrideTarget(const Ref<Target>& target)
{
    // The tree is given the target's object, not the Target itself. An empty target clears the
    // override.
    Bind(SkeletonParams::OverrideTarget, target ? Ref<GameObject>(target->GetGameObject()) : nullptr);
}

void EnemyContext::SetPatrolPoins(const std::vector<Ref<GameObject>>& points)
{
    // The tree gets its own copy of the list, so later changes to the caller's vector don't reach
    // it.
    Bind(SkeletonParams::PatrolPoints, std::make_shared<std::vector<Ref<GameObject>>>(points));
}

void EnemyContext::Describe(Fields& fields)
{
    fields("defaultPatrollPoints", _defaultPatrollPoints);
    fields("config", _config);
    fields("test_haveRightToAttackPlayer", test_haveRightToAttackPlayer);
    fields("test_haveRightToAttackShelter", test_haveRightToAttackShelter);
    fields("test_setAfraidOfPlayer", test_setAfraidOfPlayer);
    fields("test_target", test_target);
}

void EnemyContext::Methods(MethodList& list)
{
    Component::Methods(list);
    list("SetHaveRightToAttackPlayer", &EnemyContext::TestHaveRightToAttackPlayer);
    list("SetAttackShelter", &EnemyContext::TestAttackShelter);
    list("SetAfraidPlayer", &EnemyContext::TestAfraidPlayer);
    list("SetOverrideTarget", &EnemyContext::TestOverrideTarget);
}
} // namespace Game::AI::Arborix
