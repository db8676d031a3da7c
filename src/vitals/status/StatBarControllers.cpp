/*
 * Keeps the bars of the HUD in step with the models of the player and sells refills from them. For
 * health, food and water, a changed value runs through ShowValue to ChooseButton, which stores the
 * kind of button in the bar's view model; the event this sends leads to ShowButtons, which updates
 * the view and may start loading an advert. A click comes back through Buy, and a successful
 * purchase fills the statistic. Warmth has a simpler controller of its own, and the one for
 * stamina only displays.
 */
#include "core/ids/AudioID.h"
#include "core/ids/PurchaseID.h"
#include "core/ids/ViewConfigID.h"
#include "services/adverts/AdvertisementsModel.h"
#include "services/online/NetworkModel.h"
#include "services/purchases/PurchasesModel.h"
#include "services/purchases/WatchOffer.h"
#include "services/settings/FirebaseRemoteSettingsModel.h"
#include "services/settings/RemoteSettingsModel.h"
#include "ui/audio/AudioSystem.h"
#include "ui/views/ViewControllerBase.h"
#include "vitals/cold/PlayerWarmModel.h"
#include "vitals/consumption/PlayerBleedingDamagerModel.h"
#include "vitals/food/PlayerFoodModel.h"
#include "vitals/food/PlayerHungerModel.h"
#include "vitals/health/AliveHudController.h"
#include "vitals/stamina/PlayerStaminaModel.h"
#include "vitals/status/StatBarViewModels.h"
#include "vitals/status/StatBarViews.h"
#include "vitals/water/PlayerWaterModel.h"

namespace Game::Controllers
{
using namespace Views;

// This class and the three below only pair a view with its config; their behaviour comes from
// AliveHudController.
class HealthBarController : public AliveHudController<HealthBarView, ViewConfigID::HealthBar>
{
};
class FoodBarController : public AliveHudController<FoodBarView, ViewConfigID::FoodBar>
{
};
class WaterBarController : public AliveHudController<WaterBarView, ViewConfigID::WaterBar>
{
};
class ActivateWarmBarController : public AliveHudController<WarmBarView, ViewConfigID::WarmBarViewConfig>
{
};
REGISTER_TYPE(HealthBarController)
REGISTER_TYPE(FoodBarController)
REGISTER_TYPE(WaterBarController)
REGISTER_TYPE(ActivateWarmBarController)

// Shows nothing: the player should be able to run without watching a bar.
class StaminaBarController : public Core::Controllers::Controller
{
};
REGISTER_TYPE(StaminaBarController)
} // namespace Game::Controllers

namespace Game::Views
{
using namespace Models;
using Purchases::IWatchPurchase;

namespace
{
// Cuts the fraction off instead of rounding, so 99.9 is shown as 99.
std::string Whole(float value)
{
    return std::to_string(static_cast<int>(value));
}
} // namespace

// Offers a refill while the value is low: for an advert, or for coins if no advert is available.
template <class V>
class RefillBarController : public ViewControllerBase<V>
{
protected:
    // Two products that give the same refill, one paid by watching an advert and one with coins.
    struct Refill
    {
        PurchaseID watch, gold;
    };

    void Show() override
    {
        // Must be in place before ShowValue below: the first buttons are drawn only because
        // ChooseButton sends this event.
        this->Listen(BarViewModel().OnChangeAddonButtonType, &RefillBarController::ShowButtons);
        this->Listen(this->View()->OnAddAddon, &RefillBarController::Buy);
        this->Listen(_networkModel->OnInternetConnectionStateChange, &RefillBarController::AskForAdvertAgain);
        this->Listen(_advertisementsModel->OnReady, &RefillBarController::AskForAdvertAgain);
        this->Listen(_firebaseRemoteSettingsModel->OnFetchedRemote, &RefillBarController::ShowPrice);
        _hasNoAdvert = false;
        _networkModel->UpdateInternetConnectionStatus();
        ShowPrice();
        ShowValue();
    }
    void Hide() override { StopWaiting(); }

    virtual StatBarViewModel& BarViewModel() = 0;
    virtual Refill Purchase() const = 0;
    virtual bool IsAddonGold() const = 0;
    virtual float Value() const = 0;
    virtual float Max() const = 0;
    virtual void Fill() = 0;
    virtual void OnCoinsMissing() { _viewsSystem->Show(ViewConfigID::Purchases); }

