/*
 * Turns events of the game's models into analytics reports. Enable subscribes one controller to
 * the models; its handlers pick a few values, such as the days played or an item's name, and pass
 * them to AnalyticsModel, while the tutorial goes straight to the service. Without a stored record
 * the start counts as the first: it is reported, and a second object waits for one interaction of
 * the player, reports it and stops listening. Handlers of items send nothing if FindReportedItem
 * finds none. An event may have two handlers, so one action can lead to several reports.
 */
#include "base/attacks/StartNightInfoModel.h"
#include "base/placement/PlacementModel.h"
#include "base/shelter/SheltersModel.h"
#include "control/input/JoystickModel.h"
#include "control/input/PlayerInput.h"
#include "control/input/TouchpadModel.h"
#include "control/player/PlayerEventHandler.h"
#include "control/player/PlayerRunModel.h"
#include "core/controllers/IController.h"
#include "core/ids/EnemyID.h"
#include "core/ids/PurchaseID.h"
#include "core/ids/ViewConfigID.h"
#include "core/injection/InjectionSystem.h"
#include "core/update/UpdateModels.h"
#include "crafting/craft/CraftModel.h"
#include "creatures/AnimalsModel.h"
#include "creatures/enemies/EnemiesModel.h"
#include "creatures/Target.h"
#include "engine/device/Services.h"
#include "game/analytics/ItemNames.h"
#include "items/containers/HotBarModel.h"
#include "items/containers/InventoryModel.h"
#include "items/containers/ItemsContainer.h"
#include "items/service/Currencies.h"
#include "persistence/StorageModel.h"
#include "services/analytics/AnalyticsModel.h"
#include "services/purchases/PurchasesModel.h"
#include "services/statistics/StatisticsModel.h"
#include "services/store/PurchasersStoreModel.h"
#include "story/objectives/PlayerObjectivesModel.h"
#include "story/tutorial/TutorialModel.h"
#include "ui/settings/SettingsViewModel.h"
#include "ui/views/ViewsSystem.h"
#include "vitals/DamagerModels.h"
#include "vitals/death/LoseViewModel.h"
#include "vitals/health/PlayerHealthModel.h"
#include "world/time/GameTimeModel.h"

