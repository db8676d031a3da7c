#pragma once

#include "world/objects/WorldObjectModel.h"
#include "world/progress/ProgressData.h"

namespace Game
{
// Puts an object into a dungeon once in each run.
class ProgressSpawner : public Component, public IProgressable
{
public:
    class Data : public ProgressData
    {
    };

    const std::string& Id() const { return _id; }
    enum WorldObjectID WorldObjectID() const { return _worldObjectID; }
    const Ref<WorldObjectModel>& Instance() const { return _instance; } // none if made before the scene was loaded

    enum ProgressStatus ProgressStatus() const override { return _data->ProgressStatus; }
    void SetProgressStatus(enum ProgressStatus status) override { _data->SetProgressStatus(status); }
    void ClearProgress() override;
    void OnEnable() override;
    void OnDisable() override;
    void Start() override { StartRoutine(Spawn()); }
    void Describe(Fields& fields) override;

protected:
    virtual bool CanSpawn() const = 0;
    virtual WorldObjectModel& CreateInstance() = 0; // also sets the status that follows

private:
    Routine Spawn();

    std::shared_ptr<Data> _data = Share<Data>();
    std::string _id;
    enum WorldObjectID _worldObjectID = {};
    Ref<WorldObjectModel> _instance;
};

// Makes a saved world object, like those of the player: it stays until it is taken.
class SavableProgressSpawner : public ProgressSpawner
{
protected:
    bool CanSpawn() const override { return ProgressStatus() == ProgressStatus::NotInProgress; }
    WorldObjectModel& CreateInstance() override;
};

// Makes its object anew on each visit, until it is taken.
class NonSavableProgressSpawner : public ProgressSpawner
{
protected:
    bool CanSpawn() const override { return ProgressStatus() != ProgressStatus::WaitForResetProgress; }
    WorldObjectModel& CreateInstance() override;

private:
    void OnInstanceDelete();
};
} // namespace Game
