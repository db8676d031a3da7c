#pragma once

#include "ui/views/ViewBase.h"

#include <array>

class Label;
class ScrollRect;

namespace Game::Models
{
// Counts how often the player got coins for an advert in the store's window since the program started.
class PurchasesViewModel : public Component
{
public:
    int CountWatchGetCoint() const { return _countWatchGetCoint; }
    bool IsHasLimitWatch() const { return _countWatchGetCoint < _limitWatchGetCount; }
    void Watching();
    Event<> OnChangeCountWatch;
    void Describe(Fields& fields) override { fields("_limitWatchGetCount", _limitWatchGetCount); }

private:
    int _limitWatchGetCount = 0;
    int _countWatchGetCoint = 0;
};
} // namespace Game::Models

namespace Game::Views
{
class DisablableButtonView;

// The store: coins for money, and a few for an advert.
class PurchasesView : public ViewBase
{
public:
    static constexpr int TiersCount = 6;

    void SetTextCoinsValue(std::string_view text);
    void SetCostMobile(std::string_view text); // on the button for the advert
    void SetVisiblePurchaseWatch(bool isVisible);
    void SetTier(int tier, std::string_view coins, std::string_view price) const;
    void SetTiersActive(bool areActive) const;
    void SetIsStoreOpen(bool isOpen) const; // if closed, the window tells where to find coins
    void SetTextWatchCoins(std::string_view text);

    const Ref<DisablableButtonView>& MobileAddButton() const { return _mobileAddButton; }
    const Ref<DisablableButtonView>& CostButton(int tier) const { return _costButtons[static_cast<std::size_t>(tier)]; }

    Event<> OnClose;
    Event<> OnPurchaseWatch;
    Event<> OnPurchaseGoldenPackTier01, OnPurchaseGoldenPackTier02, OnPurchaseGoldenPackTier03,
        OnPurchaseGoldenPackTier04, OnPurchaseGoldenPackTier05, OnPurchaseGoldenPackTier06;

    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

private:
    Ref<Label> _coinsCalue;
    Ref<DisablableButtonView> _mobileAddButton;
    Ref<Label> _watchCoins;
    Ref<GameObject> _watchPurchase, _tiers, _coinsFrom;
    std::array<Ref<DisablableButtonView>, TiersCount> _costButtons;
    std::array<Ref<Label>, TiersCount> _coins;
};
} // namespace Game::Views
