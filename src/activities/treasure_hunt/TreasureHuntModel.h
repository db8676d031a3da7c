#pragma once

#include "engine/scene/Component.h"
#include "engine/text/DateTime.h"
#include "persistence/DataBase.h"

namespace Game::Models
{
class GameTimeModel;

// wait: for the next hunt. reciveBottle: a bottle can be caught. waitActivate: the player has it. digging: he follows
// its map.
NAMED_ENUM(TreasureHuntState, wait, reciveBottle, waitActivate, digging)

// How far the hunt for the treasure is, and where its parts meet. It outlives a reset of the game. Dates are in UTC,
// by the clock of the device.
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
        std::int64_t _launchDate = -1; // as DateTime::ToSaved gives it; -1: unset
        std::int64_t _diggingEndTimeout = -1;
        int _placeIndex = -1;
        int _holeIndex = -1; // of the hole with the treasure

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
    void SetDiggingTimeout(DateTime now);       // nothing ends a dig when it is over
    void DiggingTimeOut(DateTime now);          // ends the hunt, found or not; the next one has to be waited for
    // When the wait is over, which begins with the first question. It is never longer than a whole one.
    DateTime GetEndOfWaitDate(DateTime now);
    void CreateWaitAlarm(TimeSpan time); // in place of the last one; real time
    void ResetAlarm() { StopRoutine(_alarm); }

    void TryDigPlace(int hole) { OnTryDigPlace(hole); }
    void ReciveTreasure(DateTime) { OnGetTreasure(); }
    void EntedNearZone(bool isNear, bool withShovel) { OnEnterNearZone(isNear, withShovel); }
    void OnChestOpen(int diggedBefore) { ChestOpen(diggedBefore); }
    void OnStartDigging() { StartDigging(); }
    void InternetErrorMessage();

    // Whether the player is where one can dig.
    bool IsActive() const { return _isActive; }
    void SetActive(bool isActive);

    // Shows the developers what goes on. Only where their controllers run.
    bool IsDebug() const { return _isDebug; }
    void SetIsDebug(bool isDebug);
    static bool DebugOptionsAvaliable();

    Event<> OnTimeForCheckWait;
    Event<> OnBeginRecive;
    Event<> OnWaitActivate;
    Event<> OnBeginDigMode;
    Event<> OnDiggingTimeOut;
    Event<int> OnShowDigPlace;
    Event<bool, bool> OnEnterNearZone; // whether he is near, and with a shovel
    Event<int> OnTryDigPlace;          // a hole's number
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

// What shows the hunt to developers.
class ITreasureHuntDebugView
{
public:
    virtual ~ITreasureHuntDebugView() = default;
    virtual void SetModel(const Ref<TreasureHuntModel>& model) = 0;
};
} // namespace Game::Models
