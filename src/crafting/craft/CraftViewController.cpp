/*
 * Runs the crafting window: it draws the state of CraftModel and CraftViewModel as cells and
 * buttons, and turns clicks into calls on those models. A click on a cell only changes the
 * selection in CraftViewModel; the event that follows leads back to Refresh, which redraws the
 * recipes, resources, buttons and description. The strip of crafts is drawn separately in Update.
 * Craft, Cancel and Study act on the selection and check their conditions again before they move
 * items or blueprints.
 */
#include "base/shelter/SheltersModel.h"
#include "core/ids/AudioID.h"
#include "core/ids/ItemIDs.h"
#include "core/ids/LocalizationKeyID.h"
#include "core/ids/PlayerActions.h"
#include "core/ids/PurchaseID.h"
#include "core/ids/ViewConfigID.h"
#include "crafting/BoostButtons.h"
#include "crafting/craft/CraftModel.h"
#include "crafting/craft/CraftViewModel.h"
#include "crafting/craft/CraftViews.h"
#include "engine/scene/GameObject.h"
#include "engine/text/Format.h"
#include "items/containers/HotBarModel.h"
#include "items/containers/InventoryModel.h"
#include "items/definitions/ItemsDB.h"
#include "items/info/InfoPanelModel.h"
#include "items/service/Currencies.h"
#include "items/service/InventoryOperationsModel.h"
#include "persistence/StorageModel.h"
#include "services/online/NetworkModel.h"
#include "services/settings/RemoteSettingsModel.h"
#include "ui/audio/AudioSystem.h"
#include "ui/localization/LocalizationModel.h"
#include "ui/views/ViewsSystem.h"
#include "ui/views/WindowViewControllerBase.h"

using namespace Game::Models;

namespace Game::Views
{
namespace
{
// Hours and minutes are left out while there are none, and nothing is padded: "1:5" is a minute and five seconds.
std::string TimeText(float seconds)
{
    // The fraction is cut off, so the last second shows as 0, and a negative time counts as 0. For
    // example, 3725.8 seconds become 1 hour, 62 % 60 = 2 minutes and 5 seconds, or "1:2:5".
    const int all = std::max(static_cast<int>(seconds), 0);
    const int hours = all / 3600, minutes = all / 60 % 60;
    std::string text;
    if (hours > 0)
        text += std::to_string(hours) + ":";
    if (minutes > 0)
        text += std::to_string(minutes) + ":";
    return text + std::to_string(all % 60);
}
} // namespace

// The window in which the player picks recipes, studies them, and follows what is being crafted.
class CraftViewController : public WindowViewControllerBase<CraftView>
{
protected:
    void Show() override;
    void Hide() override;
    void Update() override;

private:
    using ContainerID = CraftViewModel::ContainerID;
    using CellInfo = CraftViewModel::CellInfo;

    void SelectCategory(int index) { _craftViewModel->SelectCategory(static_cast<CraftViewModel::CategoryID>(index)); }
    // Index 0 is the category None, which lists the recipes of every category. A step to the left
    // stops there instead of wrapping round.
    void SelectLeft() { SelectCategory(std::max(_craftViewModel->SelectedCategoryIndex() - 1, 0)); }
    void SelectRight()
    {
        SelectCategory(std::min(_craftViewModel->SelectedCategoryIndex() + 1, CraftViewModel::MaxCategoryIndex));
    }

    void BuildList();
    void HideList();
    void UpdateList();
    void UpdateQueue();
    void UpdateResources();
    void UpdateButtons();
    void UpdateInfo();
    void Refresh();
    // A change in either container can add or use up an ingredient, so it doesn't matter which
    // cell it was.
    void OnCellChanged(CellModel&) { Refresh(); }
    void OnChangeSelected(const CellInfo&) { Refresh(); }
    void ShowBluePrints();
    void ShowCoins() { View()->SetCoins(_coinsModel->Coins()); }

