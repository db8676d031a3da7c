/*
 * Defines how each kind of station spends time. OnUpdate advances the items only while the station
 * works, and handles the boost separately. The campfire and furnace also burn fuel and go out when
 * it ends, while the loom just follows its switch.
 */
#include "crafting/stations/Stations.h"

#include "core/Order.h"

namespace Game
{
REGISTER_TYPE(CampFireModel)
REGISTER_TYPE_AS("CampFireModel.Data", CampFireModel::Data)
REGISTER_TYPE(FurnaceModel)
REGISTER_TYPE_AS("FurnaceModel.Data", FurnaceModel::Data)
REGISTER_TYPE(LoomModel)
REGISTER_TYPE_AS("LoomModel.Data", LoomModel::Data)

namespace
{
using namespace ItemProperty::Name;
constexpr StationWork cooking{CookingTime, CookingResult, CookingResultCount};
constexpr StationWork melting{MeltingTime, MeltingResult, MeltingResultCount};
constexpr StationWork weaving{WeavingTime, WeavingResult, WeavingResultCount};
} // namespace

CampFireModel::CampFireModel() : FireStationModel(cooking, Share<Data>(), "items_campfire") {}

void CampFireModel::SetFire(bool isFire)
{
    SetIsFire(isFire);
    OnChangeFireState();
}

void CampFireModel::OnUpdate(float deltaTime)
{
    // The block holds back fuel and boost time as well as cooking.
    if (BlockCoockingOnFire || !IsFire())
        return;
    // Fuel is burned before cooking, so a fire lit without any goes out here without cooking.
    if (BurnFuel(deltaTime))
        Process(deltaTime);
    else
        SetFire(false);
    BoostProcessing(deltaTime);
}

bool CampFireModel::CanBeBoosted(const SavableItem& item) const
{
    return !item.HasProperty(CanBeOvercooked);
}

FurnaceModel::FurnaceModel() : FireStationModel(melting, Share<Data>(), "items_furnace") {}

void FurnaceModel::SetFire(bool isFire)
{
    const bool wasFire = IsFire();
    // Fuel is tried only when lighting; putting the fire out takes none. The event below follows
    // real changes only.
    SetIsFire(isFire && TryAddFuel());
    if (IsFire() != wasFire)
        OnChangeFireState();
}

void FurnaceModel::OnUpdate(float deltaTime)
{
    if (IsFire())
        FireProcessing(deltaTime);
    BoostProcessing(deltaTime);
}

void FurnaceModel::FireProcessing(float deltaTime)
{
    // Melting comes before burning, so the step that uses up the last fuel still counts.
    Process(deltaTime);
    if (!BurnFuel(deltaTime))
        SetFire(false);
}

void FurnaceModel::Boost()
{
    // Ends the running boost first, so listeners hear its end before the next one starts.
    if (IsBoost())
        OnEndBoost();
    StationModel::Boost();
}

void LoomModel::Data::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("BoostRemainingTime", BoostRemainingTime);
    fields("IsWeave", IsWeave);
    fields("ItemsContainer", ItemsContainer);
}

LoomModel::LoomModel(std::shared_ptr<Data> data)
    : StationModel(weaving, data, "items_loom", "resource_sugarcane"),
      _loom(std::move(data))
{
}

void LoomModel::SetWeave(bool isWeave)
{
    const bool wasWeave = IsWeave();
    _loom->WriteData([&] { _loom->IsWeave = isWeave; });
    if (isWeave != wasWeave)
        OnChangeWeaveState();
}

void LoomModel::OnUpdate(float deltaTime)
{
    if (IsWeave())
        Process(deltaTime);
    // Runs at rest too, so the boost time goes on without weaving.
    BoostProcessing(deltaTime);
}
} // namespace Game

namespace Game::Models
{
REGISTER_TYPE(CampFiresModel, Order::Model)
REGISTER_TYPE(FurnaceGroupModel, Order::Model)
REGISTER_TYPE(LoomGroupModel, Order::Model)
} // namespace Game::Models
