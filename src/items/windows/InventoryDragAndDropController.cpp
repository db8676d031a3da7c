/*
 * Turns pointer events from the cells of an item window into selecting, scrolling, and moving,
 * merging or swapping items. The window hands its view and cells to the model, whose events drive
 * the controller here. A press starts a hold that selects the cell after a while; a drag then
 * either belongs to the list or carries the selected item until it is dropped. While an item is
 * dragged, the window's cells model keeps the id of the pointer that drags it, and events of other
 * pointers are ignored. Drops and moves asked for by other code share the same check and the same
 * move.
 */
#include "core/controllers/IController.h"
#include "core/ids/ItemIDs.h"
#include "core/Order.h"
#include "core/update/UpdateModels.h"
#include "engine/object/Injected.h"
#include "engine/ui/EventSystem.h"
#include "items/containers/ContainersModel.h"
#include "items/containers/HotBarModel.h"
#include "items/containers/InventoryEquipmentModel.h"
#include "items/definitions/ItemData.h"
#include "items/service/InventoryOperationsModel.h"
#include "items/windows/CollectCellDataModel.h"
#include "items/windows/InventoryDragAndDropModel.h"
#include "items/windows/LootCells.h"
#include "vitals/consumption/PlayerConsumeModel.h"
#include "world/time/GameUnscaledTimeModel.h"

namespace Game::Models
{
REGISTER_TYPE(InventoryDragAndDropModel, Order::Model)

void InventoryDragAndDropModel::OnShowInventory(
    Ref<Views::IDragAndDropInventoryView> view, Ref<InventoryCellsViewModelBase> cells)
{
    View = std::move(view);
    InventoryCellsViewModel = std::move(cells);
    // Raised last, so that listeners already find the new view and cells in the model.
    ShowInventory();
}
} // namespace Game::Models

namespace Game::Controllers
{
using namespace Models;
using Views::CellView;

// A click on a cell, or a finger that rests on it, selects it; the item of a selected cell can be dragged onto another
// one. Other drags scroll the list of cells. The mouse drags any item at once, as it has a wheel for scrolling.
class InventoryDragAndDropController : public Core::Controllers::Controller
{
public:
    void Enable() override
    {
        InventoryDragAndDropModel& relay = *_dragAndDropModel;
        Listen(relay.PointerDown, &InventoryDragAndDropController::OnPointerDown);
        Listen(relay.PointerUp, &InventoryDragAndDropController::OnPointerUp);
        Listen(relay.PointerExit, &InventoryDragAndDropController::OnPointerExit);
        Listen(relay.Click, &InventoryDragAndDropController::OnClick);
        Listen(relay.DragBegin, &InventoryDragAndDropController::OnDragBegin);
        Listen(relay.Drag, &InventoryDragAndDropController::OnDrag);
        Listen(relay.DragEnd, &InventoryDragAndDropController::OnDragEnd);
        Listen(relay.HideView, &InventoryDragAndDropController::OnHideView);
        Listen(relay.OnMove, &InventoryDragAndDropController::MoveItem);
        Listen(relay.OnCanDrop, &InventoryDragAndDropController::CanDropItem);
        Listen(_gameUpdateModel->OnUpdate, &InventoryDragAndDropController::OnUpdate);
        ResetHold();
    }

private:
    // Stands for "no hold is running", so it must differ from the id of any real pointer.
    static constexpr int noPointer = -100;

    void OnPointerDown(CellView& cell, PointerData& pointer)
    {
        // A new press takes over from an earlier hold and starts its time from zero.
        _holdTime = 0;
        _selectCellView = cell;
        _pointerId = pointer.id;
    }
    void OnPointerUp(CellView&, PointerData& pointer) { ResetHold(pointer.id); }
    void OnPointerExit(CellView&, PointerData& pointer) { ResetHold(pointer.id); }
    void OnClick(CellView& cell, PointerData&)
    {
        Select(cell);
        ResetHold();
    }
    // Ignores pointers that don't own the hold. If one finger presses cell A and a second one then
    // presses cell B, lifting the first leaves the hold on B running.
    void ResetHold(int pointerId)
    {
        if (pointerId == _pointerId)
            ResetHold();
    }
    void ResetHold()
    {
        _selectCellView = nullptr;
        _pointerId = noPointer;
    }

