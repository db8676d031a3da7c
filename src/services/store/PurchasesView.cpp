/*
 * Shows in the store's window what a controller hands over, and passes the presses of its buttons
 * on as events. The view decides nothing about prices or availability itself. The view model
 * beside it counts adverts and tells its listeners about each one.
 */
#include "services/store/PurchasesView.h"

#include "core/ids/LocalizationKeyID.h"
#include "core/Order.h"
#include "engine/scene/GameObject.h"
#include "engine/ui/Label.h"
#include "ui/hud/CommonViews.h"

namespace Game::Models
{
REGISTER_TYPE(PurchasesViewModel, Order::Model)

void PurchasesViewModel::Watching()
{
    // The count rises before the event, so listeners already see the new state: with a limit of 3,
    // the third call makes IsHasLimitWatch false.
    ++_countWatchGetCoint;
    OnChangeCountWatch();
}
} // namespace Game::Models

namespace Game::Views
{
REGISTER_TYPE(PurchasesView)

void PurchasesView::SetTextCoinsValue(std::string_view text)
{
    _coinsCalue->SetText(text);
}

void PurchasesView::SetCostMobile(std::string_view text)
{
    _mobileAddButton->SetText(text);
}

void PurchasesView::SetTextWatchCoins(std::string_view text)
{
    _watchCoins->SetText(text);
}

void PurchasesView::SetVisiblePurchaseWatch(bool isVisible)
{
    _watchPurchase->SetActive(isVisible);
}

void PurchasesView::SetTier(int tier, std::string_view coins, std::string_view price) const
{
    // The tier counts from 0 and must be below TiersCount, as it is used directly as an index.
    _coins[static_cast<std::size_t>(tier)]->SetText(coins);
    CostButton(tier)->SetText(price);
}

void PurchasesView::SetTiersActive(bool areActive) const
{
    for (const auto& button : _costButtons)
        button->SetRefusal(areActive ? MaybeRefusal() : Refusal{"clock", LocalizationKeyID::Why_StoreBusy});
}

void PurchasesView::SetIsStoreOpen(bool isOpen) const
{
    // Exactly one of the two objects is active, so they can share the same place.
    _tiers->SetActive(isOpen);
    _coinsFrom->SetActive(!isOpen);
}

void PurchasesView::Describe(Fields& fields)
{
    fields("_coinsCalue", _coinsCalue);
    fields("_mobileAddButton", _mobileAddButton);
    fields("_watchCoins", _watchCoins);
    fields("_watchPurchase", _watchPurchase);
    fields("_tiers", _tiers);
    fields("_coinsFrom", _coinsFrom);
    for (std::size_t tier = 0; tier < TiersCount; ++tier)
    {
        // Tier 0 gives the fields _costTier01Button and _coinsTier01. The zero is fixed text, so
        // the pattern holds for nine tiers at most.
        const std::string number = "Tier0" + std::to_string(tier + 1);
        fields(("_cost" + number + "Button").c_str(), _costButtons[tier]);
        fields(("_coins" + number).c_str(), _coins[tier]);
    }
}

void PurchasesView::Methods(MethodList& list)
{
    ViewBase::Methods(list);
    list("ActionClose", &PurchasesView::OnClose);
    list("ActionPurchase10", &PurchasesView::OnPurchaseWatch);
    // The number in an action's name is not the tier: ActionPurchase50 raises the event of the
    // first one.
    list("ActionPurchase50", &PurchasesView::OnPurchaseGoldenPackTier01);
    list("ActionPurchase150", &PurchasesView::OnPurchaseGoldenPackTier02);
    list("ActionPurchase345", &PurchasesView::OnPurchaseGoldenPackTier03);
    list("ActionPurchase750", &PurchasesView::OnPurchaseGoldenPackTier04);
    list("ActionPurchase3000", &PurchasesView::OnPurchaseGoldenPackTier05);
    list("ActionPurchasePackTier06", &PurchasesView::OnPurchaseGoldenPackTier06);
}
} // namespace Game::Views
