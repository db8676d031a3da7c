#pragma once

#include "core/extensions/SerializableDateTime.h"
#include "engine/object/Event.h"
#include "persistence/InitableModel.h"

namespace Game::Models
{
class TimeInGameModelDataBase : public Core::Storage::DataBase
{
public:
    SaveTime TimeSave() const override { return SaveTime::Instantly; }

    float SecondsSpentInGameToday() const { return _ticksSpentInGameToday; }
    void SetSecondsSpentInGameToday(float seconds) { _ticksSpentInGameToday = seconds; } // not saved until ChangeData
    const SerializableDateTime& RewardsUpdateTime() const { return _rewardsUpdateTime; }
    void SetRewardsUpdateTime(DateTime time);
    void AdjustTimeInGame(float value) { _ticksSpentInGameToday += value; }
    void ResetProgress(); // uses the device's time
    void Describe(Fields& fields) override;

private:
    float _ticksSpentInGameToday = 0; // seconds
    SerializableDateTime _rewardsUpdateTime;
};

// How long the player has been in the game today. The time server decides when a day begins.
class TimeInGameModel : public Core::Storage::ModelBase<TimeInGameModelDataBase>
{
public:
    int Seconds() const { return static_cast<int>(dataBase->SecondsSpentInGameToday()); }
    int Minutes() const { return Seconds() / 60; }
    DateTime StartedTrackingProgress() const { return SerializableDateTime(dataBase->RewardsUpdateTime()).DateTime(); }

    bool IsTrackTime() const { return _isTrackTime; }
    void StartTrackTime() { _isTrackTime = true; }
    void StopTrackTime(); // also saves the time
    void AdjustTimeInGame(float value);
    // Resets the time if another day has begun. Returns false while the server's time isn't known.
    bool TryResetProgress();
    void ResetProgress();
    Event<> OnProgressReset;

    // For developers, to make time count faster.
    void Test_ResetProgress() { ResetProgress(); }
    void Test_SwitchDebugTimer() { isActiveDebugMultiplier = !isActiveDebugMultiplier; }
    float debugMultiplier = 2;
    bool isActiveDebugMultiplier = false;

    void Describe(Fields& fields) override;

private:
    float _saveInterval = 10; // seconds of play
    float _unsaved = 0;
    bool _isTrackTime = false;
};
} // namespace Game::Models
