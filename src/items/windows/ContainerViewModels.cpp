/*
 * Holds the state of the item windows: the selected and the highlighted cell, the drag in
 * progress, and what the loot window shows. Each change first stores the new state and then
 * notifies, so listeners can read it from the model. Notifications are sent even if the value is
 * the same as before. Questions about objects on screen go to hooks.
 */
#include "items/windows/ContainerViewModels.h"

#include "core/Order.h"
#include "engine/scene/GameObject.h"

namespace Game::Models
{
REGISTER_TYPE(InventoryPlayerViewModel, Order::Model)
REGISTER_TYPE(InventoryLootViewModel, Order::Model)

bool InventoryCellsViewModelBase::IsFiltered(const std::function<bool(const std::string&)>& hasProperty) const
{
    // An item is filtered if it has none of the active properties; a single match is enough to
    // keep it. The test for an empty list is needed because none_of is true for one, which would
    // filter every item.
    return disableItemsWithoutProperties && !activeItemsProperties.empty() &&
           std::ranges::none_of(activeItemsProperties, hasProperty);
}

void InventoryCellsViewModelBase::SelectCell(ContainerID containerID, int cellId)
{
    SelectedCell = {containerID, cellId};
    ChangeSelect();
}

void InventoryCellsViewModelBase::RemoveSelectCell()
{
    SelectedCell.Reset();
    ChangeSelect();
}

void InventoryCellsViewModelBase::HighlightCell(ContainerID containerID, int cellId)
{
    // The previous cell is kept before it is overwritten, so that listeners can still reset its
    // look.
    HighlightedLast = HighlightedCell;
    HighlightedCell = {containerID, cellId};
    ChangeHighlight();
}

void InventoryCellsViewModelBase::RemoveHighlightCell()
{
    HighlightedLast = HighlightedCell;
    HighlightedCell.Reset();
    ChangeHighlight();
}

void InventoryCellsViewModelBase::DragBegin(int pointerId)
{
    _dragId = pointerId;
    _isHasDrag = true;
    OnIsHasDragChanged();
}

void InventoryCellsViewModelBase::DragEnd()
{
    _isHasDrag = false;
    // Reset before the notification, so listeners can't read here which pointer has ended the
    // drag.
    _dragId = -1;
    OnIsHasDragChanged();
}

Ref<GameObject> InventoryCellsViewModelBase::GetCell(ContainerID containerID, int cellId) const
{
    // Null if nobody answers, so callers must check the result.
    return OnGetCell(containerID, cellId).value_or(nullptr);
}

Ref<GameObject> InventoryCellsViewModelBase::GetApplyButton() const
{
    return OnGetApplyButton().value_or(nullptr);
}

void InventoryCellsViewModelBase::Describe(Fields& fields)
{
    fields("disableItemsWithoutProperties", disableItemsWithoutProperties);
    fields("activeItemsProperties", activeItemsProperties);
}

void InventoryLootViewModel::SetShow(bool isShown)
{
    _isShow = isShown;
    OnShowChanged();
}

void InventoryLootViewModel::SetTakeAllButtonHilight(bool isHighlighted)
{
    _isTakeAllButtonHilight = isHighlighted;
    OnTakeAllButtonClickedChanged();
}
} // namespace Game::Models
