#pragma once

#include "core/ids/Ids.h"
#include "engine/object/Injected.h"
#include "ui/views/ViewBase.h"

namespace Game::Models
{
class NetworkModel;
class PurchasesModel;
} // namespace Game::Models

namespace Game::Views
{
class ViewsSystem;

// What the player presses to buy something right there, for an advert or for coins.
class PurchaseButtonView : public ViewBase
{
public:
    virtual void SetPrice(std::string_view /*coins*/) {}

    Event<> OnClick;
    void ActionClick() { OnClick(); }
    static void Methods(MethodList& list);
};

// Offers something in a window: for an advert if one can be had, else for coins. A member of the window's controller,
// which shows it again whenever another way of paying may be open, and hides it at the end.
class PurchaseButton : public Object
{
public:
    struct Offer
    {
        ViewConfigID watchView, goldView;
        PurchaseID watch, gold;
        bool isOnlyCoins;
    };

    // The buyer gets what was paid for by `give`, which may be called when the window has long been closed.
    void Show(const Offer& offer, const Ref<Transform>& place, std::function<void()> give);
    void Hide();
    void UpdatePrice();
    const Ref<PurchaseButtonView>& View() const { return _view; } // none while it is hidden

private:
    bool IsWatchOffered() const;
    void Buy();

    Injected<Models::PurchasesModel> _purchasesModel;
    Injected<Models::NetworkModel> _networkModel;
    Injected<ViewsSystem> _viewsSystem;
    Offer _offer{};
    std::function<void()> _give;
    Ref<PurchaseButtonView> _view;
};
} // namespace Game::Views