namespace Game::Controllers
{
using Models::AnalyticsModel;
using enum AnalyticEventID;

// Reports the very first interaction of a new game's player, and nothing after that.
class FirstInteractionWatch : public Object, public Subscriber
{
public:
    void Begin()
    {
        using Self = FirstInteractionWatch;
        // Each source has its own handler, since the handler decides which interaction is named.
        // Whichever comes first calls Send, which removes the others.
        Listen(_viewsSystem->OnEndShow, ViewConfigID::InventoryPlayer, &Self::OnInventory);
        Listen(_viewsSystem->OnEndShow, ViewConfigID::Craft, &Self::OnCraft);
        Listen(_viewsSystem->OnEndShow, ViewConfigID::Settings, &Self::OnSettings);
        Listen(_viewsSystem->OnEndShow, ViewConfigID::Purchases, &Self::OnStore);
        Listen(_hotBarModel->OnChangeEquipCell, &Self::OnHotBar);
        Listen(_joystickModel->OnInteract, &Self::OnJoystick);
        Listen(_touchpadModel->OnInteraction, &Self::OnTouchpad);
        // Added to the event directly rather than with Listen, so End removes it by name.
        _player->AttackOnce.AddListener(this, &Self::OnAttack);
        Listen(_player->Jump.OnStart, &Self::OnJump);
        Listen(_playerRunModel->OnChangeIsRunToggle, &Self::OnRun);
        Listen(_gameUpdateModel->OnUpdate, &Self::OnUpdate);
    }
    void End()
    {
        // Runs after the first interaction and again from Disable, so it must bear a second call.
        StopListening();
        if (_player)
            _player->AttackOnce.RemoveListener(this, &FirstInteractionWatch::OnAttack);
    }

private:
    void OnInventory() { Send(FirstInteractionUIProgressID::OpenInventory); }
    void OnCraft() { Send(FirstInteractionUIProgressID::OpenCraft); }
    void OnSettings() { Send(FirstInteractionUIProgressID::OpenSettings); }
    void OnStore() { Send(FirstInteractionUIProgressID::OpenStore); }
    void OnHotBar() { Send(FirstInteractionUIProgressID::SelectHotbar); }
    void OnJoystick() { Send(FirstInteractionUIProgressID::Joystick); }
    void OnTouchpad() { Send(FirstInteractionUIProgressID::Touchpad); }
    void OnAttack() { Send(FirstInteractionUIProgressID::Attack); }
    void OnJump() { Send(FirstInteractionUIProgressID::Jump); }
    void OnRun()
    {
        // Switching the run toggle off isn't reported, and the watch goes on.
        if (_playerRunModel->IsRunToggle())
            Send(FirstInteractionUIProgressID::Run);
    }
    // Keys and the mouse count like the touch controls.
    void OnUpdate()
    {
        const PlayerInput& input = *PlayerInput::Instance();
        // At most one report comes from here: with several inputs at once the first in this order
        // wins, so a jump while walking counts as Jump and not as Joystick.
        if (input.JumpInput())
            OnJump();
        else if (input.AttackTap())
            OnAttack();
        else if (input.RunInput())
            Send(FirstInteractionUIProgressID::Run);
        else if (input.MoveInput() != Vector2(0, 0))
            OnJoystick();
        else if (input.CameraInput() != Vector2(0, 0))
            OnTouchpad();
    }
    void Send(FirstInteractionUIProgressID interaction)
    {
        // Stops listening before it sends, so that nothing set off by the report can send a second
        // one.
        End();
        _analyticsModel->SendFirst(FirstInteractionUI, {interaction});
    }

    Injected<AnalyticsModel> _analyticsModel;
    Injected<Views::ViewsSystem> _viewsSystem;
    Injected<Models::HotBarModel> _hotBarModel;
    Injected<Models::GameUpdateModel> _gameUpdateModel;
    Injected<Models::JoystickModel> _joystickModel;
    Injected<Models::TouchpadModel> _touchpadModel;
    Injected<Models::PlayerRunModel> _playerRunModel;
    Injected<Sundrift::PlayerEventHandler> _player;
};

// Reports the player's progress to the first analytics service.
class AnaliticsController : public Core::Controllers::Controller
{
public:
    void Enable() override;
    void Disable() override
    {
        // Null on later starts, and when analytics are switched off.
        if (_firstInteraction)
            _firstInteraction->End();
    }

private:
    void ListenToPlay();
    void ListenToStore();
    void ReportFirstStart();

    // Counted from the duration of the game, unlike DaysOf, which counts from the start time kept
    // in the shelter.
    std::uint64_t DaysSinceStart() const { return _gameTimeModel->GetDays(_gameTimeModel->GameDurationTicks()); }
    float WorldTime() const
    {
        return Models::GameTimeModel::GetSecondsTotal(static_cast<std::int64_t>(_gameTimeModel->GameDurationTicks()));
    }
    std::uint64_t DaysOf(const Models::ShelterModel& shelter) const
    {
        return _gameTimeModel->GetDaysBetween(shelter.StartAliveTimeTicks(), _gameTimeModel->Ticks());
    }
    // A missing target isn't the player, so the handlers pass on what they get without a check of
    // their own.
    static bool IsPlayer(const Ref<Target>& target) { return target && target->ID() == TargetID::Player; }

