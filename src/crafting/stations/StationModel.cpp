/*
 * Runs the contents of a station: it takes time off the stacks, swaps finished units for their
 * results, and counts down the boost. Process hands each filled cell to CookingProcess, which
 * calls Produce when a unit is done. FireStationModel adds fuel, whose multiplier enters the same
 * time step through GetDeltaTimeCook. Its _fire and the base's _data point to one shared Data
 * object, and the setters change that object inside WriteData. UUIDInitialize has to run first,
 * since it loads the contents or creates the first ones.
 */
#include "crafting/stations/StationModel.h"

#include "items/definitions/ItemData.h"
#include "items/definitions/ItemsDB.h"

namespace Game
{
using Models::ItemsDB;

REGISTER_TYPE(StationModel)

void StationModel::UUIDInitialize()
{
    // Only a station without a saved record gets starting contents. The cells are added first so
    // that the items have somewhere to go. If the recipe takes 5 of the first item, the station
    // starts with 5; if it doesn't list that item, it starts empty.
    if (!Core::Storage::LoadRecord(_data))
    {
        ItemsContainer().AddCells(_countCellsStart);
        for (const RequiredItem& item : ItemsDB::Instance().GetItem(_itemName).Recipe.RequiredItems)
            if (item.Name == _firstItemName)
                ItemsContainer().AddItems(ItemsDB::Instance().GetItem(item.Name).Id, item.Amount);
    }
    _data->OnLoad();
    // Set before the call below, so that code run from there already sees the station as loaded.
    _isLoaded = true;
    OnDataInitialize();
}

// The work names and item names aren't listed, as they come from the constructor.
void StationModel::Describe(Fields& fields)
{
    fields("_data", _data);
    fields("BoostTime", _boostTime);
    fields("BoostMultiplier", _boostMultiplier);
    fields("ExpandGroup", _expandGroup);
    fields("CountCellsStart", _countCellsStart);
}

// Counts cells and not units: a stack of 20 counts as one.
int StationModel::CookableItemsCount() const
{
    return static_cast<int>(std::ranges::count_if(
        _data->ItemsContainer.Cells(),
        [this](const auto& cell) { return cell->IsHasItem() && cell->Item()->HasProperty(_work.Time); }));
}

int StationModel::BoostableItemsCount() const
{
    return static_cast<int>(std::ranges::count_if(
        _data->ItemsContainer.Cells(), [this](const auto& cell)
        { return cell->IsHasItem() && cell->Item()->HasProperty(_work.Time) && CanBeBoosted(*cell->Item()); }));
}

// An item without the time property gives no value, which callers can tell apart from a share of
// 0.
std::optional<float> StationModel::RemainingOf(const SavableItem& item) const
{
    const ItemProperty::Value* const time = item.GetProperty(_work.Time);
    return time ? std::optional(time->Float.Ratio()) : std::nullopt;
}

void StationModel::SetBoostRemainingTime(float seconds)
{
    _data->WriteData([&] { _data->BoostRemainingTime = seconds; });
}

// Sets the time and doesn't add to it: with a boost time of 30, a boost with 10 seconds left goes
// back to 30, not 40. OnStartBoost is raised for such a restart too.
void StationModel::Boost()
{
    SetBoostRemainingTime(_boostTime);
    OnStartBoost();
}

// The last step raises both events, first the update and then the end. The time is put back to
// exactly 0 in between, as the subtraction may go below it.
void StationModel::BoostProcessing(float deltaTime)
{
    if (!IsBoost())
        return;
    SetBoostRemainingTime(BoostRemainingTime() - deltaTime);
    OnUpdateBoostRemainingTime();
    if (IsBoost())
        return;
    SetBoostRemainingTime(0);
    OnEndBoost();
}

// With a multiplier of 2, a step of 0.1 seconds counts as 0.2 for items that can be boosted.
float StationModel::GetDeltaTimeCook(float deltaTime, bool canBeBoosted) const
{
    return canBeBoosted && IsBoost() ? deltaTime * _boostMultiplier : deltaTime;
}

void StationModel::Process(float deltaTime)
{
    // Cells are checked one at a time as the loop reaches them, so a result put into a later cell
    // is already seen in this pass.
    for (int i = 0; i < ItemsContainer().CountCells(); ++i)
        if (ItemsContainer().IsHasItemInCell(i))
            CookingProcess(ItemsContainer().GetCell(i), deltaTime);
}

// Finishes at most one unit per call, however long the step. With 0.2 left and a step of 0.5 the
// time falls to -0.3, one unit is done, and NextTime sets the time for the next.
void StationModel::CookingProcess(CellModel& cell, float deltaTime)
{
    const std::shared_ptr<SavableItem> item = cell.Item(); // the cell may get the result before this item is done
    ItemProperty::Value* const time = item->GetProperty(_work.Time);
    if (!time)
        return;
    time->Float.Current -= GetDeltaTimeCook(deltaTime, CanBeBoosted(*item));
    if (time->Float.Current <= 0)
    {
        time->Float.Current = NextTime(time->Float);
        // The unit goes before its result comes, so the last unit of a stack makes room for it.
        ItemsContainer().RemoveItemsFromCell(cell.Id, 1);
        Produce(*item);
    }
    item->SetProperty(*time);
}

// An item without a result property is used up and yields nothing. If 5 are made and 2 don't fit,
// OnProduced still reports 5, and OnDrop gets a new stack of 2.
void StationModel::Produce(const SavableItem& from)
{
    const ItemProperty::Value* const name = from.GetProperty(_work.Result);
    if (!name)
        return;
    const ItemData& result = ItemsDB::Instance().GetItem(name->String);
    const ItemProperty::Value* const countOfOne = from.GetProperty(_work.ResultCount);
    const int count = countOfOne ? countOfOne->Int.Current : 1;
    const int left = ItemsContainer().AddItems(result.Id, count);
    OnProduced(result.Name, count);
    if (left > 0)
        OnDrop(Share<SavableItem>(result, left));
}

// This calls DataBase and not StationModel::Data, so the inherited boost time and container have
// to be listed here.
void FireStationModel::Data::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("FuelAmount", FuelAmount);
    fields("BoostRemainingTime", BoostRemainingTime);
    fields("IsFire", IsFire);
    fields("ItemsContainer", ItemsContainer);
    fields("FuelMultiplier", FuelMultiplier);
}

