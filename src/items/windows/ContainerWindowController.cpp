/*
 * Runs an open item window by connecting containers, the shared selection state and the view. Show
 * subscribes to them and builds the sections, which pair a container with its cell views; a view's
 * index in its section is the cell id. Pointer input goes to the drag and drop model, while
 * changes of selection, contents, repair or consumption come back as events that redraw cells and
 * recompute the buttons. Button actions look up the selected cell again before they use it. Hide
 * clears the sections, and Update closes the window if a container is gone.
 */
#include "items/windows/ContainerWindowController.h"

#include "core/ids/AudioID.h"
#include "core/ids/ItemIDs.h"
#include "core/ids/LocalizationKeyID.h"
#include "core/ids/ViewConfigID.h"
#include "engine/ui/ScrollRect.h"
#include "items/containers/ContainersModel.h"
#include "items/containers/ExpandsModel.h"
#include "items/containers/HotBarModel.h"
#include "items/containers/InventoryEquipmentModel.h"
#include "items/containers/InventoryModel.h"
#include "items/containers/InventoryViewModel.h"
#include "items/definitions/ItemData.h"
#include "items/info/InfoPanelModel.h"
#include "items/repair/RepairingItemsModel.h"
#include "items/service/Currencies.h"
#include "items/windows/CollectCellDataModel.h"
#include "items/windows/ExpandInventory.h"
#include "items/windows/ItemPopups.h"
#include "items/world/DropModels.h"
#include "services/online/NetworkModel.h"
#include "ui/audio/AudioSystem.h"
#include "ui/hud/CommonViews.h"
#include "ui/hud/HudModels.h"
#include "ui/localization/LocalizationModel.h"
#include "ui/views/state/ViewsLayerModels.h"
#include "ui/views/ViewsSystem.h"
#include "vitals/consumption/ApplyItemModel.h"
#include "vitals/consumption/PlayerConsumeModel.h"
#include "vitals/status/StatsEffectModel.h"

using namespace Game::Models;

