/*
 * Sells more inventory cells through a button placed in a container that the open window supplies.
 * The model's calls raise events; the controller listens, shows a view with an advert or a coin
 * price, and turns presses into purchases. The result comes back through OnInventoryExpanded, true
 * or false, so whoever asked can wait for that one event. The container must be set before the
 * button is asked for, as ShowButton does nothing without it.
 */
#include "items/windows/ExpandInventory.h"

#include "core/controllers/IController.h"
#include "core/ids/AudioID.h"
#include "core/ids/LocalizationKeyID.h"
#include "core/ids/PurchaseID.h"
#include "core/ids/ViewConfigID.h"
#include "core/Order.h"
#include "engine/object/Injected.h"
#include "engine/time/Time.h"
#include "engine/ui/Label.h"
#include "items/containers/InventoryModel.h"
#include "items/containers/InventoryViewModel.h"
#include "services/online/NetworkModel.h"
#include "services/purchases/PurchasesModel.h"
#include "services/purchases/WatchOffer.h"
#include "services/settings/RemoteSettingsModel.h"
#include "ui/audio/AudioSystem.h"
#include "ui/localization/LocalizationModel.h"
#include "ui/views/ViewsSystem.h"

namespace Game::Models
{
REGISTER_TYPE(ExpandInventoryModel, Order::Model)

void ExpandInventoryModel::UpdateExpandInventoryButton()
{
    // ShowButton returns before its own HideButton at the top level or without a container, so
    // hiding first is what removes an old button in those cases.
    HideExpandInventoryButton();
    ShowExpandInventoryButton();
}
} // namespace Game::Models

namespace Game::Views
{
REGISTER_TYPE(UnlockSlotsGoldView)
REGISTER_TYPE(UnlockSlotsWatchView)
REGISTER_TYPE(AddCellGoldView)
REGISTER_TYPE(AddCellWatchView)

void UnlockSlotsView::SetTextExpandOnceButton(std::string_view text)
{
    _expandOnceButtonTitle->SetText(text);
}
void UnlockSlotsView::SetTextExpandForeverButton(std::string_view text)
{
    _expandForeverButtonTitle->SetText(text);
}
void UnlockSlotsView::SetTextExpandForeverCoin(std::string_view text)
{
    _expandForeverCoinValue->SetText(text);
}
void UnlockSlotsView::Describe(Fields& fields)
{
    fields("_expandOnceButtonTitle", _expandOnceButtonTitle);
    fields("_expandForeverButtonTitle", _expandForeverButtonTitle);
    fields("_expandForeverCoinValue", _expandForeverCoinValue);
}
void UnlockSlotsView::Methods(MethodList& list)
{
    ViewBase::Methods(list);
    list("UnlockOnce", &UnlockSlotsView::UnlockOnce);
    list("UnlockForever", &UnlockSlotsView::UnlockForever);
}

void UnlockSlotsGoldView::SetTextExpandOnceCoin(std::string_view text)
{
    _expandOnceCoinValue->SetText(text);
}
void UnlockSlotsGoldView::Describe(Fields& fields)
{
    // The labels of the base must be described too; without this call they would be missing here.
    UnlockSlotsView::Describe(fields);
    fields("_expandOnceCoinValue", _expandOnceCoinValue);
}

void AddCellGoldView::SetPrice(std::string_view coins)
{
    _goldValueText->SetText(coins);
}
} // namespace Game::Views

namespace Game::Controllers
{
using namespace Models;

// Shows the button in the open window, and sells more levels of the inventory.
class ExpandInventoryController : public Core::Controllers::Controller
{
public:
    void Enable() override
    {
        Listen(_expandInventoryModel->OnShowExpandInventoryButton, &ExpandInventoryController::ShowButton);
        Listen(_expandInventoryModel->OnHideExpandInventoryButton, &ExpandInventoryController::HideButton);
        Listen(_expandInventoryModel->OnExpandInventory, &ExpandInventoryController::BuyOnce);
        Listen(_localizationModel->OnChangeLanguage, &ExpandInventoryController::SetTexts);
    }
    void Disable() override { HideButton(); }

private:
    bool IsWatchOffered() const
    {
        return Purchases::IsWatchOffered(
            *_purchasesModel, *_networkModel, PurchaseID::InventoryExpandWatch,
            _remoteSettingsModel->Get<RemoteSettings::InventoryRemoteSettings>(RemoteSettingID::Inventory)
                .IsBuySlotsGold);
    }

    void ShowButton()
    {
        if (_inventoryViewModel->IsMaxExpandLevel() || !_expandInventoryModel->ButtonContainer())
            return;
        // A button may still be up from an earlier call. Without this, _view would be overwritten,
        // and the old view could no longer be hidden or have its handlers removed.
        HideButton();
        if (IsWatchOffered())
        {
            // The advert is prepared as soon as it is offered, ahead of the press. The view is
            // shown even if there is no info to prepare.
            if (const auto advert =
                    _purchasesModel->GetInfo<Purchases::IWatchPurchase>(PurchaseID::InventoryExpandWatch))
                advert->Prepare();
            ShowView<Views::UnlockSlotsWatchView>(ViewConfigID::UnlockSlotsWatch);
        }
        else if (const auto view = ShowView<Views::UnlockSlotsGoldView>(ViewConfigID::UnlockSlotsGold))
            view->SetTextExpandOnceCoin(
                Purchases::CoinCostText(*_purchasesModel, PurchaseID::PlayerInventoryExpandGold));
    }

