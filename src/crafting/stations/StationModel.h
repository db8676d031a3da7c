#pragma once

#include "core/ids/Ids.h"
#include "items/containers/ContainerData.h"
#include "items/containers/ContainersModel.h"
#include "world/objects/IData.h"

namespace Game
{
// Names of the item properties that tell what a station does with an item.
struct StationWork
{
    const char* Time; // the time for one unit, and the time left for the present one
    const char* Result;
    const char* ResultCount;
};

// A campfire, furnace or loom in the world, and its contents. While it works, all stacks are processed at once, each
// unit by unit, and the results go into the same cells. StationObjectController calls OnUpdate.
class StationModel : public Component, public IData, public IContainerOwner
{
public:
    class Data : public ContainerData
    {
    public:
        float BoostRemainingTime = 0;

    protected:
        std::vector<float*> Amounts() override { return {&BoostRemainingTime}; }
    };

    virtual bool IsWorking() const = 0;
    virtual void SetWorking(bool isWorking) = 0;
    virtual bool CanWork() const { return true; } // if false, switching it on does nothing
    virtual Event<>& OnChangeWorking() = 0;
    virtual void OnUpdate(float deltaTime) = 0;

    float BoostTime() const { return _boostTime; } // seconds
    float BoostMultiplier() const { return _boostMultiplier; }
    enum ExpandGroup ExpandGroup() const { return _expandGroup; }
    int CountCellsStart() const { return _countCellsStart; }
    Game::ItemsContainer& ItemsContainer() override { return _data->ItemsContainer; }

    bool IsBoost() const { return BoostRemainingTime() > 0; }
    float BoostRemainingTime() const { return _data->BoostRemainingTime; }
    float BoostRemainingTimeNormalized() const { return BoostRemainingTime() / _boostTime; }
    virtual void Boost(); // restarts a running boost
    virtual bool CanBeBoosted(const SavableItem&) const { return true; }
    int CookableItemsCount() const; // stacks that the station can process
    // How many of these stacks a boost would speed up. The boost costs more for more of them.
    int BoostableItemsCount() const;
    // The share of the time left for the present unit, 0..1; none if the station can't process the item.
    std::optional<float> RemainingOf(const SavableItem& item) const;

    Event<> OnStartBoost;
    Event<> OnUpdateBoostRemainingTime;
    Event<> OnEndBoost;
    Event<const std::shared_ptr<SavableItem>&> OnDrop; // a result that has no room

    bool IsLoaded() const { return _isLoaded; } // never for a preview
    Game::Uniques Uniques() const override { return {_data}; }
    void UUIDInitialize() override;
    void Describe(Fields& fields) override;

protected:
    // A new station contains some of the first item, as much as the station's own recipe takes.
    StationModel(const StationWork& work, std::shared_ptr<Data> data, const char* itemName, const char* firstItemName)
        : _work(work),
          _data(std::move(data)),
          _itemName(itemName),
          _firstItemName(firstItemName)
    {
    }

    void Process(float deltaTime); // all cells
    void BoostProcessing(float deltaTime);
    virtual float GetDeltaTimeCook(float deltaTime, bool canBeBoosted) const;
    // The time for the next unit.
    virtual float NextTime(const ItemProperty::Float& time) const { return time.Default; }
    virtual void OnProduced(const std::string& /*itemName*/, int /*count*/) {}
    void ChangeData() { _data->ChangeData(); }

private:
    void CookingProcess(CellModel& cell, float deltaTime);
    void Produce(const SavableItem& from);
    void SetBoostRemainingTime(float seconds);

    StationWork _work;
    std::shared_ptr<Data> _data;
    const char* _itemName;
    const char* _firstItemName;
    bool _isLoaded = false;

    float _boostTime = 30;
    float _boostMultiplier = 2;
    enum ExpandGroup _expandGroup = {};
    int _countCellsStart = 0;
};

// A station that burns fuel. The fuel is in its cells, too.
class FireStationModel : public StationModel
{
public:
    class Data : public StationModel::Data
    {
    public:
        float FuelAmount = 0; // left of the present unit of fuel
        bool IsFire = false;
        float FuelMultiplier = 0; // how well this unit burns; 0 means 1
        void Describe(Fields& fields) override;

    protected:
        std::vector<float*> Amounts() override { return {&BoostRemainingTime, &FuelAmount, &FuelMultiplier}; }
    };

    float FuelPerSeconds() const { return _fuelPerSeconds; }
    float FuelAmount() const { return _fire->FuelAmount; }
    void SetFuelAmount(float amount);
    bool IsFire() const { return _fire->IsFire; }
    virtual void SetFire(bool isFire) = 0;
    Ref<CellModel> FindFuel() const; // the first in its cells, or none
    bool TryAddFuel();               // starts to burn a unit of fuel

    bool IsWorking() const override { return IsFire(); }
    void SetWorking(bool isWorking) override { SetFire(isWorking); }
    Event<>& OnChangeWorking() override { return OnChangeFireState; }
    Event<> OnChangeFireState;

    void Describe(Fields& fields) override;

protected:
    FireStationModel(const StationWork& work, std::shared_ptr<Data> data, const char* itemName)
        : StationModel(work, data, itemName, "Wood"),
          _fire(std::move(data))
    {
    }

    bool BurnFuel(float deltaTime); // returns false when no fuel is left
    void SetIsFire(bool isFire);
    float GetDeltaTimeCook(float deltaTime, bool canBeBoosted) const override;

private:
    std::shared_ptr<Data> _fire;
    float _fuelPerSeconds = 1;
};
} // namespace Game

namespace Game::Models
{
// Knows which station of one kind has its window open.
class StationGroupModel : public Component, public IActiveContainer
{
public:
    Ref<StationModel> ActiveStation;
    Ref<ItemsContainer> ActiveContainer() const override;
};
} // namespace Game::Models
