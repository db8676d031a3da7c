/*
 * Turns game events into calls on one analytics service. Once Enable() passes its check,
 * ListenToAccounts() and ListenToPlay() connect events of the models and views to small handlers,
 * which gather names, levels and amounts and hand them to Service(), mostly through SendCustom().
 * Payments, currency, days and tutorial progress also have dedicated service calls; the remaining
 * events go out as custom ones. Apart from the first-sale flag the controller keeps no progress of
 * its own, so handlers read balances, days and health from the models at the moment an event
 * arrives.
 */
#include "activities/fishing/FishingModel.h"
#include "base/attacks/VillageAttackModel.h"
#include "base/placement/PlacementModel.h"
#include "base/village/HouseBuilding.h"
#include "base/village/VillageBuildingModel.h"
#include "core/controllers/IController.h"
#include "core/ids/EnemyID.h"
#include "core/ids/PurchaseID.h"
#include "core/ids/ViewConfigID.h"
#include "core/ids/WorldObjectID.h"
#include "crafting/craft/CraftModel.h"
#include "creatures/enemies/EnemiesModel.h"
#include "creatures/Target.h"
#include "engine/device/Services.h"
#include "game/analytics/ItemNames.h"
#include "items/service/Currencies.h"
#include "items/world/CoinObjectsModel.h"
#include "items/world/PickUpsModel.h"
#include "persistence/space/EnoughSpaceModel.h"
#include "persistence/StorageModel.h"
#include "services/analytics/AnalyticsModel.h"
#include "services/community/DiscordButton.h"
#include "services/purchases/PurchasesModel.h"
#include "services/store/PurchasersStoreModel.h"
#include "story/quests/PuzzlesModel.h"
#include "story/tutorial/TutorialModel.h"
#include "story/tutorial/ZuzadoTutorialModel.h"
#include "ui/views/ViewsSystem.h"
#include "vitals/DamagerModels.h"
#include "vitals/health/PlayerHealthModel.h"
#include "world/time/GameTimeModel.h"

namespace Game::Controllers
{
using Models::AnalyticsModel;
using enum AnalyticEventID;

// Reports the player's progress to the second analytics service, which also stores the player's accounts.
class AnalyticsDevToDevController : public Core::Controllers::Controller
{
public:
    void Enable() override;

    // Tells coins sold in the store from coins given as a reward by asking whether the same info
    // object also implements the store interface. A null info yields false, because dynamic_cast
    // of a null pointer is null.
    static bool IsStorePurchase(const Ref<Purchases::ICoinRewardInfo>& info)
    {
        return dynamic_cast<Purchases::IPurchaseStoreInfo*>(info.Get()) != nullptr;
    }

private:
    // Tutorial() takes these two markers through the same int argument as the step numbers, so
    // AnalyticsStep() must not yield -1 or -2 for an ordinary step.
    static constexpr int tutorialStarted = -1;
    static constexpr int tutorialCompleted = -2;
    // Coins and blueprints are both accrued under this one source label, so the service cannot
    // tell them apart by source, only by currency.
    static constexpr const char* source = "Temp";

    void ListenToAccounts();
    void ListenToPlay();

    // Dereferences analyticsB without a null test, so the service must exist before a handler
    // runs. Enable() therefore connects the handlers only after DevToDevAnalyticsInited is true.
    static AnalyticsB& Service() { return *Services::Current().analyticsB; }
    static void SendCustom(AnalyticEventID id, const AnalyticsParameters& parameters = {})
    {
        Service().Custom(AnalyticsModel::GetEventName(id), parameters);
    }
    template <class T>
    static std::string Name(T id)
    {
        // Makes an owned string, so the name can be stored in the parameters or passed on without
        // depending on what NameOf() returns.
        return std::string(NameOf(id));
    }

