#include "core/controllers/IController.h"
#include "core/ids/ItemIDs.h"
#include "core/ids/LocalizationKeyID.h"
#include "core/Order.h"
#include "core/update/UpdateModels.h"
#include "engine/object/Injected.h"
#include "engine/text/Format.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/RectTransform.h"
#include "items/containers/ContainersModel.h"
#include "items/containers/HotBarModel.h"
#include "items/containers/InventoryEquipmentModel.h"
#include "items/definitions/ItemDatabase.h"
#include "items/definitions/ItemsDB.h"
#include "items/service/InventoryOperationsModel.h"
#include "items/windows/CollectCellDataModel.h"
#include "items/windows/InventoryDragAndDropModel.h"
#include "items/windows/LootCells.h"
#include "persistence/StorageModel.h"
#include "ui/hud/HudModels.h"
#include "ui/localization/LocalizationModel.h"
#include "ui/messages/SpesialMessagesModel.h"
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
    static constexpr int noPointer = -100;

    void OnPointerDown(CellView& cell, PointerData& pointer)
    {
        _holdTime = 0;
        _selectCellView = cell;
        _pointerId = pointer.id;
    }
    void OnPointerUp(CellView&, PointerData& pointer) { ResetHold(pointer.id); }
    void OnPointerExit(CellView&, PointerData& pointer) { ResetHold(pointer.id); }
    void OnClick(CellView& cell, PointerData&)
    {
        const CellInfo place = PlaceOf(cell);
        if (CellAt(place)->IsEmpty())
            TellAboutFree(place);
        else if (_dragItemViewModel->IsShow() && _dragItemViewModel->From() == Ref(cell.GetTransform()))
            _messagesModel->Refuse("pointing-hand", LocalizationKeyID::Why_Drag, LocalizationKeyID::Why_Drag_Help);
        Select(place);
        ResetHold();
    }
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
        if (_holdTime <= _dragAndDropModel->SelecCellTime())
            return;
        if (_selectCellView && CanMove(PlaceOf(*_selectCellView))) // others wait for the click
            Select(*_selectCellView);
        ResetHold();
    }

    void Select(const CellView& cell) { Select(PlaceOf(cell)); }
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
        ResetHold();
        if (pointer.id == PointerData::Mouse && CanMove(from))
            Select(from);
        if (Window().IsHasDrag() || from.containerID == ContainerID::None || !(from == Window().SelectedCell))
        {
            // From now on the drag moves the list, and the press doesn't count as a click.
            const Ref<Transform> parent = cell->GetTransform().Parent();
            pointer.dragObject = EventSystem::ExecuteUpwards<IBeginDragHandler>(parent->GetGameObject(), pointer);
            return;
        }
        if (CanMove(from))
        {
            const std::string icon = CellAt(from)->Item()->ItemData->Icon;
            showEmpty();
            _dragAndDropModel->View->SetDragAndDropIcon(icon);
            _dragAndDropModel->View->SetIsVisibleDragAndDrop(true);
            MoveIcon(pointer);
        }
        Window().HighlightCell(from.containerID, from.cellId);
        Window().DragBegin(pointer.id);
    }

    void OnDrag(const Ref<GameObject>&, const CellInfo& from, PointerData& pointer)
    {
        if (!IsDraggedBy(pointer))
            return;
        MoveIcon(pointer);
        const CellInfo target = CellUnder(pointer);
        const bool isOnCell = target.containerID != ContainerID::None;
        const bool isAccepted = isOnCell && (target == from || CanDropItem(from, target));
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
        Window().DragEnd();
        CellInfo target = CellUnder(pointer);
        if (target.Reseted())
            target = FreeCellNear(pointer, from);
        if (target.containerID == ContainerID::None)
        {
            if (target.cellId >= 0)
                _messagesModel->Refuse("lock", LocalizationKeyID::Why_Locked, LocalizationKeyID::Why_Locked_Help);
            Window().RemoveSelectCell();
            Window().RemoveHighlightCell();
            return;
        }
        MoveItem(from, target);
    }

    void MoveItem(const CellInfo& from, const CellInfo& to)
    {
        const bool isAllowed = CanDropItem(from, to);
        if (isAllowed)
            Move(from, to);
        else
            SayWhyNot(from, to);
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
    // A cell without a container is still locked.
    static CellInfo CellUnder(const PointerData& pointer)
    {
        const Ref<CellView> view = pointer.currentObject ? pointer.currentObject->GetComponent<CellView>() : nullptr;
        return view ? PlaceOf(*view) : CellInfo();
    }
    static CellInfo PlaceOf(const CellView& cell) { return {static_cast<ContainerID>(cell.ContainerId), cell.Id}; }
    // What is let go on the picture of a fire, or elsewhere beside its cells, is meant for one of them.
    CellInfo FreeCellNear(const PointerData& pointer, const CellInfo& from)
    {
        std::vector<Ref<CellView>> cells;
        for (Ref<GameObject> panel = pointer.currentObject; panel && cells.empty();)
        {
            cells = panel->GetComponentsInChildren<CellView>();
            const Ref<Transform> parent = panel->GetTransform().Parent();
            panel = parent ? Ref<GameObject>(parent->GetGameObject()) : nullptr;
        }
        std::erase_if(cells, [](const Ref<CellView>& cell) { return PlaceOf(*cell).containerID == ContainerID::None; });
        std::ranges::sort(
            cells, {},
            [&](const Ref<CellView>& cell)
            { return glm::distance(cell->GetComponent<RectTransform>()->WorldRect().Center(), pointer.position); });
        if (cells.empty() || PlaceOf(*cells.front()).containerID == from.containerID)
            return {};
        for (const Ref<CellView>& cell : cells)
            if (const CellInfo place = PlaceOf(*cell);
                cell->ContainerId == cells.front()->ContainerId && CanDropItem(from, place) && CellAt(place)->IsEmpty())
                return place;
        return {};
    }
    // None if there is no such cell.
    Ref<CellModel> CellAt(const CellInfo& info) const
    {
        const Ref<ItemsContainer> container = _containersModel->GetContainer(info.containerID);
        return container && info.cellId >= 0 && info.cellId < container->CountCells()
                   ? Ref<CellModel>(container->GetCell(info.cellId))
                   : nullptr;
    }

    void Move(const CellInfo& from, const CellInfo& to)
    {
        const Ref<CellModel> source = CellAt(from), target = CellAt(to);
        const std::shared_ptr<SavableItem> item = source->Item();
        if (item->ItemData->IsNeverCarried())
        {
            source->SetItem(nullptr);
            _inventoryOperationsModel->AddItemToPlayer(item->Name(), item->Count());
            _inventoryOperationsModel->TellIfCounted(*item->ItemData, item->Count());
            _storageModel->SaveChanged(); // as the balance is, or a crash would double it
            return;
        }
        const bool isSame = target->IsHasItem() && target->Item()->Id == item->Id;
        if (isSame && !item->IsFullStack())
        {
            const int count = item->Count();
            const int left = _containersModel->GetContainer(to.containerID)->AddToCell(to.cellId, *item);
            if (left == count)
                _messagesModel->Refuse(
                    item->ItemData->Icon, _localizationModel->GetString(LocalizationKeyID::Why_PlaceTaken),
                    Text::Format(
                        _localizationModel->GetString(LocalizationKeyID::Why_StackFull_Help),
                        _localizationModel->GetString(item->ItemData->DisplayNameKeyID), item->ItemData->StackSize));
            _containersModel->GetContainer(from.containerID)->RemoveItemsFromCell(from.cellId, count - left);
            return;
        }
        source->SetItem(target->Item());
        target->SetItem(item);
    }

    // Whether there is an item, and nothing is being done with it.
    bool CanMove(const CellInfo& info) const
    {
        const Ref<CellModel> cell = CellAt(info);
        return cell && cell->IsHasItem() && !IsBusy(info, *cell);
    }
    bool IsBusy(const CellInfo& info, const CellModel& cell) const
    {
        const Views::CellData data = _collectCellDataModel->CollectCellData(cell, info.containerID);
        return data.ProgressConsumable || data.ProgressRepairing || IsHand(info);
    }
    static bool IsHand(const CellInfo& info) { return info == CellInfo{ContainerID::HotBar, HotBarModel::HandCellId}; }

    bool CanDropItem(const CellInfo& from, const CellInfo& to)
    {
        const Ref<CellModel> target = CellAt(to);
        if (!CanMove(from) || !target || from == to || IsBusy(to, *target))
            return false;
        const SavableItem& item = *CellAt(from)->Item();
        const bool isSwap = target->IsHasItem() && target->Item()->Id != item.Id && !item.ItemData->IsNeverCarried();
        return CanPut(item, from, to) && (!isSwap || CanSwap(*target->Item(), to, from));
    }
    void SayWhyNot(const CellInfo& from, const CellInfo& to) const
    {
        using enum LocalizationKeyID;
        const Ref<CellModel> source = CellAt(from);
        if (!source || source->IsEmpty() || from == to)
            return;
        const std::string& icon = source->Item()->ItemData->Icon;
        if (IsHand(from) || IsHand(to))
            return _messagesModel->Refuse("hand", Why_HandCell, Why_HandCell_Help);
        for (const CellInfo& place : {from, to})
            if (const Ref<CellModel> cell = CellAt(place); cell && IsBusy(place, *cell))
                return _collectCellDataModel->CollectCellData(*cell, place.containerID).ProgressRepairing
                           ? _messagesModel->Refuse(icon, Why_InRepair, Why_InRepair_Help)
                           : _messagesModel->Refuse(icon, Why_OneAtATime, Why_OneAtATime_Help);
        const SavableItem& item = *source->Item();
        if (!CanPut(item, from, to))
            return SayWhatBelongsThere(item, from, to);
        // What lies there can't go where this comes from.
        const bool hasRoom = _inventoryOperationsModel->CanAddItemToPlayer(*item.ItemData, item.Count());
        _messagesModel->Refuse(icon, Why_PlaceTaken, hasRoom ? Why_PlaceTaken_Help : InventoryMenu_Full);
    }
    void SayWhatBelongsThere(const SavableItem& item, const CellInfo& from, const CellInfo& place) const
    {
        using enum LocalizationKeyID;
        const std::string& icon = item.ItemData->Icon;
        if (IsDone(item, from, place))
            _messagesModel->Refuse("campfire", Why_Roasted, Why_Roasted_Help);
        else if (place.containerID == ContainerID::Loot)
            _messagesModel->Refuse("chest", Why_TakeOnly, Why_TakeOnly_Help);
        else
            _messagesModel->Refuse(icon, _localizationModel->GetString(Why_NotThere), HelpWith(place));
    }
    // Whoever selects an item, and then a free place elsewhere, wants to put it there.
    void TellAboutFree(const CellInfo& place)
    {
        using enum LocalizationKeyID;
        const CellInfo selected = Window().SelectedCell;
        if (selected.containerID != place.containerID && CanDropItem(selected, place))
            _messagesModel->Refuse("pointing-hand", Why_Drag, Why_Drag_Help);
        else if (HasPurpose(place))
            _messagesModel->Refuse("pointing-hand", _localizationModel->GetString(Why_CraftFree), HelpWith(place));
    }
    // Whether only some items belong there.
    static bool HasPurpose(const CellInfo& place)
    {
        return place.containerID == ContainerID::Equipment ||
               (!IsOfPlayer(place.containerID) && place.containerID != ContainerID::Loot);
    }
    std::string HelpWith(const CellInfo& place) const
    {
        using enum LocalizationKeyID;
        return place.containerID == ContainerID::CampFire
                   ? _localizationModel->GetString(Why_Cook_Help)
                   : Text::Format(_localizationModel->GetString(Why_PlaceFor_Help), PurposeOf(place));
    }
    // "Feet", or "Sugar cane, Cotton".
    std::string PurposeOf(const CellInfo& place) const
    {
        using enum LocalizationKeyID;
        if (place.containerID == ContainerID::Equipment)
            switch (_inventoryEquipmentModel->GetSlotCategory(place.cellId))
            {
            case EquipmentCategory::Head:
                return _localizationModel->GetString(Equipment_temp_2);
            case EquipmentCategory::Chest:
                return _localizationModel->GetString(Equipment_temp_3);
            default:
                return _localizationModel->GetString(Equipment_temp_4);
            }
        const char* const work =
            place.containerID == ContainerID::Loom ? ItemProperty::Name::WeavingTime : ItemProperty::Name::MeltingTime;
        std::string names;
        for (const Ref<ItemCategory>& category : _itemsDB->ItemDatabase().Categories)
            for (const auto& item : category->Items)
                if (item->IsHasProperty(work))
                    names += (names.empty() ? "" : ", ") + _localizationModel->GetString(item->DisplayNameKeyID);
        return names;
    }

    bool CanPut(const SavableItem& item, const CellInfo& from, const CellInfo& place) const
    {
        return (place.containerID != ContainerID::Loot || CanPutIntoLoot(place.cellId)) && CanSwap(item, from, place);
    }
    // The same for an item that makes way for another one: also chests that store nothing take that.
    bool CanSwap(const SavableItem& item, const CellInfo& from, const CellInfo& place) const
    {
        return !IsDone(item, from, place) && IsInWindowsFilter(item, place.containerID) && FitsSlot(item, place);
    }
    static bool IsOfPlayer(ContainerID id)
    {
        return id == ContainerID::Inventory || id == ContainerID::HotBar || id == ContainerID::Equipment;
    }
    // Roast meat would only burn in the fire that it came from.
    bool IsDone(const SavableItem& item, const CellInfo& from, const CellInfo& to) const
    {
        return IsOfPlayer(from.containerID) && !IsOfPlayer(to.containerID) &&
               Window().IsFinished([&](const std::string& name) { return item.HasProperty(name); });
    }
    bool IsInWindowsFilter(const SavableItem& item, ContainerID to) const
    {
        return IsOfPlayer(to) || !Window().IsFiltered([&](const std::string& name) { return item.HasProperty(name); });
    }
    // Only items that can be worn there fit into a slot of the equipment.
    bool FitsSlot(const SavableItem& item, const CellInfo& place) const
    {
        if (place.containerID != ContainerID::Equipment)
            return true;
        const ItemProperty::Value* const category = item.GetProperty(ItemProperty::Name::EquipmentCategory);
        return category && category->EquipmentCategory == _inventoryEquipmentModel->GetSlotCategory(place.cellId);
    }

    InventoryCellsViewModelBase& Window() const { return *_dragAndDropModel->InventoryCellsViewModel; }

    Injected<InventoryDragAndDropModel> _dragAndDropModel;
    Injected<ContainersModel> _containersModel;
    Injected<InventoryOperationsModel> _inventoryOperationsModel;
    Injected<ItemsDB> _itemsDB;
    Injected<LocalizationModel> _localizationModel;
    Injected<Core::Storage::StorageModel> _storageModel;
    Injected<CollectCellDataModel> _collectCellDataModel;
    Injected<GameUpdateModel> _gameUpdateModel;
    Injected<InventoryEquipmentModel> _inventoryEquipmentModel;
    Injected<GameUnscaledTimeModel> _gameUnscaledTimeModel;
    Injected<SpesialMessagesModel> _messagesModel;
    Injected<DragItemViewModel> _dragItemViewModel; // the hand that shows a drag in lessons

    int _pointerId = noPointer;    // the pointer that rests on a cell
    Ref<CellView> _selectCellView; // that cell
    float _holdTime = 0;
};
REGISTER_TYPE(InventoryDragAndDropController)
} // namespace Game::Controllers
