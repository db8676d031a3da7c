#pragma once

#include "core/ids/ItemIDs.h"
#include "crafting/stations/StationModel.h"

// The three kinds of stations.
namespace Game
{
// Cooks food. Cooked food may burn, which a boost doesn't speed up.
class CampFireModel : public FireStationModel
{
public:
    class Data : public FireStationModel::Data
    {
    };

    CampFireModel();
    // The fire can be lit without fuel, but then goes out again.
    void SetFire(bool isFire) override;
    bool CanWork() const override { return FuelAmount() > 0 || FindFuel(); }
    void OnUpdate(float deltaTime) override;
    bool CanBeBoosted(const SavableItem& item) const override;

    bool BlockCoockingOnFire = false; // stops all cooking while the tutorial waits for the player

    Event<const std::string&, int> OnCook; // the result and its count

private:
    float NextTime(const ItemProperty::Float& time) const override { return time.Default - time.Current; }
    void OnProduced(const std::string& itemName, int count) override { OnCook(itemName, count); }
};

// Melts ore.
class FurnaceModel : public FireStationModel
{
public:
    class Data : public FireStationModel::Data
    {
    };

    FurnaceModel();
    // Lighting the furnace burns a unit of fuel at once; without fuel it stays cold.
    void SetFire(bool isFire) override;
    bool CanWork() const override { return bool(FindFuel()); }
    void OnUpdate(float deltaTime) override;
    void Boost() override;

private:
    void FireProcessing(float deltaTime);
};

// Weaves, and needs no fuel.
class LoomModel : public StationModel
{
public:
    class Data : public StationModel::Data
    {
    public:
        bool IsWeave = false;
        void Describe(Fields& fields) override;
    };

    LoomModel() : LoomModel(Share<Data>()) {}
    bool IsWeave() const { return _loom->IsWeave; }
    void SetWeave(bool isWeave);
    Event<> OnChangeWeaveState;

    bool IsWorking() const override { return IsWeave(); }
    void SetWorking(bool isWorking) override { SetWeave(isWorking); }
    Event<>& OnChangeWorking() override { return OnChangeWeaveState; }
    void OnUpdate(float deltaTime) override;

private:
    explicit LoomModel(std::shared_ptr<Data> data);

    std::shared_ptr<Data> _loom;
};
} // namespace Game

namespace Game::Models
{
class CampFiresModel : public StationGroupModel
{
public:
    enum ContainerID ContainerID() const override { return ContainerID::CampFire; }

    // Called by every campfire.
    void CookItem(const std::string& itemName, int count) { OnCookItem(itemName, count); }
    Event<const std::string&, int> OnCookItem;
};

class FurnaceGroupModel : public StationGroupModel
{
public:
    enum ContainerID ContainerID() const override { return ContainerID::Furnace; }
};

class LoomGroupModel : public StationGroupModel
{
public:
    enum ContainerID ContainerID() const override { return ContainerID::Loom; }
};
} // namespace Game::Models
