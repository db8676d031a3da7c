#pragma once

#include "items/world/LootObject.h"

namespace Game
{
// Refills a container: a cell that was emptied gets a new item some time later, also while the game is closed. The
// player sees the item appear, or finds it when the container is next opened.
class LootRespawnObject : public Component, public IData
{
public:
    class Data : public Core::Storage::DataBase
    {
    public:
        std::vector<std::int64_t> RespawnTimes; // UTC ticks, for each cell
        void Describe(Fields& fields) override
        {
            DataBase::Describe(fields);
            fields("RespawnTimes", RespawnTimes);
        }
    };

    const Ref<class LootObject>& LootObject() const { return _lootObject; }
    float IntervalRespawn() const { return static_cast<float>(_intervalRespawn); }
    const std::vector<std::int64_t>& GetRespawnTimes() const { return _data->RespawnTimes; }

    // All empty cells have new items when the container is next opened.
    void Restock();

    Game::Uniques Uniques() const override { return {_data}; }
    void UUIDInitialize() override { OnDataInitialize(); }
    void OnEnable() override;
    void OnDisable() override { StopWaits(); }
    void Describe(Fields& fields) override;

private:
    void Load();
    bool IsRefilled();
    void OnOpen();
    void OnClose();
    void OnChangeCell(CellModel& cell);
    void OnAddCell(CellModel& cell);
    void SetRespawnTime(const CellModel& cell, std::int64_t ticks);
    void SetInterval(const CellModel& cell);
    void Refill(CellModel& cell);
    void Wait(CellModel& cell);
    Routine WaitAndRefill(Ref<CellModel> cell);
    void StopWaits();

    std::shared_ptr<Data> _data = Share<Data>();
    std::int64_t _intervalRespawn = 0; // seconds
    Ref<class LootObject> _lootObject;
    bool _isLoaded = false;
    std::map<int, RoutineId> Coroutines; // by the index of the cell
};
} // namespace Game
