#pragma once

#include "activities/encounters/EncounterEnemies.h"

namespace Game::Encounters
{
// What an encounter brings into the world.
class ISceneActivity : public Object
{
public:
    virtual void Spawn(const Vector3& spawnPoint) = 0; // throws if nothing can come
    virtual void Despawn() = 0;
    virtual Vector3 position() const = 0;

    Event<> OnCompleated; // all are dead
    Event<> OnFarAwayDespawned;
};

// The base of all: a group of enemies, of which the last one's death completes it.
class EnemiesEncounterActivity : public ISceneActivity
{
public:
    EnemiesEncounterActivity(std::vector<EnemyConfig> enemies, std::vector<Ref<GameObject>> points)
        : configs(std::move(enemies)),
          wayPoints(std::move(points))
    {
    }
    void Spawn(const Vector3& spawnPoint) override;
    void Despawn() override;
    Vector3 position() const override;

protected:
    using Group = std::vector<std::shared_ptr<Enemy>>;
    virtual bool DespawnsFarAway() const { return false; }
    virtual Vector3 PlaceOf(std::size_t /*number*/, const Vector3& spawnPoint) const { return spawnPoint; }
    virtual void OnDamage(); // to any of them: all turn on the player
    virtual void OnDeath(Ref<Enemy> enemy);

    Group enemiesGroup;

private:
    void OnFarAway();

    std::vector<EnemyConfig> configs;
    std::vector<Ref<GameObject>> wayPoints;
};

// A single enemy, who takes the player as its config says.
class EnemyEncounterActivity : public EnemiesEncounterActivity
{
public:
    EnemyEncounterActivity(const EnemyConfig& enemy, bool despawnsFarAway)
        : EnemiesEncounterActivity({enemy}, {}),
          despawnOnToFarAway(despawnsFarAway)
    {
    }

protected:
    bool DespawnsFarAway() const override { return despawnOnToFarAway; }
    void OnDamage() override {}

private:
    bool despawnOnToFarAway;
};

// They fight each other, until somebody hits one of them. Then all of them want the player.
class FightingEnemiesActivity : public EnemiesEncounterActivity
{
public:
    explicit FightingEnemiesActivity(std::vector<EnemyConfig> enemies)
        : EnemiesEncounterActivity(std::move(enemies), {})
    {
    }
    void Spawn(const Vector3& spawnPoint) override;
    void Despawn() override;

protected:
    Vector3 PlaceOf(std::size_t number, const Vector3& spawnPoint) const override;
    void OnDamage() override;
    void OnDeath(Ref<Enemy> enemy) override;

private:
    void Go(Routine routine); // in place of the one that runs
    void Stop();
    Routine Fight(Group members);
    Routine TurnOnPlayer();

    bool receivedDamage = false;
    int _routine = 0;
};

// Each run of an encounter has an activity of its own.
class ISceneActivityFactory
{
public:
    virtual ~ISceneActivityFactory() = default;
    virtual std::shared_ptr<ISceneActivity> GetActivity() = 0;
};

class SimpleEnemyActivityFactory : public ISceneActivityFactory
{
public:
    SimpleEnemyActivityFactory(EnemyActivityConfig config, bool despawnsFarAway)
        : EnemyConfigID(config),
          canDespawnOnFarAway(despawnsFarAway)
    {
    }
    std::shared_ptr<ISceneActivity> GetActivity() override;

private:
    EnemyActivityConfig EnemyConfigID;
    bool canDespawnOnFarAway;
};

class EnemiesGroupActivityFactory : public ISceneActivityFactory
{
public:
    using WayPoints = std::function<std::vector<Ref<GameObject>>()>; // of the scene that is there then
    EnemiesGroupActivityFactory(std::vector<EnemyActivityConfig> ids, WayPoints points)
        : enemyConfigIDs(std::move(ids)),
          wayPoints(std::move(points))
    {
    }
    std::shared_ptr<ISceneActivity> GetActivity() override;

private:
    std::vector<EnemyActivityConfig> enemyConfigIDs;
    WayPoints wayPoints;
};

class FightingEnemiesActivityFactory : public ISceneActivityFactory
{
public:
    explicit FightingEnemiesActivityFactory(std::vector<EnemyActivityConfig> ids) : enemyConfigIDs(std::move(ids)) {}
    std::shared_ptr<ISceneActivity> GetActivity() override;

private:
    std::vector<EnemyActivityConfig> enemyConfigIDs;
};
} // namespace Game::Encounters
