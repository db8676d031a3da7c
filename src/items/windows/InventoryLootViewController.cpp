/*
 * Runs the window of a loot container: finds the container, lists its open cells beside the
 * player's items, and moves items out of it. The container comes from the window's data or from
 * what the player looks at, and is kept for as long as the window uses it. Taking one item and
 * taking everything go through the same steps, which try the places for an item in turn and may
 * split a stack between them. Buying a cell raises the expansion event, after which the purchase
 * button, the sections and the take-all button are refreshed.
 */
#include "control/look/RaycastData.h"
#include "control/player/PlayerEventHandler.h"
#include "core/ids/AudioID.h"
#include "core/ids/ItemIDs.h"
#include "core/ids/LocalizationKeyID.h"
#include "core/ids/ViewConfigID.h"
#include "items/containers/ContainersModel.h"
#include "items/containers/ExpandsModel.h"
#include "items/containers/HotBarModel.h"
#include "items/containers/InventoryModel.h"
#include "items/definitions/ItemData.h"
#include "items/service/InventoryOperationsModel.h"
#include "items/windows/ContainerWindowController.h"
#include "items/windows/ItemPopups.h"
#include "items/windows/LootCells.h"
#include "items/windows/PurchaseButton.h"
#include "items/world/LootObject.h"
#include "services/online/NetworkModel.h"
#include "services/settings/RemoteSettingsModel.h"
#include "story/tutorial/TutorialHilight.h"
#include "ui/audio/AudioSystem.h"
#include "ui/hud/CommonViews.h"
#include "ui/localization/LocalizationModel.h"
#include "ui/views/ViewsSystem.h"

using namespace Game::Models;

namespace Game::Views
{
// Shows a barrel, crate or chest beside the player's own items. Some chests have locked cells that can be bought.
class InventoryLootViewController : public ContainerWindowController
{
protected:
    void Show() override;
    void Hide() override;

private:
    // Casting to a reference throws std::bad_cast if this controller is paired with a different
    // kind of view.
    const InventoryLootView& Window() const { return dynamic_cast<const InventoryLootView&>(*View()); }
    InventoryLootSectionView& Loot() const { return *Window().InventoryLootSection(); }
    InventoryCellsViewModelBase& Cells() const override { return *_inventoryLootViewModel; }
    const Ref<Transform>& InfoContainer() const override { return Loot().Container(); }
    void SetEmptyDescriptionVisible(bool isVisible) override { Loot().SetEmptyDescriptionVisible(isVisible); }
    void AddSections() override;
    void SetTexts() override;
    std::vector<ContainerID> DivideTargets(ContainerID from) const override;
    Ref<CellModel> FindEmptyCell(ContainerID id) const override;
    void ShowSelection(const std::shared_ptr<SavableItem>& item) override;

    Ref<LootObject> FindLoot() const;
    // Needs a container. Callers either test _lootObject first or run from events that Show
    // subscribes to after its own test.
    ItemsContainer& Container() const { return _lootObject->ItemsContainer(); }
    void ShowTakeAllButton();
    void OnLootChanged(CellModel&) { ShowTakeAllButton(); }
    void Take();
    void TakeAll();
    bool TakeFrom(CellModel& cell);
    void ShowHighlight();
    bool TryAddAllItems(CellModel& from, ItemsContainer& to);

    // The settings for buying cells; none for containers that can't be expanded.
    const RemoteSettings::IRemoteSettingsExpand* Expansion() const;
    void ShowAddCellButton();
    void OnExpandLoot(int level);

    Injected<InventoryLootViewModel> _inventoryLootViewModel;
    Injected<LootGroupModel> _lootGroupModel;
    Injected<InventoryOperationsModel> _inventoryOperationsModel;
    Injected<ExpandsModel> _expandsModel;
    Injected<ExpandRemoteSettings> _expandRemoteSettings;
    Injected<RemoteSettingsModel> _remoteSettingsModel;
    Injected<Sundrift::PlayerEventHandler> _playerEventHandler;

