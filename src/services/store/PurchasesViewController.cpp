/*
 * Runs the store's window: it turns presses into purchases and keeps texts, coins and buttons in
 * step with the models. Show registers the listeners and then draws everything once; after that,
 * each event redraws only the part it concerns. Buy sets _isBuying until the result arrives, and
 * _showing tells the result whether the window it was started from is still open.
 */
#include "core/ids/AudioID.h"
#include "core/ids/LocalizationKeyID.h"
#include "core/ids/PlayerActions.h"
#include "core/ids/PurchaseID.h"
#include "items/service/Currencies.h"
#include "services/online/NetworkModel.h"
#include "services/purchases/PurchasesModel.h"
#include "services/store/PurchasersStoreModel.h"
#include "services/store/PurchasesView.h"
#include "ui/audio/AudioSystem.h"
#include "ui/hud/CommonViews.h"
#include "ui/localization/LocalizationModel.h"
#include "ui/views/state/ViewsLayerModels.h"
#include "ui/views/ViewsSystem.h"
#include "ui/views/WindowViewControllerBase.h"

namespace Game::Views
{
using namespace Models;

// Sells the products that are available. Only one purchase can be under way at a time.
class PurchasesViewController : public WindowViewControllerBase<PurchasesView>
{
protected:
    void Show() override;
    void Hide() override;

private:
    using Self = PurchasesViewController;
    // The position is the tier's index in the view, so the order must match that of its buttons
    // and labels.
    static constexpr PurchaseID tiers[PurchasesView::TiersCount] = {
        PurchaseID::GoldenPackTier01, PurchaseID::GoldenPackTier02, PurchaseID::GoldenPackTier03,
        PurchaseID::GoldenPackTier04, PurchaseID::GoldenPackTier05, PurchaseID::GoldenPackTier06};

    void ListenToButtons();
    void UpdateTexts();
    void UpdateTiers();
    void UpdateWatch() { View()->SetVisiblePurchaseWatch(IsWatchOffered()); }
    void UpdateCoins() { View()->SetTextCoinsValue(std::to_string(_coinsModel->Coins())); }
    void UpdateButtons();
    void OnStoreReady();
    bool IsStoreOpen() const { return _networkModel->IsHasConnection() && _purchasersStoreModel->IsReady(); }
    bool AreTiersForSale() const { return !_isBuying && IsStoreOpen(); }
    bool IsWatchOffered() const;

    // The events of the view carry no data, so the product is fixed in the type of the listener.
    template <PurchaseID Id>
    void Buy()
    {
        Buy(Id);
    }
    void Buy(PurchaseID id);
    void OnClose() { CloseByBackAction(*_audioSystem, *_viewsSystem, View()); }

    void OnSelectionChanged(Ref<GameObject> now, Ref<GameObject>) { _selected = now; }
    void OnInteract();