namespace Game::Views
{
namespace
{
// UpdateCell stores the container in the cell data as an int; this turns the pair back into a
// place that can be compared.
CellInfo PlaceOf(const CellView& cell)
{
    return {static_cast<ContainerID>(cell.ContainerId), cell.Id};
}
} // namespace

void ContainerWindowController::Show()
{
    using Self = ContainerWindowController;
    WindowViewControllerBase::Show();
    _audioSystem->PlayOnce(AudioID::WindowOpen);
    // Nothing may survive from an earlier showing: UpdateCell would draw a stale dragged cell as
    // empty, and a stale dividing flag would accept a stack that this window didn't ask for.
    _draggedCell.Reset();
    _isDividing = false;
    _inventoryDragAndDropModel->OnShowInventory(Ref<IDragAndDropInventoryView>(View()), Cells());
    Listen(_localizationModel->OnChangeLanguage, &Self::SetTexts);
    ListenToCells();
    ListenToModels();
    ListenToButtons();

    _statsEffectModel->SetViewContainer(View()->GetTransform());
    _infoPanelModel->SetViewContainer(InfoContainer());
    // The handlers and the info container are already set, so a change raised by these calls finds
    // everything it needs.
    Cells().RemoveSelectCell();
    Cells().RemoveHighlightCell();
    // The button gets its place before it is shown.
    PlaceExpandButton();
    _expandInventoryModel->ShowExpandInventoryButton();
    _networkModel->UpdateInternetConnectionStatus();
    ShowCoins();
    View()->InventoryMain()->ScrollRect()->SetNormalizedPosition(1, 1);
    // Called by hand so the fades are right from the start, whether or not the scrolling above
    // raises an event: a value of 1 hides the top fade and shows the bottom one.
    OnScrollChanged(1);
    SetTexts();
}

void ContainerWindowController::ListenToCells()
{
    using Self = ContainerWindowController;
    InventoryCellsViewModelBase& cells = Cells();
    // The fields are reset directly, before RebuildSections below draws the cells, because
    // UpdateCell would otherwise mark a cell highlighted in an earlier showing.
    cells.SelectedCell.Reset();
    cells.HighlightedCell.Reset();
    Listen(cells.OnChangeSelected, &Self::OnChangeSelected);
    Listen(cells.OnChangeHighlighted, &Self::OnChangeHighlighted);
    Listen(cells.OnIsHasDragChanged, &Self::OnIsHasDragChanged);
    // These two return an object to the caller, so other code can find a cell or the button
    // without knowing the view.
    Listen(cells.OnGetCell, &Self::GetCellObject);
    Listen(cells.OnGetApplyButton, &Self::GetApplyButtonObject);

    // ListenTo makes the views passive, so it has to run before RebuildSections fills them. It
    // covers the whole list, so cells that are opened later already respond.
    ListenTo(View()->InventoryMain()->InventoryCells());
    ListenTo(View()->InventoryHotBar()->HotBarCells());
    RebuildSections();
    for (const Section& section : _sections)
    {
        if (!section.container)
            continue;
        // Containers are only subscribed to here. A later RebuildSections can exchange views, but
        // a container that it added would not be heard.
        Listen(section.container->OnChangeCell, &Self::OnCellChanged);
        Listen(_playerConsumeModel->OnStartConsume, section.container, &Self::OnStartConsume);
        Listen(_playerConsumeModel->OnUpdateConsume, section.container, &Self::OnUpdateConsume);
        Listen(_playerConsumeModel->OnEndConsume, section.container, &Self::OnEndConsume);
    }
}

void ContainerWindowController::ListenToModels()
{
    using Self = ContainerWindowController;
    Listen(_repairingItemsModel->OnUpdateRepairing, &Self::UpdateCells);
    // A changed count redraws the cells and also recomputes the buttons, since WhyNotRepair
    // depends on the repair state. Mere progress, above, only redraws the cells.
    Listen(_repairingItemsModel->OnChangeCount, &Self::UpdateCells);
    Listen(_repairingItemsModel->OnChangeCount, &Self::RefreshSelection);
    Listen(_coinsModel->OnChange, &Self::ShowCoins);
    Listen(_inventoryViewModel->OnExpand, &Self::OnInventoryExpanded);
    Listen(_dragItemViewModel->OnShowChanged, &Self::ShowCellToDrag);
    Listen(_networkModel->OnInternetConnectionStateChange, &Self::UpdateExpandButton);
    Listen(_eventSystemModel->OnSelectionChanged, &Self::OnSelectionChanged);
    Listen(_divideItemsModel->OnItemSplitted, &Self::PlaceSplitItem);
    Listen(_divideItemsModel->OnHideDividePopup, &Self::EndDivide);
}

void ContainerWindowController::ListenToButtons()
{
    using Self = ContainerWindowController;
    InventoryMainView& main = *View()->InventoryMain();
    Listen(View()->OnClose, &Self::Close);
    Listen(main.OnApplyItem, &Self::Apply);
    Listen(main.OnDivideItems, &Self::Divide);
    Listen(main.OnTrash, &Self::Trash);
    Listen(main.OnRepairItem, &Self::Repair);
    Listen(main.OnAddCoins, &Self::AddCoins);
    Listen(main.OnAutoStackItems, &Self::AutoStack);
    Listen(main.OnScrollChanged, &Self::OnScrollChanged);
}

void ContainerWindowController::Hide()
{
    _expandInventoryModel->HideExpandInventoryButton();
    _statsEffectModel->HideStatsEffect();
    _infoPanelModel->HideItemInfo();
    _inventoryDragAndDropModel->OnHideView(View());
    _divideItemsModel->HideDividePopup(); // nobody else would take the new stack
    // The drop marks are removed while the sections still lead to the views; after the clear below
    // they couldn't be found from here.
    for (const Section& section : _sections)
        for (const Ref<CellView>& view : section.views)
            if (view)
                view->SetDropMark(CellView::DropMark::None);
    // With no sections left, Update has nothing to check and doesn't hide the window again.
    _sections.clear();
}

// Closes the window when an object with one of its containers is destroyed.
void ContainerWindowController::Update()
{
    // A section that never got a container counts as well, so such a window closes at the next
    // Update.
    if (!_sections.empty() && std::ranges::any_of(_sections, [](const Section& section) { return !section.container; }))
        _viewsSystem->Hide(View());
}

void ContainerWindowController::AddSections()
{
    AddSection(ContainerID::Inventory, View()->InventoryMain()->InventoryCells());
    AddSection(ContainerID::HotBar, View()->InventoryHotBar()->HotBarCells());
}

// The position of a view in the list must equal its cell id, since FindCellView uses the id as an
// index. An entry may be none; such a cell is just not drawn.
void ContainerWindowController::AddSection(ContainerID id, std::vector<Ref<CellView>> views)
{
    _sections.push_back({id, _containersModel->GetContainer(id), std::move(views)});
}

void ContainerWindowController::ListenTo(const std::vector<Ref<CellView>>& views)
{
    using Self = ContainerWindowController;
    for (const Ref<CellView>& view : views)
    {
        // The view stays passive until UpdateCell gives it data.
        view->SetAsPassive();
        Listen(view->OnPointDown_, &Self::OnPointerDown);
        Listen(view->OnPointerUp_, &Self::OnPointerUp);
        Listen(view->OnPointerExit_, &Self::OnPointerExit);
        Listen(view->OnPointerClick_, &Self::OnClick);
        Listen(view->OnDragBegin_, &Self::OnDragBegin);
        Listen(view->OnDrag_, &Self::OnDrag);
        Listen(view->OnDragEnd_, &Self::OnDragEnd);
    }
}

// Chooses the views for a container that can be expanded; the list must not be empty. With 11
// views, 6 open cells and level 1 of 3, views 1 to 8 are visible and 1 to 6 are returned, so 7 and
// 8 show what can still be opened. At the maximum level with 8 open cells, views 1 to 7 are
// returned, followed by the front one, which becomes cell 7.
std::vector<Ref<CellView>> ContainerWindowController::ArrangeOpenCells(
    const std::vector<Ref<CellView>>& all, int countOpen, const ExpandModel& expansion)
{
    // The front view isn't counted, because it is only used at the maximum level.
    const int open = std::min(countOpen, static_cast<int>(all.size()) - 1);
    // One more view is visible for each level that is still to be opened.
    const int last = open + expansion.ExpandLevelMax() - expansion.ExpandLevel();
    const bool isMax = expansion.IsMaxLevel();
    all.front()->GetGameObject().SetActive(isMax);
    std::vector<Ref<CellView>> views;
    for (int i = 1; i < static_cast<int>(all.size()); ++i)
    {
        const Ref<CellView>& view = all[static_cast<std::size_t>(i)];
        view->SetAsPassive();
        // At the maximum level one view fewer is visible here, as the front view takes its place.
        view->GetGameObject().SetActive(i <= (isMax ? open - 1 : last));
        if (i < open || (i == open && !isMax))
            views.push_back(view);
    }
    // The front view goes to the end of the result, since the order of the result gives the cell
    // ids.
    if (isMax && open > 0)
        views.push_back(all.front());
    return views;
}

// Also runs when the language changes, so texts that depend on the language have to be set again
// here, not just once in Show.
void ContainerWindowController::SetTexts()
{
    const auto text = [this](LocalizationKeyID key) { return _localizationModel->GetString(key); };
    InventoryMainView& main = *View()->InventoryMain();
    main.SetTextInventoryTitle(text(LocalizationKeyID::InventoryMenu_Name));
    main.ApplyButtonView()->SetText(text(LocalizationKeyID::InventoryMenu_ApplyBtn));
    main.RepairButton()->SetText(text(LocalizationKeyID::InventoryMenu_RepairBtn));
}

void ContainerWindowController::RebuildSections()
{
    // Without this the old sections would stay in front, and FindCellView, which takes the first
    // match, would keep finding their views.
    _sections.clear();
    AddSections();
    FillSections();
}

void ContainerWindowController::FillSections()
{
    // UpdateCells only reaches ids below the container's count. With 30 views and 20 cells, views
    // 20 to 29 are left passive by this loop.
    for (const Section& section : _sections)
        for (const Ref<CellView>& view : section.views)
            if (view)
                view->SetAsPassive();
    UpdateCells();
}

void ContainerWindowController::UpdateCells()
{
    for (const Section& section : _sections)
        if (section.container)
            for (int i = 0; i < section.container->CountCells(); ++i)
                UpdateCell(section, i);
}

void ContainerWindowController::UpdateCell(const Section& section, int cellId)
{
    const CellInfo place{section.id, cellId};
    const Ref<CellView> view = FindCellView(place);
    // A container can have more cells than the window has views.
    if (!view)
        return;
    CellData data;
    // These ids matter for the dragged cell, which is drawn without its item but must still tell
    // the pointer handlers its place. For other cells the collected data replaces the whole
    // structure.
    data.Id = cellId;
    data.ContainerId = static_cast<int>(section.id);
    if (const CellModel& cell = section.container->GetCell(cellId); !(place == _draggedCell))
    {
        data = _collectCellDataModel->CollectCellData(cell, section.id);
        if (cell.IsHasItem())
            ShowWork(data, *cell.Item());
    }
    view->SetData(data);
    // The highlight is applied again after the new data, so a redraw doesn't lose it.
    if (place == Cells().HighlightedCell)
        view->Selection();
}

void ContainerWindowController::OnCellChanged(CellModel& cell)
{
    // A cell knows its id but not its container, and cell 3 can exist in the inventory and in the
    // hot bar. Comparing addresses finds the right section; the id is checked against the count
    // first, so GetCell isn't asked for a cell beyond the end.
    for (const Section& section : _sections)
        if (section.container && cell.Id < section.container->CountCells() &&
            &section.container->GetCell(cell.Id) == &cell)
        {
            UpdateCell(section, cell.Id);
            // The buttons and the info depend on the item, so they are recomputed when the
            // selected cell itself has changed.
            if (Cells().SelectedCell == CellInfo{section.id, cell.Id})
                RefreshSelection();
        }
}

Ref<CellView> ContainerWindowController::FindCellView(const CellInfo& cell) const
{
    const auto section = std::ranges::find(_sections, cell.containerID, &Section::id);
    // The cellId of -1 in a reset place becomes a huge index and finds no view, so callers can
    // pass "no cell" without a check.
    const auto index = static_cast<std::size_t>(cell.cellId);
    return section != _sections.end() && index < section->views.size() ? section->views[index] : Ref<CellView>();
}

// Asks the containers model, not the sections, so the cell needs no view. The result is none for a
// reset place or a missing container, but a cell that is found can still be empty.
Ref<CellModel> ContainerWindowController::FindCell(const CellInfo& cell) const
{
    const Ref<ItemsContainer> container = _containersModel->GetContainer(cell.containerID);
    return container && cell.cellId >= 0 && cell.cellId < container->CountCells()
               ? Ref<CellModel>(container->GetCell(cell.cellId))
               : nullptr;
}

Ref<GameObject> ContainerWindowController::GetCellObject(ContainerID containerID, int cellId)
{
    const Ref<CellView> view = FindCellView({containerID, cellId});
    return view ? Ref<GameObject>(view->GetGameObject()) : nullptr;
}

Ref<GameObject> ContainerWindowController::GetApplyButtonObject()
{
    return View()->InventoryMain()->ApplyButtonView()->GetGameObject();
}

void ContainerWindowController::OnChangeHighlighted(const CellInfo& cell)
{
    // The old highlight is removed before the new one is set, so a cell that is both ends up
    // highlighted. A reset place only does the first step.
    if (const Ref<CellView> last = FindCellView(Cells().HighlightedLast))
        last->Deselection(true);
    if (const Ref<CellView> view = FindCellView(cell))
        view->Selection();
}

// The buttons and the info follow the item of the cell. While the last item of a stack is being
// consumed, the cell is already empty: the buttons then refuse as if nothing were selected, but
// the info returns to the consumed item.
void ContainerWindowController::OnChangeSelected(const CellInfo& place)
{
    const Ref<CellModel> cell = FindCell(place);
    ShowSelection(cell && cell->IsHasItem() ? cell->Item() : nullptr);
    // The cell is tested first; since FindCell found it, its container exists and can be
    // dereferenced.
    if (!cell || cell->IsHasItem() ||
        !_playerConsumeModel->IsConsumed(*_containersModel->GetContainer(place.containerID), place.cellId))
        return;
    SetEmptyDescriptionVisible(false); // the last item of the cell is being eaten
    _infoPanelModel->UpdateItemInfo(*_playerConsumeModel->Item());
}

void ContainerWindowController::ShowSelection(const std::shared_ptr<SavableItem>& item)
{
    using enum LocalizationKeyID;
    // This looks at the selected cell, not at the item passed in, which can be a different one
    // when OnStartConsume calls this.
    const bool isHand = Cells().SelectedCell == CellInfo{ContainerID::HotBar, HotBarModel::HandCellId};
    InventoryMainView& main = *View()->InventoryMain();
    main.SetIsActiveApplyButton(item ? WhyNotUse(*item) : NothingSelected());
    main.SetIsActiveDivideButton(item ? WhyNotDivide(*item) : NothingSelected());
    // The missing item has to be handled first, because the refusal for the hand cell reads the
    // item's icon.
    main.SetIsActiveTrashButton(
        !item    ? NothingSelected()
        : isHand ? Refusal{item->ItemData->Icon, Why_HandCell, Why_HandCell_Help}
                 : MaybeRefusal());
    main.SetIsActiveRepairButton(item ? WhyNotRepair(*item) : NothingSelected());
    SetEmptyDescriptionVisible(!item);
    if (item)
        _infoPanelModel->UpdateItemInfo(*item);
    else
        _infoPanelModel->HideItemInfo();
}

MaybeRefusal ContainerWindowController::NothingSelected()
{
    return Refusal{
        "pointing-hand", LocalizationKeyID::Why_NothingSelected, LocalizationKeyID::Why_NothingSelected_Help};
}

// The first matching kind decides: consumables, then clothes, then placeable items. What remains
// gets an explanation and can't be activated, so a new usable kind has to be tested before the
// last return.
MaybeRefusal ContainerWindowController::WhyNotUse(const SavableItem& item) const
{
    using enum LocalizationKeyID;
    const std::string& icon = item.ItemData->Icon;
    if (item.IsCanConsume())
        return _playerConsumeModel->IsCanConsume() ? MaybeRefusal()
                                                   : Refusal{icon, Why_OneAtATime, Why_OneAtATime_Help};
    if (item.HasProperty(ItemProperty::Name::EquipmentCategory))
    {
        if (Cells().SelectedCell.containerID == ContainerID::Equipment)
            return Refusal{icon, Why_Worn, Why_Worn_Help};
        // Asks about the same slot that Apply moves the item to, so the button and the action
        // agree.
        return _inventoryDragAndDropModel->CanDrop(Cells().SelectedCell, SlotFor(item))
                   ? MaybeRefusal()
                   : Refusal{icon, Why_InRepair, Why_InRepair_Help};
    }
    if (item.HasProperty(ItemProperty::Name::IsPlaceable))
        return Refusal{icon, Why_ToPlace, Why_ToPlace_Help};
    return item.ItemData->IsForHand() ? Refusal{icon, Why_ForHand, Why_ForHand_Help}
                                      : Refusal{icon, Why_Material, Why_Material_Help};
}

MaybeRefusal ContainerWindowController::WhyNotDivide(const SavableItem& item)
{
    using enum LocalizationKeyID;
    // Two is the smallest stack that can be split.
    return item.Count() > 1 ? MaybeRefusal() : Refusal{item.ItemData->Icon, Why_Single, Why_Single_Help};
}

MaybeRefusal ContainerWindowController::WhyNotRepair(const SavableItem& item) const
{
    using enum LocalizationKeyID;
    // A waiting item can be repaired. Otherwise an existing repair entry means the work is already
    // under way, and no entry means there is nothing to repair.
    if (_repairingItemsModel->IsWaiting(item))
        return {};
    return _repairingItemsModel->TryFindRepairItemInfo(item) ? Refusal{"repair", Why_InRepair, Why_InRepair_Help}
                                                             : Refusal{"repair", Why_NotBroken, Why_NotBroken_Help};
}

// The item must have the EquipmentCategory property, as the result is dereferenced at once. Both
// callers test for it first.
CellInfo ContainerWindowController::SlotFor(const SavableItem& clothes) const
{
    const EquipmentCategory category = clothes.GetProperty(ItemProperty::Name::EquipmentCategory)->EquipmentCategory;
    return {ContainerID::Equipment, _inventoryEquipmentModel->GetSlotIdByCategory(category)};
}

void ContainerWindowController::OnPointerDown(CellView& cell, PointerData& pointer)
{
    // A container id of 0 means the view stands for no cell. OnPointerUp and OnPointerExit don't
    // test this, so a press can still end if the cell became passive in the meantime.
    if (cell.ContainerId != 0)
        _inventoryDragAndDropModel->OnPointerDown(cell, pointer);
}

void ContainerWindowController::OnPointerUp(CellView& cell, PointerData& pointer)
{
    _inventoryDragAndDropModel->OnPointerUp(cell, pointer);
}

void ContainerWindowController::OnPointerExit(CellView& cell, PointerData& pointer)
{
    _inventoryDragAndDropModel->OnPointerExit(cell, pointer);
}

void ContainerWindowController::OnClick(CellView& cell, PointerData& pointer)
{
    if (cell.ContainerId != 0)
        _inventoryDragAndDropModel->OnClick(cell, pointer);
}

void ContainerWindowController::OnDragBegin(CellView& cell, PointerData& pointer)
{
    // The place is copied into the callback, so it stays the origin of the drag even if the view
    // later gets other data.
    const CellInfo place = PlaceOf(cell);
    _inventoryDragAndDropModel->OnDragBegin(
        cell.GetGameObject(), place, pointer,
        [this, place]
        {
            // Set before the redraw, so that UpdateCell leaves the item out of the cell it was
            // taken from.
            _draggedCell = place;
            UpdateCells();
        });
}

void ContainerWindowController::OnDrag(CellView& cell, PointerData& pointer)
{
    _inventoryDragAndDropModel->OnDrag(cell.GetGameObject(), PlaceOf(cell), pointer);
}

void ContainerWindowController::OnDragEnd(CellView& cell, PointerData& pointer)
{
    _inventoryDragAndDropModel->OnDragEnd(
        cell.GetGameObject(), PlaceOf(cell), pointer,
        [this]
        {
            // Reset before the redraw, so the origin shows its contents again.
            _draggedCell.Reset();
            UpdateCells();
        });
}

// Every cell shows whether it accepts the item.
void ContainerWindowController::OnIsHasDragChanged()
{
    // Without an origin CanDrop has nothing to test, so the marks only appear if the dragged cell
    // was recorded before this event is raised.
    const bool isDragging = Cells().IsHasDrag() && !_draggedCell.Reseted();
    for (const Section& section : _sections)
        for (int i = 0; i < static_cast<int>(section.views.size()); ++i)
        {
            const Ref<CellView>& view = section.views[static_cast<std::size_t>(i)];
            const CellInfo place{section.id, i};
            if (!view)
                continue;
            // The origin gets no mark, and the end of a drag clears the others through the same
            // branch.
            if (!isDragging || place == _draggedCell)
                view->SetDropMark(CellView::DropMark::None);
            else
                view->SetDropMark(
                    _inventoryDragAndDropModel->CanDrop(_draggedCell, place) ? CellView::DropMark::Accepts
                                                                             : CellView::DropMark::Refuses);
        }
}

void ContainerWindowController::OnSelectionChanged(Ref<GameObject> now, Ref<GameObject>)
{
    // The selection can also move to a button or to nothing, which is ignored.
    const Ref<CellView> cell = now ? now->GetComponent<CellView>() : nullptr;
    if (!cell)
        return;
    // No pointer event comes with this change, so the current pointer data is used and the cell is
    // treated as pressed.
    PointerData pointer = _eventSystemModel->GetPointerData();
    OnPointerDown(*cell, pointer);
}

// Clothes are put on; food, drink and medicine are used up.
void ContainerWindowController::Apply()
{
    // A copy, because moving or using the item may change the selection while the place is still
    // needed.
    const CellInfo selected = Cells().SelectedCell;
    const Ref<CellModel> cell = FindCell(selected);
    if (!cell || cell->IsEmpty())
        return;
    if (cell->Item()->HasProperty(ItemProperty::Name::EquipmentCategory))
        _inventoryDragAndDropModel->Move(selected, SlotFor(*cell->Item()));
    else
        _applyItemModel->ApplyItem(*_containersModel->GetContainer(selected.containerID), *cell);
}

// The order is the order of preference: the stack's own container, then its partner. A stack split
// in the full inventory goes to the hot bar; one from another container has no second choice.
std::vector<ContainerID> ContainerWindowController::DivideTargets(ContainerID from) const
{
    using enum ContainerID;
    if (from == Inventory)
        return {Inventory, HotBar};
    if (from == HotBar)
        return {HotBar, Inventory};
    return {from};
}

// None means either that there is no such container or that it is full; callers treat both alike.
Ref<CellModel> ContainerWindowController::FindEmptyCell(ContainerID id) const
{
    const Ref<ItemsContainer> container = _containersModel->GetContainer(id);
    return container ? container->GetEmptyCell() : nullptr;
}

void ContainerWindowController::Divide()
{
    const CellInfo selected = Cells().SelectedCell;
    const Ref<CellModel> cell = FindCell(selected);
    if (!cell || cell->IsEmpty())
        return;
    _audioSystem->PlayOnce(AudioID::Button);
    const bool hasRoom = std::ranges::any_of(
        DivideTargets(selected.containerID), [this](ContainerID id) { return static_cast<bool>(FindEmptyCell(id)); });
    // With no empty cell and levels left to open, the full inventory popup is shown instead. At
    // the maximum level the split goes on, and PlaceSplitItem drops the new stack.
    if (!hasRoom && !_inventoryViewModel->IsMaxExpandLevel())
        return _fullInventoryModel->ShowFullPopup();
    // Marks the coming split as requested by this window.
    _isDividing = true;
    _divideItemsModel->ShowDividePopup(*_containersModel->GetContainer(selected.containerID), *cell);
}

void ContainerWindowController::PlaceSplitItem(const std::shared_ptr<SavableItem>& item)
{
    // The flag is taken and cleared in one step, so one request accepts at most one stack and a
    // split started elsewhere is ignored.
    if (!std::exchange(_isDividing, false))
        return;
    // The cells are searched again, since they can have filled up while the popup was open.
    for (const ContainerID id : DivideTargets(Cells().SelectedCell.containerID))
        if (const Ref<CellModel> cell = FindEmptyCell(id))
            return cell->SetItem(item);
    // With no room the stack has to be dropped, because no cell holds it yet and it would be lost.
    _dropItemModel->DropItem(item);
}

void ContainerWindowController::Trash()
{
    const CellInfo& selected = Cells().SelectedCell;
    if (!FindCell(selected))
        return;
    _audioSystem->PlayOnce(AudioID::DropItem);
    // Nothing is deleted by this method itself; the popup receives the container and the cell id.
    _deleteItemModel->ShowDeletePopup(*_containersModel->GetContainer(selected.containerID), selected.cellId);
}

void ContainerWindowController::Repair()
{
    const Ref<CellModel> cell = FindCell(Cells().SelectedCell);
    if (!cell || cell->IsEmpty())
        return;
    // The item is set first, so it is in place when the popup opens.
    _repairViewModel->SetItem(cell->Item());
    _inventoryRepairingModel->ShowRepairPopup();
}

void ContainerWindowController::AddCoins()
{
    _viewsSystem->Show(ViewConfigID::Purchases);
}

void ContainerWindowController::AutoStack()
{
    // Only the inventory is stacked; the hot bar keeps its arrangement.
    _inventoryModel->ItemsContainer().AutoStackItems();
}

void ContainerWindowController::Close()
{
    CloseByBackAction(*_audioSystem, *_viewsSystem, View());
}

void ContainerWindowController::ShowCoins()
{
    View()->InventoryMain()->SetCoins(std::to_string(_coinsModel->Coins()));
}

void ContainerWindowController::PlaceExpandButton()
{
    const auto level = static_cast<std::size_t>(_inventoryViewModel->TotalExpandedCountLevel());
    const auto& slots = View()->InventoryMain()->ContainersUnlockSlots();
    // The current level is the index of the next place to sell. With three places, levels 0 to 2
    // have one, and level 3 passes none.
    _expandInventoryModel->SetButtonContainer(level < slots.size() ? slots[level] : Ref<Transform>());
}

void ContainerWindowController::UpdateExpandButton()
{
    _expandInventoryModel->UpdateExpandInventoryButton();
}

void ContainerWindowController::OnInventoryExpanded(int)
{
    // The views stay the same, but the container now counts more cells, so filling the sections
    // again brings passive views to life without new subscriptions.
    FillSections();
    PlaceExpandButton();
    UpdateExpandButton();
}

// The hand of a lesson may drag from a cell that is scrolled out of sight.
void ContainerWindowController::ShowCellToDrag()
{
    ScrollRect& list = *View()->InventoryMain()->ScrollRect();
    const Ref<Transform>& cell = _dragItemViewModel->From();
    // Also called when the hand disappears, and its origin may lie outside this list; in both
    // cases the scroll position is left alone.
    if (!_dragItemViewModel->IsShow() || !cell || !cell->IsChildOf(list.GetTransform()))
        return;
    const auto bottom = [](const Component& element) { return element.GetComponent<RectTransform>()->WorldRect().y; };
    // The cell's position depends on the scrolling, so the list goes to the top before the edges
    // are compared. If the list ends at 100 and the cell at 40, the cell is hidden below and the
    // list goes to its end.
    list.SetNormalizedPosition(1, 1);
    if (bottom(*cell) < bottom(list))
        list.SetNormalizedPosition(1, 0);
}

void ContainerWindowController::OnScrollChanged(float value)
{
    // The margins keep a fade from showing right at its end of the list: 0.97 shows only the
    // bottom fade, 0.5 shows both, and 0.02 only the top one.
    View()->InventoryMain()->SetIsActiveTopFade(value <= 0.95f);
    View()->InventoryMain()->SetIsActiveBottomFade(value >= 0.05f);
}

void ContainerWindowController::OnStartConsume()
{
    // Shows the consumed item and not the selected cell, which may already be empty after giving
    // up its last item.
    ShowSelection(_playerConsumeModel->Item());
    UpdateCells();
    const ContainerID id = _containersModel->GetContainerID(_playerConsumeModel->Container());
    // The effect starts at the cell the item came from; if the window doesn't show that cell,
    // there is none.
    if (const Ref<CellView> view = FindCellView({id, _playerConsumeModel->CellId()}))
        _statsEffectModel->AddStatsEffect(_playerConsumeModel->Item(), view->GetTransform().Position());
}

void ContainerWindowController::OnUpdateConsume()
{
    UpdateCells();
    OnConsumed();
}

void ContainerWindowController::OnEndConsume()
{
    UpdateCells();
    // Unlike during consumption, the selection is evaluated again here: the info returns to what
    // the cell really holds, and WhyNotUse can allow the next item.
    RefreshSelection();
    OnConsumed();
}
} // namespace Game::Views
