#pragma once

#include "creatures/spawning/EnemiesProvider.h"
#include "engine/object/Event.h"

class IHealth;

namespace Game
{
class LootObject;

namespace Controllers
{
// Returns a dead enemy without a behaviour tree to its pool. Code that takes the enemy from the pool calls Init.
class DeathController : public Component
{
public:
    Event<Ref<DeathController>> OnDeathAction;
    enum EnemyID EnemyID() const { return _enemyID; }

    void Init(const Ref<IHealth>& health, enum EnemyID enemyID);
    void EnableLoot(bool isEnabled);

private:
    void OnDeath();
    void StopWatching();
    bool HasDeathAnimation() const;
    Routine DespawnLater();
    void Despawn();

    enum EnemyID _enemyID = {};
    Ref<IHealth> _health;
    Ref<LootObject> _lootObject; // or none
    int _coroutineIndex = 0;
};
} // namespace Controllers
} // namespace Game
