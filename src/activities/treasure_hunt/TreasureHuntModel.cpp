/*
 * Keeps the saved progress of a treasure hunt and announces its steps through events. Callers
 * choose the moment of each step; the Start methods store the new state first and raise their
 * event afterwards, so a listener already reads the new state from the model. The alarm, which
 * SetDiggingTimeout also sets, changes no state and merely raises OnTimeForCheckWait. OnEnable
 * must come first, because it fetches the clock behind Now and loads the record.
 */
#include "activities/treasure_hunt/TreasureHuntModel.h"

#include "core/EditorGameSettings.h"
#include "core/ModelsSystem.h"
#include "core/Order.h"
#include "services/online/InternetErrorView.h"
#include "world/time/GameTimeModel.h"

namespace Game::Models
{
REGISTER_TYPE(TreasureHuntModel, Order::Model)
REGISTER_TYPE_AS("TreasureHuntSave", TreasureHuntModel::TreasureHuntSave)

namespace
{
constexpr TimeSpan MinutesOf(int minutes)
{
    return {minutes * TimeSpan::TicksPerMinute};
}
} // namespace

void TreasureHuntModel::TreasureHuntSave::SetState(TreasureHuntState state)
{
    // std::exchange stores the new state and hands back the old one, so setting the same state
    // twice is not reported as a change.
    if (std::exchange(_currentState, state) != state)
        ChangeData();
}

void TreasureHuntModel::TreasureHuntSave::SetNewDigPlace(int place, int hole)
{
    _placeIndex = place;
    _holeIndex = hole;
    ChangeData();
}

void TreasureHuntModel::TreasureHuntSave::UseHole(int hole)
{
    if (std::ranges::count(_usedHoles, hole) > 0)
        return;
    _usedHoles.push_back(hole);
    ChangeData();
}

bool TreasureHuntModel::TreasureHuntSave::IsHoleUsed(int hole) const
{
    // A negative index, such as the -1 that means no hole, counts as unused.
    return hole >= 0 && std::ranges::count(_usedHoles, hole) > 0;
}

void TreasureHuntModel::TreasureHuntSave::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("_currentState", _currentState);
    fields("_launchDate", _launchDate);
    fields("_diggingEndTimeout", _diggingEndTimeout);
    fields("_placeIndex", _placeIndex);
    fields("_holeIndex", _holeIndex);
    fields("_usedHoles", _usedHoles);
}

void TreasureHuntModel::OnEnable()
{
    _gameTimeModel = Core::Model<GameTimeModel>();
    Core::Storage::LoadRecord(_data);
}

DateTime TreasureHuntModel::Now() const
{
    return {_gameTimeModel->RealTimeNowTick()};
}

void TreasureHuntModel::StartReciveBottleMode()
{
    _data->SetState(TreasureHuntState::reciveBottle);
    OnBeginRecive();
}

void TreasureHuntModel::StartWaitActivateMode()
{
    _data->SetState(TreasureHuntState::waitActivate);
    OnWaitActivate();
}

void TreasureHuntModel::StartDigMode()
{
    _data->SetState(TreasureHuntState::digging);
    _data->ClearUsedHoles();
    OnBeginDigMode();
}

void TreasureHuntModel::SetDiggingPlaces(int place, int hole)
{
    // Stored before the event, which carries the place alone; a listener gets the hole from
    // CurrentHole.
    _data->SetNewDigPlace(place, hole);
    OnShowDigPlace(place);
}

void TreasureHuntModel::SetDiggingTimeout(DateTime now)
{
    const TimeSpan time = MinutesOf(diggingTimeoutInMinutes);
    _data->WriteData([&] { _data->_diggingEndTimeout = (now + time).ToSaved(); });
    CreateWaitAlarm(time);
}

void TreasureHuntModel::DiggingTimeOut(DateTime now)
{
    // Written before the event, so that listeners find the next date in place. With the default of
    // 1200 minutes, a hunt that ends at 10:00 stores 06:00 of the next day.
    _data->WriteData([&] { _data->_launchDate = (now + MinutesOf(nextRestartTreasureHuntInMinutes)).ToSaved(); });
    _data->SetState(TreasureHuntState::wait);
    OnDiggingTimeOut();
}

DateTime TreasureHuntModel::GetEndOfWaitDate(DateTime now)
{
    const bool isFirst = _data->_diggingEndTimeout == -1;
    const DateTime latest = now + MinutesOf(isFirst ? firstWaitForEventInMinutes : nextRestartTreasureHuntInMinutes);
    const std::optional<DateTime> launch = DateTime::FromSaved(_data->_launchDate);
    // The wait may never be longer than a full one from now. A first wait begun at 12:00 stores
    // 13:00; at 12:40 the limit is 13:40, so 13:00 stands. If the clock is then set back to 10:00,
    // the limit is 11:00, which replaces 13:00. A date already past is returned unchanged.
    if (launch && *launch <= latest)
        return *launch;
    _data->WriteData([&] { _data->_launchDate = latest.ToSaved(); }); // it was unset, or the clock has been set back
    return latest;
}

void TreasureHuntModel::CreateWaitAlarm(TimeSpan time)
{
    ResetAlarm();
    _alarm = StartRoutine(WaitAlarm(static_cast<float>(time.TotalSeconds())));
}

Routine TreasureHuntModel::WaitAlarm(float seconds)
{
    co_await RealSeconds(seconds + 0.1f);
    // Cleared before the event, because a listener may call CreateWaitAlarm, which would otherwise
    // stop this routine while it is still running.
    _alarm = 0;
    OnTimeForCheckWait();
}

void TreasureHuntModel::SetActive(bool isActive)
{
    _isActive = isActive;
    OnActiveChanged();
}

void TreasureHuntModel::SetIsDebug(bool isDebug)
{
    if (!DebugOptionsAvaliable())
        return;
    _isDebug = isDebug;
    OnDebugOptionChanged();
}

bool TreasureHuntModel::DebugOptionsAvaliable()
{
    return EditorGameSettings::Instance()->DebugControllersSettings();
}

void TreasureHuntModel::InternetErrorMessage()
{
    OnInternetError();
    Views::InternetErrorView::InternetErrorMessage();
}

void TreasureHuntModel::Describe(Fields& fields)
{
    fields("_data", _data);
    fields("firstWaitForEventInMinutes", firstWaitForEventInMinutes);
    fields("diggingTimeoutInMinutes", diggingTimeoutInMinutes);
    fields("nextRestartTreasureHuntInMinutes", nextRestartTreasureHuntInMinutes);
}
} // namespace Game::Models
