#include "control/look/RaycastData.h"
#include "control/player/PlayerEventHandler.h"
#include "items/containers/ContainersModel.h"
#include "items/containers/ExpandsModel.h"
#include "items/containers/HotBarModel.h"
#include "items/containers/InventoryModel.h"
#include "items/definitions/ItemData.h"
#include "items/service/InventoryOperationsModel.h"
#include "items/windows/ContainerWindowController.h"
#include "items/windows/ExpandInventory.h"
#include "items/windows/ItemPopups.h"
#include "items/windows/LootCells.h"
#include "items/world/LootObject.h"
#include "services/online/NetworkModel.h"
#include "services/purchases/PurchasesModel.h"
#include "services/purchases/WatchOffer.h"
#include "services/settings/RemoteSettingsModel.h"
#include "ui/audio/AudioSystem.h"
#include "ui/hud/CommonViews.h"
#include "ui/localization/LocalizationModel.h"
#include "ui/views/ViewsSystem.h"

using namespace Game::Models;

namespace Game::Views
{
// A barrel, crate or chest beside what the player carries. Some chests have locked cells that can be bought.
class InventoryLootViewController : public ContainerWindowController
{
protected:
    void Show() override;
    void Hide() override;

private:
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
    ItemsContainer& Container() const { return _lootObject->ItemsContainer(); }
    std::vector<Ref<CellView>> OpenCellViews() const;
    void ShowTakeAllButton();
    void OnLootChanged(CellModel&) { ShowTakeAllButton(); }
    void Take();
    void TakeAll();
    bool TryAddAllItems(CellModel& from, ItemsContainer& to);

    // The settings that tell how cells are bought; none for what can't be expanded.
    const RemoteSettings::IRemoteSettingsExpand* Expansion() const;
    bool IsWatchOffered(const RemoteSettings::IRemoteSettingsExpand& expansion) const;
    void ShowAddCellButton();
    void HideAddCellButton();
    void UpdateAddCellButton();
    void BuyCell();
    void OnExpandLoot(int level);

    Injected<InventoryLootViewModel> _inventoryLootViewModel;
    Injected<LootGroupModel> _lootGroupModel;
    Injected<InventoryOperationsModel> _inventoryOperationsModel;
    Injected<ExpandsModel> _expandsModel;
    Injected<ExpandRemoteSettings> _expandRemoteSettings;
    Injected<RemoteSettingsModel> _remoteSettingsModel;
    Injected<PurchasesModel> _purchasesModel;
    Injected<Sundrift::PlayerEventHandler> _playerEventHandler;