    virtual void ShowValue()
    {
        this->View()->SetValue(Whole(Value()));
        // Both numbers are cut before subtracting, so that the gain fits the value on display:
        // with 30.6 of 100 the bar says 30 and the gain +70, while cutting the difference of 69.4
        // would give +69.
        this->View()->SetTextWatchGain("+" + std::to_string(static_cast<int>(Max()) - static_cast<int>(Value())));
        ChooseButton();
    }
    // On the first try, any result but success leads to OnCoinsMissing. With isAgain a failure
    // stays silent, which keeps a store that was closed without a purchase from opening again.
    void BuyForCoins(bool isAgain = false)
    {
        _purchasesModel->Purchase(
            Purchase().gold,
            [self = Ref(*this), isAgain](PurchaseResult result)
            {
                if (self && result == PurchaseResult::Successfully)
                    self->Refilled();
                else if (self && !isAgain)
                    self->OnCoinsMissing();
            });
    }

    Injected<ViewsSystem> _viewsSystem;
    Injected<RemoteSettingsModel> _remoteSettingsModel;

private:
    using ButtonAddonID = StatBarViewModel::ButtonAddonID;

    bool IsWatchOffered() const
    {
        // An advert counts as offered even before it is loaded, since that is what makes
        // ShowButtons load it. After a failed load it must be purchasable right now.
        const PurchaseID watch = Purchase().watch;
        return Purchases::IsWatchOffered(*_purchasesModel, *_networkModel, watch, IsAddonGold()) &&
               (!_hasNoAdvert || _purchasesModel->IsCanPurchase(watch));
    }
    void ChooseButton()
    {
        // With a threshold of 30, a value of 29.9 brings an offer and exactly 30 does not.
        const bool isLow = Value() < BarViewModel().ToShowButtonAddon();
        // Sends its event even if the type stays the same. ShowButtons depends on that when an
        // advert has finished loading: the type is still WatchVideo, but the button may now
        // appear.
        BarViewModel().SetButtonAddonType(
            !isLow             ? ButtonAddonID::None
            : IsWatchOffered() ? ButtonAddonID::WatchVideo
                               : ButtonAddonID::Buy);
    }
    void ShowButtons()
    {
        const ButtonAddonID button = BarViewModel().ButtonAddonIDCurrent();
        const bool isWatch = button == ButtonAddonID::WatchVideo;
        // While the advert is loading the type is WatchVideo but isReady is false, so both buttons
        // are hidden until OnAdvertReady chooses again.
        const bool isReady = isWatch && _purchasesModel->IsCanPurchase(Purchase().watch);
        this->View()->SetIsVisibleBuyAddonButton(button == ButtonAddonID::Buy);
        this->View()->SetIsVisibleWatchVideoButton(isReady);
        // This runs at each change of the value, so _awaited keeps one load from being started
        // several times.
        if (isWatch && !isReady && !_awaited)
            PrepareAdvert();
    }
    void PrepareAdvert()
    {
        _awaited = _purchasesModel->GetInfo<IWatchPurchase>(Purchase().watch);
        if (!_awaited)
            return;
        // Added before Prepare, so an answer given during that call is not missed. StopWaiting has
        // to remove it again, both after the answer and in Hide.
        _awaited->OnReady.Add(this, &RefillBarController::OnAdvertReady);
        _awaited->Prepare();
    }
    // If no advert can be loaded, coins are offered until there may be one, so that there is always a button.
    void OnAdvertReady(bool)
    {
        StopWaiting();
        // The argument of the event is ignored in favour of the same question that ShowButtons
        // asks, so the two agree. A failure turns the offer to coins, which also stops further
        // loading for now.
        _hasNoAdvert = !_purchasesModel->IsCanPurchase(Purchase().watch);
        ChooseButton();
    }
    void StopWaiting()
    {
        if (_awaited)
            _awaited->OnReady.Remove(this, &RefillBarController::OnAdvertReady);
        _awaited = nullptr;
    }
    void AskForAdvertAgain()
    {
        // A changed connection or a ready advert makes an earlier failure out of date, so
        // ChooseButton may go back to WatchVideo and load again.
        _hasNoAdvert = false;
        ChooseButton();
    }
    void ShowPrice() { this->View()->SetTextBuyCoinsCount(Purchases::CoinCostText(*_purchasesModel, Purchase().gold)); }

    void Buy()
    {
        // Both buttons send the same event, so the stored type tells which one was pressed. This
        // works because ShowButtons never shows both at once.
        if (BarViewModel().ButtonAddonIDCurrent() != ButtonAddonID::WatchVideo)
        {
            BuyForCoins();
            return;
        }
        // Any other result than success changes nothing here; unlike a purchase for coins, it does
        // not open the store.
        _purchasesModel->Purchase(
            Purchase().watch,
            [self = Ref(*this)](PurchaseResult result)
            {
                if (self && result == PurchaseResult::Successfully)
                    self->Refilled();
            });
    }
    void Refilled()
    {
        AudioSystem::Instance()->PlayOnce(AudioID::Health);
        Fill();
        // Chooses from the value after the refill, without relying on Fill to send a change event.
        ChooseButton();
    }

