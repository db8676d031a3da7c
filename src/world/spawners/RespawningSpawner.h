#pragma once

#include "world/objects/WorldObjectModel.h"

namespace Game
{
// Keeps an object at its place: some time after it was taken or destroyed, a new one appears. That moment is saved, so
// the wait goes on while the game is closed.
class RespawningSpawner : public Component
{
public:
    class Data : public Core::Storage::DataBase
    {
    public:
        std::int64_t TimeSpawnTicks = 0; // UTC; the object may appear from then on
        void Describe(Fields& fields) override;
    };

    const std::string& Id() const { return _id; } // part of the ids of its object's records
    enum WorldObjectID WorldObjectID() const { return _worldObjectID; }
    float DurationRespawn() const { return _durationRespawn; } // seconds
    std::int64_t TimeSpawnTicks() const { return Record()->TimeSpawnTicks; }
    const Ref<WorldObjectModel>& Instance() const { return _instance; } // none while it waits

    void OnEnable() override;
    void OnDisable() override;
    void Describe(Fields& fields) override;

protected:
    virtual std::shared_ptr<Data> Record() const = 0;
    virtual WorldObjectModel& CreateInstance();
    virtual bool HasRoom() const { return true; } // else it waits
    virtual bool IsSeen() const { return false; } // whether the player would see it appear; then it waits, too
    // Removes the object with its scene; the next visit makes it again.
    void DeleteInstance();

private:
    void Spawn();
    void Wait();
    Routine SpawnProcess();
    void OnInstanceDelete();

    std::string _id;
    float _durationRespawn = 0;
    enum WorldObjectID _worldObjectID = {};
    Ref<WorldObjectModel> _instance;
    RoutineId CSpawnProcess = 0;
    bool _isLoaded = false;
};
} // namespace Game
