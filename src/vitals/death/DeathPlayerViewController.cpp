/*
 * Runs the window that offers a dead player a second chance, for an advert or for coins. Show
 * fills the view and starts listening; OnUpdate lets the time run, and a button leads through
 * BeginBuying and Buy to Resurrect. If the time runs out, LoseController hears of it through
 * LoseViewModel and makes the death final. _state decides which of these steps may act, so a late
 * click or purchase result is ignored. The respawn itself waits until the window is hidden.
 */
#include "control/player/PlayerEventHandler.h"
#include "core/ids/AudioID.h"
#include "core/ids/PurchaseID.h"
#include "core/ids/ViewConfigID.h"
#include "core/update/UpdateModels.h"
#include "engine/time/Time.h"
#include "items/definitions/ItemData.h"
#include "items/definitions/ItemsDB.h"
#include "items/service/InventoryOperationsModel.h"
#include "services/online/NetworkModel.h"
#include "services/purchases/PurchasesModel.h"
#include "ui/audio/AudioSystem.h"
#include "ui/views/ViewControllerBase.h"
#include "ui/views/ViewsSystem.h"
#include "vitals/consumption/PlayerBleedingDamagerModel.h"
#include "vitals/death/BonusItemsModel.h"
#include "vitals/death/DeathViews.h"
#include "vitals/death/LoseViewModel.h"
#include "vitals/death/PlayerDeathHandler.h"
#include "vitals/death/PlayerDeathModel.h"
#include "vitals/death/PlayerProfileModel.h"
#include "vitals/death/Revival.h"

namespace Game::Views
{
using namespace Models;

// Counts down the time in which the player may pay to get up again. The clock stops during a purchase, and while
// another program has the focus.
class DeathPlayerViewController : public ViewControllerBase<DeathPlayerView>
{
protected:
    void Show() override;
    void Hide() override { _state = State::Over; }

private:
    using Self = DeathPlayerViewController;
    // Opening goes to Counting once the view is shown, and either goes to Buying on a click. A
    // failed purchase returns to Counting, while success, the end of the time or hiding leads to
    // Over, which only Show leaves again.
    enum class State
    {
        Opening,
        Counting,
        Buying,
        Over,
    };

    void OnShown(Ref<IView>);
    void OnFocus(bool hasFocus) { _isAway = !hasFocus; }
    void OnUpdate();
    void ShowTime() { View()->SetResurrectTime(_timeLeft, _timeLeft / _loseViewModel->ResurrectTimeWait); }

    void ChooseButton();
    void OnWatch() { BeginBuying(PurchaseID::ResurrectPlayerWatch); }
    void OnGold() { BeginBuying(PurchaseID::ResurrectPlayerGold); }
    void BeginBuying(PurchaseID id);
    void Buy(PurchaseID id);
    void OnStoreHidden(Ref<IView> store);

    void Resurrect(bool isGold);
    void OnHidden(Ref<IView>);

    Injected<ApplicationCallbacksModel> _applicationCallbacksModel;
    Injected<GameUpdateModel> _gameUpdateModel;
    Injected<NetworkModel> _networkModel;
    Injected<PurchasesModel> _purchasesModel;
    Injected<LoseViewModel> _loseViewModel;
    Injected<PlayerDeathModel> _playerDeathModel;
    Injected<PlayerDeathHandler> _playerDeathHandler;
    Injected<PlayerProfileModel> _playerProfileModel;
    Injected<PlayerBleedingDamagerModel> _playerBleedingDamagerModel;
    Injected<BonusItemsModel> _bonusItemsModel;
    Injected<InventoryOperationsModel> _inventoryOperationsModel;
    Injected<ItemsDB> _itemsDB;
    Injected<Sundrift::PlayerEventHandler> _player;
    Injected<AudioSystem> _audioSystem;
    Injected<ViewsSystem> _viewsSystem;