    template <class V>
    Ref<V> ShowView(ViewConfigID id)
    {
        const Ref<V> view = _viewsSystem->Show<V>(id, _expandInventoryModel->ButtonContainer());
        _view = view;
        // _view is null here too, so SetTexts and HideButton do nothing after a failed show.
        if (!view)
            return view;
        view->GetTransform().SetLocalPosition({0, 0, 0});
        _shownAt = Time::UnscaledNow();
        // These handlers are added by hand, so HideButton has to remove the same two.
        view->OnUnlockOnce.Add(this, &ExpandInventoryController::BuyOnce);
        view->OnUnlockForever.Add(this, &ExpandInventoryController::BuyForever);
        SetTexts();
        view->SetTextExpandForeverCoin(
            Purchases::CoinCostText(*_purchasesModel, PurchaseID::InventoryExpandForeverGold));
        return view;
    }

    void SetTexts()
    {
        if (!_view)
            return;
        _view->SetTextExpandOnceButton(_localizationModel->GetString(LocalizationKeyID::InventoryMenu_ExpandOnceBtn));
        _view->SetTextExpandForeverButton(_localizationModel->GetString(LocalizationKeyID::InventoryMenu_ExpandBtn));
    }

    void HideButton()
    {
        // _view is cleared before the view is touched, so a second call finds null and returns.
        const Ref<Views::UnlockSlotsView> view = std::exchange(_view, nullptr);
        if (!view)
            return;
        view->OnUnlockOnce.Remove(this, &ExpandInventoryController::BuyOnce);
        view->OnUnlockForever.Remove(this, &ExpandInventoryController::BuyForever);
        _viewsSystem->Hide(view);
    }

    void BuyOnce()
    {
        // Decided at the press, because OnExpandInventory may come with no button that shows the
        // choice. The flag goes along to OnBought, where a failed advert and a failed coin
        // purchase end differently.
        const bool isWatch = IsWatchOffered();
        Buy(isWatch ? PurchaseID::InventoryExpandWatch : PurchaseID::PlayerInventoryExpandGold, isWatch,
            &InventoryModel::ExpandOnce);
    }
    void BuyForever() { Buy(PurchaseID::InventoryExpandForeverGold, false, &InventoryModel::ExpandForever); }

    void Buy(PurchaseID id, bool isWatch, bool (InventoryModel::*expand)())
    {
        constexpr double blow = 0.6; // seconds; whoever strikes a barrel twice opens its window with the first blow
        // A refused press still reports false, so a listener isn't left waiting. With a view shown
        // at 100.0, a press at 100.5 comes after 0.5 seconds and is refused, while one at 101.0
        // goes on.
        if (_inventoryViewModel->IsMaxExpandLevel() || Time::UnscaledNow() - _shownAt < blow)
            return _expandInventoryModel->TriggerNotExpandedCallback();
        _purchasesModel->Purchase(
            id,
            [self = Ref(this), isWatch, expand](PurchaseResult result)
            {
                // The result may arrive after this controller is gone, so the Ref is tested before
                // use.
                if (self)
                    self->OnBought(result == PurchaseResult::Successfully, isWatch, expand);
            });
    }

    void OnBought(bool isSuccess, bool isWatch, bool (InventoryModel::*expand)())
    {
        // Success returns from this branch with true; any other outcome reaches the last line and
        // reports false, so one result gives one answer.
        if (isSuccess && ((*_inventoryModel).*expand)())
        {
            _audioSystem->PlayOnce(AudioID::BoostButton);
            return _expandInventoryModel->TriggerExpandedCallback();
        }
        // Showing the button anew asks IsWatchOffered again and restarts the 0.6 seconds in which
        // Buy refuses presses.
        if (!isSuccess && isWatch)
            _expandInventoryModel->UpdateExpandInventoryButton(); // the price may be in coins now
        else if (!isSuccess)
            _viewsSystem->Show(ViewConfigID::Purchases);
        _expandInventoryModel->TriggerNotExpandedCallback();
    }

    Injected<ExpandInventoryModel> _expandInventoryModel;
    Injected<InventoryViewModel> _inventoryViewModel;
    Injected<InventoryModel> _inventoryModel;
    Injected<RemoteSettingsModel> _remoteSettingsModel;
    Injected<PurchasesModel> _purchasesModel;
    Injected<NetworkModel> _networkModel;
    Injected<LocalizationModel> _localizationModel;
    Injected<Views::ViewsSystem> _viewsSystem;
    Injected<AudioSystem> _audioSystem;
    Ref<Views::UnlockSlotsView> _view;
    // The start value lets a purchase through before a view was ever shown: at time 0 the
    // difference is 0 - (-1) = 1, above the 0.6 of Buy. Hiding the view leaves the time as it is.
    double _shownAt = -1; // unscaled
};
REGISTER_TYPE(ExpandInventoryController)
} // namespace Game::Controllers