void FireStationModel::Describe(Fields& fields)
{
    StationModel::Describe(fields);
    fields("FuelPerSeconds", _fuelPerSeconds);
}

void FireStationModel::SetFuelAmount(float amount)
{
    _fire->WriteData([&] { _fire->FuelAmount = amount; });
}

void FireStationModel::SetIsFire(bool isFire)
{
    _fire->WriteData([&] { _fire->IsFire = isFire; });
}

Ref<CellModel> FireStationModel::FindFuel() const
{
    for (const auto& cell : _fire->ItemsContainer.Cells())
        if (cell->IsHasItem() && cell->Item()->HasProperty(ItemProperty::Name::IsFuel))
            return cell;
    return {};
}

// The fuel item is held here because taking its last unit may empty the cell. FindFuel has already
// checked for the IsFuel property, so it is read without a test.
bool FireStationModel::TryAddFuel()
{
    const Ref<CellModel> cell = FindFuel();
    if (!cell)
        return false;
    const std::shared_ptr<SavableItem> fuel = cell->Item();
    const ItemProperty::Value* const multiplier = fuel->GetProperty(ItemProperty::Name::FuelMultiplier);
    ItemsContainer().RemoveItemsFromCell(cell->Id, 1);
    SetFuelAmount(FuelAmount() + fuel->GetProperty(ItemProperty::Name::IsFuel)->Float.Default);
    _fire->WriteData([&] { _fire->FuelMultiplier = multiplier ? multiplier->Float.Default : 1; });
    return true;
}

// New fuel is added to what is left, so an overshoot isn't lost: at -0.05, a unit worth 10 gives
// 9.95. A new unit is taken only once the amount has reached 0 or less.
bool FireStationModel::BurnFuel(float deltaTime)
{
    SetFuelAmount(FuelAmount() - _fuelPerSeconds * deltaTime);
    return FuelAmount() > 0 || TryAddFuel();
}

// Fuel and boost multiply: with fuel at 1.5 and a boost of 2, a step of 0.1 becomes 0.3. An item
// that can't be boosted still gains from the fuel.
float FireStationModel::GetDeltaTimeCook(float deltaTime, bool canBeBoosted) const
{
    const float multiplier = _fire->FuelMultiplier == 0 ? 1 : _fire->FuelMultiplier;
    return StationModel::GetDeltaTimeCook(deltaTime * multiplier, canBeBoosted);
}
} // namespace Game

namespace Game::Models
{
// Gives an empty reference while no station is active, so callers have to check it.
Ref<ItemsContainer> StationGroupModel::ActiveContainer() const
{
    return ActiveStation ? Ref<ItemsContainer>(ActiveStation->ItemsContainer()) : nullptr;
}
} // namespace Game::Models