    void OnUpdate()
    {
        if (_pointerId == noPointer)
            return;
        _holdTime += _gameUnscaledTimeModel->DeltaTime();
        // The limit itself isn't enough, the time must exceed it. With a limit of 0.1 and updates
        // 0.04 seconds apart, the sums are 0.04, 0.08 and 0.12, so the third update selects the
        // cell.
        if (_holdTime <= _dragAndDropModel->SelecCellTime())
            return;
        if (_selectCellView)
            Select(*_selectCellView);
        // Ends the hold, so one long press selects its cell once and not again on each later
        // update.
        ResetHold();
    }

    void Select(const CellView& cell) { Select({static_cast<ContainerID>(cell.ContainerId), cell.Id}); }
    void Select(const CellInfo& cell)
    {
        if (Window().IsHasDrag())
            return; // a second finger must not replace the dragged item
        Window().SelectCell(cell.containerID, cell.cellId);
        Window().HighlightCell(cell.containerID, cell.cellId);
    }

    void OnDragBegin(
        const Ref<GameObject>& cell, const CellInfo& from, PointerData& pointer,
        InventoryDragAndDropModel::Callback showEmpty)
    {
        // A drag that begins before the hold time is over must not select the cell while the list
        // scrolls.
        ResetHold();
        // Selecting first lets the mouse pass the test below, which accepts drags from the
        // selected cell. If an item is already being dragged, Select does nothing and the test
        // turns this drag away.
        if (pointer.id == PointerData::Mouse && CanMove(from))
            Select(from);
        if (Window().IsHasDrag() || from.containerID == ContainerID::None || !(from == Window().SelectedCell))
        {
            // From now on the drag moves the list, and the press doesn't count as a click.
            const Ref<Transform> parent = cell->GetTransform().Parent();
            // The search for a handler starts at the parent, so it passes over the cell itself.
            // What it finds becomes the object that the pointer drags.
            pointer.dragObject = EventSystem::ExecuteUpwards<IBeginDragHandler>(parent->GetGameObject(), pointer);
            return;
        }
        // A selected cell that is empty or busy still begins a drag, but without a picture.
        // Nothing can come of it, as CanDropItem asks CanMove about the source again.
        if (CanMove(from))
        {
            const std::string icon = CellAt(from)->Item()->ItemData->Icon;
            // This empties the cell's view, not its CellModel. The item stays in its container
            // until MoveItem runs, so a drag that is broken off has nothing to undo there.
            showEmpty();
            _dragAndDropModel->View->SetDragAndDropIcon(icon);
            _dragAndDropModel->View->SetIsVisibleDragAndDrop(true);
            MoveIcon(pointer);
        }
        Window().HighlightCell(from.containerID, from.cellId);
        // From here on IsDraggedBy compares this id with that of the pointer behind an event.
        Window().DragBegin(pointer.id);
    }

    void OnDrag(const Ref<GameObject>&, const CellInfo& from, PointerData& pointer)
    {
        if (!IsDraggedBy(pointer))
            return;
        MoveIcon(pointer);
        const CellInfo target = CellUnder(pointer);
        const bool isOnCell = target.containerID != ContainerID::None;
        // CanDropItem refuses a cell as its own target, so the cell where the drag began is
        // accepted separately. Otherwise the picture would look refused as soon as the drag
        // starts.
        const bool isAccepted = isOnCell && (target == from || CanDropItem(from, target));
        // Set before the early return below, so it is refreshed even while the pointer stays on
        // the same cell. Space between cells doesn't count as a refusal.
        _dragAndDropModel->View->SetDragAndDropRefused(isOnCell && !isAccepted);
        if (target == Window().HighlightedCell)
            return;
        if (isAccepted)
            Window().HighlightCell(target.containerID, target.cellId);
        else if (!Window().HighlightedCell.Reseted())
            Window().RemoveHighlightCell();
    }

