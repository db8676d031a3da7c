/*
 * Runs the repair popup with two controllers that listen to the same view.
 * InventoryRepairingController opens and closes it, takes materials or starts a purchase, and
 * passes the item to the repair model. RepairViewController fills in texts, price and materials
 * and plays the sounds. Both read the item from RepairViewModel, so CurrentItem has to be set
 * before the popup is requested.
 */
#include "core/controllers/IController.h"
#include "core/ids/AudioID.h"
#include "core/ids/LocalizationKeyID.h"
#include "core/ids/ViewConfigID.h"
#include "engine/text/Format.h"
#include "items/definitions/ItemsDB.h"
#include "items/repair/RepairingItemsModel.h"
#include "items/repair/RepairViews.h"
#include "items/service/InventoryOperationsModel.h"
#include "services/purchases/PurchasesModel.h"
#include "services/purchases/WatchOffer.h"
#include "ui/audio/AudioSystem.h"
#include "ui/localization/LocalizationModel.h"
#include "ui/views/ViewControllerBase.h"
#include "ui/views/ViewsSystem.h"

using namespace Game::Models;

namespace Game::Controllers
{
using namespace Views;

// Opens the repair popup and carries out its requests.
class InventoryRepairingController : public Core::Controllers::Controller
{
public:
    void Enable() override
    {
        Listen(_inventoryRepairingModel->OnShowRepairPopup, &InventoryRepairingController::ShowRepairPopup);
        Listen(_inventoryRepairingModel->OnHideRepairPopup, &InventoryRepairingController::HideRepairPopup);
    }
    void Disable() override { HideRepairPopup(); }

private:
    void ShowRepairPopup();
    void HideRepairPopup();
    void OnRepairWatch();
    void OnRepairGold();
    void OnRepairedForGold(const std::shared_ptr<SavableItem>& item, PurchaseResult result);

    Injected<InventoryRepairingModel> _inventoryRepairingModel;
    Injected<ViewsSystem> _viewsSystem;
    Injected<RepairViewModel> _repairViewModel;
    Injected<RepairingItemsModel> _repairingItemsModel;
    Injected<PurchasesModel> _purchasesModel;
    Injected<InventoryOperationsModel> _inventoryOperationsModel;
    // Null while the popup is closed, which keeps a second one from opening and makes
    // HideRepairPopup harmless to repeat.
    Ref<RepairView> _view;
};
REGISTER_TYPE(InventoryRepairingController)

void InventoryRepairingController::ShowRepairPopup()
{
    // An open popup stays as it is, even if the current item has changed since. The item is
    // dereferenced here, so it must not be null when no popup is open.
    if (_view || !_repairingItemsModel->IsWaiting(*_repairViewModel->CurrentItem()))
        return;
    _view = _viewsSystem->Show<RepairView>(ViewConfigID::Repair);
    if (!_view)
        return;
    _view->OnClose.Add(this, &InventoryRepairingController::HideRepairPopup);
    _view->OnRepairWatch.Add(this, &InventoryRepairingController::OnRepairWatch);
    _view->OnRepairGold.Add(this, &InventoryRepairingController::OnRepairGold);
}

void InventoryRepairingController::HideRepairPopup()
{
    if (!_view)
        return;
    _view->OnClose.Remove(this, &InventoryRepairingController::HideRepairPopup);
    _view->OnRepairWatch.Remove(this, &InventoryRepairingController::OnRepairWatch);
    _view->OnRepairGold.Remove(this, &InventoryRepairingController::OnRepairGold);
    // Handlers go first, then the field, then the view, so nothing that happens during Hide can
    // reach this controller through the old view.
    _viewsSystem->Hide(std::exchange(_view, nullptr));
}

// Despite its name this pays with materials. The repair isn't instant: AddItem hands the item to
// the model, where it takes its time.
void InventoryRepairingController::OnRepairWatch()
{
    const std::shared_ptr<SavableItem> item = _repairViewModel->CurrentItem();
    // Checked again because the state of the item may have changed since the popup opened.
    if (!_repairingItemsModel->IsWaiting(*item))
        return;
    const auto price = InventoryOperationsModel::InfosOf(_repairingItemsModel->FindRow(*item)->Price(*item));
    // An empty price means that materials can't repair this item, not that the repair is free. All
    // checks come before the removal, so a refused request costs nothing.
    if (price.empty() || !_inventoryOperationsModel->PlayerHasItems(price, true))
        return;
    _inventoryOperationsModel->RemoveItemsFromPlayer(price);
    _repairingItemsModel->AddItem(item);
    HideRepairPopup();
}

// The popup stays open during the purchase; OnRepairedForGold closes it after a success.
void InventoryRepairingController::OnRepairGold()
{
    const std::shared_ptr<SavableItem> item = _repairViewModel->CurrentItem();
    if (!_repairingItemsModel->IsWaiting(*item))
        return;
    _purchasesModel->Purchase(
        _repairingItemsModel->FindRow(*item)->Purchase(*item),
        [self = Ref(*this), item](PurchaseResult result)
        {
            // The controller may be gone when the result comes. The item is held by the callback
            // itself, so it outlives a change of the current item.
            if (self)
                self->OnRepairedForGold(item, result);
        });
}

// The popup may show another item by now.
void InventoryRepairingController::OnRepairedForGold(const std::shared_ptr<SavableItem>& item, PurchaseResult result)
{
    if (result != PurchaseResult::Successfully)
    {
        // The popup isn't closed here, so the player can try again.
        _viewsSystem->Show(ViewConfigID::Purchases);
        return;
    }
    _repairingItemsModel->RepairItemInstantly(item);
    // Compares pointers, so another item of the same kind counts as different. If A was paid for
    // and B is current by now, A is repaired and the popup stays.
    if (_repairViewModel->CurrentItem() == item)
        HideRepairPopup();
}
} // namespace Game::Controllers

