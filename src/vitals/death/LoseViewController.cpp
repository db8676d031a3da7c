/*
 * Fills the screen that follows a lost life and carries the player into the next one. Show
 * subscribes to the events, displays the statistics and gets an advert ready. A restart then runs
 * in two steps: the button leads to OnRestart, which raises PlayAgain on the shared LoseViewModel,
 * and that event comes back as OnPlayAgain, where the player's state is restored. The detour
 * through the model lets another controller place the player in between. Show must have run first,
 * since it makes the subscriptions and clears the flag that blocks a second restart.
 */
#include "base/shelter/SheltersModel.h"
#include "core/ids/AudioID.h"
#include "core/ids/PurchaseID.h"
#include "core/ids/ViewConfigID.h"
#include "engine/object/Injected.h"
#include "items/containers/HotBarModel.h"
#include "items/containers/InventoryModel.h"
#include "items/containers/InventoryViewModel.h"
#include "services/account/GameSparksModel.h"
#include "services/adverts/AdvertisementsModel.h"
#include "services/community/LeaderboardView.h"
#include "services/online/NetworkModel.h"
#include "services/purchases/PurchasesModel.h"
#include "services/statistics/StatisticsModel.h"
#include "ui/audio/AudioSystem.h"
#include "ui/views/ViewControllerBase.h"
#include "ui/views/ViewsSystem.h"
#include "vitals/consumption/PlayerBleedingDamagerModel.h"
#include "vitals/death/DeathViews.h"
#include "vitals/death/LoseViewModel.h"
#include "vitals/death/PlayerDeathModel.h"
#include "vitals/death/PlayerProfileModel.h"
#include "vitals/death/Revival.h"
#include "world/time/GameTimeModel.h"

namespace Game::Views
{
using namespace Models;

// Shows the statistics of the life that is over, and begins the next one.
class LoseViewController : public ViewControllerBase<LoseView>
{
protected:
    void Show() override;
    void Hide() override { _advertisementsModel->HideBanner(); }

private:
    void ShowStatistics();
    void PrepareAdvert();
    void OpenAccount() { _viewsSystem->Show(ViewConfigID::GameSparksAccount); }
    void OnRestart();
    void OnPlayAgain();
    void EmptyPockets();

