#pragma once

#include "engine/object/Event.h"
#include "engine/scene/Component.h"
#include "persistence/DataBase.h"

namespace Game::Models
{
// The time of the game world, in ticks of 100 ns. The game clock runs whenever the game does; the environment clock,
// which moves the sun, can be stopped on its own. Features that stop or slow time do it here, so that they can release
// it in any order.
class GameTimeModel : public Component
{
public:
    class Data : public Core::Storage::DataBase
    {
    public:
        std::uint64_t Ticks = 0; // played so far, on both clocks
        std::uint64_t EnviroTicks = 0;
        void SetTicks(std::uint64_t ticks);
        void SetEnviroTicks(std::uint64_t ticks);
        void Describe(Fields& fields) override;
    };
    class ResetData : public Core::Storage::DataBase // has no fields
    {
    };
    static constexpr float SCALE_STOP = 0;
    static constexpr float SCALE_NORMAL = 1;

    Event<> OnChangeDay; // Ticks is already new, DayLast still the old day

    // The clocks. A new game begins at StartTicks, which the saved ticks don't contain.
    std::uint64_t Ticks() const { return _data->Ticks + _startTicks; }
    void SetTicks(std::uint64_t ticks) { _data->SetTicks(ticks - _startTicks); }
    std::uint64_t EnviroTicks() const { return _data->EnviroTicks + _startTicks; }
    void SetEnviroTicks(std::uint64_t ticks) { _data->SetEnviroTicks(ticks - _startTicks); }
    std::uint64_t GameDurationTicks() const { return _data->Ticks; }
    std::uint64_t RawEnviroTicks() const { return _data->EnviroTicks; }
    std::uint64_t DayDurationTicks() const { return _dayDuration; }
    std::uint64_t StartTicks() const { return _startTicks; }
    std::uint64_t TicksLast() const { return _game.last; } // before the latest update
    std::uint64_t EnviroTicksLast() const { return _enviro.last; }
    std::uint64_t DayLast() const { return _dayLast; }

    // Real time, UTC, in ticks since the year 1: for what goes on while the game is closed. TicksRealNow stays the same
    // within a frame.
    std::int64_t RealTimeNowTick() const;
    std::int64_t TicksRealNow() const { return _game.realNow; }
    std::int64_t TicksRealLast() const { return _game.realLast; }
    std::int64_t EnviroTicksRealNow() const { return _enviro.realNow; }
    std::int64_t EnviroTicksRealLast() const { return _enviro.realLast; }

