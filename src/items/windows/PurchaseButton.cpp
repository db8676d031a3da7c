/*
 * Shows a purchase button in a window and carries out the purchase when it is clicked. Show
 * chooses the advert or the coin view and remembers the offer and its delivery function; Buy
 * chooses the way of paying again from the current state and starts the purchase.
 */
#include "items/windows/PurchaseButton.h"

#include "core/ids/AudioID.h"
#include "core/ids/ViewConfigID.h"
#include "engine/scene/GameObject.h"
#include "engine/time/Time.h"
#include "services/purchases/PurchasesModel.h"
#include "services/purchases/WatchOffer.h"
#include "ui/audio/AudioSystem.h"
#include "ui/views/ViewsSystem.h"

namespace Game::Views
{
void PurchaseButtonView::Methods(MethodList& list)
{
    ViewBase::Methods(list);
    list("ActionClick", &PurchaseButtonView::ActionClick);
}

void PurchaseButton::Show(const Offer& offer, const Ref<Transform>& place, std::function<void()> give)
{
    Hide();
    _offer = offer;
    _give = std::move(give);
    const bool isWatch = IsWatchOffered();
    if (isWatch)
        if (const auto advert = _purchasesModel->GetInfo<Purchases::IWatchPurchase>(offer.watch))
            advert->Prepare();
    _view = _viewsSystem->Show<PurchaseButtonView>(isWatch ? offer.watchView : offer.goldView, place);
    if (!_view)
        return;
    _view->GetTransform().SetLocalPosition({0, 0, 0});
    _view->OnClick.Add(this, &PurchaseButton::Buy);
    UpdatePrice();
}

void PurchaseButton::Hide()
{
    // The member is emptied first, so a repeated Hide finds nothing to do.
    const Ref<PurchaseButtonView> view = std::exchange(_view, nullptr);
    if (!view)
        return;
    view->OnClick.Remove(this, &PurchaseButton::Buy);
    _viewsSystem->Hide(view);
}

void PurchaseButton::UpdatePrice()
{
    if (_view)
        _view->SetPrice(Purchases::CoinCostText(*_purchasesModel, _offer.gold));
}

bool PurchaseButton::IsWatchOffered() const
{
    return Purchases::IsWatchOffered(*_purchasesModel, *_networkModel, _offer.watch, _offer.isOnlyCoins);
}

void PurchaseButton::Buy()
{
    constexpr double doubleClick = 0.6; // seconds; it buys one
    // Only accepted clicks set the time, so ignored ones don't prolong the wait: after a click at
    // 10.0, one at 10.5 is ignored and one at 10.7 counts.
    if (Time::UnscaledNow() - _clickedAt < doubleClick)
        return;
    _clickedAt = Time::UnscaledNow();
    if (_offer.clickSound != AudioID::None)
        _audioSystem->PlayOnce(_offer.clickSound);
    const bool isWatch = IsWatchOffered();
    _purchasesModel->Purchase(
        isWatch ? _offer.watch : _offer.gold,
        [views = Ref<ViewsSystem>(_viewsSystem), give = _give, isWatch](PurchaseResult result)
        {
            if (result == PurchaseResult::Successfully)
                give();
            else if (!isWatch)
                views->Show(ViewConfigID::Purchases);
        });
}
} // namespace Game::Views