    void OnClickRecipe(CraftCellBase& cell)
    {
        _craftViewModel->SelectCell(ContainerID::Craft, cell.CellId, cell.ItemId);
    }
    void OnClickQueue(CraftCellBase& cell);
    void OnClickResource(CraftCellBase& cell);
    void Craft();
    void Cancel();
    void Study();
    void AddCoins() { _viewsSystem->Show(ViewConfigID::Purchases); }
    void Close() { CloseByBackAction(*_audioSystem, *_viewsSystem, View()); }

    void OnChangeCount();
    int ItemInStrip(int cellId) const; // of a craft, or one that waits
    void ShowButtons();
    void UpdateBoost();
    void OnStartBoost();
    const RemoteSettings::CraftRemoteSettings& Settings() const
    {
        return _remoteSettingsModel->Get<RemoteSettings::CraftRemoteSettings>(RemoteSettingID::Craft);
    }

    const CellInfo& Selected() const { return _craftViewModel->SelectedCell(); }
    // Compares places, not items. A recipe and a resource can have the same cell number, so the
    // container has to match as well.
    bool IsSelected(ContainerID container, int cellId) const
    {
        return Selected().containerID == container && Selected().cellId == cellId;
    }
    bool HasIngredients(const ItemData& item) const
    {
        return _inventoryOperationsModel->PlayerHasItems(
            InventoryOperationsModel::InfosOf(item.Recipe.RequiredItems), false);
    }
    MaybeRefusal WhyNotCraft(const ItemData& item) const;
    MaybeRefusal WhyNotStudy(const ItemData& item) const;
    bool CanStudy(const ItemData& item) const;
    bool HasBluePrints(const ItemData& item) const;
    int MissingShipLevel(const ItemData& item) const;
    Ref<GameObject> GetCell(ContainerID container, int cellId);
    Ref<GameObject> GetCraftButton() { return View()->CraftButton(); }
    Ref<GameObject> GetBoostButton() { return View()->BoostContainer()->GetGameObject(); }

    Injected<BluePrintsModel> _bluePrintsModel;
    Injected<CoinsModel> _coinsModel;
    Injected<CraftModel> _craftModel;
    Injected<CraftViewModel> _craftViewModel;
    Injected<HotBarModel> _hotBarModel;
    Injected<InfoPanelModel> _infoPanelModel;
    Injected<InventoryModel> _inventoryModel;
    Injected<InventoryOperationsModel> _inventoryOperationsModel;
    Injected<ItemsDB> _itemsDB;
    Injected<LocalizationModel> _localizationModel;
    Injected<NetworkModel> _networkModel;
    Injected<RemoteSettingsModel> _remoteSettingsModel;
    Injected<SheltersModel> _sheltersModel;
    Injected<Core::Storage::StorageModel> _storageModel;