    // The calendar of the game. A part of a day that is shorter than a tick counts as 0.
    std::uint64_t GetDays(std::uint64_t ticks) const { return Divide(ticks, _dayDuration); }
    // Whole days; 0 if the clock was set back behind the beginning.
    std::uint64_t GetDaysBetween(std::uint64_t from, std::uint64_t to) const
    {
        return GetDays(to > from ? to - from : 0);
    }
    std::uint64_t GetHours(std::uint64_t ticks) const { return Part(ticks, 24, 24); }
    std::uint64_t GetMinutes(std::uint64_t ticks) const { return Part(ticks, 1'440, 60); }
    std::uint64_t GetSeconds(std::uint64_t ticks) const { return Part(ticks, 86'400, 60); }
    std::uint64_t GetMiliseconds(std::uint64_t ticks) const { return Part(ticks, 86'400'000, 1000); }
    std::uint64_t Days() const { return GetDays(Ticks()); }
    std::uint64_t Hours() const { return GetHours(Ticks()); }
    std::uint64_t Minutes() const { return GetMinutes(Ticks()); }
    std::uint64_t Seconds() const { return GetSeconds(Ticks()); }
    std::uint64_t Miliseconds() const { return GetMiliseconds(Ticks()); }
    std::uint64_t TimeOfDayTicks() const { return InDay(Ticks()); }
    float TimeOfDay() const { return GetTimeOfDay(InDay(Ticks())); } // 0..24
    std::uint64_t EnviroDays() const { return GetDays(EnviroTicks()); }
    std::uint64_t EnviroHours() const { return GetHours(EnviroTicks()); }
    std::uint64_t EnviroMinutes() const { return GetMinutes(EnviroTicks()); }
    std::uint64_t EnviroTimeOfDayTicks() const { return InDay(EnviroTicks()); }
    float EnviroTimeOfDay() const { return GetTimeOfDay(InDay(EnviroTicks())); }
    float EnviroShareOfDay() const // 0..1
    {
        return static_cast<float>(EnviroTimeOfDayTicks()) / static_cast<float>(_dayDuration);
    }
    float GetTimeOfDay(std::uint64_t ticks) const; // a duration in game hours, also of more than a day
    std::uint64_t GetHourTicks(float hours) const;

    // Converts real seconds, to the millisecond. Throws std::invalid_argument for NaN and infinity.
    static std::int64_t GetTicks(float seconds);
    static float GetSecondsTotal(std::int64_t ticks);
    // Waits that go on while the game is closed are saved as the moment when they end. If that moment is further ahead
    // than the whole wait, the clock has been set back since, and LimitWait brings it nearer.
    std::int64_t EndOfWait(float seconds) const { return TicksRealNow() + GetTicks(seconds); }
    std::int64_t LimitWait(std::int64_t end, float seconds) const
    {
        return std::min(end, RealTimeNowTick() + GetTicks(seconds));
    }

    // The speed of time. With seconds, it changes gradually.
    float Scale() const;
    void SetScale(float scale);
    void ScaleSave();                 // remembers the present speed
    void ScaleRestore(float seconds); // returns to the speed remembered last, or to normal
    void ScaleTo(float scale, float seconds);
    void ScaleStop(float seconds) { ScaleTo(SCALE_STOP, seconds); }
    void ScaleNormal(float seconds) { ScaleTo(SCALE_NORMAL, seconds); }
    void ScaleReset(); // forgets all remembered speeds

    // Whether the game runs: the player isn't away and looks at the world. Each OutGame needs a matching InGame.
    bool IsInGame() const { return _isInGame; }
    bool IsOutGame() const { return !_isInGame; }
    void OutGame();
    void InGame();
    void SetGameOnPause(bool isPaused) { isPaused ? OutGame() : InGame(); }
    void StartGame() { _isInGame = true; } // these two don't change the speed of time
    void StopGame() { _isInGame = false; }

    bool IsEnviroTimePaused() const { return _isEnviroTimePaused; }
    void PauseEnviroTime() { _isEnviroTimePaused = true; }
    void UnpauseEnviroTime();

    // Called once a frame, with the real seconds since the last.
    void UpdateProcess(float deltaTime);
    void EnviroUpdateProcess();

    void Awake() override;
    void Describe(Fields& fields) override;

private:
    struct Readings
    {
        std::uint64_t last = 0;
        std::int64_t realNow = 0;
        std::int64_t realLast = 0;
    };
    struct Fade
    {
        float remaining = 0;
        float from = SCALE_STOP;
        float to = SCALE_STOP;
        float time = 0;
    };

    static std::uint64_t Divide(std::uint64_t a, std::uint64_t b) { return b == 0 ? 0 : a / b; }
    std::uint64_t Part(std::uint64_t ticks, std::uint64_t perDay, std::uint64_t count) const
    {
        return Divide(ticks, _dayDuration / perDay) % count;
    }
    std::uint64_t InDay(std::uint64_t ticks) const { return _dayDuration == 0 ? ticks : ticks % _dayDuration; }
    std::uint64_t Step(Readings& readings, std::uint64_t ticks) const;
    void SetScaleNow(float scale);

    std::shared_ptr<Data> _data = Share<Data>();
    std::uint64_t _dayDuration = 0;
    std::uint64_t _startTicks = 0;
    std::uint64_t _maxOneUpdateTicks = 0;

    Readings _game;
    Readings _enviro;
    std::uint64_t _dayLast = 0;
    bool _isInGame = true;
    bool _isEnviroTimePaused = false;
    std::vector<float> _savedScales;
    Fade _fade;
};
} // namespace Game::Models
