/*
 * Moves a dungeon through its runs and gathers the dungeons for the activity log. EnterLocation
 * makes the status InProgress, PassLocation makes it WaitForResetProgress, and ResetProgress takes
 * it back to NotInProgress. The counters and flags are changed in a saved record through
 * WriteData, but the status is kept only in the model and starts as NotInProgress.
 * DungeonsProgressModel listens to the passing and the reset of each dungeon, since both can
 * change the list of entries.
 */
#include "world/progress/DungeonProgressModel.h"

#include "control/scenes/PlayerScenesModel.h"
#include "core/ModelsSystem.h"
#include "core/Order.h"
#include "engine/device/Device.h"
#include "engine/input/Input.h"
#include "persistence/StorageModel.h"
#include "ui/localization/LocalizationModel.h"

namespace Game::Models
{
REGISTER_TYPE(DungeonProgressModel, Order::Model)
REGISTER_TYPE_AS("DungeonProgressModel.Data", DungeonProgressModel::Data)
REGISTER_TYPE(WaterfallProgressModel, Order::Model)
REGISTER_TYPE(ChurchProgressModel, Order::Model)
REGISTER_TYPE(MineProgressModel, Order::Model)
REGISTER_TYPE(DungeonsProgressModel, Order::Model)

void DungeonProgressModel::Data::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("_nextProgressResetTime", _nextProgressResetTime);
    fields("_controllPoint", _controllPoint);
    fields("_unlocked", _unlocked);
    fields("_passesCount", _passesCount);
    fields("_inProgress", _inProgress);
}

void DungeonProgressModel::Describe(Fields& fields)
{
    fields("_data", _data);
    fields("_progressResetTime", _progressResetTime);
    fields("_activitiesLogMessage", _activitiesLogMessage);
    fields("_icon", _icon);
}

void DungeonProgressModel::Awake()
{
    Core::Storage::LoadRecord(_data);
}

// A shortcut for testing: in development builds, Q resets each dungeon model that is being
// updated.
void DungeonProgressModel::Update()
{
    if (Device::Current().isDevelopmentBuild && Input::Current().IsPressed(Key::Q))
        ResetProgress();
}

void DungeonProgressModel::SetNextProgressResetTime(std::int64_t ticks)
{
    _data->WriteData([&] { _data->_nextProgressResetTime = ticks; });
}

void DungeonProgressModel::EnterLocation()
{
    _data->WriteData([this] { _data->_inProgress = true; });
    SetProgressStatus(ProgressStatus::InProgress);
}

// The count and the status are set before the event, so that listeners see the run as finished.
// The time at which the lock ends is not set here; that takes a call of SetNextProgressResetTime.
void DungeonProgressModel::PassLocation()
{
    _data->WriteData(
        [this]
        {
            ++_data->_passesCount;
            _data->_inProgress = false;
        });
    SetProgressStatus(ProgressStatus::WaitForResetProgress);
    OnPassedLocation(this);
}

// Ends the lock but leaves the check point and the number of passes alone. ResetSavePoint has to
// be called to clear the check point.
void DungeonProgressModel::ResetProgress()
{
    SetNextProgressResetTime(0);
    SetProgressStatus(ProgressStatus::NotInProgress);
    OnProgressResetted();
}

void DungeonProgressModel::ResetSavePoint()
{
    _data->WriteData([this] { _data->_controllPoint = 0; });
}

void DungeonProgressModel::UpdateChunkProgress(int chunkNumber)
{
    // An equal number is turned away too, so OnChankEnter is raised only once for each advance.
    // From check point 3, a call with 2 or 3 does nothing, while 5 is saved and announced.
    if (chunkNumber <= ControllPoint())
        return;
    _data->WriteData([&] { _data->_controllPoint = chunkNumber; });
    OnChankEnter(chunkNumber);
}

void DungeonProgressModel::UnlocLocation()
{
    _data->WriteData([this] { _data->_unlocked = true; });
    OnUnlocked();
}

std::optional<ActivityLogEnterenceData> DungeonProgressModel::TryGetActivityLogEnterence()
{
    // After a first pass the count is 1, but the status holds the entry back until ResetProgress.
    // It then stays during the next run as well, until that one is passed.
    if (ProgressStatus() == ProgressStatus::WaitForResetProgress || PassesCount() <= 0)
        return {};
    // The text is looked up when the message is called and not here, so it follows the language in
    // use at that time. The key is copied, so the function doesn't depend on this model.
    const auto message = [key = _activitiesLogMessage] { return Core::Model<LocalizationModel>()->GetString(key); };
    return ActivityLogEnterenceData{message, _icon};
}

void DungeonsProgressModel::OnEnable()
{
    for (const auto& dungeon : _dungeonProgressModels)
    {
        Listen(dungeon->OnPassedLocation, &DungeonsProgressModel::OnPassedLocation);
        Listen(dungeon->OnProgressResetted, &DungeonsProgressModel::OnProgressResetted);
    }
}

std::vector<ActivityLogEnterenceData> DungeonsProgressModel::GetActivitiesEnterences()
{
    std::vector<ActivityLogEnterenceData> entries;
    for (const auto& dungeon : _dungeonProgressModels)
        if (const auto entry = dungeon->TryGetActivityLogEnterence())
            entries.push_back(*entry);
    return entries;
}

Ref<DungeonProgressModel> DungeonsProgressModel::GetDungeonProgressModel(EnvironmentSceneID sceneID) const
{
    // The first model with this scene wins, so each dungeon in the list should have a scene of its
    // own.
    const auto found = std::ranges::find(
        _dungeonProgressModels, sceneID, [](const auto& model) { return model->EnvironmentSceneID(); });
    return found == _dungeonProgressModels.end() ? nullptr : *found;
}

// Gives null while the active scene is no dungeon, so callers have to check the result.
Ref<DungeonProgressModel> DungeonsProgressModel::GetCurrentDungeonProgressModel() const
{
    return GetDungeonProgressModel(Core::Model<PlayerScenesModel>()->ActiveEnvironmentSceneID());
}
} // namespace Game::Models
