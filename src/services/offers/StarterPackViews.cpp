/*
 * Draws the offer's popup and its icon. The view classes just set texts and switch parts on or
 * off, while the two controllers read the models and decide what is shown. Each controller
 * connects its events in Show and then updates once by hand, so the view is right from the start.
 * After that the time text follows every game update, and the buttons or the online state follow
 * the arrival or failure of the server's time. A purchase goes from a button's event through Buy
 * to PurchasesModel, and the popup closes when the answer comes.
 */
#include "services/offers/StarterPackViews.h"

#include "core/extensions/Extensions.h"
#include "core/ids/LocalizationKeyID.h"
#include "core/ids/PurchaseID.h"
#include "core/ids/ViewConfigID.h"
#include "core/update/UpdateModels.h"
#include "engine/scene/GameObject.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "items/definitions/ItemData.h"
#include "items/definitions/ItemsDB.h"
#include "services/offers/StarterPackModel.h"
#include "services/online/RealTimeModel.h"
#include "services/purchases/PurchasesModel.h"
#include "services/store/PurchasersStoreModel.h"
#include "ui/localization/LocalizationModel.h"
#include "ui/views/ViewControllerBase.h"
#include "ui/views/ViewsSystem.h"

namespace Game::Views
{
using Models::PurchasersStoreModel;
using Models::PurchasesModel;
using Models::RealTimeModel;
using Models::StarterPackModel;

REGISTER_TYPE(StarterPackView)
REGISTER_TYPE(StarterPackPopupView)
REGISTER_TYPE(StarterPackIconView)

void StarterPackView::Cell::Describe(Fields& fields)
{
    fields("icon", icon);
    fields("count", count);
}

void StarterPackView::Cell::Set(const std::string& sprite, int number) const
{
    icon->SetSprite(sprite);
    // A single item shows no number: 1 gives an empty text, 5 gives "5".
    count->SetText(number < 2 ? "" : std::to_string(number));
}

void StarterPackView::SetTextPrices(std::string_view survival, std::string_view domination)
{
    _survivalPrice->SetText(survival);
    _dominationPrice->SetText(domination);
}

void StarterPackView::SetTextRemainingTime(std::string_view text)
{
    _remainingTime->SetText(text);
}

void StarterPackView::Describe(Fields& fields)
{
    fields("survivalCells", survivalCells);
    fields("dominationCells", dominationCells);
    fields("survivalButton", survivalButton);
    fields("dominationButton", dominationButton);
    fields("_survivalPrice", _survivalPrice);
    fields("_dominationPrice", _dominationPrice);
    fields("_remainingTime", _remainingTime);
}

void StarterPackView::Methods(MethodList& list)
{
    ViewBase::Methods(list);
    list("BuySurvival", &StarterPackView::OnBuySurvival);
    list("BuyDominant", &StarterPackView::OnBuyDominant);
    list("Close", &StarterPackView::OnClose);
}

void StarterPackIconView::SetTextTime(std::string_view text)
{
    _time->SetText(text);
}

void StarterPackIconView::SetIsOnline(bool isOnline)
{
    // The timer and the button give way together to the offline sign, so the icon can't be clicked
    // through its button without the server's time.
    _timer->SetActive(isOnline);
    _button->SetActive(isOnline);
    _noInternet->SetActive(!isOnline);
}

void StarterPackIconView::Describe(Fields& fields)
{
    fields("_time", _time);
    fields("_timer", _timer);
    fields("_noInternet", _noInternet);
    fields("_button", _button);
}

void StarterPackIconView::Methods(MethodList& list)
{
    ViewBase::Methods(list);
    list("Click", &StarterPackIconView::OnClick);
}

namespace
{
// Shared by the popup and the icon, so both show the same remaining time in the same format.
std::string RemainingTime(const StarterPackModel& offer, const Models::LocalizationModel& texts)
{
    return Extensions::TimeToString(
        offer.RemainOfferTime(), texts.GetString(LocalizationKeyID::ObjectivesMenu_MinSec),
        texts.GetString(LocalizationKeyID::ObjectivesMenu_HourMin));
}
} // namespace

// Fills the popup and sells the two sets. Selling needs both the server's time and the store, so
// the arrival of either one refreshes the buttons.
class StarterPackPopupViewController : public ViewControllerBase<StarterPackView>
{
protected:
    void Show() override
    {
        // Buy takes the pack as a template argument because the event passes none; each button
        // gets its own handler.
        Listen(View()->OnBuySurvival, &StarterPackPopupViewController::Buy<PurchaseID::SurvivalPack>);
        Listen(View()->OnBuyDominant, &StarterPackPopupViewController::Buy<PurchaseID::DominationPack>);
        Listen(View()->OnClose, &StarterPackPopupViewController::Close);
        Listen(_gameUpdateModel->OnUpdate, &StarterPackPopupViewController::UpdateTime);
        Listen(_realTimeModel->OnTimeReady, &StarterPackPopupViewController::UpdateButtons);
        Listen(_realTimeModel->OnTimeError, &StarterPackPopupViewController::OnTimeError);
        Listen(_purchasersStoreModel->Initialized, &StarterPackPopupViewController::UpdateButtons);
        Fill(View()->survivalCells, _starterPackModel->SurvivalItems());
        Fill(View()->dominationCells, _starterPackModel->DominationItems());
        UpdateTime();
        UpdateButtons();
    }

private:
    void Fill(
        const std::vector<StarterPackView::Cell>& cells, const std::vector<StarterPackModel::ItemSettings>& items) const
    {
        // The shorter list sets the limit. With four cells and three items the fourth cell keeps
        // its look; with more items than cells, the surplus isn't shown.
        for (std::size_t i = 0; i < std::min(cells.size(), items.size()); ++i)
            cells[i].Set(_itemsDB->GetItem(items[i].itemName).Icon, items[i].count);
    }
    void UpdateTime() { View()->SetTextRemainingTime(RemainingTime(*_starterPackModel, *_localizationModel)); }
    // Exists to match the event's signature; the message isn't used.
    void OnTimeError(const std::string&) { UpdateButtons(); }
    bool IsForSale() const { return _realTimeModel->IsReady() && _purchasersStoreModel->IsReady(); }
    void UpdateButtons()
    {
        // The buttons show whether a sale is possible now, not whether the offer still runs; Buy
        // checks that on the click.
        View()->survivalButton->SetActive(IsForSale());
        View()->dominationButton->SetActive(IsForSale());
        // Prices are read again with each refresh, so those missing when the popup opened are
        // filled in once the store is initialized.
        View()->SetTextPrices(Price(PurchaseID::SurvivalPack), Price(PurchaseID::DominationPack));
    }
    std::string Price(PurchaseID id) const
    {
        const auto info = _purchasesModel->GetInfo<Purchases::IPurchaseStoreInfo>(id);
        // Without store information the price stays empty.
        return info ? info->PriceString() : "";
    }
    template <PurchaseID Id>
    void Buy()
    {
        // Asked again at the click, because the offer may have ended while the popup was open, and
        // that doesn't refresh the buttons.
        if (!IsForSale() || !_starterPackModel->IsPackAvailable())
            return;
        _purchasesModel->Purchase(
            Id,
            [self = Ref(this)](PurchaseResult)
            {
                if (self)
                    self->Close();
            });
    }
    void Close() { _viewsSystem->Hide(View()); }

