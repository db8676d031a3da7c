/*
 * Adds up the seconds a player spends in the game during one day and starts again from zero when
 * the server's date changes. The controller switches tracking on and off with focus, pause and
 * quit, and passes the time of each update to the model while tracking is on. The model adds it to
 * the data at once, but reports the change only now and then and when tracking stops. Each
 * addition ends with a check of the date.
 */
#include "services/statistics/TimeInGameModel.h"

#include "core/controllers/IController.h"
#include "core/ModelsSystem.h"
#include "core/Order.h"
#include "core/update/UpdateModels.h"
#include "engine/device/Device.h"
#include "services/online/RealTimeModel.h"
#include "world/time/GameUnscaledTimeModel.h"

namespace Game
{
namespace Models
{
REGISTER_TYPE(TimeInGameModel, Order::Model)
REGISTER_TYPE(TimeInGameModelDataBase)

void TimeInGameModelDataBase::SetRewardsUpdateTime(DateTime time)
{
    _rewardsUpdateTime = SerializableDateTime(time);
}

void TimeInGameModelDataBase::ResetProgress()
{
    SetRewardsUpdateTime(Device::Current().UtcNow());
    SetSecondsSpentInGameToday(0);
}

void TimeInGameModelDataBase::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("_ticksSpentInGameToday", _ticksSpentInGameToday);
    fields("_rewardsUpdateTime", _rewardsUpdateTime);
}

void TimeInGameModel::StopTrackTime()
{
    _isTrackTime = false;
    // Clearing the remainder makes a second stop harmless: if a loss of focus is followed by a
    // pause, only the first reports a change.
    if (std::exchange(_unsaved, 0.0f) > 0)
        dataBase->ChangeData();
}

void TimeInGameModel::AdjustTimeInGame(float value)
{
    // Scaled before both sums, so with a multiplier of 2 a step of 0.02 seconds counts as 0.04 and
    // the save interval is also reached twice as fast.
    if (isActiveDebugMultiplier)
        value *= debugMultiplier;
    dataBase->AdjustTimeInGame(value);
    _unsaved += value;
    // This data asks to be saved instantly, so a change is reported once per interval and not at
    // each frame. Time counted since the last report may be lost if the game ends without
    // StopTrackTime.
    if (_unsaved >= _saveInterval)
    {
        _unsaved = 0;
        dataBase->ChangeData();
    }
    // Checked after the addition, so the step that crosses midnight is dropped with the old day.
    TryResetProgress();
}

// Resets also if the saved day lies ahead: then it was saved while the clock was wrong.
bool TimeInGameModel::TryResetProgress()
{
    const auto time = Core::Model<RealTimeModel>();
    if (!time || !time->IsReady())
        return false;
    // Compares calendar dates, not the time passed: going from 23:59 to 00:01 resets after two
    // minutes, while 00:01 to 23:59 of one day doesn't.
    if (StartedTrackingProgress().Date() != time->Now().Date())
        ResetProgress();
    return true;
}

void TimeInGameModel::ResetProgress()
{
    dataBase->ResetProgress();
    // Replaces the device's time that the data's own reset has just written, so that the next
    // check compares one server date with another.
    dataBase->SetRewardsUpdateTime(Core::Model<RealTimeModel>()->Now());
    _unsaved = 0;
    dataBase->ChangeData();
    // Raised last, so listeners already find the time at zero and the new date in place.
    OnProgressReset();
}

void TimeInGameModel::Describe(Fields& fields)
{
    ModelBase::Describe(fields);
    fields("debugMultiplier", debugMultiplier);
    fields("isActiveDebugMultiplier", isActiveDebugMultiplier);
    fields("saveInterval", _saveInterval);
}
} // namespace Models

namespace Controllers
{
// Counts the time while the game has the player's attention.
class TimeInGameController : public Core::Controllers::Controller
{
public:
    void Enable() override
    {
        const auto application = Core::Model<Models::ApplicationCallbacksModel>();
        _model = Core::Model<Models::TimeInGameModel>();
        _time = Core::Model<Models::GameUnscaledTimeModel>();
        Listen(Core::Model<Models::GameUpdateModel>()->OnUpdate, &TimeInGameController::OnUpdate);
        Listen(application->ApplicationFocus, &TimeInGameController::Track);
        Listen(application->ApplicationPause, &TimeInGameController::OnPause);
        Listen(application->ApplicationQuit, &TimeInGameController::OnQuit);
        // Tracking begins here without waiting for a focus event.
        _model->StartTrackTime();
    }
    void Disable() override
    {
        if (_model)
            _model->StopTrackTime();
    }

private:
    void OnUpdate()
    {
        if (_model->IsTrackTime())
            _model->AdjustTimeInGame(_time->DeltaTime());
    }
    void Track(bool isTracking)
    {
        if (isTracking)
            _model->StartTrackTime();
        else
            _model->StopTrackTime();
    }
    void OnPause(bool isPaused) { Track(!isPaused); }
    void OnQuit() { Track(false); }

    Ref<Models::TimeInGameModel> _model;
    Ref<Models::GameUnscaledTimeModel> _time;
};
REGISTER_TYPE(TimeInGameController)
} // namespace Controllers
} // namespace Game