    // The kind of purchase is found by asking for one interface after another, and the first match
    // wins. A purchase with both a coin price and a coin reward is thus reported as spending
    // alone, so the order of the branches matters.
    void OnPurchase(PurchaseID id)
    {
        const std::string name = Name(id);
        if (const auto cost = _purchasesModel->GetInfo<Purchases::IPurchaseCoinInfo>(id))
        {
            SendCustom(CoinsSpend, {{AnalyticsModel::PARAM_PURCHASE_ID, name}});
            // The custom event carries just the purchase name; the amount travels in this call.
            // One purchase costing 50 coins is sent as quantity 1 and price 50.
            Service().VirtualPayment(
                name, AnalyticsModel::NONE_GROUP, 1, cost->CoinCost(), AnalyticsModel::COIN_CURRENCY);
        }
        else if (const auto reward = _purchasesModel->GetInfo<Purchases::ICoinRewardInfo>(id))
        {
            SendCustom(CoinsGet, {{AnalyticsModel::PARAM_PURCHASE_ID, name}});
            // The last argument marks the coins as bought or earned: true if the reward also has
            // store info, false for a reward without it.
            Service().CurrencyAccrual(
                AnalyticsModel::COIN_CURRENCY, reward->CoinsAdd(), source, IsStorePurchase(reward));
        }
        else if (_purchasesModel->GetInfo<Purchases::IWatchPurchase>(id))
            SendCustom(WatchRevardedVideo, {{AnalyticsModel::PARAM_PURCHASE_ID, name}});
    }
    void OnFailedPurchase(PurchaseID id)
    {
        // A failure counts as a lack of coins only when the purchase has a coin price. Failed
        // store purchases or videos without such a price send nothing.
        if (_purchasesModel->GetInfo<Purchases::IPurchaseCoinInfo>(id))
            SendCustom(NotEnoughCoins, {{AnalyticsModel::PARAM_PURCHASE_ID, Name(id)}});
    }
    // The delivery is not asked which product it belongs to, so the product is fixed at compile
    // time and each tier needs its own instantiation and its own listener.
    template <ProductID Product>
    void OnBought(Models::StoreDelivery& delivery)
    {
        const StoreProduct* const product = _purchasersStoreModel->GetProduct(Product);
        // Revenue is counted only for a delivery flagged as new, so one handed over again does not
        // add the same payment twice. A product that the store model cannot find is skipped, since
        // price and currency come from it.
        if (product && delivery.isNew)
            Service().RealPayment(delivery.transaction, product->price, product->id, product->currency);
    }
    void OnFirstBought(ProductID product)
    {
        // std::exchange sets the flag and returns its old value in one step: the first sale sees
        // false and goes on, the later ones see true and leave.
        if (std::exchange(_hasBought, true))
            return;
        // The game duration is kept in ticks, while the report wants seconds, hence the conversion
        // before sending.
        const float worldTime =
            Models::GameTimeModel::GetSecondsTotal(static_cast<std::int64_t>(_gameTimeModel->GameDurationTicks()));
        SendCustom(
            _PromoInapPurchase,
            {{AnalyticsModel::PARAM_PURCHASE_ID, Name(product)}, {AnalyticsModel::PARAM_WORLD_TIME, worldTime}});
    }
    void OnBlueprints(int count)
    {
        Service().CurrencyAccrual(AnalyticsModel::BLUEPRINT_CURRENCY, count, source, false);
    }
    void OnChangeDay()
    {
        // Days stand in for player levels. The count is raised by one, so Days() of 0 is reported
        // as level 1 and 4 as level 5. The current coin and blueprint balances go along with it.
        Service().LevelUp(
            static_cast<int>(_gameTimeModel->Days()) + 1,
            {{AnalyticsModel::COIN_CURRENCY, _coinsModel->Coins()},
             {AnalyticsModel::BLUEPRINT_CURRENCY, _bluePrintsModel->BluePrints()}});
    }

