#include "core/controllers/ControllersSystem.h"
#include "core/CoreScene.h"
#include "core/ids/ControllerID.h"
#include "core/ids/LayerID.h"
#include "core/ids/LocalizationKeyID.h"
#include "core/ids/PurchaseID.h"
#include "core/ids/ViewConfigID.h"
#include "core/ids/ViewID.h"
#include "engine/device/ServiceStandIns.h"
#include "items/service/Currencies.h"
#include "services/adverts/AdvertisementsModel.h"
#include "services/adverts/TimingAds.h"
#include "services/online/LoadingCircle.h"
#include "services/purchases/PurchasesModel.h"
#include "services/purchases/WatchPurchases.h"
#include "services/standins/StandInCard.h"
#include "services/store/PurchasesView.h"
#include "story/tutorial/TutorialModel.h"
#include "ui/localization/LocalizationModel.h"
#include "ui/views/ViewsSystem.h"

using namespace Game::Models;
using namespace Game::Views;
using testing::ElementsAre;
using testing::IsEmpty;

namespace
{
// Shows the craft window as a plain black view.
class CraftMapper : public ViewsMapper
{
public:
    // Replaces the entry of one window and leaves the others to the base class, so the rest of the
    // interface works as usual.
    ViewConfigData Item(ViewConfigID key) const override
    {
        return key == ViewConfigID::Craft ? ViewConfigData{key, ViewID::Black, "BlackView", "", LayerID::Window}
                                          : ViewsMapper::Item(key);
    }
};

class AdvertsTest : public CoreScene
{
protected:
    // Closing in this destructor matters, as the results are destroyed right after it and a late
    // callback would write into a dead list.
    ~AdvertsTest() override { Close(); } // pending adverts answer while the game closes

    // Activates both networks and gives them a tenth of a second, enough for loads without a delay
    // to be answered.
    void StartNetworks()
    {
        for (const auto id : {ControllerID::AdvertisementsAdmobController, ControllerID::AdvertisementsUAdsController})
            Find<Core::Controllers::ControllersSystem>()->Activation(id);
        application.Run(0.1);
    }
    // The answer may come before this returns or many frames later; several tests rely on the
    // immediate kind.
    void Buy(PurchaseID id)
    {
        Find<PurchasesModel>()->Purchase(
            id,
            [this](PurchaseResult result)
            {
                // Looked up at the moment of the answer, because the circle may be gone once the
                // test gets to check it.
                const bool isCircling = ViewsSystem::Instance()->IsShow(ViewConfigID::LoadingCircle);
                results.push_back(std::string(NameOf(result)) + (isCircling ? " under the circle" : ""));
            });
    }
    // Empties the list, so each check sees just the answers that came since the one before.
    std::vector<std::string> Take() { return std::exchange(results, {}); }
    bool WasAsked(const std::string& request) const { return std::ranges::count(standIns.requests, request) > 0; }
    static int Coins() { return Find<CoinsModel>()->Coins(); }

    ServiceStandIns& standIns = ServiceStandIns::Current();
    std::vector<std::string> results;
};
} // namespace

TEST_F(AdvertsTest, TheSecondNetworkStepsInAndTheCoinsComeOnce)
{
    standIns.advertsA.load.succeeds = false;
    // The advert reports its end twice after one second. The purchase must be answered once and
    // the coins given once: 50 + 5 = 55, not 60.
    standIns.advertsB.show = {.times = 2, .seconds = 1};
    StartNetworks();
    Buy(PurchaseID::GoldenPackWatch);
    EXPECT_TRUE(WasAsked("Adverts B: show Rewarded rewardedVideo"));
    // The game stands still while the advert is shown.
    EXPECT_EQ(Time::TimeScale(), 0);
    application.Run(1.1);
    EXPECT_THAT(Take(), ElementsAre("Successfully under the circle"));
    EXPECT_FALSE(ViewsSystem::Instance()->IsShow(ViewConfigID::LoadingCircle));
    EXPECT_EQ(Coins(), 55);

    // The second network answers too late, and its answer must not count for the next advert.
    standIns.advertsB.show = {.seconds = 3};
    Buy(PurchaseID::CraftBoostWatch);
    application.Run(2);
    EXPECT_THAT(Take(), IsEmpty());

    // The first network is tried again after half a minute.
    standIns.advertsA.load.succeeds = true;
    // With the 0.1, 1.1 and 2 seconds already run this makes 32.2, past the half minute after the
    // first failed loading.
    application.Run(29);
    EXPECT_TRUE(standIns.advertsA.IsReady(AdvertKind::Rewarded, Find<AdvertisementsModel>()->AdmobRewardedId()));
}

