/*
 * Runs item repairs against the clock and works out what a repair costs and restores. AddItem
 * stores a countdown among the item's values and Continue puts the item on the list; RepairProcess
 * then lowers the countdown and takes finished items off. A finished repair and an instant one are
 * both just reported through OnRepairedItem, while the durability itself changes in Restore, a
 * separate call.
 */
#include "items/repair/RepairingItemsModel.h"

#include "core/Order.h"
#include "engine/math/Math.h"
#include "engine/object/Fields.h"

namespace Game
{
void RepairData::Describe(Fields& fields)
{
    fields("_durabilityPartRestores", _durabilityPartRestores);
    fields("_resourcesPartRequires", _resourcesPartRequires);
    fields("_repairPurchaseLow", _repairPurchaseLow);
    fields("_repairPurchaseMid", _repairPurchaseMid);
    fields("_repairPurchaseHigh", _repairPurchaseHigh);
    fields("_onlyGoldRepair", _onlyGoldRepair);
}

PurchaseID RepairData::Purchase(const SavableItem& item) const
{
    // The lowest quality wins if an item has several of these properties, and an item with none of
    // them also gets the low price.
    if (item.HasProperty(ItemProperty::Name::ItemLowQuality))
        return _repairPurchaseLow;
    if (item.HasProperty(ItemProperty::Name::ItemMidQuality))
        return _repairPurchaseMid;
    return item.HasProperty(ItemProperty::Name::ItemHighQuality) ? _repairPurchaseHigh : _repairPurchaseLow;
}

std::vector<RequiredItem> RepairData::Price(const SavableItem& item) const
{
    // Works on a copy, so the recipe that all items of this kind share keeps its amounts.
    std::vector<RequiredItem> price = item.ItemData->Recipe.RequiredItems;
    // Rounding up keeps a small share from making a material free: 3 pieces at a share of 0.5 give
    // 1.5, so 2 are asked for.
    for (RequiredItem& part : price)
        part.Amount = Math::Ceil(_resourcesPartRequires * static_cast<float>(part.Amount));
    return price;
}
} // namespace Game

namespace Game::Models
{
REGISTER_TYPE(RepairingItemsModel, Order::Model)
REGISTER_TYPE(RepairViewModel, Order::Model)
REGISTER_TYPE(InventoryRepairingModel, Order::Model)

const RepairData* RepairingItemsModel::FindRow(const SavableItem& item) const
{
    const ItemProperty::Value* const left = item.GetProperty(ItemProperty::Name::RepairCount);
    if (!left || left->Int.Current <= 0)
        return nullptr;
    // The repairs already used select the row. With 3 repairs by default, 3 left gives row 0 and 1
    // left gives row 2; if the table has just two rows, that last repair isn't possible.
    const int index = left->Int.Default - left->Int.Current;
    return index >= 0 && index < static_cast<int>(_repairData.size()) ? &_repairData[static_cast<std::size_t>(index)]
                                                                      : nullptr;
}

void RepairingItemsModel::AddItem(const std::shared_ptr<SavableItem>& item)
{
    const ItemProperty::Value* const time = item->GetProperty(ItemProperty::Name::RepairTime);
    // Without a repair time the countdown starts at 0, and the repair ends in the next
    // RepairProcess.
    const float seconds = time ? time->Float.Default : 0;
    const auto left = Share<ItemProperty::Value>(ItemProperty::Name::RepairTimeLeft, ItemProperty::Type::Float);
    left->Float = {seconds, seconds};
    // Has to come before Continue, which looks the value up and does nothing without it.
    item->CurrentPropertyValues.push_back(left);
    Continue(item);
    item->SetProperty(*left);
}

void RepairingItemsModel::Continue(const std::shared_ptr<SavableItem>& item)
{
    const ItemProperty::Value* const left = item->GetProperty(ItemProperty::Name::RepairTimeLeft);
    // An item that is already on the list isn't added twice, or its time would run down at double
    // speed.
    if (!left || TryFindRepairItemInfo(*item))
        return;
    _repairing.push_back({item, left->Float.Default, left->Float.Current});
    OnChangeCount();
}

void RepairingItemsModel::Restore(SavableItem& item) const
{
    // The countdown goes even if nothing can be restored below; otherwise Continue would take the
    // item for one still in repair.
    std::erase_if(
        item.CurrentPropertyValues,
        [](const auto& value) { return value->Name == ItemProperty::Name::RepairTimeLeft; });
    // Must be read before the repair is counted off below, because the count selects the row.
    const RepairData* const row = FindRow(item);
    ItemProperty::Value* const durability = item.GetProperty(ItemProperty::Name::Durability);
    if (!row || !durability)
        return;
    // The fraction of the full durability is cut off first: 100.7 with a share of 0.5 gives 50.
    durability->Float.Current = std::trunc(durability->Float.Default) * row->_durabilityPartRestores;
    --item.GetProperty(ItemProperty::Name::RepairCount)->Int.Current;
    item.SetProperty(*durability);
}

void RepairingItemsModel::SaveTimes() const
{
    // Loops over a copy, so the loop stays valid even if a reaction to SetProperty changes the
    // list.
    for (const RepairInfo& info : std::vector(_repairing))
        if (ItemProperty::Value* const left = info.Item->GetProperty(ItemProperty::Name::RepairTimeLeft))
            info.Item->SetProperty(*left);
}

void RepairingItemsModel::RepairItemInstantly(const std::shared_ptr<SavableItem>& item)
{
    // The item needn't be on the list: a repair that was never started is reported as well, but
    // then the count hasn't changed.
    const bool wasRepairing = std::erase_if(_repairing, [&](const RepairInfo& info) { return info.Item == item; }) > 0;
    OnRepairedItem(item);
    if (wasRepairing)
        OnChangeCount();
}

std::optional<RepairInfo> RepairingItemsModel::TryFindRepairItemInfo(const SavableItem& item) const
{
    // Compares addresses, so another item with equal values isn't found.
    const auto found = std::ranges::find(_repairing, &item, [](const RepairInfo& info) { return info.Item.get(); });
    return found == _repairing.end() ? std::optional<RepairInfo>() : *found;
}

void RepairingItemsModel::RepairProcess(float deltaTime)
{
    if (_repairing.empty())
        return;
    // Raised before the times are lowered, so listeners still see the values of the previous step.
    OnUpdateRepairing();
    for (RepairInfo& info : _repairing)
    {
        info.RemainingTime -= deltaTime;
        // The item's value follows in memory at each step; handing it to SetProperty is left to
        // SaveTimes.
        if (ItemProperty::Value* const left = info.Item->GetProperty(ItemProperty::Name::RepairTimeLeft))
            left->Float.Current = info.RemainingTime;
    }
    for (std::size_t i = 0; i < _repairing.size();)
        if (_repairing[i].IsEnd())
        {
            // The copy keeps the item alive after its entry is erased. Erasing comes before the
            // events, so listeners no longer find the item in repair. The index stays put, as the
            // next entry has moved into this place.
            const std::shared_ptr<SavableItem> item = _repairing[i].Item;
            _repairing.erase(_repairing.begin() + static_cast<std::ptrdiff_t>(i));
            OnRepairedItem(item);
            OnChangeCount();
        }
        else
            ++i;
}
} // namespace Game::Models