    // The attacker isn't known.
    void OnShelterDeath(Ref<Models::ShelterModel> shelter)
    {
        _analyticsModel->Send(DeathShelter, {shelter->ShelterID(), shelter->Level(), EnemyID::None, DaysOf(*shelter)});
    }
    void OnShelterBought(Ref<Models::ShelterModel> shelter)
    {
        // A purchase is reported twice: with the shelter and the day, and as a step of
        // FirstProgression.
        _analyticsModel->Send(BuyShelter, {shelter->ShelterID(), DaysSinceStart()});
        _analyticsModel->Send(FirstProgression, {FirstProgressionProgressID::FirstShelter});
    }
    void OnShelterUpgraded(Ref<Models::ShelterModel>)
    {
        _analyticsModel->Send(FirstProgression, {FirstProgressionProgressID::FirstShelterUpdate});
    }
    void OnShelterLevel(Ref<Models::ShelterModel> shelter)
    {
        // Tied to the same OnUpgrade as OnShelterUpgraded, so reaching level 1 or 2 gives two
        // reports, and another level just the one of FirstProgression. Reaching level 2 after 9
        // days of play, with a shelter that has stood for 4, sends UpdateShelterLevel02 with 2, 9
        // and 4.
        const int level = shelter->Level();
        if (level == 1 || level == 2)
            _analyticsModel->Send(
                level == 1 ? UpdateShelterLevel01 : UpdateShelterLevel02, {level, DaysSinceStart(), DaysOf(*shelter)});
    }

    void OnPurchase(PurchaseID id)
    {
        // The first match decides: a purchase that costs coins is reported as spending, even if it
        // also gives a reward or needs a video. CoinsSink is sent here for coins gained, without
        // their number. A purchase of none of the three kinds isn't reported.
        if (const auto cost = _purchasesModel->GetInfo<Purchases::IPurchaseCoinInfo>(id))
            _analyticsModel->Send(CoinsSpend, {id, cost->CoinCost()});
        else if (_purchasesModel->GetInfo<Purchases::ICoinRewardInfo>(id))
            _analyticsModel->Send(CoinsSink, {id});
        else if (_purchasesModel->GetInfo<Purchases::IWatchPurchase>(id))
            _analyticsModel->Send(WatchRevardedVideo, {id});
    }
    template <AnalyticEventID Tier>
    void OnBought(Models::StoreDelivery& delivery)
    {
        // The tier is a template argument, as the handler gets nothing but the delivery;
        // ListenToStore ties each product to its own instance. Deliveries that aren't marked as
        // new are skipped.
        if (delivery.isNew)
            _analyticsModel->Send(Tier, {DaysSinceStart(), WorldTime()});
    }
    void OnBlueprints(int count) { _analyticsModel->Send(GetBlueprint, {count}); }

    void OnUnlocked(int itemId)
    {
        const Ref<const ItemData> item = FindReportedItem(itemId);
        if (!item)
            return;
        // The report needs a price, and front() below requires at least one entry.
        if (item->UnlockablesItems.empty())
            return Log::Warning("Not reported: " + item->Name + " was unlocked for nothing");
        // A price of several items is reported by its first one alone.
        const auto& price = item->UnlockablesItems.front();
        _analyticsModel->Send(ItemUnlocked, {item->Name, price.Name, price.Amount});
    }
    void OnUnlockedName(int itemId)
    {
        // Handles the same event as OnUnlocked, but passes the item's name as the postfix of the
        // event and sends the time instead of the price. So an item without a price is still
        // reported here.
        if (const Ref<const ItemData> item = FindReportedItem(itemId))
            _analyticsModel->SendWithPostfix(Unlock_, item->Name, {DaysSinceStart(), WorldTime()});
    }
    void OnCrafted(int itemId)
    {
        const Ref<const ItemData> item = FindReportedItem(itemId);
        if (!item)
            return;
        // The item is reported once without a day and once with the current day as the postfix:
        // crafted on day 3, the second report gets the postfix 3.
        _analyticsModel->Send(ItemsCrafted, {item->Name});
        _analyticsModel->SendWithPostfix(ItemsCraftedGlobalDays, _gameTimeModel->Days(), {item->Name});
    }
    void OnPlaced(int itemId)
    {
        if (const Ref<const ItemData> item = FindReportedItem(itemId))
            _analyticsModel->Send(BuildItem, {item->Name});
    }
    void OnAddItems(int itemId, int)
    {
        const Ref<const ItemData> item = FindReportedItem(itemId);
        // The number of items is ignored: 20 added at once give one report. Items whose names
        // aren't in AddedResourcesNames are skipped.
        if (item && std::ranges::count(_analyticsModel->AddedResourcesNames(), item->Name) > 0)
            _analyticsModel->SendWithPostfix(GetResourcesGlobalDays, _gameTimeModel->Days(), {item->Name});
    }

