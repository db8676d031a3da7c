/*
 * Keeps the selection of the crafting window and the highest shelter level; selections go through
 * SelectCell, which updates what is remembered before it raises the event.
 */
#include "crafting/craft/CraftViewModel.h"

#include "core/ids/ItemIDs.h"
#include "core/Order.h"

namespace Game::Models
{
REGISTER_TYPE(CraftViewModel, Order::Model)
REGISTER_TYPE_AS("CraftViewModel.Data", CraftViewModel::Data)

void CraftViewModel::Data::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("shelterLevelMax", shelterLevelMax);
}

void CraftViewModel::SelectCategory(CategoryID category)
{
    // Has to come first, because SelectCell stores a recipe under the category selected by then.
    _categorySelectedLast = std::exchange(_categorySelected, category);
    const CellInfo cell = _selectionsCraft[static_cast<std::size_t>(category)];
    SelectCell(cell.containerID, cell.cellId, cell.itemId);
    OnChangeCatgory();
}

void CraftViewModel::SelectCell(ContainerID container, int cellId, int itemId)
{
    // Stepping from one resource to another leaves this alone, so their recipe stays known.
    if (_selectedCell.containerID == ContainerID::Craft)
        _selectedCellCraftLast = _selectedCell;
    _selectedCellLast = std::exchange(_selectedCell, {container, cellId, itemId});
    if (container == ContainerID::Craft)
        _selectionsCraft[static_cast<std::size_t>(_categorySelected)] = _selectedCell;
    ChangeSelectCell();
}

void CraftViewModel::SetShelterMax(int level)
{
    _data->WriteData([&] { _data->shelterLevelMax = level; });
}
} // namespace Game::Models
