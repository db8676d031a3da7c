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
// Who comes, and how they take the player.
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
// None, with an error in the log, for a value outside the table.
std::optional<EnemyConfig> GetConfig(EnemyActivityConfig config);
} // namespace EnemyConfigFactory

// Tells when the player is far away. It gives them half a minute to come near first.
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

// One creature of an encounter, from its pool until it dies or goes back.
class Enemy : public Object
{
public:
    Enemy(
        GameObject& instance, const EnemyConfig& config, bool doFarAwayChecks,
        const std::vector<Ref<GameObject>>& wayPoints);
    ~Enemy() override;

    void Init(); // lets it live
    void SetAttackPlayer(bool attacks);
    void SetHaveRightToAttackPlayer(bool mayAttack);
    void SetAfraidOfPlayer(bool isAfraid);
    void SetOverrideTarget(const Ref<Target>& target);
    const Ref<Target>& SelfTarget() const { return selfTarget; }
    const Transform& GetTransform() const;
    // It is gone at once, and nobody has killed it.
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
// Throws if the pool has none. The caller starts it.
std::shared_ptr<Enemy> GetEnemy(
    const Vector3& position, const Ref<Transform>& parrent, const EnemyConfig& config, bool doFarAwayChecks,
    const std::vector<Ref<GameObject>>& wayPoints);
} // namespace EnemyFactory
} // namespace Game::Encounters
