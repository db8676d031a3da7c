#pragma once

#include "world/objects/WorldObjectModel.h"
#include "world/progress/ProgressData.h"

namespace Game
{
// Puts something into a dungeon once in each run.
class ProgressSpawner : public Component, public IProgressable
{
public:
    class Data : public ProgressData
    {
    };

    const std::string& Id() const { return _id; }
    enum WorldObjectID WorldObjectID() const { return _worldObjectID; }
    const Ref<WorldObjectModel>& Instance() const { return _instance; } // if it was made since the scene was loaded

    enum ProgressStatus ProgressStatus() const override { return _data->ProgressStatus; }
    void SetProgressStatus(enum ProgressStatus status) override { _data->SetProgressStatus(status); }
    void ClearProgress() override;
    void OnEnable() override;
    void OnDisable() override;
    void Start() override { StartRoutine(Spawn()); }
    void Describe(Fields& fields) override;

protected:
    virtual bool CanSpawn() const = 0;
    virtual WorldObjectModel& CreateInstance() = 0; // and what it means for the status

private:
    Routine Spawn();

    std::shared_ptr<Data> _data = Share<Data>();
    std::string _id;
    enum WorldObjectID _worldObjectID = {};
    Ref<WorldObjectModel> _instance;
};

// What it makes is a world object like those of the player: it is there until it is taken.
class SavableProgressSpawner : public ProgressSpawner
{
protected:
    bool CanSpawn() const override { return ProgressStatus() == ProgressStatus::NotInProgress; }
    WorldObjectModel& CreateInstance() override;
};

// What it makes is made anew on each visit, until it is taken.
class NonSavableProgressSpawner : public ProgressSpawner
{
protected:
    bool CanSpawn() const override { return ProgressStatus() != ProgressStatus::WaitForResetProgress; }
    WorldObjectModel& CreateInstance() override;

private:
    void OnInstanceDelete();
};
} // namespace Game
