#pragma once

#include "core/ids/Ids.h"
#include "items/containers/ContainerData.h"
#include "items/containers/ContainersModel.h"
#include "world/objects/IData.h"

namespace Game
{
// The properties that tell what a station does with an item.
struct StationWork
{
    const char* Time; // for one unit, and what is left of it for the one under way
    const char* Result;
    const char* ResultCount;
};

// A campfire, furnace or loom in the world, and what lies in it. While it works, all stacks are processed at once, each
// unit by unit, and the results come into the same cells. Its StationObjectController gives it the time.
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
    virtual bool CanWork() const { return true; } // or it lacks what it needs, and switching it on does nothing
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
    virtual void Boost(); // a running boost starts over
    virtual bool CanBeBoosted(const SavableItem&) const { return true; }
    int CookableItemsCount() const; // the stacks with which something is done
    // How many of them a boost would speed up. It costs more for more of them.
    int BoostableItemsCount() const;
    // What is left of the time for the unit under way, 0..1; none if nothing is done with the item.
    std::optional<float> RemainingOf(const SavableItem& item) const;

    Event<> OnStartBoost;
    Event<> OnUpdateBoostRemainingTime;
    Event<> OnEndBoost;
    Event<const std::shared_ptr<SavableItem>&> OnDrop; // a result that has no room

    bool IsLoaded() const { return _isLoaded; } // never, for a mere look at what could be placed
    Game::Uniques Uniques() const override { return {_data}; }
    void UUIDInitialize() override;
    void Describe(Fields& fields) override;

protected:
    // A new station holds as much of an item as its own recipe takes.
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
    // How long the next unit takes.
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

// One that burns fuel. The items that are fuel lie in its cells, too.
class FireStationModel : public StationModel
{
public:
    class Data : public StationModel::Data
    {
    public:
        float FuelAmount = 0; // left of the unit that burns
        bool IsFire = false;
        float FuelMultiplier = 0; // how well that unit burns; 0 is as good as 1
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
    bool TryAddFuel();               // burns a unit of it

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

    bool BurnFuel(float deltaTime); // false when none is left
    void SetIsFire(bool isFire);
    float GetDeltaTimeCook(float deltaTime, bool canBeBoosted) const override;

private:
    std::shared_ptr<Data> _fire;
    float _fuelPerSeconds = 1;
};
} // namespace Game

namespace Game::Models
{
// Knows the station of one kind whose window is open.
class StationGroupModel : public Component, public IActiveContainer
{
public:
    Ref<StationModel> ActiveStation;
    Ref<ItemsContainer> ActiveContainer() const override;
};
} // namespace Game::Models