TEST_F(AdvertsTest, AnAdvertThatNeverLoadsIsRequestedTwiceAMinute)
{
    standIns.advertsA.load.succeeds = standIns.advertsB.load.succeeds = false;
    StartNetworks();
    application.Run(45);
    // Rewarded and interstitial adverts on two networks, tried at the start and after 30 seconds.
    // The next try would come at 60, so 45 seconds give 2 * 2 * 2 = 8 requests.
    constexpr int kinds = 2, networks = 2, tries = 2;
    EXPECT_EQ(
        std::ranges::count_if(
            standIns.requests, [](const std::string& request) { return request.find(": load ") != request.npos; }),
        kinds * networks * tries);
}

TEST_F(AdvertsTest, AnAdvertClosedEarlyGivesNothingButStillAnswers)
{
    standIns.advertsA.isSeenToItsEnd = false;
    StartNetworks();
    Buy(PurchaseID::GoldenPackWatch);
    Buy(PurchaseID::CraftBoostWatch); // both purchases share one purchaser
    // With two purchases at one purchaser, one is answered at once and the other stays open. The
    // game remains paused for it.
    EXPECT_THAT(Take(), ElementsAre("Failure under the circle"));
    EXPECT_EQ(Time::TimeScale(), 0);
    // The second answer comes between 0.9 and 1.1 seconds. Neither purchase brings coins, and time
    // runs again afterwards.
    application.Run(0.9);
    EXPECT_THAT(Take(), IsEmpty());
    application.Run(0.2);
    EXPECT_THAT(Take(), ElementsAre("Failure under the circle"));
    EXPECT_EQ(Coins(), 50);
    EXPECT_EQ(Time::TimeScale(), 1);
}

TEST_F(AdvertsTest, AWaitForAnAdvertEndsWithItOrBeforeLong)
{
    standIns.advertsA.load.seconds = 5;
    // Zero answers: the second network never reports a loaded advert, so the purchase has to wait
    // for the first.
    standIns.advertsB.load.times = 0;
    StartNetworks();
    Buy(PurchaseID::CraftBoostWatch);
    Buy(PurchaseID::TombExitVideoInter); // fails at once, as a late advert would interrupt play
    EXPECT_THAT(Take(), ElementsAre("Failure under the circle"));
    // Just past the five seconds of loading. The waiting purchase is served without being made
    // again.
    application.Run(5.2);
    EXPECT_THAT(Take(), ElementsAre("Successfully under the circle"));

    Buy(PurchaseID::CraftBoostWatch); // the next advert is still loading
    const Ref<IView> circle = ViewsSystem::Instance()->ActiveViews().at(ViewConfigID::LoadingCircle).back();
    // Closing the circle must answer the purchase, or its caller would wait on.
    dynamic_cast<LoadingCircleView&>(*circle).OnClose(); // the player gives up
    EXPECT_EQ(Take().size(), 1u);
    // From here on loads get no answer, so the last purchase can end just by its own time limit,
    // which must fall within 16 seconds.
    standIns.advertsA.load.times = 0;
    application.Run(6);
    Buy(PurchaseID::CraftBoostWatch);
    application.Run(1);
    // Drops whatever has been answered so far, so that the final check sees the last purchase
    // alone.
    Take();
    Buy(PurchaseID::CraftBoostWatch);
    application.Run(16);
    EXPECT_THAT(Take(), ElementsAre("Failure under the circle"));
}

TEST_F(AdvertsTest, ADisabledNetworkAnswersAndIsAskedNoMore)
{
    // The first network shows the advert but never reports its end, so the answer has to come from
    // switching it off. The next purchase must then go to the second network.
    standIns.advertsA.show.times = 0;
    StartNetworks();
    Buy(PurchaseID::CraftBoostWatch);
    Find<Core::Controllers::ControllersSystem>()->Deactivation(ControllerID::AdvertisementsAdmobController);
    EXPECT_THAT(Take(), ElementsAre("Failure under the circle"));
    Buy(PurchaseID::CraftBoostWatch);
    EXPECT_TRUE(WasAsked("Adverts B: show Rewarded rewardedVideo"));
}

