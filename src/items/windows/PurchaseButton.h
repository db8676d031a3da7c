#pragma once

#include "core/ids/Ids.h"
#include "engine/object/Injected.h"
#include "ui/views/ViewBase.h"

namespace Game::Models
{
class NetworkModel;
class PurchasesModel;
} // namespace Game::Models

namespace Game
{
class AudioSystem;
} // namespace Game

namespace Game::Views
{
class ViewsSystem;

// A button that buys something at once, for an advert or for coins.
class PurchaseButtonView : public ViewBase
{
public:
    virtual void SetPrice(std::string_view /*coins*/) {}

    Event<> OnClick;
    void ActionClick() { OnClick(); }
    static void Methods(MethodList& list);
};

// Offers something in a window: for an advert if one is available, else for coins. It is a member of the window's
// controller, which shows it again whenever the way of paying may have changed, and finally hides it.
class PurchaseButton : public Object
{
public:
    struct Offer
    {
        ViewConfigID watchView, goldView;
        PurchaseID watch, gold;
        bool isOnlyCoins;
        AudioID clickSound{}; // or none
    };

    // After the payment, `give` is called to deliver the purchase, perhaps long after the window was closed.
    void Show(const Offer& offer, const Ref<Transform>& place, std::function<void()> give);
    void Hide();
    void UpdatePrice();
    const Ref<PurchaseButtonView>& View() const { return _view; } // none while it is hidden

private:
    bool IsWatchOffered() const;
    void Buy();

    Injected<AudioSystem> _audioSystem;
    Injected<Models::PurchasesModel> _purchasesModel;
    Injected<Models::NetworkModel> _networkModel;
    Injected<ViewsSystem> _viewsSystem;
    Offer _offer{};
    std::function<void()> _give;
    Ref<PurchaseButtonView> _view;
    double _clickedAt = -1; // unscaled
};
} // namespace Game::Views
