#include "services/analytics/AnalyticsModel.h"

#include "activities/fishing/FishingModel.h"
#include "control/player/PlayerEventHandler.h"
#include "control/player/PlayerRunModel.h"
#include "control/scenes/PlayerScenesModel.h"
#include "core/CoreScene.h"
#include "core/ids/ControllersStateID.h"
#include "core/ids/PurchaseID.h"
#include "crafting/craft/CraftModel.h"
#include "engine/device/ServiceStandIns.h"
#include "game/analytics/AnalyticsRelays.h"
#include "items/definitions/ItemData.h"
#include "items/definitions/ItemsDB.h"
#include "persistence/StorageModel.h"
#include "services/analytics/CustomDevToDevSDK.h"
#include "story/tutorial/TutorialModel.h"
#include "story/tutorial/ZuzadoTutorialModel.h"
#include "ui/settings/SettingsViewModel.h"
#include "world/time/GameTimeModel.h"

using namespace Game::Models;
using testing::ElementsAre;
using testing::IsEmpty;

namespace
{
class PlayReportsTest : public CoreScene
{
protected:
    // Half a second of play lets the reports of the start arrive before a test body begins: the
    // first test expects them, others throw them away.
    PlayReportsTest() { application.Run(0.5); }
    static std::vector<std::string> Take(std::vector<AnalyticsEvent>& events)
    {
        std::vector<std::string> names;
        // The exchange leaves an empty list behind and keeps the old events alive for the whole
        // loop. An event without a name is listed by its kind.
        for (const AnalyticsEvent& event : std::exchange(events, {}))
            names.push_back(event.name.empty() ? event.kind : event.name);
        return names;
    }
    static std::vector<std::string> TakeA() { return Take(ServiceStandIns::Current().analyticsA.events); }
    static std::vector<std::string> TakeB() { return Take(ServiceStandIns::Current().analyticsB.events); }
    void JumpTwice()
    {
        const auto player = Find<Sundrift::PlayerEventHandler>();
        // Two full jumps, so that a report sent for each jump would show up twice where one or
        // none is expected.
        for (int i = 0; i < 2; ++i)
        {
            player->Jump.ForceStart();
            player->Jump.ForceStop();
        }
    }
};
} // namespace

TEST_F(PlayReportsTest, OnlyANewGameReportsItsStartAndTheFirstThingThePlayerDoes)
{
    EXPECT_THAT(TakeA(), ElementsAre("GameSessionStart", "GlobalDays", "FirstProgression"));
    // Switching to passive running must not count as the first thing the player does.
    Find<PlayerRunModel>()->RunTogglePassive();
    EXPECT_THAT(TakeA(), IsEmpty());
    Press(Key::W);
    application.Run(1);
    Release(Key::W);
    JumpTwice();
    // This has to come before TakeA, which empties the list. Walking came before the jumps, so the
    // one report names the joystick.
    EXPECT_EQ(ServiceStandIns::Current().analyticsA.events.at(0)["Interaction"], "Joystick");
    EXPECT_THAT(TakeA(), ElementsAre("FirstInteractionUI"));

    application.Run(50); // until an autosave; then the game is killed
    Restart();
    application.Run(0.5);
    JumpTwice();
    EXPECT_THAT(TakeA(), IsEmpty());

    Find<SettingsViewModel>()->ResetGame();
    // Drops whatever the reset itself reported, so that the last list holds the new game alone.
    TakeA();
    Find<Core::Storage::StorageModel>()->ClearForNewGame();
    LoadCoreScene();
    application.Run(0.5);
    EXPECT_THAT(TakeA(), ElementsAre("GameSessionStart", "GlobalDays", "FirstProgression"));
    // Loading the scene again must not leave a second one beside the first.
    EXPECT_EQ(application.Scenes().FindObjectsOfType<CustomDevToDevSDK>().size(), 1u);
}

