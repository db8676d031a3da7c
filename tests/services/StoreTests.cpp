#include "core/ids/ControllerID.h"
#include "core/ids/PurchaseID.h"
#include "core/ids/ViewConfigID.h"
#include "services/store/PurchasersStoreModel.h"

#include "control/scenes/PlayerScenesModel.h"
#include "core/CoreScene.h"
#include "core/injection/InjectionSystem.h"
#include "engine/device/Device.h"
#include "engine/device/ServiceStandIns.h"
#include "engine/files/KilledAt.h"
#include "engine/net/HttpClient.h"
#include "items/service/Currencies.h"
#include "items/world/LootObject.h"
#include "persistence/StorageModel.h"
#include "services/offers/StarterPackController.h"
#include "services/online/RealTimeModel.h"
#include "services/purchases/PurchasesModel.h"
#include "services/store/PurchaseComplitedModel.h"
#include "services/store/PurchasesView.h"
#include "ui/views/ViewsSystem.h"

using namespace Game::Models;
using testing::ElementsAre;
using testing::IsEmpty;

namespace
{
class StoreTest : public CoreScene
{
protected:
    StoreTest() { OpenStore(); }
    // A destructor's body runs before the members go, so the game closes while the results, which
    // Buy's callback writes to, still exist.
    ~StoreTest() override { Close(); }

