/*
 * Keeps one cell for each configured equipment slot, with the cell's index as the slot id. Once
 * the record is loaded, OnInited completes the cells and listens to them. Each change then first
 * removes a worn-out item and afterwards tells the listeners of OnChangeEquipItem.
 */
#include "items/containers/InventoryEquipmentModel.h"

#include "core/ids/ItemIDs.h"
#include "core/Order.h"
#include "items/containers/HotBarModel.h"

namespace Game::Models
{
REGISTER_TYPE(InventoryEquipmentModel, Order::Model)
REGISTER_TYPE_AS("InventoryEquipmentModel.Data", InventoryEquipmentModel::Data)

void InventoryEquipmentModel::Describe(Fields& fields)
{
    fields("_data", _data);
    fields("_slots", _slots);
}

void InventoryEquipmentModel::OnInited()
{
    // Only adds: if the record has more cells than there are slots, the count is negative and
    // AddCells does nothing.
    ItemsContainer().AddCells(static_cast<int>(_slots.size()) - ItemsContainer().CountCells());
    _data->OnLoad();
    for (const auto& cell : ItemsContainer().Cells())
    {
        // Removed first so that a repeated call doesn't subscribe twice.
        cell->OnChange.Remove(this, &InventoryEquipmentModel::OnCellChanged);
        cell->OnChange.Add(this, &InventoryEquipmentModel::OnCellChanged);
    }
}

void InventoryEquipmentModel::OnCellChanged(CellModel& cell)
{
    RemoveWornOutItem(ItemsContainer(), cell);
    OnChangeEquipItem();
}

EquipmentCategory InventoryEquipmentModel::GetSlotCategory(int slotId) const
{
    // A negative id turns into a huge unsigned number, so the one comparison below rejects it as
    // well.
    const auto slot = static_cast<std::size_t>(slotId);
    return slot < _slots.size() ? _slots[slot] : EquipmentCategory::None;
}

int InventoryEquipmentModel::GetSlotIdByCategory(EquipmentCategory category) const
{
    // The first slot of the category counts. As 0 is also the id of the first slot,
    // GetSlotCategory(0) tells a match from no match.
    const auto found = std::ranges::find(_slots, category);
    return found == _slots.end() ? 0 : static_cast<int>(found - _slots.begin());
}

std::vector<std::shared_ptr<SavableItem>> InventoryEquipmentModel::GetAllEquipedItems() const
{
    // The result shares the items with the cells; changing one changes the worn item.
    std::vector<std::shared_ptr<SavableItem>> items;
    for (const auto& cell : _data->ItemsContainer.Cells())
        if (cell->IsHasItem())
            items.push_back(cell->Item());
    return items;
}

std::vector<std::shared_ptr<SavableItem>> InventoryEquipmentModel::GetNotBrokenEquipedItems() const
{
    auto items = GetAllEquipedItems();
    std::erase_if(
        items, [](const auto& item) { return !item->HasProperty(ItemProperty::Name::Durability) || item->IsBroken(); });
    return items;
}
} // namespace Game::Models
