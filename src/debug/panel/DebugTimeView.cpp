/*
 * Shows the game clock and the environment clock, and lets a slider move them. Each frame Update()
 * either writes the time of day to the slider or, during a drag, applies the slider to the clocks,
 * and then refreshes the texts. A drag has to open with BeginDrag(), which records the starting
 * values that Drag() measures from. The cheats are only passed on as events.
 */
#include "debug/panel/DebugTimeView.h"

#include "core/ModelsSystem.h"
#include "engine/text/Format.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "world/progress/DungeonProgressModel.h"
#include "world/time/GameTimeModel.h"

namespace Game::Views
{
REGISTER_TYPE(DebugTimeView)

namespace
{
using Models::GameTimeModel;

GameTimeModel& Clock()
{
    return *Core::Model<GameTimeModel>();
}

// Neither clock can go back beyond the start of the game.
std::uint64_t Moved(std::uint64_t ticks, double by)
{
    // The sum is made in double because a shift can be negative. The limit is applied before the
    // cast back, since converting a negative double to an unsigned type is undefined.
    const double earliest = static_cast<double>(Clock().StartTicks());
    return static_cast<std::uint64_t>(std::max(static_cast<double>(ticks) + by, earliest));
}
} // namespace

void DebugTimeView::SetButtonText(std::string_view text)
{
    _buttonText->SetText(text);
}
void DebugTimeView::SetTitleText(std::string_view text)
{
    _titleText->SetText(text);
}
void DebugTimeView::SetWaterfallResetTime(std::string_view text)
{
    _waterfallResetTime->SetText(text);
}

float DebugTimeView::Value() const
{
    return _timeline->Value();
}

float DebugTimeView::TimeOfDayNormalized() const
{
    // Both tick counts become double before the division, so the ratio keeps its fraction.
    const GameTimeModel& clock = Clock();
    return static_cast<float>(
        static_cast<double>(clock.TimeOfDayTicks()) / static_cast<double>(clock.DayDurationTicks()));
}

void DebugTimeView::SetTimeOfDayNormalized(float value)
{
    GameTimeModel& clock = Clock();
    // Counts from the start of the current day, so 0.5 while Days() is 3 gives 3.5 day lengths.
    // The day doesn't change unless the lower limit in Moved() applies, and the environment clock
    // is left alone.
    clock.SetTicks(
        Moved(clock.Days() * clock.DayDurationTicks(), value * static_cast<double>(clock.DayDurationTicks())));
}

void DebugTimeView::BeginDrag()
{
    IsDrag = true;
    ticks = Clock().Ticks();
    envTicks = Clock().EnviroTicks();
    lastValue = Value();
}

void DebugTimeView::Drag()
{
    GameTimeModel& clock = Clock();
    // The shift is measured from the start of the drag, not from the last frame, so rounding
    // doesn't pile up and sliding back restores the old time. From 0.25 to 0.75 it is half a day,
    // added to both recorded clocks.
    const double by = (Value() - lastValue) * static_cast<double>(clock.DayDurationTicks());
    clock.SetTicks(Moved(ticks, by));
    clock.SetEnviroTicks(Moved(envTicks, by));
}

void DebugTimeView::StopTimeButton()
{
    IsStopedTime = !IsStopedTime;
    // The label names what the next press will do. Only the environment clock is paused, and the
    // game clock runs on.
    SetButtonText(IsStopedTime ? "Play" : "Stop");
    if (IsStopedTime)
        Clock().PauseEnviroTime();
    else
        Clock().UnpauseEnviroTime();
}

void DebugTimeView::Update()
{
    // Writing the clock's time to the slider during a drag would pull it out of the user's hand,
    // so only one direction is active at a time.
    if (IsDrag)
        Drag();
    else
        _timeline->SetValue(TimeOfDayNormalized());
    ShowClocks();
}

void DebugTimeView::ShowClocks()
{
    const GameTimeModel& clock = Clock();
    // The day counts start at 0, so 1 is added for display and the first day reads as 1.
    SetTitleText(Text::Format(
        "Time: {0:00h}:{1:00m} {2:00 days}, env: {3:00h}:{4:00m} {5:00 env days}", clock.Hours(), clock.Minutes(),
        clock.Days() + 1, clock.EnviroHours(), clock.EnviroMinutes(), clock.EnviroDays() + 1));

    const auto waterfall = Core::Model<Models::WaterfallProgressModel>();
    if (waterfall->ProgressStatus() != ProgressStatus::WaitForResetProgress)
        return;
    // The reset is due in real time, so moving the game clock with the slider doesn't shorten this
    // wait.
    const TimeSpan rest{waterfall->NextProgressResetTime() - clock.RealTimeNowTick()};
    SetWaterfallResetTime(Text::Format("Waterfall reset time: {0:00}", static_cast<float>(rest.TotalSeconds())));
}

void DebugTimeView::Describe(Fields& fields)
{
    fields("_timeline", _timeline);
    fields("_buttonText", _buttonText);
    fields("_titleText", _titleText);
    fields("_waterfallResetTime", _waterfallResetTime);
}

void DebugTimeView::Methods(MethodList& list)
{
    ViewBase::Methods(list);
    // The entries that begin with "Action" raise events for a controller to answer, while the last
    // five call methods of the view itself.
    list("ActionChangeGodMode", &DebugTimeView::OnChangeGodMode);
    list("ActionAdjustHealth", &DebugTimeView::OnAdjustHealth);
    list("ActionAdjustHunger", &DebugTimeView::OnAdjustHunger);
    list("ActionAdjustWater", &DebugTimeView::OnAdjustWater);
    list("ActionKillPlayer", &DebugTimeView::OnKillPlayer);
    list("ActionAddCoins", &DebugTimeView::OnAddCoins);
    list("ActionBuildShelter", &DebugTimeView::OnBuildShelter);
    list("ActionKillShelter", &DebugTimeView::OnKillShelter);
    list("ActionSwitchControllerActions", &DebugTimeView::OnSwitchControllerActions);
    list("ActionSkipTutorial", &DebugTimeView::OnSkipTutorial);
    list("ActionNextTier", &DebugTimeView::OnNextTier);
    list("ActionTimeNormal", &DebugTimeView::OnTimeNormal);
    list("ActionTimeFaster", &DebugTimeView::OnTimeFaster);
    list("SetTime", &DebugTimeView::SetTime);
    list("BeginDrag", &DebugTimeView::BeginDrag);
    list("Drag", &DebugTimeView::Drag);
    list("EndDrag", &DebugTimeView::EndDrag);
    list("StopTimeButton", &DebugTimeView::StopTimeButton);
}
} // namespace Game::Views