    Injected<AudioSystem> _audioSystem;
    Injected<ViewsSystem> _viewsSystem;
    Injected<LoseViewModel> _loseViewModel;
    Injected<SheltersModel> _sheltersModel;
    Injected<AdvertisementsModel> _advertisementsModel;
    Injected<NetworkModel> _networkModel;
    Injected<PurchasesModel> _purchasesModel;
    Injected<StatisticsModel> _statisticsModel;
    Injected<GameTimeModel> _gameTimeModel;
    Injected<PlayerProfileModel> _playerProfileModel;
    Injected<GameSparksModel> _gameSparksModel;
    Injected<PlayerDeathModel> _playerDeathModel;
    Injected<PlayerBleedingDamagerModel> _playerBleedingDamagerModel;
    Injected<InventoryModel> _inventoryModel;
    Injected<InventoryViewModel> _inventoryViewModel;
    Injected<HotBarModel> _hotBarModel;
    // Set by the first press of restart and cleared only by the next Show, so one showing of the
    // screen starts at most one new life.
    bool _isLeaving = false;
};
REGISTER_TYPE(LoseViewController)

void LoseViewController::Show()
{
    _isLeaving = false;
    _audioSystem->PlayOnce(AudioID::DeathView);
    Listen(View()->OnRestart, &LoseViewController::OnRestart);
    Listen(_loseViewModel->OnPlayAgain, &LoseViewController::OnPlayAgain);
    Listen(View()->Leaderboard()->OnGameSparksRegister, &LoseViewController::OpenAccount);
    Listen(_networkModel->OnInternetConnectionStateChange, &LoseViewController::PrepareAdvert);
    View()->SetSpriteRespawnPoint(_sheltersModel->ShelterActive() != ShelterModelID::None);
    ShowStatistics();
    _advertisementsModel->ShowBanner();
    // PrepareAdvert is called directly as well as through the event, because a connection that was
    // already up may bring no change of state to report. It can therefore run more than once for
    // one showing.
    _networkModel->UpdateInternetConnectionStatus();
    PrepareAdvert();
}

void LoseViewController::ShowStatistics()
{
    const GameTimeModel& time = *_gameTimeModel;
    // Counts by the calendar, so that a first life has as many days as the game.
    const std::uint64_t bornAt = time.Ticks() - time.GameDurationTicks() + _statisticsModel->StartAliveTimeTicks();
    // Suppose the clock stands at 2.3 days after 2.0 days of play, so the game began at 0.3. A
    // life begun at 0.9 of play has bornAt 1.2, which is day 1, so lived is 1 and the screen shows
    // 2 days. A first life has bornAt 0.3, day 0, and shows 3, the same as totalDays. The min
    // keeps the unsigned subtraction from wrapping round.
    const std::uint64_t lived = time.Days() - std::min(time.Days(), time.GetDays(bornAt));
    const Ref<LeaderboardView>& leaderboard = View()->Leaderboard();
    leaderboard->SetPlayerName(_playerProfileModel->PlayerName());
    leaderboard->SetUsernameIcon(_playerProfileModel->PlayerAvatar());
    leaderboard->SetPlayerScore(_playerProfileModel->PlayerScore());
    leaderboard->ShowSubmitButton(_gameSparksModel->HasService());
    View()->SetStatistics({
        .totalDays = time.Days() + 1, // including the present day
        .days = lived + 1,
        .gathered = _statisticsModel->GatheredResources(),
        .crafted = _statisticsModel->CraftedItems(),
        .animals = _statisticsModel->KilledAnimal(),
        .zombies = _statisticsModel->KilledZombie(),
        .skeletons = _statisticsModel->KilledSkeleton(),
        .barrels = _statisticsModel->BarrelsDestroyed(),
    });
}

void LoseViewController::PrepareAdvert()
{
    // The result is empty when there is no such purchase of the watching kind, and then nothing is
    // prepared. The same ID is bought at the end of OnPlayAgain.
    const auto advert = _purchasesModel->GetInfo<Purchases::IWatchPurchase>(PurchaseID::AfterDethVideoInter);
    if (advert && _networkModel->IsHasConnection())
        advert->Prepare();
}

// PlayAgain first calls the controller that moves the player to a respawn point, and then this screen's OnPlayAgain.
void LoseViewController::OnRestart()
{
    // The exchange reads the old value and sets the flag in one step, so a second press returns
    // before it can raise PlayAgain again.
    if (std::exchange(_isLeaving, true))
        return;
    // The hand is selected while the hot bar still holds its items, as PlayAgain may lead to
    // EmptyPockets.
    _hotBarModel->Equp(HotBarModel::HandCellId);
    _loseViewModel->PlayAgain();
}

// The pockets are emptied only if the things went into a tomb; otherwise the player keeps them.
// HasTomb is read by itself, because IsBuried also asks whether the player is dead.
void LoseViewController::OnPlayAgain()
{
    _audioSystem->PlayOnce(AudioID::Button);
    Revival::Refill();
    Revival::ResetInput();
    _playerBleedingDamagerModel->SetBleeding(false);
    if (_loseViewModel->Pivot().HasTomb)
        EmptyPockets();
    // Listeners to the revival find the inventory already emptied and the bleeding stopped, so
    // these steps have to stay above this call.
    _playerDeathModel->Revival();
    _playerDeathModel->BeginImunitet();
    // Comes last, so that the new life has begun whatever becomes of the advert.
    _purchasesModel->Purchase(PurchaseID::AfterDethVideoInter);
}

void LoseViewController::EmptyPockets()
{
    _inventoryViewModel->Reset();
    _inventoryModel->Reset();
    _inventoryModel->ItemsContainer().RemoveAllItems();
    _hotBarModel->ItemsContainer().RemoveAllItems();
    // Follows the removal, which would otherwise undo it.
    _hotBarModel->SetDefaultItem();
}
} // namespace Game::Views
