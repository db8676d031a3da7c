#pragma once

#include "items/windows/ContainerViews.h"
#include "ui/messages/Refusal.h"
#include "ui/views/WindowViewControllerBase.h"

namespace Game
{
class CellModel;
class ExpandModel;
class ItemsContainer;
class SavableItem;
} // namespace Game

namespace Game::Models
{
class ApplyItemModel;
class CoinsModel;
class CollectCellDataModel;
class ContainersModel;
class DeleteItemModel;
class DivideItemsModel;
class DragItemViewModel;
class DropItemModel;
class EventSystemModel;
class ExpandInventoryModel;
class FullInventoryModel;
class HotBarModel;
class InfoPanelModel;
class InventoryEquipmentModel;
class InventoryModel;
class InventoryRepairingModel;
class InventoryViewModel;
class LocalizationModel;
class NetworkModel;
class PlayerConsumeModel;
class RepairingItemsModel;
class RepairViewModel;
class StatsEffectModel;
} // namespace Game::Models

namespace Game::Views
{
// The base of all windows in which the player moves items between containers: the player's own, chests, stations. It
// shows the cells, passes their events on to drag and drop, and handles the buttons of the inventory. Derived classes
// add their own containers in AddSections; if they override Show and Hide, they must call these.
class ContainerWindowController : public WindowViewControllerBase<ContainerWindowView, IDataViewController>
{
protected:
    // The cells of one container. Cells without a view aren't shown; views without a cell are locked places.
    struct Section
    {
        ContainerID id;
        Ref<ItemsContainer> container;
        std::vector<Ref<CellView>> views; // in the order of the container's cells
    };

    void Show() override;
    void Hide() override;
    void Update() override;

    virtual Models::InventoryCellsViewModelBase& Cells() const = 0;
    virtual void AddSections();
    virtual void SetTexts();
    // Where the info about the selected item is shown.
    virtual const Ref<Transform>& InfoContainer() const = 0;
    virtual void SetEmptyDescriptionVisible(bool isVisible) = 0;
    // The containers for a part that is split off a stack, in order of preference.
    virtual std::vector<ContainerID> DivideTargets(ContainerID from) const;
    virtual Ref<CellModel> FindEmptyCell(ContainerID id) const;
    // Called when an item was selected, or none.
    virtual void ShowSelection(const std::shared_ptr<SavableItem>& item);
    virtual void OnConsumed() {}
    // Adds what the window's own container does with an item in it.
    virtual void ShowWork(CellData& /*data*/, const SavableItem& /*item*/) const {}
    virtual void OnPointerDown(CellView& cell, PointerData& pointer);

    void AddSection(ContainerID id, std::vector<Ref<CellView>> views);
    void ListenTo(const std::vector<Ref<CellView>>& views);
    // For containers with cells that can be bought: returns the views of the cells that are open. The first view takes
    // the place of the button that sells cells once nothing is left to buy, and shows the last cell. Places that no
    // purchase can open are hidden.
    static std::vector<Ref<CellView>> ArrangeOpenCells(
        const std::vector<Ref<CellView>>& all, int countOpen, const ExpandModel& expansion);
    const std::vector<Section>& Sections() const { return _sections; }
    // Call this when the cells of a container may have other views.
    void RebuildSections();
    void UpdateCells();
    Ref<CellView> FindCellView(const Models::CellInfo& cell) const;
    Ref<CellModel> FindCell(const Models::CellInfo& cell) const;
    static MaybeRefusal NothingSelected(); // for buttons that need a selected item
    void RefreshSelection() { OnChangeSelected(Cells().SelectedCell); }

    Injected<Models::ApplyItemModel> _applyItemModel;
    Injected<Models::CoinsModel> _coinsModel;
    Injected<Models::CollectCellDataModel> _collectCellDataModel;
    Injected<Models::ContainersModel> _containersModel;
    Injected<Models::DeleteItemModel> _deleteItemModel;
    Injected<Models::DivideItemsModel> _divideItemsModel;
    Injected<Models::DragItemViewModel> _dragItemViewModel;
    Injected<Models::DropItemModel> _dropItemModel;
    Injected<Models::EventSystemModel> _eventSystemModel;
    Injected<Models::ExpandInventoryModel> _expandInventoryModel;
    Injected<Models::FullInventoryModel> _fullInventoryModel;
    Injected<Models::HotBarModel> _hotBarModel;
    Injected<Models::InfoPanelModel> _infoPanelModel;
    Injected<Models::InventoryDragAndDropModel> _inventoryDragAndDropModel;
    Injected<Models::InventoryEquipmentModel> _inventoryEquipmentModel;
    Injected<Models::InventoryModel> _inventoryModel;
    Injected<Models::InventoryRepairingModel> _inventoryRepairingModel;
    Injected<Models::InventoryViewModel> _inventoryViewModel;
    Injected<Models::LocalizationModel> _localizationModel;
    Injected<Models::NetworkModel> _networkModel;
    Injected<Models::PlayerConsumeModel> _playerConsumeModel;
    Injected<Models::RepairingItemsModel> _repairingItemsModel;
    Injected<Models::RepairViewModel> _repairViewModel;
    Injected<Models::StatsEffectModel> _statsEffectModel;

private:
    void ListenToCells();
    void ListenToModels();
    void ListenToButtons();
    void FillSections();
    void UpdateCell(const Section& section, int cellId);
    void OnCellChanged(CellModel& cell);
    void OnChangeSelected(const Models::CellInfo& cell);
    void OnChangeHighlighted(const Models::CellInfo& cell);
    void OnIsHasDragChanged();
    Ref<GameObject> GetCellObject(ContainerID containerID, int cellId);
    Ref<GameObject> GetApplyButtonObject();

    void OnPointerUp(CellView& cell, PointerData& pointer);
    void OnPointerExit(CellView& cell, PointerData& pointer);
    void OnClick(CellView& cell, PointerData& pointer);
    void OnDragBegin(CellView& cell, PointerData& pointer);
    void OnDrag(CellView& cell, PointerData& pointer);
    void OnDragEnd(CellView& cell, PointerData& pointer);
    void OnSelectionChanged(Ref<GameObject> now, Ref<GameObject> before);

    MaybeRefusal WhyNotUse(const SavableItem& item) const;
    static MaybeRefusal WhyNotDivide(const SavableItem& item);
    MaybeRefusal WhyNotRepair(const SavableItem& item) const;
    Models::CellInfo SlotFor(const SavableItem& clothes) const;
    void Apply();
    void Divide();
    void PlaceSplitItem(const std::shared_ptr<SavableItem>& item);
    void EndDivide() { _isDividing = false; }
    void Trash();
    void Repair();
    void AddCoins();
    void AutoStack();
    void Close();

    void ShowCoins();
    void PlaceExpandButton();
    void UpdateExpandButton();
    void OnInventoryExpanded(int level);
    void ShowCellToDrag();
    void OnScrollChanged(float value);
    void OnStartConsume();
    void OnUpdateConsume();
    void OnEndConsume();

    std::vector<Section> _sections;
    Models::CellInfo _draggedCell; // its item is at the pointer
    bool _isDividing = false;
};
} // namespace Game::Views