    std::vector<Ref<CraftCellView>> _list; // the recipes of the category, in order
    // The item that the info panel describes, or -1 for none. UpdateInfo compares against it to
    // leave the panel alone while the same item stays selected.
    int _describedItem = -1;
    PurchaseButton _boostButton;
    PurchaseButton _addSlotButton;
};
REGISTER_TYPE(CraftViewController)

void CraftViewController::Show()
{
    using Self = CraftViewController;
    WindowViewControllerBase::Show();
    _audioSystem->PlayOnce(AudioID::WindowOpen);
    Listen(_inputModel->OnInput, PlayerActions::UIMenu_CategoryLeft, &Self::SelectLeft);
    Listen(_inputModel->OnInput, PlayerActions::UIMenu_CategoryRight, &Self::SelectRight);

    Listen(View()->OnClose, &Self::Close);
    Listen(View()->OnClickCategory, &Self::SelectCategory);
    Listen(View()->OnCraft, &Self::Craft);
    Listen(View()->OnCancel, &Self::Cancel);
    Listen(View()->OnStudy, &Self::Study);
    Listen(View()->OnAddCoins, &Self::AddCoins);
    for (const Ref<QueueCellView>& cell : View()->QueueCells())
        Listen(cell->OnClick, &Self::OnClickQueue);
    for (const Ref<ResourceCellView>& cell : View()->ResourceCells())
        Listen(cell->OnClick, &Self::OnClickResource);

    Listen(_craftModel->OnUpgrade, &Self::ShowButtons);
    Listen(_craftModel->OnChangeCount, &Self::OnChangeCount);
    Listen(_craftModel->OnStartBoost, &Self::OnStartBoost);
    Listen(_craftModel->OnUpdateBoostRemainingTime, &Self::UpdateBoost);
    Listen(_craftModel->OnEndBoost, &Self::UpdateBoost);
    Listen(_inventoryModel->ItemsContainer().OnChangeCell, &Self::OnCellChanged);
    Listen(_hotBarModel->ItemsContainer().OnChangeCell, &Self::OnCellChanged);
    Listen(_coinsModel->OnChange, &Self::ShowCoins);
    Listen(_bluePrintsModel->OnChange, &Self::ShowBluePrints);
    Listen(_networkModel->OnInternetConnectionStateChange, &Self::ShowButtons);
    Listen(_localizationModel->OnChangeLanguage, &Self::UpdateList);

    Listen(_craftViewModel->OnChangeCatgory, &Self::BuildList);
    Listen(_craftViewModel->OnChangeSelected, &Self::OnChangeSelected);
    Listen(_craftViewModel->OnGetCell, &Self::GetCell);
    Listen(_craftViewModel->OnGetCraftButton, &Self::GetCraftButton);
    Listen(_craftViewModel->OnGetBoostButton, &Self::GetBoostButton);

    if (const Ref<ShelterModel>& shelter = _sheltersModel->ShelterModel())
        shelter->RaiseCraftLevel(); // a game that was killed may have saved the shelter's level alone
    _infoPanelModel->SetViewContainer(View()->DescriptionContainer());
    // The selection outlives the window, but Hide has taken the item's info off the panel. Without
    // this reset UpdateInfo would find the same id again and return before filling the panel.
    _describedItem = -1;
    _networkModel->UpdateInternetConnectionStatus();
    BuildList();
    ShowCoins();
    ShowBluePrints();
    ShowButtons();
    OnChangeCount(); // the crafts have gone on
}

void CraftViewController::Hide()
{
    HideList();
    _boostButton.Hide();
    _addSlotButton.Hide();
    _infoPanelModel->HideItemInfo();
}

// CraftModel has no event for the progress of a craft, so the strip is read anew here. That is why
// Refresh can leave it out.
void CraftViewController::Update()
{
    UpdateQueue();
}

// Creates one cell for each recipe in the category; Refresh then fills them through UpdateList.
// The position in _list becomes the CellId, so cells must stay in the order of the recipes.
void CraftViewController::BuildList()
{
    HideList();
    for (std::size_t i = _craftModel->GetItemsByCategory(_craftViewModel->CategorySelected()).size(); i > 0; --i)
        if (const auto cell = _viewsSystem->Show<CraftCellView>(ViewConfigID::CraftCell, View()->ListContainer()))
        {
            // Connected with Add and not through Listen, so HideList has to take it off with
            // Remove.
            cell->OnClick.Add(this, &CraftViewController::OnClickRecipe);
            _list.push_back(cell);
        }
    View()->SetCategory(_craftViewModel->SelectedCategoryIndex());
    Refresh();
}

// The exchange empties _list before the first cell is hidden, so nothing that runs meanwhile finds
// a hidden cell in it. An empty list is fine, as at the first BuildList.
void CraftViewController::HideList()
{
    for (const Ref<CraftCellView>& cell : std::exchange(_list, {}))
    {
        cell->OnClick.Remove(this, &CraftViewController::OnClickRecipe);
        _viewsSystem->Hide(cell);
    }
}

void CraftViewController::Refresh()
{
    UpdateList();
    UpdateResources();
    UpdateButtons();
    UpdateInfo();
}

// The order of the tests matters. Recipes that needn't be studied count as unlocked and stop at
// the first test, so HasBluePrints looks for a price only where there has to be one.
bool CraftViewController::CanStudy(const ItemData& item) const
{
    return !_craftModel->IsUnlocked(item) && HasBluePrints(item) && MissingShipLevel(item) == 0;
}

// The price is the first entry of UnlockablesItems, which must not be empty. Callers therefore ask
// only about recipes that are still locked.
bool CraftViewController::HasBluePrints(const ItemData& item) const
{
    return _bluePrintsModel->BluePrints() >= item.UnlockablesItems.front().Amount;
}

// The level that the ship must have reached before the item can be studied, or 0 if it has.
int CraftViewController::MissingShipLevel(const ItemData& item) const
{
    const ItemProperty::Value* const level = item.GetProperty(ItemProperty::Name::RequiredShelterLevel);
    // Uses the highest level ever reached, so a later drop doesn't close a recipe again. If 3 is
    // required and 2 was reached, the result is 3; once 3 is reached, it is 0. A recipe without
    // the property requires nothing.
    return level && level->Int.Current > _craftViewModel->ShelterLevelMax() ? level->Int.Current : 0;
}

void CraftViewController::UpdateList()
{
    const auto items = _craftModel->GetItemsByCategory(_craftViewModel->CategorySelected());
    // The two sizes can differ for a moment. SelectCategory reports the new selection before the
    // new category, so this runs with the old cells and the new recipes until BuildList follows.
    // With 3 old cells and 7 recipes, only 3 are filled.
    for (std::size_t i = 0; i < std::min(_list.size(), items.size()); ++i)
    {
        const ItemData& item = *items[i];
        CraftCellData data;
        data.ItemId = item.Id;
        data.CellId = static_cast<int>(i);
        data.Icon = item.Icon;
        data.Name = _localizationModel->GetString(item.DisplayNameKeyID);
        data.IsLocked = !_craftModel->IsUnlocked(item);
        // A locked recipe can be marked as ready to study and a studied one as ready to craft, but
        // never both at once.
        data.IsCanUnlock = data.IsLocked && CanStudy(item);
        data.IsEpic = item.IsHasProperty(ItemProperty::Name::IsEpic);
        data.IsActive = !data.IsLocked && HasIngredients(item);
        data.IsSelected = IsSelected(ContainerID::Craft, data.CellId);
        _list[i]->SetData(data);
    }
}

// Draws the running crafts and the waiting items as one strip, in which the queue follows directly
// after the last craft. With 2 crafts and 3 waiting items, cell 3 shows queue[1] and cell 5 is
// empty.
void CraftViewController::UpdateQueue()
{
    const auto& crafts = _craftModel->Craft();
    const auto& queue = _craftModel->Queue();
    const int count = _craftModel->CountAllQueueCells();
    const bool isMax = _craftModel->IsMaxLevelUpgrade();
    const auto& views = View()->QueueCells();
    for (std::size_t i = 0; i < views.size(); ++i)
    {
        QueueCellData data;
        // View 0 stands for the last cell and appears only at the highest upgrade; every other
        // view shows the cell one below its own index. With 8 cells at the highest upgrade, view 0
        // shows cell 7 and views 1 to 7 show cells 0 to 6. With 6 cells before that, views 1 to 6
        // show cells 0 to 5.
        data.CellId = i > 0 ? static_cast<int>(i) - 1 : count - 1;
        const bool isVisible = i > 0 ? data.CellId < (isMax ? count - 1 : count) : isMax;
        views[i]->GetGameObject().SetActive(isVisible);
        if (!isVisible)
            continue;
        const auto cell = static_cast<std::size_t>(data.CellId);
        data.IsBought = isMax || data.CellId < _craftModel->CountCraftCellsAtLevel();
        if (cell < crafts.size())
        {
            const CraftModel::CraftInfo& craft = crafts[cell];
            data.ItemId = craft.ItemData->Id;
            data.ItemIcon = craft.ItemData->Icon;
            data.isBurn = true;
            data.isBoost = _craftModel->IsBoostNow();
            // The share that is still left, so it falls from 1 to 0: 12 of 30 seconds give 0.4. A
            // craft without a duration gives 0 instead of a division by zero.
            data.Progress = craft.AllTime > 0 ? craft.RemainingTime / craft.AllTime : 0;
            data.TimeLeft = TimeText(craft.RemainingTime);
        }
        else if (cell - crafts.size() < queue.size())
        {
            data.ItemId = queue[cell - crafts.size()]->Id;
            data.ItemIcon = queue[cell - crafts.size()]->Icon;
        }
        data.IsSelected = data.ItemId >= 0 && IsSelected(ContainerID::Queue, data.CellId);
        views[i]->SetData(data);
    }
}

void CraftViewController::UpdateResources()
{
    // While a resource is selected, the recipe it belongs to must stay on display, so that recipe
    // is taken from the last selection among the recipes. For a selection in the queue or none at
    // all there is no recipe, and the resources are hidden.
    const CellInfo& recipe =
        Selected().containerID == ContainerID::Resource ? _craftViewModel->SelectedCellCraftLast() : Selected();
    const Ref<const ItemData> item =
        recipe.containerID == ContainerID::Craft ? _itemsDB->TryGetItem(recipe.itemId) : nullptr;
    View()->SetIsVisibleResources(static_cast<bool>(item));
    const auto& views = View()->ResourceCells();
    for (std::size_t i = 0; i < views.size(); ++i)
    {
        ResourceCellData data;
        if (item && i < item->Recipe.RequiredItems.size())
        {
            const RequiredItem& required = item->Recipe.RequiredItems[i];
            const ItemData& resource = _itemsDB->GetItem(required.Name);
            data.ItemId = resource.Id;
            data.CellId = static_cast<int>(i);
            data.Icon = resource.Icon;
            data.IsActive = _craftModel->IsUnlocked(*item);
            data.Message =
                NeedText(_inventoryOperationsModel->GetItemCount(resource.Id), required.Amount, !data.IsActive);
            data.IsSelected = IsSelected(ContainerID::Resource, data.CellId);
            data.ItemRarity = resource.ItemRarity;
            data.IsComponent = resource.Category == "Components";
        }
        views[i]->GetGameObject().SetActive(data.ItemId >= 0);
        views[i]->SetData(data);
    }
}

void CraftViewController::UpdateButtons()
{
    View()->SetCancelButton(Selected().containerID == ContainerID::Queue);
    const Ref<const ItemData> item =
        Selected().containerID == ContainerID::Craft ? _itemsDB->TryGetItem(Selected().itemId) : nullptr;
    if (!item)
    {
        View()->SetCraftButton(false);
        View()->SetStudyButton(false);
        return;
    }
    const bool isOpen = _craftModel->IsUnlocked(*item);
    // The craft button stays in view when crafting is impossible and is given the reason instead.
    // The study button disappears once the recipe is studied.
    View()->SetCraftButton(true, WhyNotCraft(*item));
    View()->SetStudyButton(!isOpen, WhyNotStudy(*item));
    if (!isOpen)
    {
        const RequiredItem& cost = item->UnlockablesItems.front();
        View()->SetStudyCost(_itemsDB->GetItem(cost.Name).Icon, cost.Amount, HasBluePrints(*item));
        const int level = MissingShipLevel(*item);
        View()->SetStudyNeeds(
            level > 0 ? _localizationModel->GetString(LocalizationKeyID::ShelterUpgradeMenu_Ship_Name) + ": " +
                            Text::Format(
                                _localizationModel->GetString(LocalizationKeyID::LoseMenu_ShelterLvl),
                                level + 1) // players count from 1
                      : "");
    }
}

// Gives the first obstacle only, so a recipe that isn't studied is reported as such even if
// materials are missing too. Craft depends on the same conditions, and the two must be changed
// together.
MaybeRefusal CraftViewController::WhyNotCraft(const ItemData& item) const
{
    using enum LocalizationKeyID;
    if (!_craftModel->IsUnlocked(item))
        return Refusal{item.Icon, Why_NotStudied, Why_NotStudied_Help};
    if (!HasIngredients(item))
        return Refusal{item.Icon, Why_NoMaterials, Why_NoMaterials_Help};
    return _craftModel->HasRoom() ? MaybeRefusal() : Refusal{"clock", Why_QueueFull, Why_QueueFull_Help};
}

MaybeRefusal CraftViewController::WhyNotStudy(const ItemData& item) const
{
    using enum LocalizationKeyID;
    if (_craftModel->IsUnlocked(item) || CanStudy(item))
        return {};
    // The ship's level comes before the blueprints: if both fall short, the player is told about
    // the ship.
    return MissingShipLevel(item) > 0 ? Refusal{"ship", Why_ShipFirst, Why_ShipFirst_Help}
                                      : Refusal{"blueprints", Why_FewBlueprints, Why_FewBlueprints_Help};
}

void CraftViewController::UpdateInfo()
{
    const int itemId = Selected().containerID == ContainerID::None ? -1 : Selected().itemId;
    View()->SetIsVisibleDescription(itemId < 0);
    // Refresh runs at every change in the inventory, so the panel is filled again only when the
    // item differs. The exchange stores the new id in the same step.
    if (std::exchange(_describedItem, itemId) == itemId)
        return;
    if (const Ref<const ItemData> item = _itemsDB->TryGetItem(itemId))
        _infoPanelModel->UpdateItemInfo(item, false);
    else
        _infoPanelModel->HideItemInfo();
}

void CraftViewController::ShowBluePrints()
{
    View()->SetBluePrints(_bluePrintsModel->BluePrints());
    Refresh();
}

void CraftViewController::OnClickQueue(CraftCellBase& cell)
{
    if (cell.ItemId >= 0)
        _craftViewModel->SelectCell(ContainerID::Queue, cell.CellId, cell.ItemId);
}

// A second tap opens the recipe of the resource itself.
void CraftViewController::OnClickResource(CraftCellBase& cell)
{
    if (cell.ItemId < 0)
        return;
    // Only the recipes of the category on display are searched. If the resource has no recipe
    // there, a second tap merely selects it again.
    const auto recipe = std::ranges::find(_list, cell.ItemId, [](const auto& view) { return view->ItemId; });
    if (IsSelected(ContainerID::Resource, cell.CellId) && recipe != _list.end())
        OnClickRecipe(**recipe);
    else
        _craftViewModel->SelectCell(ContainerID::Resource, cell.CellId, cell.ItemId);
}

void CraftViewController::Craft()
{
    _audioSystem->PlayOnce(AudioID::Button);
    const ItemData& item = _itemsDB->GetItem(Selected().itemId);
    // The ingredients are taken last, and only if TryAddItem found a place. Taken earlier, they
    // would be lost whenever the slots and the queue are full.
    if (_craftModel->IsUnlocked(item) && HasIngredients(item) && _craftModel->TryAddItem(item))
        _inventoryOperationsModel->RemoveItemsFromPlayer(InventoryOperationsModel::InfosOf(item.Recipe.RequiredItems));
}

void CraftViewController::Cancel()
{
    const int cell = Selected().cellId;
    const auto countCrafts = static_cast<int>(_craftModel->Craft().size());
    if (Selected().containerID != ContainerID::Queue || cell >= _craftModel->CountCells())
        return;
    _audioSystem->PlayOnce(AudioID::Button);
    // Must be looked up before the removal, after which the same cell may hold another craft or
    // none. The item comes from ItemsDB and not from the craft, so it can still be used for the
    // refund below.
    const ItemData& item = _itemsDB->GetItem(ItemInStrip(cell));
    // Cells count through the crafts first: with 2 crafts, cell 3 is entry 1 of the queue. The
    // whole recipe is given back in both cases, however far the craft has got.
    if (cell < countCrafts)
        _craftModel->RemoveItemFromCraft(cell);
    else
        _craftModel->RemoveItemFromQueue(cell - countCrafts);
    _inventoryOperationsModel->AddItemsToPlayer(
        InventoryOperationsModel::InfosOf(item.Recipe.RequiredItems), {}, {.belongsToPlayer = true});
}

void CraftViewController::Study()
{
    const ItemData& item = _itemsDB->GetItem(Selected().itemId);
    // A recipe that is already studied fails this test too, so it can't be paid for twice.
    if (!CanStudy(item))
        return;
    _audioSystem->PlayOnce(AudioID::Button);
    _craftModel->UnlockItem(item.Id);
    _bluePrintsModel->AdjustLater(-item.UnlockablesItems.front().Amount); // its event refreshes the window
    _storageModel->SaveChanged();                                         // the recipe together with its price
}

// The selection keeps its place, where another craft may be by then.
void CraftViewController::OnChangeCount()
{
    _boostButton.UpdatePrice();
    UpdateBoost();
    // Needed whatever is selected, since a change in the count can open or close the last free
    // place and with it the craft button.
    UpdateButtons();
    if (Selected().containerID != ContainerID::Queue)
        return;
    const int cell = Selected().cellId;
    // Selecting the same cell again puts the id of its present item into the selection and
    // triggers Refresh. If 3 items are left, cells 0 to 2 remain, so a selection at cell 3 is
    // dropped.
    if (cell >= _craftModel->CountCells())
        _craftViewModel->RemoveSelectCell();
    else
        _craftViewModel->SelectCell(ContainerID::Queue, cell, ItemInStrip(cell));
}

// The cell must be below CountCells, because neither list is checked here. With 2 crafts, cell 1
// is the second craft and cell 2 the first item of the queue.
int CraftViewController::ItemInStrip(int cellId) const
{
    const auto cell = static_cast<std::size_t>(cellId);
    const auto& crafts = _craftModel->Craft();
    return cell < crafts.size() ? crafts[cell].ItemData->Id : _craftModel->Queue()[cell - crafts.size()]->Id;
}

// Runs at opening, after an upgrade and when the connection changes, so both purchase buttons are
// set up again with the current settings.
void CraftViewController::ShowButtons()
{
    UpdateButtons();
    // The callbacks of both buttons capture the model alone and don't depend on this controller.
    _boostButton.Show(
        {ViewConfigID::BoostWatchButton, ViewConfigID::BoostGoldButton, PurchaseID::CraftBoostWatch,
         PurchaseID::CraftBoostGold, Settings().IsBoostGold},
        View()->BoostContainer(), [craft = Ref<CraftModel>(_craftModel)] { craft->Boost(); });
    // Comes after Show, because it writes the state of the boost into the view that the button has
    // by then.
    UpdateBoost();
    if (_craftModel->IsMaxLevelUpgrade())
        return _addSlotButton.Hide();
    _addSlotButton.Show(
        {ViewConfigID::AddCellWatch, ViewConfigID::AddCellGold, PurchaseID::CraftSlotBuyWatch,
         PurchaseID::CraftSlotBuyGold, Settings().IsBuySlotGold, AudioID::Button},
        View()->AddSlotContainer(), [craft = Ref<CraftModel>(_craftModel)] { craft->Upgrade(); });
}

// There is nothing to speed up while the strip is empty, so the container is hidden then. Only the
// watch button can show a running boost; for another view, or none, the cast gives null and the
// step is skipped. With 90 of 120 seconds left, the button gets 0.75.
void CraftViewController::UpdateBoost()
{
    View()->BoostContainer()->GetGameObject().SetActive(_craftModel->CountCells() > 0);
    if (auto* const button = dynamic_cast<BoostButtonWatchView*>(_boostButton.View().Get()))
        button->SetBoost(
            _craftModel->IsBoostNow() ? std::optional(_craftModel->BoostRemainingTime() / _craftModel->BoostTime())
                                      : std::nullopt,
            {});
}

void CraftViewController::OnStartBoost()
{
    _audioSystem->PlayOnce(AudioID::BoostButton);
    UpdateBoost();
}

Ref<GameObject> CraftViewController::GetCell(ContainerID, int cellId)
{
    // The number is a place in the list of recipes, whichever container is asked for. A negative
    // one turns into a huge index and gives null, like one past the end.
    const auto index = static_cast<std::size_t>(cellId);
    return index < _list.size() ? Ref<GameObject>(_list[index]->GetGameObject()) : nullptr;
}
} // namespace Game::Views
