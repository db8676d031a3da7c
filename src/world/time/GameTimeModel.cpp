/*
 * Advances two saved clocks, the game's and the environment's, by measured real time multiplied by
 * the current time scale. Each clock has its own last reading, from which Step works out what to
 * add; UpdateProcess also reports a new day and moves a running fade of the scale. The scale is
 * shared, so OutGame slows both clocks to a stop by saving it on a stack and setting SCALE_STOP,
 * and InGame takes it back. After a stretch without steps the last reading has to be renewed, or
 * the gap counts as played time.
 */
#include "world/time/GameTimeModel.h"

#include "core/Order.h"
#include "engine/device/Device.h"

namespace Game::Models
{
REGISTER_TYPE(GameTimeModel, Order::Model)
REGISTER_TYPE_AS("GameTimeModel.Data", GameTimeModel::Data)

void GameTimeModel::Data::SetTicks(std::uint64_t ticks)
{
    Ticks = ticks;
    ChangeData();
}

void GameTimeModel::Data::SetEnviroTicks(std::uint64_t ticks)
{
    EnviroTicks = ticks;
    ChangeData();
}

void GameTimeModel::Data::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("Ticks", Ticks);
    fields("EnviroTicks", EnviroTicks);
}

void GameTimeModel::Describe(Fields& fields)
{
    fields("_data", _data);
    fields("_dayDuration", _dayDuration);
    fields("_startTicks", _startTicks);
    fields("_maxOneUpdateTicks", _maxOneUpdateTicks);
}

void GameTimeModel::Awake()
{
    // The first step then measures from now instead of from zero.
    _game.realLast = _game.realNow = _enviro.realLast = _enviro.realNow = RealTimeNowTick();
    Core::Storage::LoadRecord(_data);
    // A record without environment time starts level with the game clock.
    if (_data->EnviroTicks == 0)
        SetEnviroTicks(Ticks());
    // Taken after loading, so that the first update doesn't report the saved day as a new one.
    _dayLast = Days();
}

std::int64_t GameTimeModel::RealTimeNowTick() const
{
    return Device::Current().UtcNow().ticks;
}

void GameTimeModel::UpdateProcess(float deltaTime)
{
    SetTicks(Step(_game, Ticks()));
    if (Days() != _dayLast)
        OnChangeDay();
    _dayLast = Days();

    if (_fade.remaining <= 0)
        return;
    // Half a second into a fade from 1 to 0 over 2 seconds, 1.5 remain: 1 - 1.5 / 2 is 0.25, so
    // the scale becomes 0.75. With nothing left, it is exactly the target.
    _fade.remaining = std::max(0.0f, _fade.remaining - deltaTime);
    SetScale(std::lerp(_fade.from, _fade.to, std::clamp(1 - _fade.remaining / _fade.time, 0.0f, 1.0f)));
}

void GameTimeModel::EnviroUpdateProcess()
{
    SetEnviroTicks(Step(_enviro, EnviroTicks()));
}

// Adds the real time since the last reading, scaled by the speed of time. A clock set back counts as a long gap.
std::uint64_t GameTimeModel::Step(Readings& readings, std::uint64_t ticks) const
{
    readings.last = ticks;
    readings.realNow = RealTimeNowTick();
    // At scale 0.5, 160,000 ticks of real time add 80,000. At scale 0 the step is 0, however long
    // the gap.
    const float step = static_cast<float>(readings.realNow - readings.realLast) * Scale();
    readings.realLast = RealTimeNowTick();
    if (step < 0 || step >= static_cast<float>(_maxOneUpdateTicks))
        return ticks + _maxOneUpdateTicks;
    return ticks + static_cast<std::uint64_t>(step);
}

void GameTimeModel::UnpauseEnviroTime()
{
    _isEnviroTimePaused = false;
    // Without this, the paused time would enter the next step, up to _maxOneUpdateTicks.
    _enviro.realLast = RealTimeNowTick();
}

float GameTimeModel::GetTimeOfDay(std::uint64_t ticks) const
{
    // A quarter of _dayDuration gives 6. The result doesn't wrap: one and a half days give 36.
    return static_cast<float>(static_cast<double>(ticks) / static_cast<double>(_dayDuration)) * 24;
}

std::uint64_t GameTimeModel::GetHourTicks(float hours) const
{
    return static_cast<std::uint64_t>(hours / 24 * static_cast<float>(_dayDuration));
}

std::int64_t GameTimeModel::GetTicks(float seconds)
{
    return TimeSpan::FromSeconds(seconds).ticks;
}

float GameTimeModel::GetSecondsTotal(std::int64_t ticks)
{
    return static_cast<float>(static_cast<double>(ticks) * 1e-7);
}

float GameTimeModel::Scale() const
{
    return Time::TimeScale();
}

void GameTimeModel::SetScale(float scale)
{
    Time::SetTimeScale(scale);
}

void GameTimeModel::SetScaleNow(float scale)
{
    // Replaces a running fade, which would otherwise overwrite this scale in the next update.
    _fade = {.from = scale, .to = scale};
    SetScale(scale);
}

void GameTimeModel::ScaleSave()
{
    _savedScales.push_back(Scale());
}

void GameTimeModel::ScaleRestore(float seconds)
{
    if (_savedScales.empty())
    {
        SetScaleNow(SCALE_NORMAL);
        return;
    }
    // The scale saved last comes back first, so pauses can nest: saved at 1 and then at 0.5, it
    // returns to 0.5 and then to 1.
    const float scale = _savedScales.back();
    _savedScales.pop_back();
    ScaleTo(scale, seconds);
}

void GameTimeModel::ScaleTo(float scale, float seconds)
{
    // Put this way round, the tests also refuse NaN, for which >= is false.
    if (!(scale >= 0))
        throw std::out_of_range("to");
    if (!(seconds >= 0))
        throw std::out_of_range("time");
    // A fade of zero seconds would have nothing remaining, and UpdateProcess would return before
    // applying its target.
    if (seconds == 0)
        SetScaleNow(scale);
    else
        _fade = {.remaining = seconds, .from = Scale(), .to = scale, .time = seconds};
}

void GameTimeModel::ScaleReset()
{
    _savedScales.clear();
    SetScaleNow(SCALE_NORMAL);
}

void GameTimeModel::OutGame()
{
    ScaleSave();
    SetScaleNow(SCALE_STOP);
    _isInGame = false;
}

void GameTimeModel::InGame()
{
    // A fresh reading keeps the time away out of the next step, once the scale is back.
    _game.realLast = RealTimeNowTick();
    ScaleRestore(0);
    _isInGame = true;
}
} // namespace Game::Models
