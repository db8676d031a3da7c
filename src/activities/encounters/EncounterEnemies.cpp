/*
 * Turns pooled creatures into enemies of an encounter and gives them back. EnemyFactory takes an
 * instance from the pool by the name of its id and wraps it in an Enemy, which applies the
 * EnemyConfig and passes on events for death, damage and distance. An Enemy stops listening when
 * the creature dies or is despawned, because the pooled components can live on and serve another
 * Enemy.
 */
#include "activities/encounters/EncounterEnemies.h"

#include "control/player/PlayerEventHandler.h"
#include "core/extensions/Extensions.h"
#include "core/ids/EnemyID.h"
#include "core/IHealth.h"
#include "core/ModelsSystem.h"
#include "core/pools/Cachepool.h"
#include "core/update/UpdateModels.h"
#include "creatures/death/DeathController.h"
#include "creatures/enemies/EnemyContext.h"
#include "creatures/enemies/EnemyDamageReciver.h"
#include "creatures/enemies/EnemyRegenHP.h"
#include "creatures/spawning/Initable.h"
#include "creatures/Target.h"
#include "engine/log/Log.h"
#include "engine/math/Math.h"

namespace Game::Encounters
{
REGISTER_TYPE(DistanceFromPlayerChecker)

std::optional<EnemyConfig> EnemyConfigFactory::GetConfig(EnemyActivityConfig config)
{
    using enum EnemyActivityConfig;
    // The three kinds that are afraid don't regenerate; the other seven do. Only the two attacking
    // kinds start out hostile, and both also have the right to attack. A value that matches no
    // case drops out of the switch to the error below.
    switch (config)
    { // attacks the player, may attack, is afraid, regenerates
    case fightingEnemies:
        return EnemyConfig(EnemyID::skeleton_warrior, false, false, false, true);
    case skeleton_kamikadze:
        return EnemyConfig(EnemyID::skeleton_kamikadze, false, true, false, true);
    case archer:
        return EnemyConfig(EnemyID::skeleton_archer, false, true, false, true);
    case crabBoss:
        return EnemyConfig(EnemyID::crab_boss, false, true, false, true);
    case crabChest:
        return EnemyConfig(EnemyID::crab_normal_chestbody, false, false, true, false);
    case boar_passive:
        return EnemyConfig(EnemyID::boar, false, false, false, true);
    case skeletonLite_scared:
        return EnemyConfig(EnemyID::skeleton_lite, false, false, true, false);
    case skeletonWarrior_scared:
        return EnemyConfig(EnemyID::skeleton_warrior, false, false, true, false);
    case skeletonKamikadze_attacking:
        return EnemyConfig(EnemyID::skeleton_kamikadze, true, true, false, true);
    case skeletonArcher_attacking:
        return EnemyConfig(EnemyID::skeleton_archer, true, true, false, true);
    }
    Log::Error("Not supported");
    return {};
}

void DistanceFromPlayerChecker::OnEnable()
{
    // Made anew at each enabling, so a creature that is used again gets the full first delay.
    updater = std::make_unique<Core::DelayedUpdater>(
        k_updateRate, [this] { Check(); }, k_firstUpdateDelay);
}

void DistanceFromPlayerChecker::OnDisable()
{
    Bury(std::move(updater)); // the updater may be the caller
    SetEnabled(false);        // a creature from the pool needn't belong to an encounter next time
}

void DistanceFromPlayerChecker::Update()
{
    updater->Tick();
}

void DistanceFromPlayerChecker::Check()
{
    const Vector3 player = Core::Model<Sundrift::PlayerEventHandler>()->GetTransform().Position();
    // Comparing squares saves the root. Offsets of 18 and 24 give 900, which isn't more than 30 *
    // 30, so exactly 30 is still near; 20 and 25 give 1025, which is far. Height counts too.
    if (Math::SqrMagnitude(player - GetTransform().Position()) > maxDistance * maxDistance)
        OnFarAwayFromPlayer();
}

Enemy::Enemy(
    GameObject& instance, const EnemyConfig& config, bool doFarAwayChecks,
    const std::vector<Ref<GameObject>>& wayPoints)
    : _instance(instance),
      health(instance.GetComponentInChildren<IHealth>(true)),
      context(instance.GetComponentInChildren<AI::Arborix::EnemyContext>(true)),
      initable(instance.GetComponentInChildren<Initable>(true)),
      deathController(Extensions::SafeActivateComponent<Controllers::DeathController>(instance)),
      damageReciver(instance.GetComponentInChildren<AI::Arborix::EnemyDamageReciver>(true)),
      selfTarget(instance.GetComponentInChildren<Target>(true))
{
    // The death controller gets its health and id before anyone listens to it.
    deathController->Init(health, config.id);
    deathController->OnDeathAction.Add(this, &Enemy::OnDied);
    damageReciver->OnReceiveDamage.Add(this, &Enemy::OnDamaged);
    if (doFarAwayChecks)
    {
        // Sits on the context's object, whose position GetTransform also reports, and not on the
        // root of the instance. Without far away checks the reference stays null.
        distanceFromPlayerCheker =
            Extensions::SafeActivateComponent<DistanceFromPlayerChecker>(context->GetGameObject());
        distanceFromPlayerCheker->OnFarAwayFromPlayer.Add(this, &Enemy::OnFarAway);
    }
    // All three flags are written even when false, since a pooled creature may still carry those
    // of its last use.
    SetAttackPlayer(config.attackPlayer);
    SetHaveRightToAttackPlayer(config.haveRightToAttackPlayer);
    SetAfraidOfPlayer(config.afraidOfPlayer);
    // With an empty list the context's patrol points are left as they are.
    if (!wayPoints.empty())
        context->SetPatrolPoins(wayPoints);
}

Enemy::~Enemy() = default;

void Enemy::Init()
{
    initable->Init(true);
}

void Enemy::SetAttackPlayer(bool attacks)
{
    context->SetAttackPlayer(attacks);
}

void Enemy::SetHaveRightToAttackPlayer(bool mayAttack)
{
    context->SetHaveRightToAttackPlayer(mayAttack);
}

void Enemy::SetAfraidOfPlayer(bool isAfraid)
{
    context->SetAfraidPlayer(isAfraid);
}

void Enemy::SetOverrideTarget(const Ref<Target>& target)
{
    context->SetOverrideTarget(target);
}

const Transform& Enemy::GetTransform() const
{
    return context->GetTransform();
}

void Enemy::Unsubscribe()
{
    deathController.Remove(&Controllers::DeathController::OnDeathAction, this, &Enemy::OnDied);
    damageReciver.Remove(&AI::Arborix::EnemyDamageReciver::OnReceiveDamage, this, &Enemy::OnDamaged);
    distanceFromPlayerCheker.Remove(&DistanceFromPlayerChecker::OnFarAwayFromPlayer, this, &Enemy::OnFarAway);
}

void Enemy::Despawn()
{
    // Comes first, so that nothing raised while the creature goes back to the pool reaches this
    // Enemy.
    Unsubscribe();
    const Ref<Core::Pools::Cachepool> pools = Core::Pools::Cachepool::Instance();
    // Both may be missing: the instance after an earlier Despawn, the pools when there is no
    // Cachepool.
    if (_instance && pools)
        pools->ReturnObjectToPool(*_instance);
    // Makes a second Despawn harmless to the pool, which would otherwise get the same object
    // twice.
    _instance = nullptr;
}

// Runs inside the checker's own tick: Check raises the event, and Despawn may disable the checker
// before that call has returned. Listeners are told last, when the creature has already been
// handed back.
void Enemy::OnFarAway()
{
    Despawn();
    OnFarAwayDespawn();
}

void Enemy::OnDied(Ref<Controllers::DeathController>)
{
    // Only the listening ends here. The instance isn't returned to the pool, so listeners of
    // OnDeath can still ask for its position.
    Unsubscribe();
    OnDeath(this);
}

std::shared_ptr<Enemy> EnemyFactory::GetEnemy(
    const Vector3& position, const Ref<Transform>& parrent, const EnemyConfig& config, bool doFarAwayChecks,
    const std::vector<Ref<GameObject>>& wayPoints)
{
    // The enumerator's name is the key of the pool, so renaming one without the other makes
    // GetEnemy throw.
    const std::string name(NameOf(config.id));
    const Ref<Core::Pools::Cachepool> pools = Core::Pools::Cachepool::Instance();
    const Ref<GameObject> instance =
        pools ? pools->GetObjectFromPool(name, position, glm::identity<Quaternion>(), parrent) : nullptr;
    if (!instance)
        throw std::runtime_error("no pool has a " + name);
    // Set in both directions, because the last user of the creature may have switched it off. A
    // missing component is only logged, and the enemy is still delivered.
    if (const Ref<Component> regeneration = instance->GetComponentInChildren<AI::Arborix::EnemyRegenHP>(true))
        regeneration->SetEnabled(config.canRegenHP);
    else
        Log::Error("No valid component on this PREFAB " + name);
    return Share<Enemy>(*instance, config, doFarAwayChecks, wayPoints);
}
} // namespace Game::Encounters