    void OpenStore()
    {
        Find<PlayerScenesModel>()->OnEnvironmentLoaded();
        application.Run(0.1);
    }
    void PlayAgain()
    {
        Restart();
        OpenStore();
    }
    void Buy(PurchaseID id)
    {
        Find<PurchasesModel>()->Purchase(
            id,
            [this](PurchaseResult result)
            {
                // The balance is read inside the callback, not after the run, so each entry shows
                // whether the coins were there when the answer came.
                const int coins = Find<CoinsModel>()->Coins();
                results.push_back(std::string(NameOf(result)) + " " + std::to_string(coins));
            });
        application.Run(0.1);
    }
    // Every request goes without a response, which leaves the test to set the time itself through
    // SetInternetTime. An ASSERT that fails here leaves just this function, and the calling test
    // goes on.
    static void SilenceServer() // the server would tell the time
    {
        HttpClient::Current().standIn = [](const HttpRequest&) { return std::nullopt; };
        std::string error;
        ASSERT_TRUE(Json::Read(R"({"GoogleUrl": "http://127.0.0.1/time"})", *Find<RealTimeModel>(), error));
    }
    static StoreStandIn& Store() { return ServiceStandIns::Current().store; }
    static int Coins() { return Find<CoinsModel>()->Coins(); }

    std::vector<std::string> results;
};
} // namespace

// Players then have to find coins in the world: if the window gave them away, prices would mean nothing.
TEST_F(StoreTest, WithoutAStoreItsWindowTellsWhereCoinsLie)
{
    // A part counts as active in the hierarchy only if its parents are active too, so the window
    // has to be open while it is looked up. It is hidden again so that the next call shows it
    // anew.
    const auto isSeen = [](const std::string& part)
    {
        const auto views = Game::Views::ViewsSystem::Instance();
        const auto window = views->Show<Game::Views::PurchasesView>(ViewConfigID::Purchases);
        const bool isSeen = window->GetTransform().Find("Panel/Content/" + part)->GetGameObject().IsActiveInHierarchy();
        views->Hide(window);
        return isSeen;
    };
    EXPECT_TRUE(isSeen("Tiers"));
    EXPECT_FALSE(isSeen("CoinsFrom"));
    Restart();
    // The constructor has already opened a store that works. The failure is set after the restart
    // and before the environment is loaded, or it would come too late.
    Store().initialize.succeeds = false;
    OpenStore();
    EXPECT_FALSE(isSeen("Tiers"));
    EXPECT_TRUE(isSeen("CoinsFrom"));

    SilenceServer();
    const auto offer = Create<Game::Controllers::StarterPackController>();
    Find<Core::InjectionSystem>()->Inject(*offer);
    offer->MainLogic();
    Find<RealTimeModel>()->SetInternetTime(*DateTime::From(2031, 2, 3), Device::Current().UtcNow());
    // The time is known and no other popup is in the way, so the missing store is what has to keep
    // the offer closed.
    application.Run(5);
    EXPECT_FALSE(Game::Views::ViewsSystem::Instance()->IsShow(ViewConfigID::StarterPackPopupView));
    offer->Disable();
}

TEST_F(StoreTest, GivesTheCoinsBeforeItAnswersAndOnceForEachPurchase)
{
    Buy(PurchaseID::GoldenPackTier02);
    // The game starts with 50 coins and this tier adds 150. Had the answer come before the coins,
    // the entry would read "Successfully 50".
    EXPECT_THAT(results, ElementsAre("Successfully 200"));
    EXPECT_TRUE(Find<PurchaseComplitedModel>()->AnyPurchaseComplited());

    Store().purchase.times = 2; // the store delivers the same purchase again
    Buy(PurchaseID::GoldenPackTier01);
    // 200 and 50 make 250; a delivery that was counted twice would make 300.
    EXPECT_EQ(Coins(), 250);
    // Assigning the whole setting also puts the number of deliveries back to its default, so the
    // doubling above ends here.
    Store().purchase = {.succeeds = false};
    Buy(PurchaseID::GoldenPackTier01);
    // Three calls of Buy have three answers: the doubled delivery didn't call back a second time.
    EXPECT_THAT(results, ElementsAre("Successfully 200", "Successfully 250", "Failure 250"));
    Store().Deliver("island.coins.1"); // a purchase that the game didn't start
    EXPECT_EQ(Coins(), 300);
    EXPECT_THAT(Store().unfinished, IsEmpty());
}

TEST_F(StoreTest, AnUnsavedPurchaseIsDeliveredAgainAtTheNextStart)
{
    // Without its folder the game can't save the coins, so it must not tell the store that the
    // purchase is finished. The store gets a folder of its own, so that its record outlives the
    // move.
    const std::filesystem::path storesFolder = saveFolder.string() + " of the store",
                                away = saveFolder.string() + " away";
    Device::Current().filesFolder = storesFolder;
    std::filesystem::rename(saveFolder, away);
    Buy(PurchaseID::GoldenPackTier01);
    EXPECT_EQ(Store().unfinished.size(), 1u);
    std::filesystem::rename(away, saveFolder);
    Restart();
    // The store isn't open yet, and the coins of the unsaved purchase are gone with the last run.
    EXPECT_EQ(Coins(), 50);
    // Named again after the restart and before the store opens, so that the store finds the
    // purchase left there; its 50 coins then make 100.
    Device::Current().filesFolder = storesFolder;
    OpenStore();
    EXPECT_EQ(Coins(), 100);
    EXPECT_THAT(Store().unfinished, IsEmpty());
    // This folder lies beside the save folder, not in it, so it is removed separately.
    std::filesystem::remove_all(storesFolder);
}

// Round after round the game is killed one disk change later, until a round gets through without a
// kill. After each, two fresh starts show what is left: the first may still receive the purchase,
// and the second must change nothing.
TEST_F(StoreTest, AKillAtAnyMomentOfAPurchaseNeitherLosesNorDoublesIt)
{
    int coinsBefore = 50, kills = 0;
    for (bool isKilled = true; isKilled && !HasFailure(); ++kills)
    {
        SCOPED_TRACE("killed at change " + std::to_string(kills));
        // The game is closed before its folder is emptied, so that it can't write old progress
        // back into it.
        Close();
        std::filesystem::remove_all(saveFolder);
        isKilled = KilledAt(
            kills + 1, DiskChange::Name,
            [this](const auto& watch)
            {
                PlayAgain();
                Find<Core::Storage::StorageModel>()->SaveChanged();
                // Called after the start's own changes are saved, so that the kills fall within
                // the purchase and the closing.
                watch();
                Buy(PurchaseID::GoldenPackTier04);
                Close();
            });
        PlayAgain();
        // The tier adds 750 to the first 50 coins. Staying at 50 is allowed only if the kill came
        // before the purchase was made.
        EXPECT_TRUE(Coins() == 800 || (Coins() == 50 && isKilled)) << Coins();
        // Once a kill at some change leaves 800 coins, a kill at a later change must leave them
        // too, so the balance may never fall from one round to the next.
        EXPECT_GE(Coins(), coinsBefore) << "paid for, and lost";
        EXPECT_THAT(Store().unfinished, IsEmpty());
        coinsBefore = Coins();
        PlayAgain();
        EXPECT_EQ(Coins(), coinsBefore);
    }
    // The last round, without a kill, is counted as well, so this asks for at least five kills.
    EXPECT_GT(kills, 5);
}

TEST_F(StoreTest, AStarterPackIsDroppedInStacksAndEndsTheOffer)
{
    // The pack arrives as loot in the world rather than in the inventory, so the controller that
    // drops containers has to be active before the delivery.
    Find<Core::Controllers::ControllersSystem>()->Activation(ControllerID::DropContainerController);
    const std::string pack = "island.pack.survival";
    Store().Deliver(pack);
    std::map<std::string, int> items;
    // One kind of item may be spread over several cells and loot objects, so the counts are summed
    // by name before they are compared.
    for (const auto& loot : application.Scenes().FindObjectsOfType<Game::LootObject>())
        for (const auto& cell : loot->ItemsContainer().Cells())
            if (cell->Item())
                items[cell->Item()->Name()] += cell->Item()->Count();
    for (const auto& [name, count] : Find<StarterPackModel>()->SurvivalItems())
        EXPECT_EQ(items[name], count) << name;
    EXPECT_FALSE(Find<StarterPackModel>()->IsPackAvailable());
}

TEST_F(StoreTest, TheStarterPackIsOfferedByPopupThenByItsIconUntilTheTimeIsOver)
{
    SilenceServer();
    const auto offer = Create<Game::Controllers::StarterPackController>();
    const auto icon = Create<Game::Controllers::StarterPackOpenController>();
    Find<Core::InjectionSystem>()->Inject(*offer);
    Find<Core::InjectionSystem>()->Inject(*icon);
    icon->Open();
    offer->MainLogic();
    application.Run(3);
    const auto views = Game::Views::ViewsSystem::Instance();
    EXPECT_FALSE(views->IsShow(ViewConfigID::StarterPackPopupView)); // the time isn't known yet

    const auto window = views->Show(ViewConfigID::RestartGamePopup);
    const DateTime now = *DateTime::From(2031, 2, 3);
    Find<RealTimeModel>()->SetInternetTime(now, Device::Current().UtcNow());
    application.Run(5);
    EXPECT_FALSE(views->IsShow(ViewConfigID::StarterPackPopupView)); // it doesn't open over another popup
    views->Hide(window);
    application.Run(2.1);
    EXPECT_TRUE(views->IsShow(ViewConfigID::StarterPackPopupView));
    EXPECT_TRUE(icon->View());

    const auto model = Find<StarterPackModel>();
    // The offer's time runs from the moment the time is known: 5 seconds under the other popup and
    // 2.1 after it make 7.1. The 3 seconds before that don't count.
    EXPECT_NEAR(model->RemainOfferTime(), model->OfferDuration() - 7.1, 0.2);
    model->SetRemainOfferTime(1);
    application.Run(1.1);
    EXPECT_EQ(model->CurrentOfferStatus(), StarterPackModel::OfferStatus::Expired);
    EXPECT_FALSE(icon->View());
    offer->Disable();
}
