#pragma once

#include "creatures/death/INightAttacks.h"
#include "creatures/spawning/EnemiesProvider.h"
#include "engine/object/Event.h"

namespace Game
{
class DestroyController;

namespace Models
{
class ShelterModel;
}

// Skeletons of one kind. Some come at once, others after some of them were killed.
struct WaveSettings
{
    EnemyID SkeletonId = {};
    float DelayBetweenSpawn = 0; // seconds after the wave before it
    std::vector<Ref<Transform>> SpawnPoints;
    float SpawnTime = 21; // hour of the day; only that of the first wave counts
    int TotalCountSpawn = 0;
    int FixedCountSpawn = 0;  // at once
    int KillCountToSpawn = 0; // after this many kills, as many come
    bool IsBoss = false;      // for designers
    void Describe(Fields& fields);
};

// The attack of one night.
struct SessionSettings
{
    std::vector<WaveSettings> WavesSettings;
    float DelayBeforeWave = 0; // seconds, before the first
    bool IsEmpty() const { return WavesSettings.empty(); }
    int GetTotalEnemies() const;
    bool TryGetWave(int id, WaveSettings& wave) const;
    void Describe(Fields& fields);
};

// Sends skeletons to the island in each night after the one in which a shelter was bought. A night is over when all its
// waves are killed, or in the morning. If the player leaves before and returns in the same night, it starts again.
class SkeletonSpawnManager : public Component, public INightAttacks
{
public:
    Event<float> OnSpawnWaitStarted; // seconds
    Event<> OnSpawnWaitEnded;
    Event<> OnSessionStarted;
    Event<> OnWaveCleared;    // except for the last wave
    Event<> OnSessionCleared; // also when the morning ended it
    Event<> OnEnableSpawn;    // a shelter was bought
    Event<> OnDisableSpawn;   // the shelter was destroyed

    bool IsSessionStarted() const { return _isSessionStarted; }
    int SessionId() const { return _sessionId; } // the last session that was started; -1: none
    int WaveId() const { return _waveId; }
    float SessionStart() const { return _sessionStart; } // hour of the day
    int KilledEnemiesPerSession() const { return _killedEnemiesPerSession; }
    int KilledEnemies() const { return _killedEnemies; } // in the present wave
    int SpawnedWaveEnemies() const { return _spawnedWaveEnemies; }
    int SpawnedSessionEnemies() const { return _spawnedSessionEnemies; }
    int TotalSessionEnemies() const { return _totalSessionEnemies; }

    const SessionSettings& CurrentSession() const { return Sessions.at(static_cast<std::size_t>(_sessionId)); }
    const WaveSettings& CurrentWave() const
    {
        return CurrentSession().WavesSettings.at(static_cast<std::size_t>(_waveId));
    }
    bool IsLastWave() const { return _waveId >= static_cast<int>(CurrentSession().WavesSettings.size()) - 1; }
    bool IsLastSession() const { return _sessionId >= static_cast<int>(Sessions.size()) - 1; }
    static bool IsHasShelter();
    static bool IsEnableSpawn() { return IsHasShelter(); }

    bool TryGetSession(SessionSettings& session) const; // tonight's
    bool TryGetSesionId(int offset, int& id) const;
    int GetNowSessionId() const;             // nights since the purchase; they begin in the morning
    bool SetIsTimeToSpawn(float hour) const; // whether this hour has passed in the present night day

    float FirstWaveHour() const override;
    float LastHour() const override;

    void Start() override;
    void Describe(Fields& fields) override;

private:
    float ToNightTime(float hour) const;
    void CheckStart();
    void CheckEnd();
    void StartSession();
    void ClearSession();
    void EndSession();
    void Order(float seconds, int count);
    void RememberEnd() const;
    Routine Spawn(float seconds, int count);
    void SpawnSkeleton();
    void OnSkeletonGone(Ref<DestroyController> watcher);
    void OnWaveKilled();
    Routine RemoveSkeletons();
    void OnBuy(Ref<Models::ShelterModel> shelter);
    void OnShelterDeath(Ref<Models::ShelterModel> shelter);

    Ref<Transform> Container;
    Ref<class EnemiesProvider> EnemiesProvider;
    float NightTimeOffset = 7;
    float SunsetTime = 22; // for designers
    std::vector<SessionSettings> Sessions;

    bool _isSessionStarted = false;
    int _sessionId = -1;
    int _waveId = 0;
    float _sessionStart = 0;
    int _killedEnemiesPerSession = 0;
    int _killedEnemies = 0;
    int _spawnedWaveEnemies = 0;
    int _orderedWaveEnemies = 0; // with those that have yet to appear
    int _spawnedSessionEnemies = 0;
    int _totalSessionEnemies = 0;
    bool _waitsForPurchase = false;
};
} // namespace Game