    // Looked up again on each Show, and null if there was nothing to open. AddSections, SetTexts,
    // DivideTargets and ShowTakeAllButton handle that case.
    Ref<LootObject> _lootObject;
    std::shared_ptr<ExpandModel> _expandModel;
    PurchaseButton _addCellButton;
};
REGISTER_TYPE(InventoryLootViewController)

void InventoryLootViewController::Show()
{
    using Self = InventoryLootViewController;
    // The container and its expansion state are set before the base class takes over, because the
    // overrides of AddSections and SetTexts read them.
    _lootObject = FindLoot();
    // Without a container this is set to null, so that the one opened before doesn't stay active.
    _lootGroupModel->ActiveLoot = _lootObject ? Ref<IContainerOwner>(*_lootObject) : nullptr;
    _expandModel = _expandsModel->Get(_lootObject ? _lootObject->ExpandGroup() : ExpandGroup::None);
    ListenTo(Loot().LootCells());
    ContainerWindowController::Show(); // without a container, it closes the window again
    if (!_lootObject)
        return;
    Listen(_expandModel->OnExpand, &Self::OnExpandLoot);
    Listen(Container().OnChangeCell, &Self::OnLootChanged);
    Listen(_networkModel->OnInternetConnectionStateChange, &Self::ShowAddCellButton);
    Listen(Loot().OnTake, &Self::Take);
    Listen(Loot().OnTakeAll, &Self::TakeAll);
    Listen(_inventoryLootViewModel->OnTakeAllButtonClickedChanged, &Self::ShowHighlight);
    // The events above report later changes, so the first state of the button and the highlight is
    // set by hand.
    ShowAddCellButton();
    ShowHighlight();
    _inventoryLootViewModel->SetShow(true);
}

void InventoryLootViewController::Hide()
{
    _addCellButton.Hide();
    ContainerWindowController::Hide();
    _inventoryLootViewModel->SetShow(false);
}

Ref<LootObject> InventoryLootViewController::FindLoot() const
{
    // A container named in the window's data wins over the one in view. If the data is missing or
    // of another type, the cast gives null and the search goes on with the raycast.
    if (const auto data = std::dynamic_pointer_cast<InventoryLootViewControllerData>(Data()); data && data->LootObject)
        return data->LootObject;
    const auto look = _playerEventHandler->RaycastData.Value();
    return look && look->HitObject() ? look->HitObject()->GetComponent<LootObject>() : nullptr;
}

void InventoryLootViewController::AddSections()
{
    ContainerWindowController::AddSections();
    // The section is added even without a container, just with no cells.
    if (!_lootObject)
        return AddSection(ContainerID::Loot, {});
    const int countOpen = CountOpenCells(*_lootObject);
    // Makes up for cells that are open but not in the container yet. With 6 open and 4 present it
    // adds 2; with 8 present, max(-2, 0) adds none, and nothing is removed.
    Container().AddCells(std::max(countOpen - Container().CountCells(), 0));
    AddSection(ContainerID::Loot, ArrangeOpenCells(Loot().LootCells(), countOpen, *_expandModel));
}

void InventoryLootViewController::SetTexts()
{
    ContainerWindowController::SetTexts();
    const LocalizationKeyID name = _lootObject ? _lootObject->NameKeyID() : LocalizationKeyID::None;
    Loot().SetTextLootBoxTitle(name == LocalizationKeyID::None ? "" : _localizationModel->GetString(name));
    Loot().TakeButtonView()->SetText(_localizationModel->GetString(LocalizationKeyID::LootBoxMenu_TakeBtn));
    Loot().TakeAllButtonView()->SetText(_localizationModel->GetString(LocalizationKeyID::LootBoxMenu_TakeAllBtn));
}

std::vector<ContainerID> InventoryLootViewController::DivideTargets(ContainerID from) const
{
    using enum ContainerID;
    // A stack in the loot is divided as if it lay in the inventory, so the player's own places are
    // offered. Storage is a target as well: first for a stack that is already there, last for
    // others. A base list of X, Y becomes Loot, X, Y or X, Y, Loot.
    std::vector<ContainerID> targets = ContainerWindowController::DivideTargets(from == Loot ? Inventory : from);
    if (_lootObject && _lootObject->IsStorage())
        targets.insert(from == Loot ? targets.begin() : targets.end(), Loot);
    return targets;
}

Ref<CellModel> InventoryLootViewController::FindEmptyCell(ContainerID id) const
{
    const Ref<CellModel> cell = ContainerWindowController::FindEmptyCell(id);
    // An empty loot cell that doesn't accept items is reported as no cell.
    return id == ContainerID::Loot && cell && !CanPutIntoLoot(cell->Id) ? nullptr : cell;
}

void InventoryLootViewController::ShowSelection(const std::shared_ptr<SavableItem>& item)
{
    ContainerWindowController::ShowSelection(item);
    using enum LocalizationKeyID;
    // Taking is refused for an item that already belongs to the player, with its own explanation.
    // For an item in the loot there may be no refusal, and without an item the reason is that
    // nothing is selected.
    const bool isOwn = item && Cells().SelectedCell.containerID != ContainerID::Loot;
    Loot().SetIsVisibleTakeButton(
        isOwn  ? Refusal{item->ItemData->Icon, Why_YoursAlready, Why_YoursAlready_Help}
        : item ? MaybeRefusal()
               : NothingSelected());
    ShowTakeAllButton();
}

void InventoryLootViewController::ShowTakeAllButton()
{
    bool hasItems = false;
    // The test of _lootObject comes first and keeps Container() from being called without one. The
    // smaller count is the limit, as a container can have locked cells: with 4 open out of 6,
    // cells 0 to 3 are looked at.
    for (int i = 0; _lootObject && i < std::min(CountOpenCells(*_lootObject), Container().CountCells()); ++i)
        hasItems |= Container().IsHasItemInCell(i);
    Loot().SetIsVisibleTakeAllButton(hasItems ? MaybeRefusal() : Refusal{"chest", LocalizationKeyID::Why_Empty});
}

void InventoryLootViewController::Take()
{
    const Ref<CellModel> cell = FindCell(Cells().SelectedCell);
    // The sound means that the cell is empty now. If part of a stack stays behind, TakeFrom
    // returns false and shows the popup instead.
    if (cell && TakeFrom(*cell))
        _audioSystem->PlayOnce(AudioID::PickUp);
}

// If there isn't room for everything, the player is told so.
bool InventoryLootViewController::TakeFrom(CellModel& cell)
{
    if (cell.IsEmpty())
        return true;
    // Each place may take a part and leave the rest to the next one. Of 10 items, the first may
    // take 6, which leaves a stack of 4 for the second.
    for (const Ref<ItemsContainer>& place : InventoryOperationsModel::PlacesFor(*cell.Item()->ItemData))
        if (TryAddAllItems(cell, *place))
            return true;
    _fullInventoryModel->ShowFullPopup();
    return false;
}

void InventoryLootViewController::ShowHighlight()
{
    TutorialHilightAndAnimation::Set(
        Loot().TakeAllButtonView()->GetGameObject(), _inventoryLootViewModel->IsTakeAllButtonHilight());
}

void InventoryLootViewController::TakeAll()
{
    // Locked cells are left out, and so are open ones that the container doesn't have yet.
    const int count = std::min(CountOpenCells(*_lootObject), Container().CountCells());
    for (int i = 0; i < count; ++i)
        TakeFrom(Container().GetCell(i)); // what finds no room doesn't keep the rest from what does
    Cells().RemoveSelectCell();
    Cells().RemoveHighlightCell();
    _audioSystem->PlayOnce(AudioID::PickUp);
    _inventoryLootViewModel->TakeAllButtonClicked();
}

// Returns whether the cell is empty afterwards.
bool InventoryLootViewController::TryAddAllItems(CellModel& from, ItemsContainer& to)
{
    if (from.IsEmpty())
        return true;
    // Shares ownership, so the item outlives its removal from the cell below.
    const std::shared_ptr<SavableItem> item = from.Item();
    // These items need no room, so the given container isn't used and the attempt succeeds.
    if (item->ItemData->IsNeverCarried())
    {
        from.SetItem(nullptr);
        _inventoryOperationsModel->AddItemToPlayer(item->Name(), item->Count());
        return true;
    }
    if (!item->IsCanStackable())
    {
        // The free cell is found before the source is touched, so a failure changes nothing. The
        // same item object then moves over, which keeps its state.
        const Ref<CellModel> cell = to.GetEmptyCell();
        if (!cell)
            return false;
        from.SetItem(nullptr);
        cell->SetItem(item);
        return true;
    }
    // Adds as much as fits and gets back the rest. For 10 items and room for 7, left is 3: the
    // stack in the source cell shrinks to 3, and false tells TakeFrom to try the next place.
    const int left = to.AddItemsData(*item, item->Count());
    if (left > 0)
        item->SetCount(left);
    else
        from.SetItem(nullptr);
    return left == 0;
}

const RemoteSettings::IRemoteSettingsExpand* InventoryLootViewController::Expansion() const
{
    // Uses _lootObject unchecked, so it must not be called before Show has made sure that there is
    // one.
    const RemoteSettingID id = _expandRemoteSettings->Get(_lootObject->ExpandGroup());
    return id == RemoteSettingID::None ? nullptr
                                       : &_remoteSettingsModel->Get<RemoteSettings::IRemoteSettingsExpand>(id);
}

void InventoryLootViewController::ShowAddCellButton()
{
    const auto* const expansion = Expansion();
    // Also runs after each expansion, so the button disappears once the last level is reached.
    if (!expansion || _expandModel->IsMaxLevel())
        return _addCellButton.Hide();
    _addCellButton.Show(
        {ViewConfigID::AddCellWatch, ViewConfigID::AddCellGold, expansion->PurchaseIDBuySlotWatch(),
         expansion->PurchaseIDBuySlotGold(), expansion->IsBuySlotGold},
        Loot().ContainerExpandLootCell(), [expand = _expandModel] { expand->ExpandCells(); });
}

void InventoryLootViewController::OnExpandLoot(int)
{
    ShowAddCellButton();
    // Comes before the take-all button is updated, since that one counts the container's cells.
    RebuildSections();
    ShowTakeAllButton();
}
} // namespace Game::Views
