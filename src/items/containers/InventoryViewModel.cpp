/*
 * Counts the temporary and permanent levels of the inventory's expansion, which share one maximum.
 * InventoryModel calls LoadData before it works out its size, and later raises a level through one
 * of the two purchase methods. Those write the level, announce the new total and save at once.
 */
#include "items/containers/InventoryViewModel.h"

#include "core/ModelsSystem.h"
#include "core/Order.h"
#include "engine/log/Log.h"
#include "persistence/StorageModel.h"

namespace Game::Models
{
REGISTER_TYPE(InventoryViewModel, Order::Model)
REGISTER_TYPE_AS("InventoryViewModel.Data", InventoryViewModel::Data)

void InventoryViewModel::Data::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("ExpandCountLevel", ExpandCountLevel);
    fields("ForeverExpandedCountLevel", ForeverExpandedCountLevel);
}

void InventoryViewModel::Describe(Fields& fields)
{
    fields("_data", _data);
    fields("_cellsExpanded", _cellsExpanded);
    fields("_maxExpandLevels", _maxExpandLevels);
}

void InventoryViewModel::LoadData()
{
    Core::Storage::LoadRecord(_data);
    // A damaged record must neither add endless cells nor block every purchase.
    int& forever = _data->ForeverExpandedCountLevel;
    // The permanent levels are limited first and the temporary ones get what is left: with a
    // maximum of 3, levels of 2 and 5 become 2 and 1. A sum above the maximum would never equal
    // it, and IsMaxExpandLevel would stay false.
    forever = std::clamp(forever, 0, _maxExpandLevels);
    _data->ExpandCountLevel = std::clamp(_data->ExpandCountLevel, 0, _maxExpandLevels - forever);
}

// Neither setter checks the maximum or fires OnExpand; the purchase methods do both.
void InventoryViewModel::SetExpandCountLevel(int level)
{
    _data->WriteData([&] { _data->ExpandCountLevel = level; });
}

void InventoryViewModel::SetForeverExpandedCountLevel(int level)
{
    _data->WriteData([&] { _data->ForeverExpandedCountLevel = level; });
}

void InventoryViewModel::ExpandCellsOnce()
{
    if (IsMaxExpandLevel())
        return;
    SetExpandCountLevel(ExpandCountLevel() + 1);
    SaveExpanded();
}

void InventoryViewModel::ExpandCellsForever()
{
    if (IsMaxExpandLevel())
        return;
    SetForeverExpandedCountLevel(ForeverExpandedCountLevel() + 1);
    SaveExpanded();
}

void InventoryViewModel::SaveExpanded()
{
    // Fired before saving, so that what listeners change in response can be part of the same save.
    OnExpand(TotalExpandedCountLevel());
    // The payment is already on disk; the cells must not be lost if the game is closed now.
    try
    {
        Core::Model<Core::Storage::StorageModel>()->SaveChanged();
    }
    catch (...)
    {
        // The exception ends here: the new level stays in memory and the purchase goes on as a
        // success.
        Log::Exception("The expanded inventory isn't saved yet: ");
    }
}

void InventoryViewModel::Reset()
{
    SetExpandCountLevel(0);
    OnExpand(0);
}
} // namespace Game::Models