    void OnEnemyKillTarget(EnemyID enemy, Ref<Target> target)
    {
        // The event also covers targets other than the player, and the target may be null; both
        // cases are dropped here. Deaths from hunger, thirst and cold take the other path, through
        // SendIfDead().
        if (target && target->ID() == TargetID::Player)
            SendCustom(PlayerDeath, {{AnalyticsModel::PARAM_DEATH_REASON, Name(enemy)}});
    }
    // The killer is ignored, so an enemy's death is reported whichever target caused it.
    void OnTargetKillEnemy(Ref<Target>, EnemyID enemy)
    {
        SendCustom(KillEnemy, {{AnalyticsModel::PARAM_ENEMY_ID, Name(enemy)}});
    }
    // The damage events fire for harm that the player survives too, so health decides whether this
    // was a death. It relies on the damage having been applied before the event is raised;
    // otherwise the fatal blow would still look survivable.
    void SendIfDead(const char* reason) const
    {
        if (_playerHealthModel->IsDead())
            SendCustom(PlayerDeath, {{AnalyticsModel::PARAM_DEATH_REASON, reason}});
    }
    void OnHunger() { SendIfDead(AnalyticsModel::HUNGER_DEATH_REASON); }
    void OnThirst() { SendIfDead(AnalyticsModel::THIRST_DEATH_REASON); }
    void OnCold() { SendIfDead(AnalyticsModel::COLD_DEATH_REASON); }

    void SendItem(AnalyticEventID id, int itemId)
    {
        // The report carries the item's name instead of its number. An unknown id gives null,
        // which FindReportedItem() has already logged, and no event is sent.
        if (const Ref<const ItemData> item = FindReportedItem(itemId))
            SendCustom(id, {{AnalyticsModel::PARAM_ITEM_ID, item->Name}});
    }
    void OnPlaced(int itemId) { SendItem(BuildItem, itemId); }
    void OnCrafted(int itemId) { SendItem(ItemsCrafted, itemId); }
    void OnObjectSpawn(WorldObjectID id)
    {
        SendCustom(SpawnObjectInZero, {{AnalyticsModel::PARAM_WORLD_OBJECT_ID, Name(id)}});
    }
    void OnPickUp(const std::string& item, int count)
    {
        SendCustom(PickUp, {{AnalyticsModel::PARAM_NAME, item}, {AnalyticsModel::PARAM_COUNT, count}});
    }
    void OnCollectCoin(const std::string& from) { SendCustom(CollectCoin, {{AnalyticsModel::PARAM_FROM, from}}); }
    void OnPuzzleActivated(const std::string& puzzle)
    {
        SendCustom(PuzzleActivated, {{AnalyticsModel::PARAM_NAME, puzzle}});
    }

    static void SendHouse(AnalyticEventID id, const HouseBuilding& house)
    {
        SendCustom(
            id, {{AnalyticsModel::PARAM_TYPE, Name(house.Type())}, {AnalyticsModel::PARAM_LEVEL, house.Level()}});
    }
    // Both house handlers dereference the reference directly, so the building events must pass an
    // existing house.
    void OnHouseBegun(Ref<HouseBuilding> house) { SendHouse(HouseBuildingStart, *house); }
    void OnHouseBuilt(Ref<HouseBuilding> house) { SendHouse(HouseBuildingComplete, *house); }
    void OnTownHallLost()
    {
        // The level is read from the hall itself, so without a town hall in the village there is
        // nothing to report.
        if (const auto hall = _villageBuildingModel->GetHouseBuildingByType(HouseBuildingType::TownHall))
            SendCustom(TwonHallDeath, {{AnalyticsModel::PARAM_LEVEL, hall->Level()}});
    }

    // The event fires for both directions of the change. Becoming active sends -1, becoming
    // inactive sends -2, the same marker that OnTutorialComplete() sends.
    void OnTutorialActive() { Service().Tutorial(_tutorialModel->IsActive() ? tutorialStarted : tutorialCompleted); }
    void OnTutorialComplete() { Service().Tutorial(tutorialCompleted); }
    void OnTutorialStep() { Service().Tutorial(_zuzadoTutorialModel->AnalyticsStep()); }

