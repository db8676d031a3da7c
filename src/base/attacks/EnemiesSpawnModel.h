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
// Starts and stops the waves of an attack, and tells of each enemy. It goes on at the wave that VillageAttackModel
// says.
class EnemiesSpawnModel : public Component
{
public:
    using Config = Ref<EnemiesAttack::EnemiesAttackConfig>;
    using Enemy = Ref<Controllers::DeathController>;

    const Ref<Signalwork::EnemiesContextRuntimeSet>& EnemiesRuntimeSet() const { return _enemiesRuntimeSet; }
    int MaxEnemiesAttackingPlayer() const { return _maxEnemiesAttackingPlayer; }
    float HelpAgroDistance() const { return _helpAgroDistance; } // metres; so far one who is hit calls others

    void StartSpawnSession(const Config& config) { OnStartSpawnSession(config); }
    void StopSpawnSession() { OnStopSpawnSession(); } // kills those who are there
    void EnemySpawned(const Enemy& enemy) { OnEnemySpawned(enemy); }
    void EnemyDestroyed(const Enemy& enemy) { OnEnemyDestroyed(enemy); }
    void WaveStart() { OnWaveStart(); }
    void AllEnemiesDestroyed() { OnAllEnemiesDestroyed(); }

    Event<Config> OnStartSpawnSession;
    Event<> OnStopSpawnSession;
    Event<Enemy> OnEnemySpawned;
    Event<Enemy> OnEnemyDestroyed; // not of those who die because the attack was stopped
    Event<> OnWaveStart;
    Event<> OnAllEnemiesDestroyed; // no wave is left

    void Describe(Fields& fields) override;

private:
    Ref<Signalwork::EnemiesContextRuntimeSet> _enemiesRuntimeSet;
    int _maxEnemiesAttackingPlayer = 5;
    float _helpAgroDistance = 3;
};
} // namespace Game::Models
