#pragma once

#include "engine/object/Event.h"
#include "engine/scene/Component.h"

namespace EnemiesAttack
{
class EnemiesAttackConfig;
}
namespace Signalwork
{
class EnemiesContextRuntimeSet;
}
namespace Game::Controllers
{
class DeathController;
}

namespace Game::Models
{
// Starts and stops the waves of an attack, and raises events for each enemy. An attack goes on at the wave that
// VillageAttackModel gives.
class EnemiesSpawnModel : public Component
{
public:
    using Config = Ref<EnemiesAttack::EnemiesAttackConfig>;
    using Enemy = Ref<Controllers::DeathController>;

    const Ref<Signalwork::EnemiesContextRuntimeSet>& EnemiesRuntimeSet() const { return _enemiesRuntimeSet; }
    int MaxEnemiesAttackingPlayer() const { return _maxEnemiesAttackingPlayer; }
    float HelpAgroDistance() const { return _helpAgroDistance; } // metres; an enemy that is hit calls others this near

    void StartSpawnSession(const Config& config) { OnStartSpawnSession(config); }
    void StopSpawnSession() { OnStopSpawnSession(); } // kills the enemies that are there
    void EnemySpawned(const Enemy& enemy) { OnEnemySpawned(enemy); }
    void EnemyDestroyed(const Enemy& enemy) { OnEnemyDestroyed(enemy); }
    void WaveStart() { OnWaveStart(); }
    void AllEnemiesDestroyed() { OnAllEnemiesDestroyed(); }

    Event<Config> OnStartSpawnSession;
    Event<> OnStopSpawnSession;
    Event<Enemy> OnEnemySpawned;
    Event<Enemy> OnEnemyDestroyed; // not for enemies that die because the attack was stopped
    Event<> OnWaveStart;
    Event<> OnAllEnemiesDestroyed; // no wave is left

    void Describe(Fields& fields) override;

private:
    Ref<Signalwork::EnemiesContextRuntimeSet> _enemiesRuntimeSet;
    int _maxEnemiesAttackingPlayer = 5;
    float _helpAgroDistance = 3;
};
} // namespace Game::Models