    void OnEnemyKillTarget(EnemyID enemy, Ref<Target> target)
    {
        if (IsPlayer(target))
            SendDeath(enemy);
    }
    void OnAnimalKillTarget(AnimalID animal, Ref<Target> target)
    {
        if (IsPlayer(target))
            SendDeath(animal);
    }
    void OnHunger()
    {
        // OnDamage also comes with damage that the player survives, and the check leaves that out.
        // It relies on the health having been lowered before the event; OnThirst does the same.
        if (_playerHealthModel->IsDead())
            SendDeath(AnalyticsModel::HUNGER_DEATH_REASON);
    }
    void OnThirst()
    {
        if (_playerHealthModel->IsDead())
            SendDeath(AnalyticsModel::THIRST_DEATH_REASON);
    }
    void SendDeath(const Models::AnalyticsArgument& reason)
    {
        // The days of the current life, from the start time in the statistics, and not those of
        // the whole game.
        const std::uint64_t days =
            _gameTimeModel->GetDaysBetween(_statisticsModel->StartAliveTimeTicks(), _gameTimeModel->Ticks());
        _analyticsModel->Send(PlayerDeath, {reason, days});
    }
    void OnTargetKillEnemy(Ref<Target> target, EnemyID enemy)
    {
        if (IsPlayer(target))
            _analyticsModel->Send(KillEnemy, {enemy});
    }
    void OnTargetKillAnimal(Ref<Target> target, AnimalID animal)
    {
        if (IsPlayer(target))
            _analyticsModel->Send(KillAnimal, {animal});
    }

    void OnChangeDay()
    {
        // DaysOf reads the shelter, so the pointer is checked first; a shelter without an active
        // ID isn't counted either.
        if (const auto& shelter = _sheltersModel->ShelterModel();
            shelter && _sheltersModel->ShelterActive() != ShelterModelID::None)
            if (const std::uint64_t days = DaysOf(*shelter); days <= _analyticsModel->CountShelterGlobalDays())
                _analyticsModel->Send(ShelterLifeDays, {days});
        // The limit is inclusive: if it were 7, day 7 would be reported and day 8 not. The days of
        // a shelter above follow the same rule with a limit of their own.
        if (const std::uint64_t days = _gameTimeModel->Days(); days <= _analyticsModel->CountGlobalDays())
            _analyticsModel->Send(GlobalDays, {days});
    }
    void OnEndNight()
    {
        _analyticsModel->Send(FirstProgression, {FirstProgressionProgressID::FirstNightAttackCompleted});
    }
    void OnPlayAgain() { _analyticsModel->Send(GamePlayAgain); }