    // Fishing is reported in three stages: the start, the hooked fish and the landed fish. The
    // first two events carry a result, and a failed one sends nothing, so a drop between the
    // counts shows where players lose the fish.
    void OnStartFishing(bool isOk)
    {
        if (isOk)
            SendCustom(FishingStart);
    }
    void OnHookResult(bool isOk)
    {
        if (isOk)
            SendCustom(FishingCatchFish);
    }
    void OnFishLanded() { SendCustom(FishingGetFish); }

    void OnNotEnoughSpace() { SendCustom(NotEnoughStorageSpace); }
    void OnNotEnoughSpaceCritical() { SendCustom(NotEnoughStorageSpaceCritical); }
    void OnCommunityButton() { SendCustom(RedirectToDiscordButtonClick); }
    void OnOpenStore() { SendCustom(OpenStore); }
    void OnOpenCraft()
    {
        // Opening the craft view during the tutorial is left out, so the count holds only openings
        // after the lessons are over.
        if (_tutorialModel->IsComplete())
            SendCustom(OpenCraft);
    }

    Injected<AnalyticsModel> _analyticsModel;
    Injected<Core::Storage::StorageModel> _storageModel;
    Injected<Models::PurchasesModel> _purchasesModel;
    Injected<Models::PurchasersStoreModel> _purchasersStoreModel;
    Injected<Models::GameTimeModel> _gameTimeModel;
    Injected<Models::CoinsModel> _coinsModel;
    Injected<Models::BluePrintsModel> _bluePrintsModel;
    Injected<Models::CraftModel> _craftModel;
    Injected<Models::PlacementModel> _placementModel;
    Injected<Models::PlayerHealthModel> _playerHealthModel;
    Injected<Models::PlayerHungerDamagerModel> _playerHungerDamagerModel;
    Injected<Models::PlayerThirstDamagerModel> _playerThirstDamagerModel;
    Injected<Models::PlayerColdDamagerModel> _playerColdDamagerModel;
    Injected<Models::EnemiesModel> _enemiesModel;
    Injected<Models::TutorialModel> _tutorialModel;
    Injected<Models::ZuzadoTutorialModel> _zuzadoTutorialModel;
    Injected<Models::FishingModel> _fishingModel;
    Injected<Models::EnoughSpaceModel> _enoughSpaceModel;
    Injected<Models::CoinObjectsModel> _coinObjectsModel;
    Injected<Models::DiscordButtonViewModel> _discordButtonViewModel;
    Injected<Models::VillageBuildingModel> _villageBuildingModel;
    Injected<Models::VillageAttackModel> _villageAttackModel;
    Injected<Models::PuzzlesModel> _puzzlesModel;
    Injected<Models::PickUpsModel> _pickUpsModel;
    Injected<Views::ViewsSystem> _viewsSystem;
    bool _hasBought = false; // something from the store, since this controller was enabled
};
REGISTER_TYPE(AnalyticsDevToDevController)

void AnalyticsDevToDevController::Enable()
{
    // Leaving here connects no listener at all, so none of the handlers can run and reach the
    // service while analytics is off or not yet initialized.
    if (!AnalyticsModel::EnableAnalytics() || !AnalyticsModel::DevToDevAnalyticsInited)
        return;
    // Reset on each enabling, so the first sale afterwards is reported again even if this object
    // had been enabled before.
    _hasBought = false;
    ListenToAccounts();
    ListenToPlay();
    // Comes after both groups of listeners, so that whatever this processing raises finds the
    // handlers in place.
    _storageModel->TryProcessing(_analyticsModel->_Data());
}

void AnalyticsDevToDevController::ListenToAccounts()
{
    using Self = AnalyticsDevToDevController;
    Listen(_purchasesModel->OnPurchaseSuccessfully, &Self::OnPurchase);
    Listen(_purchasesModel->OnPurchaseUnsuccessfully, &Self::OnFailedPurchase);
    auto& sold = _purchasersStoreModel->OnSuccess;
    // The second argument filters by product, and it must match the template argument. If they
    // differed, the sale would be reported with another tier's price and id. A new tier needs a
    // line here to be counted as revenue.
    Listen(sold, ProductID::GoldTier_01, &Self::OnBought<ProductID::GoldTier_01>);
    Listen(sold, ProductID::GoldTier_02, &Self::OnBought<ProductID::GoldTier_02>);
    Listen(sold, ProductID::GoldTier_03, &Self::OnBought<ProductID::GoldTier_03>);
    Listen(sold, ProductID::GoldTier_04, &Self::OnBought<ProductID::GoldTier_04>);
    Listen(sold, ProductID::GoldTier_05, &Self::OnBought<ProductID::GoldTier_05>);
    Listen(sold, ProductID::GoldTier_06, &Self::OnBought<ProductID::GoldTier_06>);
    // This listener has no product filter and receives the product as its argument, so one handler
    // covers the first sale of whichever product comes.
    Listen(_purchasersStoreModel->_TmpOnSuccess, &Self::OnFirstBought);
    Listen(_bluePrintsModel->OnAdd, &Self::OnBlueprints);
    Listen(_gameTimeModel->OnChangeDay, &Self::OnChangeDay);
}

void AnalyticsDevToDevController::ListenToPlay()
{
    using Self = AnalyticsDevToDevController;
    Listen(_enemiesModel->OnEnemyKillTarget, &Self::OnEnemyKillTarget);
    Listen(_enemiesModel->OnTargetKillEnemy, &Self::OnTargetKillEnemy);
    Listen(_playerHungerDamagerModel->OnDamage, &Self::OnHunger);
    Listen(_playerThirstDamagerModel->OnDamage, &Self::OnThirst);
    Listen(_playerColdDamagerModel->OnHealthDecrease, &Self::OnCold);
    Listen(_placementModel->OnPlaceItem, &Self::OnPlaced);
    Listen(_craftModel->OnCraftedItem, &Self::OnCrafted);
    Listen(_analyticsModel->OnObjectSpawn, &Self::OnObjectSpawn);
    Listen(_tutorialModel->OnIsActiveChanged, &Self::OnTutorialActive);
    Listen(_zuzadoTutorialModel->OnAnalyticsStepChanged, &Self::OnTutorialStep);
    Listen(_tutorialModel->OnComplete, &Self::OnTutorialComplete);
    Listen(_fishingModel->OnStartFishing, &Self::OnStartFishing);
    Listen(_fishingModel->OnHookResult, &Self::OnHookResult);
    Listen(_fishingModel->OnFisingSuccessful, &Self::OnFishLanded);
    Listen(_enoughSpaceModel->OnShowNotEnoughSpaceView, &Self::OnNotEnoughSpace);
    Listen(_enoughSpaceModel->OnShowNotEnoughSpaceCriticalView, &Self::OnNotEnoughSpaceCritical);
    Listen(_coinObjectsModel->OnCollectCoin, &Self::OnCollectCoin);
    Listen(_discordButtonViewModel->OnClick, &Self::OnCommunityButton);
    Listen(_villageBuildingModel->OnStartBuildingProcess, &Self::OnHouseBegun);
    Listen(_villageBuildingModel->OnCompleteBuildingProcess, &Self::OnHouseBuilt);
    Listen(_puzzlesModel->OnPuzzleActivated, &Self::OnPuzzleActivated);
    Listen(_pickUpsModel->OnPickUp, &Self::OnPickUp);
    Listen(_villageAttackModel->OnTownHallUpgradeFailed, &Self::OnTownHallLost);
    // Both view events are filtered by view id. The store is counted when its show ends, the craft
    // view as soon as its show begins.
    Listen(_viewsSystem->OnEndShow, ViewConfigID::Purchases, &Self::OnOpenStore);
    Listen(_viewsSystem->OnBeginShow, ViewConfigID::Craft, &Self::OnOpenCraft);
}
} // namespace Game::Controllers
