/*
 * Takes an enemy from the pool, watches it until it dies, then waits and takes another. Start
 * leads through SpawnFirst to Spawn; a death arrives in OnDeath, which frees the place and starts
 * Respawn, while the body stays until its behaviour tree has finished and ReturnToPool gives it
 * back. A null spawnedEnemy means that the place is free. _respawnAt holds the moment of the next
 * spawn, so that a wait cut off by disabling can be taken up again.
 */
#include "core/ids/EnemyID.h"
#include "core/pools/Cachepool.h"
#include "creatures/death/DeathController.h"
#include "creatures/health/EnemyHealthModel.h"
#include "creatures/spawning/Initable.h"
#include "creatures/spawning/SpawnPlace.h"
#include "engine/behaviour_tree/BehaviourTree.h"
#include "engine/log/Log.h"
#include "engine/navigation/Navigation.h"

namespace Game
{
using Core::Pools::Cachepool;
using Core::Pools::PoolObject;

// Keeps one enemy alive at its place: some time after a death, the next one is taken from the enemy's pool.
class EnemySpawner : public Component
{
public:
    void OnEnable() override
    {
        // The first OnEnable comes before Start and leaves the work to SpawnFirst. Later, with
        // _respawnAt at 145, enabling at 130 waits another 15 seconds, and enabling at 200 gives
        // -55, which Respawn raises to 0. If the enemy still lives, Respawn ends at once.
        if (_isStarted)
            StartRoutine(Respawn(_respawnAt - Time::Now())); // disabling has stopped the wait
    }
    void Start() override
    {
        _isStarted = true;
        StartRoutine(SpawnFirst());
    }
    void Describe(Fields& fields) override
    {
        fields("enemyID", enemyID);
        fields("respawTime", respawTime);
        fields("comesUnseen", comesUnseen);
        fields("randomPoint", randomPoint);
        fields("randomPointRadius", randomPointRadius);
    }

private:
    void Spawn()
    {
        try
        {
            TrySpawn();
        }
        catch (...)
        {
            Log::Exception("Handle Enemy Spawner error. Try Respawn: ");
            // A failed attempt counts like a death. The reference must be cleared, because Respawn
            // gives up while it is set.
            spawnedEnemy = nullptr;
            RespawnLater();
        }
    }
    void TrySpawn()
    {
        spawnedEnemy = Cachepool::Instance()->GetObjectFromPool(
            NameOf(enemyID), GetSpawnPosition(), glm::identity<Quaternion>(), GetTransform());
        spawnedEnemy->GetComponentInChildren<Initable>(true)->Init(true);
        _health = spawnedEnemy->GetComponentInChildren<Models::EnemyHealthModel>(true);
        _health->OnDeath.Add(this, &EnemySpawner::OnDeath);
        if (const auto death = spawnedEnemy->GetComponentInChildren<Controllers::DeathController>())
            death->Init(_health, enemyID);
    }
    Vector3 GetSpawnPosition() const
    {
        const Vector3 own = GetTransform().Position();
        // With a radius of 3, ground is searched within 3.3 of the random point, far enough to
        // take in the spawner's own place. If there is none, the enemy appears at the spawner.
        return randomPoint ? SpawnPlace(own, randomPointRadius, randomPointRadius * 1.1f).ground.value_or(own) : own;
    }
    void OnDeath()
    {
        // The pool may hand out the same enemy again, and a handler left here would still be
        // attached in its next life.
        _health->OnDeath.Remove(this, &EnemySpawner::OnDeath);
        if (const auto tree = spawnedEnemy->GetComponentInChildren<BehaviourTree>())
            tree->OnEvent("OnDisable").Add(this, &EnemySpawner::ReturnToPool);
        spawnedEnemy = nullptr;
        RespawnLater();
    }
    // The tree of a dead enemy has finished.
    void ReturnToPool(const Constant& argument)
    {
        // The enemy comes from the event's argument, since OnDeath has cleared spawnedEnemy, which
        // may already hold the next one.
        const auto* const object = std::get_if<Ref<Object>>(&argument);
        const Ref<GameObject> enemy = object ? dynamic_cast<GameObject*>(object->Get()) : nullptr;
        if (!enemy)
            return;
        if (enemy->GetTransform().ChildCount() > 0)
            enemy->GetTransform().Child(0)->SetLocalPosition({});
        if (const auto tree = enemy->GetComponentInChildren<BehaviourTree>())
            tree->OnEvent("OnDisable").Remove(this, &EnemySpawner::ReturnToPool);
        if (const auto pooled = enemy->GetComponentInParent<PoolObject>())
            Cachepool::Instance()->ReturnObjectToPool(pooled->GetGameObject());
    }
    void RespawnLater()
    {
        _respawnAt = Time::Now() + respawTime;
        if (IsActiveAndEnabled())
            StartRoutine(Respawn(respawTime));
    }
    // Waits for the navigation mesh, which isn't ready when the player has just arrived.
    Routine SpawnFirst()
    {
        while (!Navigation::Current().IsReady())
            co_await NextFrame();
        Spawn();
    }
    Routine Respawn(double seconds)
    {
        if (spawnedEnemy)
            co_return;
        co_await Seconds(static_cast<float>(std::max(seconds, 0.0)));
        // Asks once a second, and about the spawner's own place even if randomPoint is set.
        while (comesUnseen && IsSeenToCome(GetTransform().Position()))
            co_await Seconds(1);
        if (!spawnedEnemy)
            Spawn();
    }

    EnemyID enemyID = EnemyID::None;
    float respawTime = 45;    // seconds
    bool comesUnseen = false; // the next one waits until the player doesn't see it come
    bool randomPoint = false;
    float randomPointRadius = 3;
    Ref<GameObject> spawnedEnemy;
    Ref<Models::EnemyHealthModel> _health;
    double _respawnAt = 0;
    bool _isStarted = false;
};
REGISTER_TYPE(EnemySpawner)
} // namespace Game