    void SendTier(AnalyticEventID id, const Models::AnalyticsArguments& args = {})
    {
        _analyticsModel->Send(AnalyticsModel::GetTierEventName(id, _playerObjectivesModel->TierId()), id, args);
    }
    void OnTasksBegin() { SendTier(Mission_Started); }
    void OnTasksEnd()
    {
        if (_playerObjectivesModel->IsFirst()) // the player had no tasks before
            return;
        const auto& slots = _playerObjectivesModel->Pool();
        // A slot without a value counts as a finished task. With 3 slots, one of which still has
        // its task, the count is 2 and Mission_Failed is sent with 2; with no task left it is 3,
        // and Mission_Completed is sent with the days played. An empty pool counts as completed.
        const auto done =
            std::ranges::count(slots, false, &Models::PlayerObjectivesModel::ObjectiveDataInfo::IsHasValue);
        if (done == std::ssize(slots))
            SendTier(Mission_Completed, {DaysSinceStart()});
        else
            SendTier(Mission_Failed, {static_cast<int>(done)});
    }
    void OnResetGame() { _analyticsModel->Send(GameReset); }

    void OnTutorialStart()
    {
        // The current step follows right after the start, without waiting for OnNextStep.
        Services::Current().analyticsA->TutorialStart();
        OnTutorialStep();
    }
    void OnTutorialStep() { Services::Current().analyticsA->TutorialStep(_tutorialModel->Step()); }
    void OnTutorialComplete() { Services::Current().analyticsA->TutorialComplete(); }

