#pragma once

#include "core/ids/EnvironmentSceneID.h"
#include "engine/scene/Component.h"
#include "persistence/DataBase.h"
#include "ui/hud/ActivitiesLog.h"
#include "world/progress/IProgressable.h"

namespace Game::Models
{
// The player's progress in a dungeon: whether a run has begun, the farthest check point, and until when the dungeon is
// locked after a run.
class DungeonProgressModel : public Component, public IProgressable, public IActivityLogEnterenceProducer
{
public:
    class Data : public Core::Storage::DataBase
    {
    public:
        std::int64_t _nextProgressResetTime = 0; // UTC ticks; 0: not locked
        int _controllPoint = 0;
        bool _unlocked = false;
        int _passesCount = 0;
        bool _inProgress = false;
        void Describe(Fields& fields) override;
    };

    virtual enum EnvironmentSceneID EnvironmentSceneID() const = 0;
    float ProgressResetTime() const { return _progressResetTime; } // seconds for which it is locked after a run
    // Seconds until the dungeon opens again; below 0 afterwards.
    float GetProgressRemainingTime() { return CalcRemainingTime(this).value_or(0); }
    Hook<float(Ref<DungeonProgressModel>)> CalcRemainingTime;
    int ControllPoint() const { return _data->_controllPoint; }
    bool Unlocked() const { return _data->_unlocked; }
    int PassesCount() const { return _data->_passesCount; }
    bool InProgress() const { return _data->_inProgress; }
    std::int64_t NextProgressResetTime() const { return _data->_nextProgressResetTime; }
    void SetNextProgressResetTime(std::int64_t ticks);

    void EnterLocation();
    void PassLocation();
    void ResetProgress();
    void ResetSavePoint();
    void UpdateChunkProgress(int chunkNumber); // never goes back
    void UnlocLocation();

    Event<Ref<DungeonProgressModel>> OnPassedLocation;
    Event<> OnProgressResetted;
    Event<int> OnChankEnter; // the new check point
    Event<> OnUnlocked;

    // An entry for a dungeon that was completed before and is open again.
    std::optional<ActivityLogEnterenceData> TryGetActivityLogEnterence() override;
    enum ProgressStatus ProgressStatus() const override { return _progressStatus; }
    void SetProgressStatus(enum ProgressStatus status) override { _progressStatus = status; }
    void ClearProgress() override {}
    void Awake() override;
    void Update() override;
    void OnDisable() override { StopAllRoutines(); }
    void Describe(Fields& fields) override;

private:
    std::shared_ptr<Data> _data = Share<Data>();
    float _progressResetTime = 0;
    LocalizationKeyID _activitiesLogMessage{};
    std::string _icon; // of its entry in the activity log
    enum ProgressStatus _progressStatus = ProgressStatus::NotInProgress;
};

class WaterfallProgressModel : public DungeonProgressModel
{
public:
    enum EnvironmentSceneID EnvironmentSceneID() const override { return EnvironmentSceneID::Waterfall; }
};
class ChurchProgressModel : public DungeonProgressModel
{
public:
    enum EnvironmentSceneID EnvironmentSceneID() const override { return EnvironmentSceneID::Church; }
};
class MineProgressModel : public DungeonProgressModel
{
public:
    enum EnvironmentSceneID EnvironmentSceneID() const override { return EnvironmentSceneID::Mine; }
};

class DungeonsProgressModel : public Component, public IActivityLogEnterencesModel
{
public:
    const std::vector<Ref<DungeonProgressModel>>& DungeonProgressModels() const { return _dungeonProgressModels; }
    // None if the scene is no dungeon.
    Ref<DungeonProgressModel> GetDungeonProgressModel(EnvironmentSceneID sceneID) const;
    Ref<DungeonProgressModel> GetCurrentDungeonProgressModel() const;
    std::vector<ActivityLogEnterenceData> GetActivitiesEnterences() override;
    Event<> OnActivitiesCountChanged;

    void OnEnable() override;
    void Describe(Fields& fields) override { fields("_dungeonProgressModels", _dungeonProgressModels); }

private:
    void OnPassedLocation(Ref<DungeonProgressModel>) { OnActivitiesCountChanged(); }
    void OnProgressResetted() { OnActivitiesCountChanged(); }

    std::vector<Ref<DungeonProgressModel>> _dungeonProgressModels;
};
} // namespace Game::Models