    Ref<LootObject> _lootObject;
    std::shared_ptr<ExpandModel> _expandModel;
    Ref<AddCellWatchView> _addCellView; // of either kind
};
REGISTER_TYPE(InventoryLootViewController)

void InventoryLootViewController::Show()
{
    using Self = InventoryLootViewController;
    _lootObject = FindLoot();
    _lootGroupModel->ActiveLoot = _lootObject ? Ref<IContainerOwner>(*_lootObject) : nullptr;
    _expandModel = _expandsModel->Get(_lootObject ? _lootObject->ExpandGroup() : ExpandGroup::None);
    ListenTo(Loot().LootCells());
    ContainerWindowController::Show(); // without a container it closes again
    if (!_lootObject)
        return;
    Listen(_expandModel->OnExpand, &Self::OnExpandLoot);
    Listen(Container().OnChangeCell, &Self::OnLootChanged);
    Listen(_networkModel->OnInternetConnectionStateChange, &Self::UpdateAddCellButton);
    Listen(Loot().OnTake, &Self::Take);
    Listen(Loot().OnTakeAll, &Self::TakeAll);
    ShowAddCellButton();
    _inventoryLootViewModel->SetShow(true);
}

void InventoryLootViewController::Hide()
{
    HideAddCellButton();
    ContainerWindowController::Hide();
    _inventoryLootViewModel->SetShow(false);
}

Ref<LootObject> InventoryLootViewController::FindLoot() const
{
    if (const auto data = std::dynamic_pointer_cast<InventoryLootViewControllerData>(Data()); data && data->LootObject)
        return data->LootObject;
    const auto look = _playerEventHandler->RaycastData.Value();
    return look && look->HitObject() ? look->HitObject()->GetComponent<LootObject>() : nullptr;
}

void InventoryLootViewController::AddSections()
{
    ContainerWindowController::AddSections();
    if (_lootObject)
        Container().AddCells(std::max(CountOpenCells(*_lootObject) - Container().CountCells(), 0));
    AddSection(ContainerID::Loot, OpenCellViews());
}

// The first view takes the place of the button that buys cells, once there is nothing left to buy: it shows the last
// cell. Places that no purchase can open aren't seen.
std::vector<Ref<CellView>> InventoryLootViewController::OpenCellViews() const
{
    if (!_lootObject)
        return {};
    const std::vector<Ref<CellView>>& all = Loot().LootCells();
    const int open = std::min(CountOpenCells(*_lootObject), static_cast<int>(all.size()) - 1);
    const int last = open + _expandModel->ExpandLevelMax() - _expandModel->ExpandLevel();
    const bool isMax = _expandModel->IsMaxLevel();
    Loot().SetIsVisibleFirstLootCell(isMax);
    std::vector<Ref<CellView>> views;
    for (int i = 1; i < static_cast<int>(all.size()); ++i)
    {
        const Ref<CellView>& view = all[static_cast<std::size_t>(i)];
        view->SetAsPassive();
        view->GetGameObject().SetActive(i <= (isMax ? open - 1 : last));
        if (i < open || (i == open && !isMax))
            views.push_back(view);
    }
    if (isMax && open > 0)
        views.push_back(all.front());
    return views;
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
    std::vector<ContainerID> targets = ContainerWindowController::DivideTargets(from == Loot ? Inventory : from);
    if (_lootObject && _lootObject->IsStorage())
        targets.insert(from == Loot ? targets.begin() : targets.end(), Loot);
    return targets;
}

Ref<CellModel> InventoryLootViewController::FindEmptyCell(ContainerID id) const
{
    const Ref<CellModel> cell = ContainerWindowController::FindEmptyCell(id);
    return id == ContainerID::Loot && cell && !CanPutIntoLoot(cell->Id) ? nullptr : cell;
}

void InventoryLootViewController::ShowSelection(const std::shared_ptr<SavableItem>& item)
{
    ContainerWindowController::ShowSelection(item);
    Loot().SetIsVisibleTakeButton(item && Cells().SelectedCell.containerID == ContainerID::Loot);
    ShowTakeAllButton();
}

void InventoryLootViewController::ShowTakeAllButton()
{
    bool hasItems = false;
    for (int i = 0; _lootObject && i < std::min(CountOpenCells(*_lootObject), Container().CountCells()); ++i)
        hasItems |= Container().IsHasItemInCell(i);
    Loot().SetIsVisibleTakeAllButton(hasItems);
}

void InventoryLootViewController::Take()
{
    _audioSystem->PlayOnce(AudioID::PickUp);
    if (const Ref<CellModel> cell = FindCell(Cells().SelectedCell))
        TryAddAllItems(*cell, _inventoryModel->ItemsContainer());
}

void InventoryLootViewController::TakeAll()
{
    for (int i = 0; i < std::min(CountOpenCells(*_lootObject), Container().CountCells()); ++i)
    {
        CellModel& cell = Container().GetCell(i);
        if (TryAddAllItems(cell, _inventoryModel->ItemsContainer()) ||
            TryAddAllItems(cell, _hotBarModel->ItemsContainer()))
            continue;
        _fullInventoryModel->ShowFullPopup();
        break;
    }
    Cells().RemoveSelectCell();
    Cells().RemoveHighlightCell();
    _audioSystem->PlayOnce(AudioID::PickUp);
    _inventoryLootViewModel->TakeAllButtonClicked();
}

// Tells whether the cell is empty now.
bool InventoryLootViewController::TryAddAllItems(CellModel& from, ItemsContainer& to)
{
    if (from.IsEmpty())
        return true;
    const std::shared_ptr<SavableItem> item = from.Item();
    if (item->ItemData->IsNeverCarried())
    {
        from.SetItem(nullptr);
        _inventoryOperationsModel->AddItemToPlayer(item->Name(), item->Count());
        return true;
    }
    if (!item->IsCanStackable())
    {
        const Ref<CellModel> cell = to.GetEmptyCell();
        if (!cell)
            return false;
        from.SetItem(nullptr);
        cell->SetItem(item);
        return true;
    }
    const int left = to.AddItemsData(*item, item->Count());
    if (left > 0)
        item->SetCount(left);
    else
        from.SetItem(nullptr);
    return left == 0;
}

const RemoteSettings::IRemoteSettingsExpand* InventoryLootViewController::Expansion() const
{
    const RemoteSettingID id = _expandRemoteSettings->Get(_lootObject->ExpandGroup());
    return id == RemoteSettingID::None ? nullptr
                                       : &_remoteSettingsModel->Get<RemoteSettings::IRemoteSettingsExpand>(id);
}

bool InventoryLootViewController::IsWatchOffered(const RemoteSettings::IRemoteSettingsExpand& expansion) const
{
    return Purchases::IsWatchOffered(
        *_purchasesModel, *_networkModel, expansion.PurchaseIDBuySlotWatch(), expansion.IsBuySlotGold);
}

void InventoryLootViewController::ShowAddCellButton()
{
    const auto* const expansion = Expansion();
    if (!expansion || _expandModel->IsMaxLevel())
        return;
    const Ref<Transform>& container = Loot().ContainerExpandLootCell();
    if (IsWatchOffered(*expansion))
    {
        if (const auto advert =
                _purchasesModel->GetInfo<Purchases::IWatchPurchase>(expansion->PurchaseIDBuySlotWatch()))
            advert->Prepare();
        _addCellView = _viewsSystem->Show<AddCellWatchView>(ViewConfigID::AddCellWatch, container);
    }
    else if (const auto view = _viewsSystem->Show<AddCellGoldView>(ViewConfigID::AddCellGold, container))
    {
        view->SetTextGoldValue(Purchases::CoinCostText(*_purchasesModel, expansion->PurchaseIDBuySlotGold()));
        _addCellView = view;
    }
    if (!_addCellView)
        return;
    _addCellView->GetTransform().SetLocalPosition({0, 0, 0});
    _addCellView->OnClick.Add(this, &InventoryLootViewController::BuyCell);
}

void InventoryLootViewController::HideAddCellButton()
{
    const Ref<AddCellWatchView> view = std::exchange(_addCellView, nullptr);
    if (!view)
        return;
    view->OnClick.Remove(this, &InventoryLootViewController::BuyCell);
    _viewsSystem->Hide(view);
}

void InventoryLootViewController::UpdateAddCellButton()
{
    HideAddCellButton();
    ShowAddCellButton();
}

void InventoryLootViewController::BuyCell()
{
    const auto* const expansion = Expansion();
    if (!expansion || _expandModel->IsMaxLevel())
        return;
    const bool isWatch = IsWatchOffered(*expansion);
    // What was paid for opens, also if the window is closed by then.
    _purchasesModel->Purchase(
        isWatch ? expansion->PurchaseIDBuySlotWatch() : expansion->PurchaseIDBuySlotGold(),
        [views = Ref<ViewsSystem>(_viewsSystem), expand = _expandModel, isWatch](PurchaseResult result)
        {
            if (result == PurchaseResult::Successfully)
                expand->ExpandCells();
            else if (!isWatch)
                views->Show(ViewConfigID::Purchases);
        });
}

void InventoryLootViewController::OnExpandLoot(int)
{
    UpdateAddCellButton();
    RebuildSections();
}
} // namespace Game::Views
