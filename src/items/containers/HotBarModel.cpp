/*
 * Keeps the hot bar's cells, the id of the equipped cell and the item held in it, and falls back
 * to the bare hands when that item is gone or broken. OnEnable brings the loaded record into a
 * valid shape before it listens to the cells. Afterwards changes arrive through OnCellChanged,
 * which either announces a new item or calls Equp for the hand cell. RemoveWornOutItem also serves
 * the equipment.
 */
#include "items/containers/HotBarModel.h"

#include "core/ids/LocalizationKeyID.h"
#include "core/ModelsSystem.h"
#include "core/Order.h"
#include "items/containers/InventoryModel.h"
#include "items/containers/ItemsGroup.h"
#include "items/definitions/ItemData.h"
#include "items/world/DropModels.h"
#include "ui/localization/LocalizationModel.h"
#include "ui/messages/SpesialMessagesModel.h"

namespace Game::Models
{
REGISTER_TYPE(HotBarModel, Order::Model + 1) // it may have to move an item into the inventory
REGISTER_TYPE_AS("HotBarModel.Data", HotBarModel::Data)

void HotBarModel::Data::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("EquipCellId", EquipCellId);
    fields("ItemsContainer", ItemsContainer);
}

void HotBarModel::Describe(Fields& fields)
{
    fields("_data", _data);
    fields("_cellsCount", _cellsCount);
    fields("DefaltItemID", _defaltItemID);
    fields("InitialItemsGroup", _initialItemsGroup);
}

void HotBarModel::OnEnable()
{
    const bool isLoaded = Core::Storage::LoadRecord(_data);
    // One of these two calls has no effect. With 4 loaded cells and a _cellsCount of 6, two are
    // added and none removed; with 8, AddCells gets -2 and does nothing, then two are removed.
    ItemsContainer().AddCells(_cellsCount - ItemsContainer().CountCells());
    ItemsContainer().RemoveLastCells(ItemsContainer().CountCells() - _cellsCount); // the window has no place for more
    if (EquipCellId() < 0 || EquipCellId() >= ItemsContainer().CountCells())
        _data->EquipCellId = HandCellId;
    _data->OnLoad();
    SetDefaultItem();
    // _isFilled keeps a second OnEnable without a record from giving the initial items again.
    if (!isLoaded && !std::exchange(_isFilled, true) && _initialItemsGroup)
        _initialItemsGroup->AddTo(ItemsContainer());
    for (const auto& cell : ItemsContainer().Cells())
        Listen(cell->OnChange, &HotBarModel::OnCellChanged);
    // Equp fires both events itself, hence the early return.
    if (EquipCell().IsEmpty() || EquipCell().Item()->IsBroken())
    {
        Equp(HandCellId);
        return;
    }
    _heldItem = EquipCell().Item().get();
    OnChangeEquipItem();
    OnChangeEquipCell();
}

void HotBarModel::SetDefaultItem()
{
    Game::ItemsContainer& hotBar = ItemsContainer();
    if (hotBar.IsHasItemInCell(HandCellId, _defaltItemID))
        return;
    if (const std::shared_ptr<SavableItem> other =
            hotBar.IsHasItemInCell(HandCellId) ? hotBar.GetItem(HandCellId) : nullptr)
    {
        // The hand cell is occupied at this point, so it can't be the free cell found here.
        Ref<CellModel> free = hotBar.GetEmptyCell();
        if (!free)
            free = Core::Model<InventoryModel>()->ItemsContainer().GetEmptyCell();
        if (free)
        {
            // Cleared first so that the item is never in two cells at once; `other` keeps it alive
            // in between.
            hotBar.ClearCell(HandCellId);
            free->SetItem(other);
        }
        else if (!Core::Model<DropItemModel>()->DropItem(other))
            return; // nothing can be dropped yet; the item stays until the next call
    }
    hotBar.SetCell(HandCellId, _defaltItemID, 1);
}

void HotBarModel::SetEquipCellId(int cellId)
{
    _data->WriteData([&] { _data->EquipCellId = cellId; });
}

void HotBarModel::Equp(int cellId)
{
    // Checked before anything is assigned, so a wrong id leaves the equipped cell as it was.
    ItemsContainer().GetCell(cellId); // throws if there is no such cell
    _equipCellIdLast = EquipCellId();
    SetEquipCellId(cellId);
    _heldItem = EquipCell().Item().get();
    OnChangeEquipItem();
    OnChangeEquipCell();
}

void HotBarModel::OnCellChanged(CellModel& cell)
{
    if (RemoveWornOutItem(ItemsContainer(), cell) || cell.Id != EquipCellId())
        return; // the removal has already called this again
    // Remembers the new item at once, so that the next change can tell a different item from a
    // changed property of the same one.
    const Ref<SavableItem> before = std::exchange(_heldItem, cell.Item().get());
    // Without this case, a broken item equipped during its repair would be swapped for the bare
    // hands whenever its remaining time changed.
    if (before && before == _heldItem && cell.IsHasItem() && cell.Item()->IsBroken() &&
        cell.Item()->HasProperty(ItemProperty::Name::RepairTimeLeft))
        return; // only the time of its repair has changed
    if (cell.IsHasItem() && !cell.Item()->IsBroken())
        OnChangeEquipItem();
    else
        Equp(HandCellId);
}

bool RemoveWornOutItem(ItemsContainer& container, CellModel& cell)
{
    if (cell.IsEmpty() || !cell.Item()->IsBroken())
        return false;
    const ItemProperty::Value* const repairs = cell.Item()->GetProperty(ItemProperty::Name::RepairCount);
    if (!repairs || repairs->Int.Current > 0)
        return false;
    const ItemData& worn = *cell.Item()->ItemData;
    const auto texts = Core::Model<LocalizationModel>();
    // Shown before the removal, which may empty the cell that the texts and icon are reached
    // through.
    Core::Model<SpesialMessagesModel>()->Hint(
        worn.Icon, texts->GetString(worn.DisplayNameKeyID), texts->GetString(LocalizationKeyID::Text_WornOut));
    container.RemoveItemsFromCell(cell.Id, 1);
    return true;
}
} // namespace Game::Models