TEST_F(PlayReportsTest, CraftedAndReceivedThingsAreReported)
{
    TakeA();
    EXPECT_THAT(TakeB(), ElementsAre("SetLogLevel", "Start"));
    const auto craft = Find<CraftModel>();
    craft->OnCraftedItem(ItemsDB::Instance().GetItem("tool_hatchet").Id);
    // One crafted item gives two events in A, the second with the day in its name, but a single
    // one in B.
    EXPECT_THAT(TakeA(), ElementsAre("ItemsCrafted", "ItemsCraftedGlobalDays0"));
    EXPECT_THAT(TakeB(), ElementsAre("ItemsCrafted"));
    craft->OnUnlockedItem(ItemsDB::Instance().GetItem("Wood").Id); // this item has no recipe
    EXPECT_THAT(TakeA(), ElementsAre("Unlock_Wood"));

    Find<PurchasesModel>()->OnPurchaseSuccessfully(PurchaseID::RateGameGiftGold);
    EXPECT_THAT(TakeA(), ElementsAre("CoinsSink"));
    EXPECT_EQ(ServiceStandIns::Current().analyticsB.events.back()["type"], "earned");

    TakeB();
    const auto fishing = Find<FishingModel>();
    // Two rounds, one for each result, must add up to one FishingStart and one FishingCatchFish.
    for (const bool isOk : {false, true})
    {
        fishing->OnStartFishing(isOk);
        fishing->OnHookResult(isOk);
    }
    fishing->OnFisingSuccessful();
    Find<ZuzadoTutorialModel>()->SetAnalyticsStep(1000);
    EXPECT_THAT(TakeB(), ElementsAre("FishingStart", "FishingCatchFish", "FishingGetFish", "Tutorial"));
}

TEST_F(PlayReportsTest, APurchaseIsToldOnceWithItsNumber)
{
    Find<PlayerScenesModel>()->OnEnvironmentLoaded(); // the store opens
    application.Run(0.1);
    TakeA();
    TakeB();
    StoreStandIn& store = ServiceStandIns::Current().store;
    store.Deliver("island.coins.1");
    const std::string number = store.products.at("island.coins.1").transactionId;
    // A copy, so that changing its number below leaves the store's own product as it was.
    StoreProduct again = store.products.at("island.coins.1");
    // The same number again must add no payment, while the new number below counts as another
    // purchase.
    store.OnPurchased(again);
    again.transactionId = "from before a crash";
    store.OnPurchased(again);

    std::vector<std::string> payments;
    for (const AnalyticsEvent& event : ServiceStandIns::Current().analyticsB.events)
        if (event.kind == "RealPayment")
            payments.push_back(event["orderId"]);
    EXPECT_THAT(payments, ElementsAre(number, "from before a crash"));
    const auto told = TakeA();
    // Counted rather than compared as a whole list, since other events may stand between. Two
    // different numbers make two reports.
    EXPECT_EQ(std::ranges::count(told, "Get_IAP_Tier01"), 2);
}

TEST_F(PlayReportsTest, AClockThatWasSetBackGivesNoMillionsOfDays)
{
    const auto time = Find<GameTimeModel>();
    // From day 5 back to day 1 the difference is -4, which must come out as 0 and not wrap round
    // to a huge unsigned number.
    EXPECT_EQ(time->GetDaysBetween(5 * time->DayDurationTicks(), time->DayDurationTicks()), 0u);
    // From day 1 to one tick past day 3 is two days and a tick; the rest is cut off.
    EXPECT_EQ(time->GetDaysBetween(time->DayDurationTicks(), 3 * time->DayDurationTicks() + 1), 2u);
}

TEST_F(PlayReportsTest, TheBoostOfThePickaxeIsWatchedInItsStepAlone)
{
    struct : Object
    {
        std::vector<bool> heard;
        void Hear(bool isBoosted) { heard.push_back(isBoosted); }
    } listener;
    using Listener = decltype(listener);
    // The listener's type has no name, so decltype supplies one for the pointer to its method.
    Find<TutorialCraftBoostAnaliticsModel>()->OnItemCrafted.Add(&listener, &Listener::Hear);
    const int pickaxe = ItemsDB::Instance().GetItem("tool_pickaxe_stone").Id;
    for (const int step : {4, 5, 6})
    {
        Find<TutorialModel>()->SetStep(step);
        Find<TutorialModel>()->OnNextStep();
        Find<CraftModel>()->OnCraftedItem(pickaxe);
        Find<CraftModel>()->OnCraftedItem(ItemsDB::Instance().GetItem("Wood").Id);
    }
    // Three steps with two items each make six crafted items, yet the listener hears one call,
    // with false.
    EXPECT_THAT(listener.heard, ElementsAre(false));
}
