/*
 * Shows a repair button on the hot bar cell of the item in hand while that item waits for repair,
 * and sells an instant repair through it. Changes of the equipped item or cell and of the repair
 * count lead to UpdateStatus, which takes the old button away and builds a new one if it is
 * needed. A click starts a purchase, and its result either repairs the item or opens the purchases
 * window.
 */
#include "core/ids/ViewConfigID.h"
#include "items/containers/HotBarModel.h"
#include "items/repair/RepairingItemsModel.h"
#include "items/repair/RepairViews.h"
#include "items/windows/HotBarHudController.h"
#include "services/purchases/PurchasesModel.h"
#include "services/purchases/WatchOffer.h"
#include "ui/views/ViewControllerBase.h"

namespace Game::Controllers
{
// Adds nothing of its own: the base does the work, and the two arguments choose the view and its
// configuration.
class HotBarRepairingController
    : public HotBarHudController<Views::HotBarRepairingContainerView, ViewConfigID::HotBarRepairingContainerView>
{
};
REGISTER_TYPE(HotBarRepairingController)
} // namespace Game::Controllers

namespace Game::Views
{
using namespace Models;

// Offers to repair the broken item in the player's hand.
class HotBarRepairingContainerViewController : public ViewControllerBase<HotBarRepairingContainerView>
{
private:
    void Show() override
    {
        Listen(_hotBarModel->OnChangeEquipItem, &HotBarRepairingContainerViewController::UpdateStatus);
        Listen(_hotBarModel->OnChangeEquipCell, &HotBarRepairingContainerViewController::UpdateStatus);
        Listen(_repairingItemsModel->OnChangeCount, &HotBarRepairingContainerViewController::UpdateStatus);
        // The listeners report only later changes, so the present state has to be drawn once here.
        UpdateStatus();
    }
    void Hide() override { HideButton(); }

    void UpdateStatus();
    void HideButton();
    void Repair();

    Injected<HotBarModel> _hotBarModel;
    Injected<ViewsSystem> _viewsSystem;
    Injected<RepairingItemsModel> _repairingItemsModel;
    Injected<PurchasesModel> _purchasesModel;
    // Null while no repair is offered; HideButton relies on this.
    Ref<HotRepairingView> _button;
};
REGISTER_TYPE(HotBarRepairingContainerViewController)

void HotBarRepairingContainerViewController::UpdateStatus()
{
    // Starting afresh each time moves the button to the right cell and renews its price and click
    // handler, and never leaves two buttons.
    HideButton();
    const std::shared_ptr<SavableItem>& item = _hotBarModel->EquipCell().Item();
    if (!item || !_repairingItemsModel->IsWaiting(*item))
        return;
    _button = _viewsSystem->Show<HotRepairingView>(
        ViewConfigID::HotRepairingView, View()->GetCell(_hotBarModel->EquipCellId()));
    _button->GetTransform().SetLocalPosition({});
    _button->OnClick.Add(this, &HotBarRepairingContainerViewController::Repair);
    const PurchaseID purchase = _repairingItemsModel->FindRow(*item)->Purchase(*item);
    _button->SetCountText(Purchases::CoinCostText(*_purchasesModel, purchase));
}

void HotBarRepairingContainerViewController::HideButton()
{
    if (!_button)
        return;
    _button->OnClick.Remove(this, &HotBarRepairingContainerViewController::Repair);
    // The field is cleared before the view is hidden, so a call of HideButton from within Hide
    // would find nothing left to do.
    _viewsSystem->Hide(std::exchange(_button, nullptr));
}

void HotBarRepairingContainerViewController::Repair()
{
    // A copy of the pointer, not a reference into the cell: the player may take another item in
    // hand before the result comes, and the repair must go to the one that was paid for.
    const std::shared_ptr<SavableItem> item = _hotBarModel->EquipCell().Item();
    _purchasesModel->Purchase(
        _repairingItemsModel->FindRow(*item)->Purchase(*item),
        [repairs = Ref(*_repairingItemsModel), views = Ref(*_viewsSystem), item](PurchaseResult result)
        {
            // Every result other than success opens the purchases window and leaves the item as it
            // is.
            if (result == PurchaseResult::Successfully)
                repairs->RepairItemInstantly(item);
            else
                views->Show(ViewConfigID::Purchases);
        });
}
} // namespace Game::Views
