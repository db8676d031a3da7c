#pragma once

#include "engine/scene/Component.h"
#include "engine/text/DateTime.h"
#include "persistence/DataBase.h"

namespace Game::Models
{
class GameTimeModel;

// wait: until the next hunt. reciveBottle: the player can catch a bottle. waitActivate: the player has the bottle.
// digging: the player follows its map.
NAMED_ENUM(TreasureHuntState, wait, reciveBottle, waitActivate, digging)

// The state of the treasure hunt, and the events that connect its parts. A reset of the game keeps it. Dates are in
// UTC, by the device's clock.
class TreasureHuntModel : public Component
{
public:
    class TreasureHuntSave : public Core::Storage::DataBase, public Core::Storage::IImmortal
    {
    public:
        void SetState(TreasureHuntState state);
        void SetNewDigPlace(int place, int hole);
        void UseHole(int hole);
        bool IsHoleUsed(int hole) const;
        void ClearUsedHoles() { _usedHoles.clear(); }
        void Describe(Fields& fields) override;

        TreasureHuntState _currentState = TreasureHuntState::wait;
        std::int64_t _launchDate = -1; // in the form of DateTime::ToSaved; -1: unset
        std::int64_t _diggingEndTimeout = -1;
        int _placeIndex = -1;
        int _holeIndex = -1; // the hole with the treasure

    private:
        std::vector<int> _usedHoles;
    };

    static constexpr const char* kLootBottle = "bottle_with_treasure";

    TreasureHuntState State() const { return _data->_currentState; }
    int CurrentPlace() const { return _data->_placeIndex; }
    int CurrentHole() const { return _data->_holeIndex; }
    std::optional<DateTime> EndOfDiggingDate() const { return DateTime::FromSaved(_data->_diggingEndTimeout); }
    bool IsHoleUsed(int hole) const { return _data->IsHoleUsed(hole); }
    void SetPlaceDigged(int hole) { _data->UseHole(hole); }
    DateTime Now() const;

    void StartReciveBottleMode();
    void StartWaitActivateMode();
    void StartDigMode();
    void SetDiggingPlaces(int place, int hole); // -1: none
    void SetDiggingTimeout(DateTime now);       // for information only: nothing ends the dig at that time
    void DiggingTimeOut(DateTime now);          // ends the hunt, successful or not; the next one needs a wait
    // The end of the wait, which begins with the first call. It is brought nearer if the clock has been set back.
    DateTime GetEndOfWaitDate(DateTime now);
    void CreateWaitAlarm(TimeSpan time); // replaces the previous alarm; real time
    void ResetAlarm() { StopRoutine(_alarm); }

    void TryDigPlace(int hole) { OnTryDigPlace(hole); }
    void ReciveTreasure(DateTime) { OnGetTreasure(); }
    void EntedNearZone(bool isNear, bool withShovel) { OnEnterNearZone(isNear, withShovel); }
    void OnChestOpen(int diggedBefore) { ChestOpen(diggedBefore); }
    void OnStartDigging() { StartDigging(); }
    void InternetErrorMessage();

    // Whether the present scene has places to dig.
    bool IsActive() const { return _isActive; }
    void SetActive(bool isActive);

    // Shows the state of the hunt to developers. Works only where the controllers of the hunt run.
    bool IsDebug() const { return _isDebug; }
    void SetIsDebug(bool isDebug);
    static bool DebugOptionsAvaliable();

    Event<> OnTimeForCheckWait;
    Event<> OnBeginRecive;
    Event<> OnWaitActivate;
    Event<> OnBeginDigMode;
    Event<> OnDiggingTimeOut;
    Event<int> OnShowDigPlace;
    Event<bool, bool> OnEnterNearZone; // whether the player is near, and whether with a shovel
    Event<int> OnTryDigPlace;          // the hole's number
    Event<> OnGetTreasure;
    Event<int> ChestOpen;
    Event<> StartDigging;
    Event<> OnActiveChanged;
    Event<> OnDebugOptionChanged;
    Event<> OnInternetError;

    void OnEnable() override;
    void OnDisable() override { StopAllRoutines(); }
    void Describe(Fields& fields) override;

private:
    Routine WaitAlarm(float seconds);

    std::shared_ptr<TreasureHuntSave> _data = Share<TreasureHuntSave>();
    Ref<GameTimeModel> _gameTimeModel;
    int firstWaitForEventInMinutes = 60;
    int diggingTimeoutInMinutes = 480;
    int nextRestartTreasureHuntInMinutes = 1200;
    RoutineId _alarm = 0;
    bool _isActive = false;
    bool _isDebug = false;
};

// A view that shows the hunt to developers.
class ITreasureHuntDebugView
{
public:
    virtual ~ITreasureHuntDebugView() = default;
    virtual void SetModel(const Ref<TreasureHuntModel>& model) = 0;
};
} // namespace Game::Models