    State _state = State::Over;
    // Numbers the showings, so that a purchase result from an earlier one is recognised and
    // dropped.
    int _showing = 0;
    float _timeLeft = 0; // seconds
    bool _isAway = false;
};
REGISTER_TYPE(DeathPlayerViewController)

void DeathPlayerViewController::Show()
{
    _state = State::Opening;
    ++_showing;
    _timeLeft = _loseViewModel->ResurrectTimeWait;
    _isAway = false;
    Listen(View()->OnShow, &Self::OnShown);
    Listen(View()->OnWatch, &Self::OnWatch);
    Listen(View()->OnGold, &Self::OnGold);
    Listen(_applicationCallbacksModel->ApplicationFocus, &Self::OnFocus);
    Listen(_gameUpdateModel->OnUpdate, &Self::OnUpdate);
    Listen(_networkModel->OnInternetConnectionStateChange, &Self::ChooseButton);
    _networkModel->UpdateInternetConnectionStatus();
    // Called directly as well, so that a button is chosen even if the connection doesn't change.
    ChooseButton();
    View()->SetResurrectGoldCostText(
        _purchasesModel->GetInfo<Purchases::IPurchaseCoinInfo>(PurchaseID::ResurrectPlayerGold)->CoinCost());
    View()->SetBonusImage(_itemsDB->GetItem(_bonusItemsModel->GetBonusItem()).Icon);
    View()->SetPlayerScore(_playerProfileModel->PlayerScore());
    View()->SetCause(_playerDeathModel->CauseOfDeath());
    ShowTime();
}

void DeathPlayerViewController::OnShown(Ref<IView>)
{
    // A click during the opening has already moved on to Buying, which must not be turned back to
    // Counting.
    if (_state == State::Opening)
        _state = State::Counting;
}

void DeathPlayerViewController::OnUpdate()
{
    if (_state != State::Counting || _isAway)
        return;
    // Unscaled, because LoseController stops the game time at death and this clock would stand
    // still with it.
    _timeLeft = std::max(_timeLeft - Time::CappedUnscaledDeltaTime(), 0.0f);
    ShowTime();
    if (_timeLeft > 0)
        return;
    // Set before the calls, so nothing they set off can still begin a purchase.
    _state = State::Over;
    _loseViewModel->EndResurrectTime();
    _viewsSystem->Hide(View());
}

void DeathPlayerViewController::ChooseButton()
{
    const auto advert = _purchasesModel->GetInfo<Purchases::IWatchPurchase>(PurchaseID::ResurrectPlayerWatch);
    // The advert is offered only below the limit: with a limit of 2, the counts 0 and 1 allow it,
    // and from 2 on it takes coins. A missing or unavailable advert, or no connection, also leads
    // to coins.
    const bool isWatch = _loseViewModel->ResurrectWatchCount() < _loseViewModel->WatchCountToResurrectGold && advert &&
                         advert->IsCanPurchase() && _networkModel->IsHasConnection();
    View()->SelectResurrectButton(!isWatch);
    if (isWatch)
        advert->Prepare();
}

void DeathPlayerViewController::BeginBuying(PurchaseID id)
{
    if (_state != State::Opening && _state != State::Counting)
        return;
    _state = State::Buying;
    _audioSystem->PlayCollected(AudioID::WindowOpen);
    Buy(id);
}

void DeathPlayerViewController::Buy(PurchaseID id)
{
    _purchasesModel->Purchase(
        id,
        [self = Ref(this), id, showing = _showing](PurchaseResult result)
        {
            // The result may arrive when this controller is gone, the window has closed or a later
            // death has opened it again.
            if (!self || self->_showing != showing || self->_state != State::Buying)
                return;
            const bool isGold = id == PurchaseID::ResurrectPlayerGold;
            if (result == PurchaseResult::Successfully)
                return self->Resurrect(isGold);
            // A player with too few coins may buy some, and gets up when the store closes.
            const Ref<IView> store = isGold ? self->_viewsSystem->Show(ViewConfigID::Purchases) : Ref<IView>();
            // The state stays Buying while the store is open, so the clock stands still and no
            // second purchase begins.
            if (store)
                store->OnHide.Add(self.Get(), &Self::OnStoreHidden);
            else
                self->_state = State::Counting;
        });
}

void DeathPlayerViewController::OnStoreHidden(Ref<IView> store)
{
    store->OnHide.Remove(this, &Self::OnStoreHidden);
    if (_state != State::Buying)
        return;
    // Without this test, a failed purchase would open the store again each time the player closes
    // it.
    if (_purchasesModel->IsCanPurchase(PurchaseID::ResurrectPlayerGold))
        Buy(PurchaseID::ResurrectPlayerGold);
    else
        _state = State::Counting;
}

// The game is saved right after the purchase, so the player has to be alive by then, even if the game is killed.
void DeathPlayerViewController::Resurrect(bool isGold)
{
    _state = State::Over;
    if (isGold)
    {
        // Added before ReceiveBonus, which moves GetBonusItem on to the next item.
        _inventoryOperationsModel->AddItemToPlayer(_bonusItemsModel->GetBonusItem(), 1);
        _bonusItemsModel->ReceiveBonus();
    }
    else if (_loseViewModel->ResurrectWatchCount() < _loseViewModel->WatchCountToResurrectGold)
        _loseViewModel->UpdateResurrectWatchCount();
    // LoseController set this mark at the death, for a tomb that is still to be made; the player
    // lives on, so none is due.
    _loseViewModel->ResetShouldCreateTomb();
    _audioSystem->PlayOnce(AudioID::Health);
    Revival::Refill();
    _playerBleedingDamagerModel->SetBleeding(false);
    _player->SaveCurrentPlayerPosition();

    _loseViewModel->RessurectAction();
    Revival::ResetInput();
    View()->OnHide.Add(this, &Self::OnHidden); // a lasting listener: Listen would end with this showing
    _viewsSystem->Hide(View());
}

void DeathPlayerViewController::OnHidden(Ref<IView> view)
{
    // The listener lasts, so without this the next hiding of the same view would respawn the
    // player even after the time ran out.
    view->OnHide.Remove(this, &Self::OnHidden);
    _playerDeathHandler->Respawn(_playerDeathModel->ImunitetDuration());
    _playerDeathModel->PrelimRevival();
    _playerDeathModel->BeginImunitet();
}
} // namespace Game::Views