    Injected<PurchasesModel> _purchasesModel;
    Injected<NetworkModel> _networkModel;
    Injected<AdvertisementsModel> _advertisementsModel;
    Injected<FirebaseRemoteSettingsModel> _firebaseRemoteSettingsModel;
    Ref<IWatchPurchase> _awaited; // the advert that is being loaded for this bar
    bool _hasNoAdvert = false;
};

namespace
{
void ShowAddon(StatBarView& view, float addon, float bonus)
{
    // An addon of 5 with a bonus of 20 fills a quarter of the extra part; without an addon that
    // part is hidden.
    view.SetIsVisibleValueAddon(addon > 0);
    view.SetValueAddonFillAmount(addon / bonus);
}
} // namespace

class HealthBarViewController : public RefillBarController<HealthBarView>
{
private:
    void Show() override
    {
        Listen(_healthModel->OnChangeHealth, &HealthBarViewController::ShowValue);
        Listen(_healthModel->OnChangeAddonLevel, &HealthBarViewController::ShowValue);
        Listen(_healthModel->OnChangeEquipmentBonus, &HealthBarViewController::ShowValue);
        // Comes last because it ends in the virtual ShowValue, which draws the parts special to
        // health too.
        RefillBarController::Show();
    }
    void Hide() override
    {
        RefillBarController::Hide();
        // Without this, closing the store after the bar is hidden would still try to buy the
        // refill.
        ForgetStore();
    }
    void ShowValue() override
    {
        View()->SetValueFillAmount(_healthModel->Health() / _healthModel->HealthMax());
        ShowAddon(*View(), _healthModel->HealthAddon(), _healthModel->HealthBonus());
        RefillBarController::ShowValue();
    }
    StatBarViewModel& BarViewModel() override { return *_barViewModel; }
    Refill Purchase() const override { return {PurchaseID::HealthAddonWatch, PurchaseID::HealthAddonGold}; }
    bool IsAddonGold() const override
    {
        return _remoteSettingsModel->Get<RemoteSettings::HealthAddonRemoteSettings>(RemoteSettingID::HealthAddon)
            .IsAddonGold;
    }
    float Value() const override { return _healthModel->HealthCurrent(); }
    float Max() const override { return _healthModel->HealthMax(); }
    void Fill() override
    {
        // The paid refill also ends the bleeding. The health is then raised by the difference: at
        // 30 of 100 it is adjusted by 70.
        _bleedingModel->SetBleeding(false);
        _healthModel->AdjustHealth(Max() - Value());
    }

    // Opens the store. A player who buys enough coins there gets the refill when the store closes.
    void OnCoinsMissing() override
    {
        // Takes the handler off a store opened earlier, so that closing that one cannot start a
        // second purchase.
        ForgetStore();
        _store = _viewsSystem->Show(ViewConfigID::Purchases);
        if (_store)
            _store->OnHide.Add(this, &HealthBarViewController::OnStoreClosed);
    }
    void OnStoreClosed(Ref<IView>)
    {
        // Forgets the store before buying, so the handler is gone when the one silent retry runs.
        ForgetStore();
        BuyForCoins(true);
    }
    void ForgetStore()
    {
        if (_store)
            _store->OnHide.Remove(this, &HealthBarViewController::OnStoreClosed);
        _store = nullptr;
    }

    Injected<PlayerHealthModel> _healthModel;
    Injected<PlayerHealthBarViewModel> _barViewModel;
    Injected<PlayerBleedingDamagerModel> _bleedingModel;
    Ref<IView> _store;
};
REGISTER_TYPE(HealthBarViewController)

namespace
{
void SetColor(ColouredBarView& view, bool isLow)
{
    view.SetValueTextColor(isLow ? view.LowColor() : view.NormalColor());
    view.SetIconColor(isLow ? view.LowIconColor() : view.NormalIconColor());
}
} // namespace

class FoodBarViewController : public RefillBarController<FoodBarView>
{
private:
    void Show() override
    {
        Listen(_foodModel->OnChangeFood, &FoodBarViewController::ShowValue);
        Listen(_foodModel->OnChangeAddonLevel, &FoodBarViewController::ShowValue);
        RefillBarController::Show();
    }
    void ShowValue() override
    {
        // The colour follows the hunger threshold, while the refill button follows the threshold
        // in the view model, so the two can change at different values.
        SetColor(*View(), Value() < _hungerModel->FoodToHunger());
        ShowAddon(*View(), _foodModel->FoodAddon(), _foodModel->FoodBonus());
        RefillBarController::ShowValue();
    }
    StatBarViewModel& BarViewModel() override { return *_barViewModel; }
    Refill Purchase() const override { return {PurchaseID::FoodAddonWatch, PurchaseID::FoodAddonGold}; }
    bool IsAddonGold() const override
    {
        return _remoteSettingsModel->Get<RemoteSettings::FoodAddonRemoteSettings>(RemoteSettingID::FoodAddon)
            .IsAddonGold;
    }
    float Value() const override { return _foodModel->FoodCurrent(); }
    float Max() const override { return _foodModel->FoodMax(); }
    void Fill() override { _foodModel->AdjustFood(Max() - Value()); }