    Injected<StarterPackModel> _starterPackModel;
    Injected<PurchasesModel> _purchasesModel;
    Injected<PurchasersStoreModel> _purchasersStoreModel;
    Injected<RealTimeModel> _realTimeModel;
    Injected<Models::GameUpdateModel> _gameUpdateModel;
    Injected<Models::LocalizationModel> _localizationModel;
    Injected<Models::ItemsDB> _itemsDB;
    Injected<ViewsSystem> _viewsSystem;
};
REGISTER_TYPE(StarterPackPopupViewController)

class StarterPackIconViewController : public ViewControllerBase<StarterPackIconView>
{
protected:
    // The order matters little among the listeners, but UpdateTime and UpdateOnline must run here
    // too: without them the icon would keep its old state until the next event.
    void Show() override
    {
        Listen(View()->OnClick, &StarterPackIconViewController::OnClick);
        Listen(_gameUpdateModel->OnUpdate, &StarterPackIconViewController::UpdateTime);
        Listen(_realTimeModel->OnTimeReady, &StarterPackIconViewController::UpdateOnline);
        Listen(_realTimeModel->OnTimeError, &StarterPackIconViewController::OnTimeError);
        UpdateTime();
        UpdateOnline();
    }

private:
    void OnClick()
    {
        // The popup opens at once, without the waiting and the checks for other windows that
        // StarterPackController makes, because the player asked for it. The event follows, so its
        // listeners run after the popup was requested.
        _viewsSystem->Show(ViewConfigID::StarterPackPopupView);
        _starterPackModel->ShowStarterPackPopupFromIcon();
    }
    void UpdateTime() { View()->SetTextTime(RemainingTime(*_starterPackModel, *_localizationModel)); }
    void UpdateOnline() { View()->SetIsOnline(_realTimeModel->IsReady()); }
    // Goes offline on the error itself, without asking the time model whether it is ready; the
    // next OnTimeReady brings the timer and button back.
    void OnTimeError(const std::string&) { View()->SetIsOnline(false); }

    Injected<StarterPackModel> _starterPackModel;
    Injected<RealTimeModel> _realTimeModel;
    Injected<Models::GameUpdateModel> _gameUpdateModel;
    Injected<Models::LocalizationModel> _localizationModel;
    Injected<ViewsSystem> _viewsSystem;
};
REGISTER_TYPE(StarterPackIconViewController)
} // namespace Game::Views
