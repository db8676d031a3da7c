#pragma once

#include "creatures/spawning/EnemiesProvider.h"
#include "creatures/spawning/SpawnedCreature.h"
#include "world/progress/ProgressData.h"

namespace Game
{
// Sends waves of enemies when it is activated, and reports when all of them are dead.
class EnemyActivatableSpawner : public Component, public IProgressable
{
public:
    class Data : public ProgressData
    {
    };
    struct Wave
    {
        enum EnemyID EnemyID = {};
        int Count = 0;
        float SpawnDelay = 0; // seconds
        void Describe(Fields& fields);
    };

    // Again: calls those who have lost the player. Does nothing after all of them were killed.
    void StartSpawn();
    int TotalEnemies() const;
    bool KilledAll() const { return KilledEnemies >= TotalEnemies(); }
    int KilledEnemies = 0;

    enum ProgressStatus ProgressStatus() const override { return _data->ProgressStatus; }
    void SetProgressStatus(enum ProgressStatus status) override { _data->SetProgressStatus(status); }
    void ClearProgress() override {}
    void OnEnable() override;
    void OnDisable() override;
    void Describe(Fields& fields) override;

private:
    Routine Spawn();
    void CreateEnemy(EnemyID enemyId);
    static void SendToPlayer(const GameObject& enemy);
    void OnEnemyGone(Ref<DestroyController> controller); // dead, or removed without a death

    std::shared_ptr<Data> _data = Share<Data>();
    Ref<Transform> _container;
    std::vector<Wave> _waves;
    SceneEvent _onKilledAll;
    bool _isSpawning = false; // since StartSpawn
    std::size_t _nextWave = 0;
};
} // namespace Game