    Injected<PlayerFoodModel> _foodModel;
    Injected<PlayerHungerModel> _hungerModel;
    Injected<PlayerFoodBarViewModel> _barViewModel;
};
REGISTER_TYPE(FoodBarViewController)

class WaterBarViewController : public RefillBarController<WaterBarView>
{
private:
    void Show() override
    {
        Listen(_waterModel->OnChangeWater, &WaterBarViewController::ShowValue);
        Listen(_waterModel->OnChangeAddonLevel, &WaterBarViewController::ShowValue);
        RefillBarController::Show();
    }
    void ShowValue() override
    {
        SetColor(*View(), Value() < _waterModel->WaterToThirst());
        ShowAddon(*View(), _waterModel->WaterAddon(), _waterModel->WaterBonus());
        RefillBarController::ShowValue();
    }
    StatBarViewModel& BarViewModel() override { return *_barViewModel; }
    Refill Purchase() const override { return {PurchaseID::WaterAddonWatch, PurchaseID::WaterAddonGold}; }
    bool IsAddonGold() const override
    {
        return _remoteSettingsModel->Get<RemoteSettings::WaterAddonRemoteSettings>(RemoteSettingID::WaterAddon)
            .IsAddonGold;
    }
    float Value() const override { return _waterModel->WaterCurrent(); }
    float Max() const override { return _waterModel->WaterMax(); }
    void Fill() override { _waterModel->AdjustWater(Max() - Value()); }

    Injected<PlayerWaterModel> _waterModel;
    Injected<PlayerWaterBarViewModel> _barViewModel;
};
REGISTER_TYPE(WaterBarViewController)

// Sells warmth at the price of water, for coins alone.
class WarmBarViewController : public ViewControllerBase<WarmBarView>
{
private:
    void Show() override
    {
        Listen(_warmModel->OnChangeWarm, &WarmBarViewController::ShowValue);
        Listen(View()->OnAddAddon, &WarmBarViewController::Buy);
        View()->SetTextBuyCoinsCount(Purchases::CoinCostText(*_purchasesModel, PurchaseID::WaterAddonGold));
        // The view inherits this button, but warmth has no advert. Hiding it once is enough, as
        // ShowValue below never touches it.
        View()->SetIsVisibleWatchVideoButton(false);
        ShowValue();
    }
    void ShowValue()
    {
        // Here one threshold decides both the warning colour and the button, unlike in the bars
        // above.
        const bool isLow = _warmModel->Warm() < _warmModel->WarmToFreeze();
        SetColor(*View(), isLow);
        View()->SetIsVisibleBuyAddonButton(isLow);
        View()->SetValue(Whole(_warmModel->Warm()));
    }
    void Buy()
    {
        // The callback holds the warmth model and the views system instead of this controller, so
        // it does not use the bar when the result arrives. Any result but success opens the store,
        // and there is no second try after it closes.
        _purchasesModel->Purchase(
            PurchaseID::WaterAddonGold,
            [warm = Ref<PlayerWarmModel>(*_warmModel), views = Ref<ViewsSystem>(*_viewsSystem)](PurchaseResult result)
            {
                if (result != PurchaseResult::Successfully)
                    views->Show(ViewConfigID::Purchases);
                else
                    warm->AdjustWarm(warm->MaxWarm() - warm->Warm());
            });
    }

    Injected<PlayerWarmModel> _warmModel;
    Injected<PurchasesModel> _purchasesModel;
    Injected<ViewsSystem> _viewsSystem;
};
REGISTER_TYPE(WarmBarViewController)

class StaminaBarViewController : public ViewControllerBase<StaminaBarView>
{
private:
    void Show() override
    {
        Listen(_staminaModel->OnChangeStamina, &StaminaBarViewController::ShowValue);
        ShowValue();
    }
    // Gives the filled share of the bar: 30 of 120 fills a quarter.
    void ShowValue() { View()->SetAmount(_staminaModel->Stamina() / _staminaModel->StaminaMax()); }

    Injected<PlayerStaminaModel> _staminaModel;
};
REGISTER_TYPE(StaminaBarViewController)
} // namespace Game::Views