    Injected<PurchasesModel> _purchasesModel;
    Injected<PurchasersStoreModel> _purchasersStoreModel;
    Injected<PurchasesViewModel> _purchasesViewModel;
    Injected<NetworkModel> _networkModel;
    Injected<CoinsModel> _coinsModel;
    Injected<LocalizationModel> _localizationModel;
    Injected<EventSystemModel> _eventSystemModel;
    Ref<GameObject> _selected;
    int _showing = 0;
    bool _isBuying = false;
};
REGISTER_TYPE(PurchasesViewController)

void PurchasesViewController::Show()
{
    WindowViewControllerBase::Show();
    // A purchase from an earlier showing may still be under way, and its result won't clear the
    // flag any more. Without this line the reopened window would refuse every purchase.
    _isBuying = false;
    // A selection from the last showing must not lead to a purchase in this one.
    _selected = nullptr;
    _audioSystem->PlayOnce(AudioID::WindowOpen);
    ListenToButtons();
    Listen(_eventSystemModel->OnSelectionChanged, &Self::OnSelectionChanged);
    Listen(_inputModel->OnInput, PlayerActions::Interact, &Self::OnInteract);
    Listen(_inputModel->OnInput, PlayerActions::InteractAlternative, &Self::OnClose);
    Listen(_networkModel->OnInternetConnectionStateChange, &Self::UpdateButtons);
    Listen(_purchasersStoreModel->Initialized, &Self::OnStoreReady);
    Listen(_localizationModel->OnChangeLanguage, &Self::UpdateTexts);
    Listen(_coinsModel->OnChange, &Self::UpdateCoins);
    Listen(_purchasesViewModel->OnChangeCountWatch, &Self::UpdateWatch);
    // The listener above is already registered, so a change found by this request reaches
    // UpdateButtons.
    _networkModel->UpdateInternetConnectionStatus();
    UpdateTexts();
    UpdateCoins();
    UpdateButtons();
}

void PurchasesViewController::Hide()
{
    // Makes the results of running purchases outdated. A purchase started at 0 finds 1 here after
    // closing, and leaves the state of a reopened window alone.
    ++_showing;
    View()->SetVisiblePurchaseWatch(false);
    WindowViewControllerBase::Hide();
}

void PurchasesViewController::ListenToButtons()
{
    Listen(View()->OnClose, &Self::OnClose);
    Listen(View()->OnPurchaseWatch, &Self::Buy<PurchaseID::GoldenPackWatch>);
    Listen(View()->OnPurchaseGoldenPackTier01, &Self::Buy<PurchaseID::GoldenPackTier01>);
    Listen(View()->OnPurchaseGoldenPackTier02, &Self::Buy<PurchaseID::GoldenPackTier02>);
    Listen(View()->OnPurchaseGoldenPackTier03, &Self::Buy<PurchaseID::GoldenPackTier03>);
    Listen(View()->OnPurchaseGoldenPackTier04, &Self::Buy<PurchaseID::GoldenPackTier04>);
    Listen(View()->OnPurchaseGoldenPackTier05, &Self::Buy<PurchaseID::GoldenPackTier05>);
    Listen(View()->OnPurchaseGoldenPackTier06, &Self::Buy<PurchaseID::GoldenPackTier06>);
}

void PurchasesViewController::UpdateTexts()
{
    const auto coins = [&](PurchaseID id)
    {
        const auto info = _purchasesModel->GetInfo<Purchases::ICoinRewardInfo>(id);
        return info ? std::to_string(info->CoinsAdd()) : "";
    };
    View()->SetCostMobile(_localizationModel->GetString(LocalizationKeyID::GameStore_WatchBtn));
    View()->SetTextWatchCoins("+" + coins(PurchaseID::GoldenPackWatch)); // without the sign it reads like a price
    for (int tier = 0; tier < PurchasesView::TiersCount; ++tier)
    {
        // The price is empty as long as the store isn't ready, so the tier appears without one at
        // first.
        const auto price = _purchasesModel->GetInfo<Purchases::IPurchaseStoreInfo>(tiers[tier]);
        View()->SetTier(tier, coins(tiers[tier]), price ? price->PriceString() : "");
    }
}

void PurchasesViewController::OnStoreReady()
{
    // Prices exist only from now on, so the texts are filled again before the tiers are shown.
    UpdateTexts();
    UpdateTiers();
}

void PurchasesViewController::UpdateButtons()
{
    UpdateTiers();
    UpdateWatch();
}

void PurchasesViewController::UpdateTiers()
{
    View()->SetIsStoreOpen(IsStoreOpen());
    // IsStoreOpen ignores _isBuying, so a redraw during a purchase keeps the tiers visible and
    // only makes their buttons refuse.
    View()->SetTiersActive(AreTiersForSale());
}

bool PurchasesViewController::IsWatchOffered() const
{
    // Below the limit, a connection is enough to offer the advert, even if its purchaser isn't
    // ready yet.
    return !_isBuying && _purchasesViewModel->IsHasLimitWatch() &&
           (_purchasesModel->IsCanPurchase(PurchaseID::GoldenPackWatch) || _networkModel->IsHasConnection());
}

void PurchasesViewController::Buy(PurchaseID id)
{
    // Checked here as well as on the buttons, because OnInteract calls this without asking whether
    // the button refuses.
    if (id == PurchaseID::GoldenPackWatch ? !IsWatchOffered() : !AreTiersForSale())
        return;
    _audioSystem->PlayOnce(AudioID::Button);
    // Must be set before the call: a purchaser that can't sell may answer at once, and the flag
    // set afterwards would never be cleared.
    _isBuying = true;
    _purchasesModel->Purchase(
        id,
        [self = Ref(this), id, showing = _showing](PurchaseResult)
        {
            if (!self)
                return;
            // Comes before the check of the showing, so an advert counts towards the limit even if
            // the window was closed during it.
            if (id == PurchaseID::GoldenPackWatch) // a failed attempt counts, too
                self->_purchasesViewModel->Watching();
            if (self->_showing != showing) // the window was closed meanwhile
                return;
            // UpdateButtons reads the flag, so it has to be cleared first.
            self->_isBuying = false;
            self->UpdateButtons();
        });
}

void PurchasesViewController::OnInteract()
{
    // The selected object may be a part inside the button, so its place in the hierarchy is
    // compared and not the object itself. Without a selection nothing matches.
    const auto isSelected = [&](const Ref<DisablableButtonView>& button)
    { return _selected && _selected->GetTransform().IsChildOf(button->GetTransform()); };
    for (int tier = 0; tier < PurchasesView::TiersCount; ++tier)
        if (isSelected(View()->CostButton(tier)))
            return Buy(tiers[tier]);
    if (isSelected(View()->MobileAddButton()))
        Buy(PurchaseID::GoldenPackWatch);
}
} // namespace Game::Views
