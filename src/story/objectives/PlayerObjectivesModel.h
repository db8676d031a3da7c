#pragma once

#include "core/ids/Ids.h"
#include "engine/object/Event.h"
#include "engine/scene/Component.h"
#include "persistence/DataBase.h"

namespace Game::Objectives
{
class ObjectiveModel;
}

namespace Game::Models
{
// The player's daily tasks: a fixed number of slots, each with a running objective or none, and the time until new
// tasks come. Its controllers fill the slots and run the clock.
class PlayerObjectivesModel : public Component
{
public:
    using Model = std::shared_ptr<Objectives::ObjectiveModel>;

    struct ObjectiveDataInfo
    {
        std::uint8_t Id = 0;
        bool IsHasValue = false;
        std::uint16_t Value = 0; // the objective's id in ObjectivesModel
        void Describe(Fields& fields);
        bool operator==(const ObjectiveDataInfo&) const = default;
    };
    class Data : public Core::Storage::DataBase, public Core::Storage::IImmortal
    {
    public:
        std::vector<ObjectiveDataInfo> Pool;
        std::uint8_t TierId = 0;
        std::uint8_t ConfigurationId = 0;
        std::int64_t NextTierTime = 0;
        bool ObjectivesInitedFirstTime = false;
        bool IsFree = false;
        bool _bonusTimeAvaliable = true;
        void Describe(Fields& fields) override;
    };
    struct ConfigurationData
    {
        std::vector<ObjectiveID> ObjectiveIDs;
        void Describe(Fields& fields);
    };
    struct TierData
    {
        std::vector<ConfigurationData> Configurations;
        void Describe(Fields& fields);
    };
    using ActionPool = Event<std::uint8_t>; // the argument is a slot

    void Init(); // loads the record, once

    const std::vector<ObjectiveDataInfo>& Pool() const { return _data->Pool; }
    bool HasTasks() const;
    bool PoolIsEmpty() const { return !HasTasks(); }
    int CountObjectives() const;
    void SetToPool(std::uint8_t slot, std::optional<std::uint16_t> objectiveId);
    void Create(std::uint8_t slot, std::uint16_t objectiveId);
    void End(std::uint8_t slot);
    void EndAll();
    void Clear(std::uint8_t slot) { SetToPool(slot, {}); }
    void ClearPool(); // without the events of ended tasks

    // Identify the present tasks in statistics.
    std::uint8_t TierId() const { return _data->TierId; }
    std::uint8_t ConfigurationId() const { return _data->ConfigurationId; }
    void SetTierId(std::uint8_t id) { Write(&Data::TierId, id); }
    void SetConfigurationId(std::uint8_t id) { Write(&Data::ConfigurationId, id); }
    bool IsFirst() const { return _isFirst; } // the player has had no tasks before
    bool ObjectivesInitedFirstTime() const { return _data->ObjectivesInitedFirstTime; }
    void SetObjectivesInitedFirstTime(bool value) { _data->ObjectivesInitedFirstTime = value; }
    bool IsFree() const { return _data->IsFree; }
    void SetIsFree(bool value) { Write(&Data::IsFree, value); }
    void GetFree() { SetIsFree(false); }

    // The time until new tasks come. Its end is saved in ticks of the server's time; 0 if that isn't known yet.
    float ReminingTime() const { return static_cast<float>(_reminingTime); } // seconds
    bool NoTimeLeft() const { return _reminingTime <= 0; }
    std::int64_t NextTierTime() const { return _data->NextTierTime; }
    bool BonusTimeAvaliable() const { return _data->_bonusTimeAvaliable; } // once in each turn
    void SyncRemainingTime(float seconds) { _reminingTime = seconds; }
    void SetNextTierTime(std::int64_t ticks);
    void SetBonusTimeAvaliable(bool value);
    void ProcessingTime(float deltaTime);
    void NextTier(); // ends all tasks and asks for new ones

    // Durations in seconds.
    float FirstTimeDelay() const { return _firstTimeDelay; }
    float TimeReset() const { return _useDebugTime ? _debugTimeReset : _resetTime; }
    float BonusTime() const { return _useDebugTime ? _debugBonusTime : _bonusTime; }
    static bool UseDebugTime() { return _useDebugTime; }
    static void SetUseDebugTime(bool value) { _useDebugTime = value; }

    Event<> OnPreEndTime;
    Event<> OnEndTime; // new tasks are due
    ActionPool OnPreEndTask;
    ActionPool OnPostEndTask;
    ActionPool OnCreate;
    ActionPool OnChange;

    // Requests to the controllers.
    void ResetPlayerObjectives() { OnResetPlayerObjectives(); }
    void ResetPlayerObjectivesOnStart() { OnResetPlayerObjectivesOnStart(); }
    void RerollObjective(Model model, int slot) { OnRerollObjective(std::move(model), slot); }
    void AddToPool_Temp(std::uint8_t slot, Model model) { OnAddToPool_Temp(slot, std::move(model)); }
    void UpdatePool() { OnUpdatePool(); }
    Event<> OnResetPlayerObjectives;
    Event<> OnResetPlayerObjectivesOnStart;
    Event<Model, int> OnRerollObjective;
    Event<std::uint8_t, Model> OnAddToPool_Temp;
    Event<> OnUpdatePool;

    void Describe(Fields& fields) override;

private:
    template <class T>
    void Write(T Data::*field, T value)
    {
        if ((*_data).*field != value)
            _data->WriteData([&] { (*_data).*field = value; });
    }
    std::vector<std::uint8_t> TakenSlots() const;
    void GenerateNextObjectives();
    void NextTierId();
    void GenerationConfigurationId();

    std::shared_ptr<Data> _data = Share<Data>();
    std::vector<TierData> _tiers;
    float _firstTimeDelay = 0;
    float _resetTime = 0;
    float _bonusTime = 0;
    float _debugTimeReset = 0;
    float _debugBonusTime = 0;
    static inline bool _useDebugTime = false;

    double _reminingTime = 0; // in a float, subtracting single frames from a day would lose precision
    bool _isFirst = false;
    bool _inited = false;
};
} // namespace Game::Models