namespace Game::Views
{
// Fills the popup and plays its sounds; payment and repair are left to
// InventoryRepairingController. The current item must have a repair row, since both are
// dereferenced without a check.
class RepairViewController : public ViewControllerBase<RepairView>
{
private:
    void Show() override;
    void ShowPrice(const RepairData& row, const SavableItem& item);
    void ShowMaterials(const RepairData& row, const SavableItem& item);
    void SetLocalization();
    void OnClose() { _audioSystem->PlayOnce(AudioID::Button); }
    void OnRepair() { _audioSystem->PlayOnce(AudioID::PickUp); }

    Injected<AudioSystem> _audioSystem;
    Injected<ItemsDB> _itemsDB;
    Injected<RepairViewModel> _repairViewModel;
    Injected<RepairingItemsModel> _repairingItemsModel;
    Injected<InventoryOperationsModel> _inventoryOperationsModel;
    Injected<PurchasesModel> _purchasesModel;
    Injected<LocalizationModel> _localizationModel;
};
REGISTER_TYPE(RepairViewController)

void RepairViewController::Show()
{
    // A new language runs the whole fill again, so prices and material counts are also read anew
    // then.
    Listen(_localizationModel->OnChangeLanguage, &RepairViewController::SetLocalization);
    Listen(View()->OnClose, &RepairViewController::OnClose);
    // Both ways of payment share one sound. It answers the press itself, whether or not the repair
    // then goes ahead.
    Listen(View()->OnRepairWatch, &RepairViewController::OnRepair);
    Listen(View()->OnRepairGold, &RepairViewController::OnRepair);
    _audioSystem->PlayOnce(AudioID::WindowOpen);
    SetLocalization();
}

void RepairViewController::ShowPrice(const RepairData& row, const SavableItem& item)
{
    // An empty text means there is no price in coins: the count and the gold icon disappear and
    // the watch icon takes their place.
    const std::string coins = Purchases::CoinCostText(*_purchasesModel, row.Purchase(item));
    View()->SetCountText(coins);
    View()->SetCountVisible(!coins.empty());
    View()->SetGoldIconVisible(!coins.empty());
    View()->SetWatchIconVisible(coins.empty());
}

void RepairViewController::ShowMaterials(const RepairData& row, const SavableItem& item)
{
    View()->SetRepairResourcesPartVisible(!row._onlyGoldRepair);
    const std::vector<RequiredItem> price = row.Price(item);
    const auto& lines = View()->ResourceCellViews();
    // Starts as false for an empty price, as OnRepairWatch refuses that too.
    bool canRepair = !price.empty();
    // Runs over the lines of the view, not over the price: with four lines and two materials the
    // last two are hidden. The view needs at least as many lines as the longest price, or some
    // materials would be neither shown nor counted.
    for (std::size_t i = 0; i < lines.size(); ++i)
    {
        if (i >= price.size())
        {
            lines[i]->Hide();
            continue;
        }
        const ItemData& material = _itemsDB->GetItem(price[i].Name);
        const int have = _inventoryOperationsModel->GetItemCount(material.Id);
        lines[i]->Show(material.Icon, _localizationModel->GetString(material.DisplayNameKeyID), have, price[i].Amount);
        // One shortage is enough to refuse: with 5 of 4 and 9 of 10 the first line keeps true and
        // the second turns it false for good.
        canRepair &= have >= price[i].Amount;
    }
    // Set in both cases, so that a refusal from an earlier fill doesn't remain once the materials
    // are there.
    View()->SetRefusal(
        canRepair ? MaybeRefusal()
                  : Refusal{"repair", LocalizationKeyID::Why_NoMaterials, LocalizationKeyID::Why_NoMaterials_Help});
}

void RepairViewController::SetLocalization()
{
    const SavableItem& item = *_repairViewModel->CurrentItem();
    const RepairData& row = *_repairingItemsModel->FindRow(item);
    const std::string repair = _localizationModel->GetString(LocalizationKeyID::InventoryMenu_RepairBtn);
    View()->SetTextTitleRepair(_localizationModel->GetString(LocalizationKeyID::RepairPopup_Title01));
    // The row holds a fraction and the text wants a percentage: 0.5 becomes 50, and the cast drops
    // any decimals.
    View()->SetTextTitlePart(Text::Format(
        _localizationModel->GetString(LocalizationKeyID::RepairPopup_Title02),
        static_cast<int>(row._durabilityPartRestores * 100)));
    View()->SetTextButtonReapirTitle(repair);
    View()->SetTextButtonReapirGoldTitle(repair);
    View()->SetInfo(_localizationModel->GetString(LocalizationKeyID::RepairPopup_NoResReq));
    ShowPrice(row, item);
    ShowMaterials(row, item);
}
} // namespace Game::Views
