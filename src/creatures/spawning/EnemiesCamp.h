#pragma once

#include "engine/scene/SceneEvent.h"
#include "persistence/InitableModel.h"

namespace Game::Models
{
class EnemyHealthModel;
}
namespace Game
{
class LootObject;
}

// A camp of enemies. When all are killed, the player gets the loot that they guarded; after some real time a harder
// group appears.
namespace Game::OpenWorld::EnemiesCamp
{
class EnemiesCampModel : public Core::Storage::InitableModel
{
public:
    class Data : public Core::Storage::DataBase
    {
    public:
        bool isCleared = false;
        int counter = 0;                 // how often it was cleared, which is also the next group
        std::int64_t timeSpawnTicks = 0; // UTC; when the next enemies appear
        int lootLeft = 0;                // a bit for each chest that the player has won and not emptied yet
        void Describe(Fields& fields) override;
    };

    bool IsCleared() const { return _data->isCleared; } // at least once
    void SetIsCleared(bool isCleared);
    int Counter() const { return _data->counter; }
    void SetCounter(int counter);
    std::int64_t TimeSpawnTicks() const { return _data->timeSpawnTicks; }
    void SetTimeSpawnTicks(std::int64_t ticks);
    bool IsLootLeft(std::size_t chest) const { return (_data->lootLeft >> chest & 1) != 0; }
    void SetLootLeft(std::size_t chest, bool isLeft);

    bool EnemiesActive() { return SecondsLeft() <= 0; }
    bool TryGetEnemiesCooldownTime(float& seconds); // returns false, and 0 seconds, while enemies are there
    void SetCleared();
    Event<> OnIsClearedChanged;

    void Describe(Fields& fields) override;

private:
    std::shared_ptr<Core::Storage::DataBase> DataBase() const override { return _data; }
    double SecondsLeft();

    std::shared_ptr<Data> _data = Share<Data>();
    SceneEvent _onZoneCleared;
    float _durationRespawn = 3600; // seconds
};

class EnemiesCampController : public Component
{
public:
    void PlayerEnterArea(); // called by the trigger around the camp: shows the camp's name
    int AliveEnemiesCount() const { return static_cast<int>(enemies.size()); }
    Ref<GameObject> SpawnersGroup() const { return spawnersGroup; }

    void Awake() override;
    void OnEnable() override;
    void Start() override;
    void OnDisable() override;
    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

private:
    static constexpr float k_registerEnemiesDelay = 0.5f;

    void SpawnEnemies();
    Routine SpawnEnemiesDelayed(float seconds);
    Routine RegisterEnemies();
    void OnEnemyDeath();
    Routine CampeClearedHandler();
    void ShowLoot(bool hasGuards);
    void OnOpenChest();
    void OnCloseChest();

    Ref<EnemiesCampModel> campModel;
    std::string zoneName;
    std::vector<Ref<GameObject>> enemiesSpawnGroups; // one for each level, all inactive at first
    std::vector<Ref<GameObject>> lootLevels;         // likewise
    std::string victoryIcon;

    std::vector<Ref<LootObject>> _chests; // of all lootLevels
    std::size_t _openChest = 0;
    std::vector<Ref<Models::EnemyHealthModel>> enemies; // the living enemies
    bool campActive = false;                            // the player has come near since the scene was loaded
    Ref<GameObject> spawnersGroup;                      // the group of the present level
};
} // namespace Game::OpenWorld::EnemiesCamp
