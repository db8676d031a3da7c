/*
 * Sizes and fills the player's inventory. The number of cells follows from the levels in
 * InventoryViewModel, so OnEnable makes that model load first. A purchase goes through Expand,
 * which adds the cells here and then raises the level there; Reset takes back the cells of the
 * levels that aren't permanent.
 */
#include "items/containers/InventoryModel.h"

#include "core/EditorGameSettings.h"
#include "core/ModelsSystem.h"
#include "core/Order.h"
#include "items/containers/InventoryViewModel.h"
#include "items/containers/ItemsGroup.h"

namespace Game::Models
{
REGISTER_TYPE(InventoryModel, Order::Model)
REGISTER_TYPE_AS("InventoryModel.Data", InventoryModel::Data)

void InventoryModel::Describe(Fields& fields)
{
    fields("_data", _data);
    fields("CellsCountDefault", _cellsCountDefault);
    fields("InitialItemsGroup", _initialItemsGroup);
    fields("ItemsWithoutTutorial", _itemsWithoutTutorial);
    fields("DebugItemsGroup", _debugItemsGroup);
}

void InventoryModel::OnEnable()
{
    InventoryViewModel& expansion = *Core::Model<InventoryViewModel>();
    expansion.LoadData();
    const bool isLoaded = Core::Storage::LoadRecord(_data);
    // Adds all cells in a new game, or the cells that a damaged or old save lacks.
    const int cells = _cellsCountDefault + expansion.TotalExpandedCountLevel() * expansion.CellsExpanded();
    // With 15 default cells, 2 levels and 5 cells for each level, 25 are needed; a record with 20
    // gets 5 more. A negative difference adds nothing.
    ItemsContainer().AddCells(cells - ItemsContainer().CountCells());
    if (!isLoaded && !_isFilled)
    {
        const Ref<EditorGameSettings> settings = EditorGameSettings::Instance();
        const bool skips = settings && settings->skipsTutorial && _itemsWithoutTutorial;
        if (const Ref<ItemsGroup>& items = skips ? _itemsWithoutTutorial : _initialItemsGroup)
            items->AddTo(ItemsContainer());
        if (settings && settings->AddDebugItemsOnGameStart())
            AddDebugItems();
    }
    // Set even after a successful load, so that enabling the model again never hands out the
    // initial items.
    _isFilled = true;
    _data->OnLoad();
}

void InventoryModel::AddDebugItems()
{
    if (_debugItemsGroup)
        _debugItemsGroup->AddTo(ItemsContainer());
}

bool InventoryModel::ExpandOnce()
{
    return Expand(&InventoryViewModel::ExpandCellsOnce);
}

bool InventoryModel::ExpandForever()
{
    return Expand(&InventoryViewModel::ExpandCellsForever);
}

bool InventoryModel::Expand(void (InventoryViewModel::*raiseLevel)())
{
    InventoryViewModel& expansion = *Core::Model<InventoryViewModel>();
    // At the highest level raiseLevel would return without doing anything, and the cells added
    // here would belong to no level.
    if (expansion.IsMaxExpandLevel())
        return false;
    // raiseLevel also saves at once, so cells added after it would be missing from that save.
    ItemsContainer().AddCells(expansion.CellsExpanded()); // before the event of the new level
    (expansion.*raiseLevel)();
    return true;
}

void InventoryModel::Reset()
{
    const InventoryViewModel& expansion = *Core::Model<InventoryViewModel>();
    // With 15 default cells, one permanent and one temporary level of 5 cells, 20 of the 25 cells
    // are kept. Only the permanent level is read, so it doesn't matter whether InventoryViewModel
    // was reset before.
    const int kept = _cellsCountDefault + expansion.ForeverExpandedCountLevel() * expansion.CellsExpanded();
    ItemsContainer().RemoveLastCells(ItemsContainer().CountCells() - kept);
    _data->ChangeData();
}
} // namespace Game::Models
