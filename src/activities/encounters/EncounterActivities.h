#pragma once

#include "activities/encounters/EncounterEnemies.h"

namespace Game::Encounters
{
// The enemies that an encounter brings into the world.
class ISceneActivity : public Object
{
public:
    virtual void Spawn(const Vector3& spawnPoint) = 0; // throws if nobody can be spawned
    virtual void Despawn() = 0;
    virtual Vector3 position() const = 0;
    virtual Ref<GameObject> Creature() const = 0; // the first of those that are alive, or none

    Event<> OnCompleated; // all enemies are dead
    Event<> OnFarAwayDespawned;
};

// The base class: a group of enemies. It is completed when the last of them dies.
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
    Ref<GameObject> Creature() const override;

protected:
    using Group = std::vector<std::shared_ptr<Enemy>>;
    virtual bool DespawnsFarAway() const { return false; }
    virtual Vector3 PlaceOf(std::size_t /*number*/, const Vector3& spawnPoint) const { return spawnPoint; }
    virtual void OnDamage(); // to any of them; then all attack the player
    virtual void OnDeath(Ref<Enemy> enemy);

    Group enemiesGroup;

private:
    void OnFarAway();

    std::vector<EnemyConfig> configs;
    std::vector<Ref<GameObject>> wayPoints;
};

// A single enemy, whose behaviour towards the player depends on its config.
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

// Enemies that fight each other until somebody hits one of them. Then all of them attack the player.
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
    void Go(Routine routine); // replaces the running routine
    void Stop();
    Routine Fight(Group members);
    Routine TurnOnPlayer();

    bool receivedDamage = false;
    int _routine = 0;
};

// Creates a new activity for each run of an encounter.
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
    using WayPoints = std::function<std::vector<Ref<GameObject>>()>; // of the scene that is loaded at that time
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