    void OnDragEnd(
        const Ref<GameObject>&, const CellInfo& from, PointerData& pointer,
        InventoryDragAndDropModel::Callback showItem)
    {
        if (!IsDraggedBy(pointer))
            return;
        showItem();
        _dragAndDropModel->View->SetIsVisibleDragAndDrop(false);
        // Must come before MoveItem: Select returns early while a drag is running, so the target
        // would not get selected.
        Window().DragEnd();
        const CellInfo target = CellUnder(pointer);
        // A drop outside the cells leaves the item where it was and clears the selection.
        if (target.containerID == ContainerID::None)
        {
            Window().RemoveSelectCell();
            Window().RemoveHighlightCell();
            return;
        }
        MoveItem(from, target);
    }

    void MoveItem(const CellInfo& from, const CellInfo& to)
    {
        // Asked once, before the move, because the move changes the cells that the answer depends
        // on. After a refusal, or a drop on the same cell, the source cell is selected.
        const bool isAllowed = CanDropItem(from, to);
        if (isAllowed)
            Move(from, to);
        Select(isAllowed ? to : from);
    }

    void OnHideView(const Ref<Views::IView>&)
    {
        _dragAndDropModel->View->SetIsVisibleDragAndDrop(false);
        if (Window().IsHasDrag())
            Window().DragEnd();
        ResetHold();
    }

    bool IsDraggedBy(const PointerData& pointer) const
    {
        return Window().IsHasDrag() && Window().DragId() == pointer.id;
    }
    void MoveIcon(const PointerData& pointer) const
    {
        _dragAndDropModel->View->SetDragAndDropPosition(pointer.position);
    }
    // Gives a default CellInfo if the pointer is over nothing or over something that isn't a cell;
    // callers recognise it by ContainerID::None.
    static CellInfo CellUnder(const PointerData& pointer)
    {
        const Ref<CellView> view = pointer.currentObject ? pointer.currentObject->GetComponent<CellView>() : nullptr;
        return view ? CellInfo{static_cast<ContainerID>(view->ContainerId), view->Id} : CellInfo();
    }
    // None if there is no such cell.
    Ref<CellModel> CellAt(const CellInfo& info) const
    {
        const Ref<ItemsContainer> container = _containersModel->GetContainer(info.containerID);
        return container && info.cellId >= 0 && info.cellId < container->CountCells()
                   ? Ref<CellModel>(container->GetCell(info.cellId))
                   : nullptr;
    }

    // Relies on CanDropItem having agreed: the source has an item and the target cell exists, so
    // neither is checked here.
    void Move(const CellInfo& from, const CellInfo& to)
    {
        const Ref<CellModel> source = CellAt(from), target = CellAt(to);
        const std::shared_ptr<SavableItem> item = source->Item();
        // Such items don't go into the target cell but are credited to the player. The local
        // pointer keeps the item alive after its cell is emptied.
        if (item->ItemData->IsNeverCarried())
        {
            source->SetItem(nullptr);
            _inventoryOperationsModel->AddItemToPlayer(item->Name(), item->Count());
            return;
        }
        const bool isSame = target->IsHasItem() && target->Item()->Id == item->Id;
        // Merges a partial stack into one of the same kind. If 10 make a full stack, moving 7 onto
        // 6 fills the target and leaves 3, so 7 - 3 = 4 are removed from the source. A full stack
        // is swapped instead, as merging would merely trade places.
        if (isSame && !item->IsFullStack())
        {
            const int count = item->Count();
            const int left = _containersModel->GetContainer(to.containerID)->AddToCell(to.cellId, *item);
            _containersModel->GetContainer(from.containerID)->RemoveItemsFromCell(from.cellId, count - left);
            return;
        }
        // Swaps the two cells. An empty target has no item to give back, so this also covers a
        // plain move. The source can be overwritten first because its item is held in a local.
        source->SetItem(target->Item());
        target->SetItem(item);
    }

