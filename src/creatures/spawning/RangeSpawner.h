#pragma once

#include "creatures/spawning/AnimalsProvider.h"
#include "creatures/spawning/SpawnedCreature.h"

namespace Game
{
// On each animal that was made by a RangeSpawner.
class RangeSpawnObject : public Component
{
public:
    double SpawnTime = 0; // in game time
    Event<Ref<RangeSpawnObject>> OnDeath;
    void OnDisable() override { OnDeath(this); }
};

// Keeps some animals alive around it during certain hours. Animals that die at other times are replaced the next day.
class RangeSpawner : public Component, public ISpawner
{
public:
    bool GetIsCanSpawn(float time) const;      // whether animals may come at this hour of the day
    float GetTimeLeft(double spawnTime) const; // seconds until an animal that came at this time may be replaced
    void SpawnAfterTime(float seconds);
    int CountSpawned() const { return _countSpawned; }

    void OnEnable() override;
    void Update() override;
    void OnDisable() override;
    void Describe(Fields& fields) override;

private:
    bool IsCanSpawn() const;
    bool IsPackFull() const;
    void TrySpawn();
    void SendAway(bool alsoSeen = false);
    void OnNewLife();
    Routine SpawnAtIntervals();
    Routine SpawnLater(float seconds);
    void Spawn();
    void OnDeath(Ref<RangeSpawnObject> animal);

    Ref<AnimalsProvider> _animalsProvider;
    Ref<Transform> _container;
    float _timeSpawnBegin = 0, _timeSpawnEnd = 24;
    float _radius = 10;
    float _intervalSpawnSeconds = 60;
    int _countMax = 1;
    int _packMax = 0;          // nobody joins so many near the player, whichever dens they came from; 0: any number
    float _restSeconds = 0;    // for so long after a death, nobody takes the dead one's place
    bool _comesUnseen = false; // the animals wait until the player doesn't see them come
    bool _spawnOnce = false;
    bool _goesAfterwards = false; // the animals come from out of sight, and go when the hours are over
    bool _followsSun = false;     // the hours are those of the sky, which stands still while the player is in a cave
    AnimalID _animalID = AnimalID::None;

    int _countSpawned = 0;
    std::vector<double> _deaths; // when those died whose place is still empty
    std::vector<double> _fallen; // when members of its pack were gone
    int _needToSpawn = 0;        // animals to replace when the hours begin
    bool _spawnedOnce = false;
    bool _isStartSpawnStarted = false;
    bool _isSpawnTime = false;
    bool _isSated = false; // no animal comes until the hours begin again
};
} // namespace Game