    Injected<AnalyticsModel> _analyticsModel;
    Injected<Core::Storage::StorageModel> _storageModel;
    Injected<Models::TutorialModel> _tutorialModel;
    Injected<Models::PurchasesModel> _purchasesModel;
    Injected<Models::PurchasersStoreModel> _purchasersStoreModel;
    Injected<Models::SheltersModel> _sheltersModel;
    Injected<Models::CraftModel> _craftModel;
    Injected<Models::PlacementModel> _placementModel;
    Injected<Models::BluePrintsModel> _bluePrintsModel;
    Injected<Models::InventoryModel> _inventoryModel;
    Injected<Models::HotBarModel> _hotBarModel;
    Injected<Models::GameTimeModel> _gameTimeModel;
    Injected<Models::StartNightInfoModel> _startNightInfoModel;
    Injected<Models::StatisticsModel> _statisticsModel;
    Injected<Models::PlayerHealthModel> _playerHealthModel;
    Injected<Models::PlayerHungerDamagerModel> _playerHungerDamagerModel;
    Injected<Models::PlayerThirstDamagerModel> _playerThirstDamagerModel;
    Injected<Models::EnemiesModel> _enemiesModel;
    Injected<Models::AnimalsModel> _animalsModel;
    Injected<Models::PlayerObjectivesModel> _playerObjectivesModel;
    Injected<Models::LoseViewModel> _loseViewModel;
    Injected<Models::SettingsViewModel> _settingsViewModel;
    // Fills the members of the watch, which is created by hand.
    Injected<Core::InjectionSystem> _injectionSystem;
    std::unique_ptr<FirstInteractionWatch> _firstInteraction; // for a new game
};
REGISTER_TYPE(AnaliticsController)

void AnaliticsController::Enable()
{
    // Then no handler is tied to an event, and the stored record isn't touched.
    if (!AnalyticsModel::EnableAnalytics())
        return;
    ListenToPlay();
    ListenToStore();
    // If no record can be processed, this is taken for the first start.
    if (!_storageModel->TryProcessing(_analyticsModel->_Data()))
        ReportFirstStart();
}

void AnaliticsController::ListenToPlay()
{
    using Self = AnaliticsController;
    Listen(_sheltersModel->OnDeath, &Self::OnShelterDeath);
    Listen(_sheltersModel->OnBuy, &Self::OnShelterBought);
    Listen(_sheltersModel->OnUpgrade, &Self::OnShelterUpgraded);
    Listen(_purchasesModel->OnPurchaseSuccessfully, &Self::OnPurchase);
    Listen(_craftModel->OnUnlockedItem, &Self::OnUnlocked);
    Listen(_craftModel->OnCraftedItem, &Self::OnCrafted);
    Listen(_loseViewModel->OnPlayAgain, &Self::OnPlayAgain);
    Listen(_settingsViewModel->OnResetGame, &Self::OnResetGame);
    Listen(_enemiesModel->OnEnemyKillTarget, &Self::OnEnemyKillTarget);
    Listen(_animalsModel->OnAnimalKillTarget, &Self::OnAnimalKillTarget);
    Listen(_enemiesModel->OnTargetKillEnemy, &Self::OnTargetKillEnemy);
    Listen(_animalsModel->OnTargetKillAnimal, &Self::OnTargetKillAnimal);
    Listen(_playerHungerDamagerModel->OnDamage, &Self::OnHunger);
    Listen(_playerThirstDamagerModel->OnDamage, &Self::OnThirst);
    Listen(_placementModel->OnPlaceItem, &Self::OnPlaced);
    // Both containers share one handler, so the report doesn't tell where an item has landed.
    Listen(_inventoryModel->ItemsContainer().OnAddItems, &Self::OnAddItems);
    Listen(_hotBarModel->ItemsContainer().OnAddItems, &Self::OnAddItems);
    Listen(_gameTimeModel->OnChangeDay, &Self::OnChangeDay);
    Listen(_startNightInfoModel->OnEndNight, &Self::OnEndNight);
    Listen(_sheltersModel->OnUpgrade, &Self::OnShelterLevel);
    Listen(_tutorialModel->OnComplete, &Self::OnTutorialComplete);
    Listen(_tutorialModel->OnStart, &Self::OnTutorialStart);
    Listen(_tutorialModel->OnNextStep, &Self::OnTutorialStep);
    // A new set of tasks is reported on OnEndTime and the old one on OnPreEndTime. SendTier reads
    // TierId at the moment of sending, so the tier must not change before OnTasksEnd has run.
    Listen(_playerObjectivesModel->OnEndTime, &Self::OnTasksBegin);
    Listen(_playerObjectivesModel->OnPreEndTime, &Self::OnTasksEnd);
}

void AnaliticsController::ListenToStore()
{
    using Self = AnaliticsController;
    auto& sold = _purchasersStoreModel->OnSuccess;
    Listen(sold, ProductID::GoldTier_01, &Self::OnBought<Get_IAP_Tier01>);
    Listen(sold, ProductID::GoldTier_02, &Self::OnBought<Get_IAP_Tier02>);
    Listen(sold, ProductID::GoldTier_03, &Self::OnBought<Get_IAP_Tier03>);
    Listen(sold, ProductID::GoldTier_04, &Self::OnBought<Get_IAP_Tier04>);
    Listen(sold, ProductID::GoldTier_05, &Self::OnBought<Get_IAP_Tier05>);
    Listen(sold, ProductID::GoldTier_06, &Self::OnBought<Get_IAP_Tier06>);
    Listen(_bluePrintsModel->OnAdd, &Self::OnBlueprints);
    Listen(_craftModel->OnUnlockedItem, &Self::OnUnlockedName);
}

// Saves the record as well, so that the next start knows that this one took place.
void AnaliticsController::ReportFirstStart()
{
    _analyticsModel->_Data()->SetHasShown(true);
    _analyticsModel->Send(GameSessionStart);
    // OnChangeDay reports a day when it changes, so day 0 is sent here.
    _analyticsModel->Send(GlobalDays, {0});
    _analyticsModel->Send(FirstProgression, {FirstProgressionProgressID::FirstStrart});
    _firstInteraction = Create<FirstInteractionWatch>();
    // The models of the watch are injected members, so this has to come before Begin, which reads
    // them.
    _injectionSystem->Inject(*_firstInteraction);
    _firstInteraction->Begin();
}

// For a third service, which gets no reports.
class AnaliticsFirebaseController : public Core::Controllers::Controller
{
};
// Registered although it overrides nothing, so it adds no handlers of its own.
REGISTER_TYPE(AnaliticsFirebaseController)
} // namespace Game::Controllers
