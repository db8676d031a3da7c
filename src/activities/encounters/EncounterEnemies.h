#pragma once

#include "core/ids/Ids.h"
#include "engine/scene/Component.h"

class IHealth;
namespace Core
{
class DelayedUpdater;
}
namespace Game
{
class Initable;
class Target;
namespace AI::Arborix
{
class EnemyContext;
class EnemyDamageReciver;
} // namespace AI::Arborix
namespace Controllers
{
class DeathController;
}
} // namespace Game

namespace Game::Encounters
{
// The kind of an enemy, and how it behaves towards the player.
struct EnemyConfig
{
    EnemyConfig() = default;
    explicit EnemyConfig(EnemyID enemyID) : id(enemyID) {}
    EnemyConfig(EnemyID enemyID, bool attacks, bool mayAttack, bool isAfraid, bool regenerates)
        : id(enemyID),
          attackPlayer(attacks),
          haveRightToAttackPlayer(mayAttack),
          afraidOfPlayer(isAfraid),
          canRegenHP(regenerates)
    {
    }

    EnemyID id{};
    bool attackPlayer = false;
    bool haveRightToAttackPlayer = true;
    bool afraidOfPlayer = false;
    bool canRegenHP = true;
};

NAMED_ENUM(
    EnemyActivityConfig, fightingEnemies, skeleton_kamikadze, archer, crabBoss, crabChest, boar_passive,
    skeletonLite_scared, skeletonWarrior_scared, skeletonKamikadze_attacking, skeletonArcher_attacking)

namespace EnemyConfigFactory
{
// For a value outside the table it logs an error and returns none.
std::optional<EnemyConfig> GetConfig(EnemyActivityConfig config);
} // namespace EnemyConfigFactory

// Reports when the player is far away. For the first half minute it doesn't check, so that the player can come near.
class DistanceFromPlayerChecker : public Component
{
public:
    static constexpr float maxDistance = 30;
    Event<> OnFarAwayFromPlayer;

    void OnEnable() override;
    void OnDisable() override;
    void Update() override;

private:
    void Check();

    static constexpr float k_updateRate = 2;
    static constexpr float k_firstUpdateDelay = 30;
    std::unique_ptr<Core::DelayedUpdater> updater;
};

// One creature of an encounter, from when it leaves its pool until it dies or goes back.
class Enemy : public Object
{
public:
    Enemy(
        GameObject& instance, const EnemyConfig& config, bool doFarAwayChecks,
        const std::vector<Ref<GameObject>>& wayPoints);
    ~Enemy() override;

    void Init(); // brings it to life
    void SetAttackPlayer(bool attacks);
    void SetHaveRightToAttackPlayer(bool mayAttack);
    void SetAfraidOfPlayer(bool isAfraid);
    void SetOverrideTarget(const Ref<Target>& target);
    const Ref<Target>& SelfTarget() const { return selfTarget; }
    const Transform& GetTransform() const;
    // Removes the creature at once, without counting as its death.
    void Despawn();

    Event<Ref<Enemy>> OnDeath;
    Event<> OnReceiveDamage;
    Event<> OnFarAwayDespawn;

private:
    void Unsubscribe();
    void OnDied(Ref<Controllers::DeathController>);
    void OnDamaged(Ref<AI::Arborix::EnemyDamageReciver>) { OnReceiveDamage(); }
    void OnFarAway();

    Ref<GameObject> _instance;
    Ref<IHealth> health;
    Ref<AI::Arborix::EnemyContext> context;
    Ref<Initable> initable;
    Ref<Controllers::DeathController> deathController;
    Ref<AI::Arborix::EnemyDamageReciver> damageReciver;
    Ref<DistanceFromPlayerChecker> distanceFromPlayerCheker;
    Ref<Target> selfTarget;
};

namespace EnemyFactory
{
// Throws if the pool has none. The caller has to call Init.
std::shared_ptr<Enemy> GetEnemy(
    const Vector3& position, const Ref<Transform>& parrent, const EnemyConfig& config, bool doFarAwayChecks,
    const std::vector<Ref<GameObject>>& wayPoints);
} // namespace EnemyFactory
} // namespace Game::Encounters
