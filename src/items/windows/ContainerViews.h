#pragma once

#include "items/windows/CellViews.h"
#include "items/windows/InventoryDragAndDropModel.h"
#include "ui/messages/Refusal.h"

class ScrollRect;
class Scrollbar;

// The windows that show containers, and their parts.
namespace Game::Views
{
class DisablableButtonView;

// The inventory with its buttons. It is part of each window with containers.
class InventoryMainView : public Component
{
public:
    const Ref<DisablableButtonView>& ApplyButtonView() const { return _applyButton; }
    const Ref<DisablableButtonView>& RepairButton() const { return _repairButton; }
    const std::vector<Ref<CellView>>& InventoryCells() const { return _inventoryCells; } // more than the inventory has
    // The places of the buttons that sell more cells, for each level.
    const std::vector<Ref<Transform>>& ContainersUnlockSlots() const { return _containersUnlockSlot; }
    const Ref<class Scrollbar>& Scrollbar() const { return _scrollbar; }
    const Ref<class ScrollRect>& ScrollRect() const { return _scrollRect; }
    float ScrollValue() const; // 1 at the top

    void SetCoins(std::string_view text);
    void SetBluePrints(std::string_view text);
    void SetTextInventoryTitle(std::string_view text);
    // Each of them is active without a refusal.
    void SetIsActiveApplyButton(const MaybeRefusal& refusal);
    void SetIsActiveRepairButton(const MaybeRefusal& refusal);
    void SetIsActiveDivideButton(const MaybeRefusal& refusal);
    void SetIsActiveTrashButton(const MaybeRefusal& refusal);
    void SetIsActiveTopFade(bool isActive);
    void SetIsActiveBottomFade(bool isActive);

    Event<> OnApplyItem, OnDivideItems, OnAutoStackItems, OnTrash, OnAddCoins, OnRepairItem;
    Event<float> OnScrollChanged;
    void ActionApplyItem() { OnApplyItem(); }
    void ActionDivideItems() { OnDivideItems(); }
    void ActionAutoStackItems() { OnAutoStackItems(); }
    void ActionTrash() { OnTrash(); }
    void ActionAddCoins() { OnAddCoins(); }
    void ActionRepairItem() { OnRepairItem(); }
    void ActionScrollChanged() { OnScrollChanged(ScrollValue()); }

    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

private:
    Ref<DisablableButtonView> _applyButton, _repairButton, _divideButton, _trashButton;
    std::vector<Ref<CellView>> _inventoryCells;
    Ref<Label> _coinsValue;
    Ref<Label> _blueprintsValue; // may be none
    Ref<Label> _inventoryTitle;
    std::vector<Ref<Transform>> _containersUnlockSlot;
    Ref<GameObject> _topFade, _bottomFade;
    Ref<class Scrollbar> _scrollbar;
    Ref<class ScrollRect> _scrollRect;
};

// The player's equipment: a cell for each slot. An empty slot shows the outline of a fitting item.
class InventoryEquipmentView : public Component
{
public:
    const std::vector<Ref<CellView>>& EquipmentCells() const { return _equipmentCells; }
    void OnEnable() override;
    void Describe(Fields& fields) override;

private:
    void ShowDarkIcon(CellView& cell, const CellData& data);

    std::vector<Ref<CellView>> _equipmentCells;
    std::vector<Ref<GameObject>> _equipmentCellDarkIcons;
};

// The player's name and condition, and the place for the info about the selected item.
class InventoryPlayerDataView : public Component
{
public:
    const Ref<Transform>& Container() const { return _container; }

    void SetHealth(int current, int max);
    void SetEat(int current, int max);
    void SetWater(int current, int max);
    void SetHealthSize(int size);
    void SetEatSize(int size);
    void SetWaterSize(int size);
    void SetImagePlayer(std::string_view sprite);
    void SetNamePlayer(std::string_view name);
    void SetEmptyDescriptionVisible(bool isVisible);

    void Describe(Fields& fields) override;

private:
    Ref<Label> _heathValue, _healthValueMax, _eatValue, _eatValueMax, _waterValue, _waterValueMax;
    Ref<Image> _playerImage;
    Ref<Label> _playerName;
    Ref<Transform> _container;
    Ref<GameObject> _emptyDescription; // visible while no item is selected
};

// The section of a chest or barrel. Its first cell is only visible when all cells were bought.
class InventoryLootSectionView : public Component
{
public:
    const Ref<DisablableButtonView>& TakeAllButtonView() const { return _takeAllButton; }
    const Ref<DisablableButtonView>& TakeButtonView() const { return _takeButton; }
    const Ref<Transform>& Container() const { return _container; }
    const std::vector<Ref<CellView>>& LootCells() const { return _lootCells; }
    const Ref<Transform>& ContainerExpandLootCell() const { return _containerExpandLootCell; }

    void SetIsVisibleTakeButton(const MaybeRefusal& refusal); // active without one, else it says why not
    void SetIsVisibleTakeAllButton(const MaybeRefusal& refusal);
    void SetTextLootBoxTitle(std::string_view text);
    void SetEmptyDescriptionVisible(bool isVisible);

    Event<> OnTakeAll, OnTake;
    void ActionTakeAll() { OnTakeAll(); }
    void ActionTake() { OnTake(); }

    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

private:
    Ref<DisablableButtonView> _takeAllButton, _takeButton;
    Ref<Transform> _container;
    std::vector<Ref<CellView>> _lootCells;
    Ref<Transform> _containerExpandLootCell;
    Ref<Label> _lootBoxTitle;
    Ref<GameObject> _emptyDescription;
};

// The base of all item windows.
class ContainerWindowView : public ViewBase, public IDragAndDropInventoryView
{
public:
    const Ref<InventoryMainView>& InventoryMain() const { return _inventoryMain; }
    const Ref<InventoryHotBarView>& InventoryHotBar() const { return _inventoryHotBar; }

    void SetIsVisibleDragAndDrop(bool isVisible) override;
    void SetDragAndDropIcon(std::string_view sprite) override;
    void SetDragAndDropPosition(Vector2 position) override;
    void SetDragAndDropRefused(bool isRefused) override;

    Event<> OnClose;
    void ActionClose() { OnClose(); }

    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

private:
    Ref<InventoryMainView> _inventoryMain;
    Ref<InventoryHotBarView> _inventoryHotBar;
    Ref<GameObject> _dragAndDrop; // must let pointers through
    Ref<Image> _dragAndDropIcon;
    Ref<GameObject> _dragAndDropRefused;
};

class InventoryPlayerView : public ContainerWindowView
{
public:
    const Ref<InventoryPlayerDataView>& InventoryPlayerData() const { return _inventoryPlayerData; }
    const Ref<class InventoryEquipmentView>& InventoryEquipmentView() const { return _inventoryEquipmentView; }
    void Describe(Fields& fields) override;

private:
    Ref<InventoryPlayerDataView> _inventoryPlayerData;
    Ref<class InventoryEquipmentView> _inventoryEquipmentView;
};

class InventoryLootView : public ContainerWindowView
{
public:
    const Ref<InventoryLootSectionView>& InventoryLootSection() const { return _inventoryLootSection; }
    void Describe(Fields& fields) override;

private:
    Ref<InventoryLootSectionView> _inventoryLootSection;
};
} // namespace Game::Views