TEST_F(AdvertsTest, AnUnrequestedAdvertCoversNothing)
{
    standIns.showCard = Game::ShowStandInCard;
    StartNetworks();
    // This kind isn't waited for by the player, so its answer must come without the loading
    // circle, and no card may be left on the screen.
    Buy(PurchaseID::TombExitVideoInter);
    application.Run(0.1);
    EXPECT_THAT(Take(), ElementsAre("Successfully"));
    EXPECT_FALSE(ViewsSystem::Instance()->IsShow(ViewConfigID::StandInCard));
}

TEST_F(AdvertsTest, TheStoresWindowGivesCoinsForThreeAdverts)
{
    standIns.showCard = Game::ShowStandInCard;
    StartNetworks();
    Find<Core::Controllers::ControllersSystem>()->Activation(ControllerID::PopupsTimeScaleController);
    const auto window = ViewsSystem::Instance()->Show<PurchasesView>(ViewConfigID::Purchases);
    const Ref<Transform> offer = window->GetTransform().Find("Panel/Content/Watch");
    // The number of seconds is taken from the text the player reads, so the promise and the real
    // duration are checked together. stod reads the number at the start of the text.
    const double toldSeconds = std::stod(Find<LocalizationModel>()->GetString(LocalizationKeyID::StandIn_AdvertTime));
    for (int i = 1; i <= 3; ++i)
    {
        EXPECT_TRUE(offer->GetGameObject().IsActiveInHierarchy());
        application.Run(0.5); // until the window has opened
        Click(window, "Panel/Content/Watch/Button/Active");
        // Half a second before the promised time the coins are unchanged, half a second after it
        // they are 5 more. In the first round that is 50 and then 55, in the third 60 and then 65.
        application.Run(toldSeconds - 0.5);
        EXPECT_EQ(Coins(), 45 + 5 * i);
        application.Run(1);
        EXPECT_EQ(Coins(), 50 + 5 * i);
    }
    // Three adverts use up the offer.
    EXPECT_FALSE(offer->GetGameObject().IsActiveInHierarchy());
    Click(window, "Panel/CloseButton");
    EXPECT_FALSE(ViewsSystem::Instance()->IsShow(ViewConfigID::Purchases));
}

TEST_F(AdvertsTest, AnAdvertComesByItselfOnceAfterThreeMinutes)
{
    StartNetworks();
    Find<Core::Controllers::ControllersSystem>()->Activation(ControllerID::TimingAdsController);
    const Ref<ViewsSystem> views = ViewsSystem::Instance();
    views->SetMapper(views->GetGameObject().AddComponent<CraftMapper>());
    // Closing the craft window is the moment at which an advert may come. The count covers all
    // requests since the start, so a second 1 means that no further advert was shown.
    const auto countAfterCraft = [&]
    {
        views->Hide(views->Show(ViewConfigID::Craft));
        application.Run(0.1);
        return std::ranges::count(
            standIns.requests, "Adverts A: show Interstitial " + Find<AdvertisementsModel>()->AdmobInterstitialId());
    };
    // One second short of three minutes nothing may come; two more seconds take it past the limit.
    application.Run(179);
    EXPECT_EQ(countAfterCraft(), 0);
    application.Run(2);
    // A tutorial under way holds the advert back even though the time is up. It comes at the first
    // chance after the tutorial is complete.
    Find<TutorialModel>()->SetIsStart(true);
    Find<TutorialModel>()->SetIsComplete(false);
    EXPECT_EQ(countAfterCraft(), 0);
    Find<TutorialModel>()->SetIsComplete(true);
    EXPECT_EQ(countAfterCraft(), 1);
    EXPECT_EQ(countAfterCraft(), 1);
    // That the advert was shown has to be saved, so a new start of the game still knows it.
    Restart();
    EXPECT_TRUE(Find<TimingAdsModel>()->HasShown());
}