    // Whether there is an item, and nothing is being done with it.
    bool CanMove(const CellInfo& info) const
    {
        const Ref<CellModel> cell = CellAt(info);
        return cell && cell->IsHasItem() && !IsBusy(info, *cell);
    }
    // A cell is busy while its item is being consumed or repaired. The hand cell of the hot bar
    // counts as busy too, so items can be neither dragged out of it nor dropped on it.
    bool IsBusy(const CellInfo& info, const CellModel& cell) const
    {
        const Views::CellData data = _collectCellDataModel->CollectCellData(cell, info.containerID);
        return data.ProgressConsumable || data.ProgressRepairing ||
               (info.containerID == ContainerID::HotBar && info.cellId == HotBarModel::HandCellId);
    }

    bool CanDropItem(const CellInfo& from, const CellInfo& to)
    {
        const Ref<CellModel> target = CellAt(to);
        // CanMove comes first and proves that the source cell exists and has an item, which the
        // code below uses unchecked.
        if (!CanMove(from) || !target || from == to || IsBusy(to, *target))
            return false;
        const SavableItem& item = *CellAt(from)->Item();
        // Equal items merge or trade places with their like, and items that are never carried
        // don't enter the target cell, so in neither case must a different item fit into the
        // source.
        const bool isSwap = target->IsHasItem() && target->Item()->Id != item.Id && !item.ItemData->IsNeverCarried();
        return (to.containerID != ContainerID::Loot || CanPutIntoLoot(to.cellId)) && Fits(item, to) &&
               (!isSwap || Fits(*target->Item(), from)); // a swap moves the other item back
    }
    bool Fits(const SavableItem& item, const CellInfo& place) const
    {
        return IsInWindowsFilter(item, place.containerID) && FitsSlot(item, place);
    }
    bool IsInWindowsFilter(const SavableItem& item, ContainerID to) const
    {
        // The player's own containers ignore the filter. For other containers, the window asks
        // through the callback which named properties the item has.
        return to == ContainerID::Inventory || to == ContainerID::HotBar || to == ContainerID::Equipment ||
               !Window().IsFiltered([&](const std::string& name) { return item.HasProperty(name); });
    }
    // Only items that can be worn there fit into a slot of the equipment.
    bool FitsSlot(const SavableItem& item, const CellInfo& place) const
    {
        if (place.containerID != ContainerID::Equipment)
            return true;
        // Items without this property give null here and so fit into no equipment slot.
        const ItemProperty::Value* const category = item.GetProperty(ItemProperty::Name::EquipmentCategory);
        return category && category->EquipmentCategory == _inventoryEquipmentModel->GetSlotCategory(place.cellId);
    }

    // Must not be used before OnShowInventory has set the cells, as the pointer isn't checked.
    InventoryCellsViewModelBase& Window() const { return *_dragAndDropModel->InventoryCellsViewModel; }

    Injected<InventoryDragAndDropModel> _dragAndDropModel;
    Injected<ContainersModel> _containersModel;
    Injected<InventoryOperationsModel> _inventoryOperationsModel;
    Injected<CollectCellDataModel> _collectCellDataModel;
    Injected<GameUpdateModel> _gameUpdateModel;
    Injected<InventoryEquipmentModel> _inventoryEquipmentModel;
    Injected<GameUnscaledTimeModel> _gameUnscaledTimeModel;

    int _pointerId = noPointer;    // the pointer that rests on a cell
    Ref<CellView> _selectCellView; // that cell
    float _holdTime = 0;
};
REGISTER_TYPE(InventoryDragAndDropController)
} // namespace Game::Controllers
