#include "engine/device/SecureStorage.h"
#include "engine/device/Services.h"
#include "engine/device/ServiceStandIns.h"
#include "engine/log/Log.h"

#include <gmock/gmock.h>
#include <unistd.h>

using testing::ElementsAre;

namespace
{
// Records everything that the services report, in order.
class Listener : public Object
{
public:
    Listener()
    {
        Services& services = Services::Current();
        services.advertsA->OnLoaded.Add(this, &Listener::OnLoaded);
        services.store->OnInitialized.Add(this, &Listener::OnStore);
        services.store->OnPurchased.Add(this, &Listener::OnPurchased);
        services.store->OnPurchaseFailed.Add(this, &Listener::OnPurchaseFailed);
    }
    // Makes a callback that writes the id followed by the kind of error or, without an error, the
    // name of the stage. It holds this listener, which must outlive the show.
    AdvertListener Showing(std::string id)
    {
        return [this, id](AdvertStage stage, const ServiceError& error)
        { _heard.push_back(id + " " + (error ? error.kind : std::string(NameOf(stage)))); };
    }
    // Hands over the entries and leaves the list empty, so that each check sees just what came
    // since the last one.
    std::vector<std::string> Take() { return std::exchange(_heard, {}); }
    // While false, purchases are heard but stay unfinished, and the store has to deliver them
    // again.
    bool confirmsPurchases = true;

private:
    void OnLoaded(AdvertKind, const std::string& id, const ServiceError& error)
    {
        _heard.push_back(id + (error ? " not loaded" : " loaded"));
    }
    void OnStore(const std::string& error) { _heard.push_back("store " + error); }
    void OnPurchased(const StoreProduct& product)
    {
        // An id that is already known keeps its number, because emplace doesn't replace it. A
        // purchase delivered twice thus shows the same number twice, and a new one gets the next.
        const auto number = _transactions.emplace(product.transactionId, _transactions.size() + 1).first->second;
        _heard.push_back(product.id + " transaction " + std::to_string(number));
        if (confirmsPurchases)
            Services::Current().store->Confirm(product.transactionId);
    }
    void OnPurchaseFailed(const StoreProduct& product, const std::string& reason)
    {
        _heard.push_back(product.id + " " + reason);
    }

    std::vector<std::string> _heard;
    std::map<std::string, std::size_t> _transactions; // numbered in their order
};

// Sends a report as soon as it is created.
class Reporter : public Object
{
public:
    Reporter()
    {
        UserReports& reports = *Services::Current().userReports;
        reports.OnCreated.Add(this, &Reporter::OnCreated);
        reports.OnProgress.Add(this, &Reporter::OnProgress);
        reports.OnSent.Add(this, &Reporter::OnSent);
    }
    float progress = 0;
    // Stays empty until an answer comes, so "not yet" differs from "lost".
    std::optional<bool> hasArrived;

private:
    // Sends from within the callback of the creation, so one call of Create leads through to
    // OnSent.
    void OnCreated(int, const std::shared_ptr<UserReport>& report) { Services::Current().userReports->Send(report); }
    void OnProgress(const std::shared_ptr<UserReport>&, float value) { progress = value; }
    void OnSent(const std::shared_ptr<UserReport>&, bool isThere) { hasArrived = isThere; }
};

class ServicesTest : public testing::Test
{
protected:
    ServicesTest() { Time::SetTimeScale(0); } // services don't depend on game time

    // Stands before the application, so it is already listening when that starts.
    LogCapture log;
    Application application{
        {.saveFolder = testing::TempDir() + "services " + std::to_string(getpid()), .isStepped = true}};
    Services& services = Services::Current();
    ServiceStandIns& standIns = ServiceStandIns::Current();
    // Stands after the application, since its constructor needs the services.
    Listener listener;
};
} // namespace

TEST_F(ServicesTest, ARewardedAdvertIsLoadedSeenAndGone)
{
    AdvertNetwork& network = *services.advertsA;
    const auto kind = AdvertKind::Rewarded;
    network.Load(kind, "r1");
    EXPECT_FALSE(network.IsReady(kind, "r1"));
    application.RunFrame();
    EXPECT_TRUE(network.IsReady(kind, "r1"));
    EXPECT_FALSE(services.advertsB->IsReady(kind, "r1"));
    network.Show(kind, "r1", listener.Showing("r1"));
    // The first show uses up the advert, so this one ends in NotReady.
    network.Show(kind, "r1", listener.Showing("r1")); // only one advert was loaded
    application.RunFrame();
    EXPECT_THAT(listener.Take(), ElementsAre("r1 loaded", "r1 RewardEarned", "r1 Seen", "r1 NotReady"));

    // Closing too early must not earn the reward: the answer is ClosedEarly, without RewardEarned
    // and Seen.
    standIns.advertsA.isSeenToItsEnd = false;
    standIns.advertsA.show.seconds = 0.5f;
    network.Load(kind, "r1");
    application.RunFrame();
    network.Show(kind, "r1", listener.Showing("r1"));
    // 0.4 of the 0.5 seconds pass in silence, and the next step of 0.1 brings the answer.
    application.Run(0.4, 0.1);
    EXPECT_THAT(listener.Take(), ElementsAre("r1 loaded"));
    application.Run(0.1, 0.1);
    EXPECT_THAT(listener.Take(), ElementsAre("r1 ClosedEarly"));

    // The answer comes before Load returns, so no frame is run before the check.
    standIns.advertsA.load = {.succeeds = false, .seconds = StandInAnswer::WithinTheCall};
    network.Load(kind, "r1");
    EXPECT_THAT(listener.Take(), ElementsAre("r1 not loaded"));
    EXPECT_TRUE(log.Contains("Adverts A: show Rewarded r1"));
}

TEST_F(ServicesTest, PurchasesComeOnceTwiceNeverOrUnaskedAndAgainUntilDealtWith)
{
    Store& store = *services.store;
    const Store::Offer offers[] = {{"gold_01", 1}, {"gold_02", 1}};
    standIns.store.products["gold_01"] = {.title = "Purse", .priceText = "2,99 €", .price = 2.99, .currency = "EUR"};
    // Products are unknown until the store has been initialized.
    EXPECT_EQ(store.Find("gold_01"), nullptr);
    store.Initialize(offers);
    application.RunFrame();
    ASSERT_NE(store.Find("gold_01"), nullptr);
    EXPECT_EQ(store.Find("gold_01")->priceText, "2,99 €");

    // Four purchases follow without a frame between them: one is delivered once, one twice, one
    // never, and one is cancelled.
    store.Buy("gold_01");
    standIns.store.purchase.times = 2;
    store.Buy("gold_02");
    // No answer at all comes for this purchase, not even a failure, however long the test waits.
    standIns.store.purchase.times = 0;
    store.Buy("gold_01");
    standIns.store.purchase = {.succeeds = false};
    store.Buy("gold_01");
    application.Run(10);
    standIns.store.purchase = {};
    // This id is not among the offers.
    store.Buy("gold_07");
    application.RunFrame();
    // The entry "store " has nothing after it because there was no error. Both deliveries of
    // gold_02 carry the same transaction, so a game can tell that it was paid once.
    EXPECT_THAT(
        listener.Take(), ElementsAre(
                             "store ", "gold_01 transaction 1", "gold_02 transaction 2", "gold_02 transaction 2",
                             "gold_01 UserCancelled", "gold_07 ProductUnavailable"));

    listener.confirmsPurchases = false;
    // A purchase that nobody asked for is reported at once. It isn't confirmed, so the next
    // Initialize brings it again as the same transaction 3, which is then confirmed.
    standIns.store.Deliver("gold_02");
    listener.confirmsPurchases = true;
    store.Initialize(offers);
    application.RunFrame();
    EXPECT_THAT(listener.Take(), ElementsAre("gold_02 transaction 3", "store ", "gold_02 transaction 3"));
    EXPECT_TRUE(standIns.store.unfinished.empty());
}

TEST_F(ServicesTest, AnalyticsKeepTypedEvents)
{
    services.analyticsA->Custom("GameSessionStart");
    // 1 << 63 is one more than a signed 64-bit number can hold, so this fails if the type is lost
    // on the way.
    services.analyticsA->Custom("KillEnemy", {{{"EnemyID", 3}, {"Share", 0.1f}, {"Day", std::uint64_t(1) << 63}}});
    const AnalyticsEvent& kill = standIns.analyticsA.events.at(1);
    EXPECT_FALSE(standIns.analyticsA.events[0].parameters);
    EXPECT_EQ(kill["EnemyID"], "3");
    EXPECT_EQ(kill.parameters->at(2).second, AnalyticsValue(std::uint64_t(1) << 63));
    EXPECT_EQ(standIns.requests.back(), "Analytics A: Custom KillEnemy EnemyID=3 Share=0.1 Day=9223372036854775808");

    services.analyticsB->LevelUp(2, {{"Coins", 50}, {"Blueprints", 1}});
    // The amounts come out in the order of their names, not in the order given.
    EXPECT_EQ(standIns.requests.back(), "Analytics B: LevelUp level=2 Blueprints=1 Coins=50");

    const std::string id = services.analyticsA->UserId();
    EXPECT_EQ(id.size(), 32u);
    // A second call must return the same id and not make a new one.
    EXPECT_EQ(services.analyticsA->UserId(), id);
    // Other tests in this process use the same save folder, so the id is not left there for them.
    SecureStorage::Current().Set("user-id", "");
}

TEST_F(ServicesTest, AUserReportTakesItsTimeAndMayGetLost)
{
    Reporter reporter;
    // Taken before the report exists, and still found in the report created next.
    services.userReports->TakeScreenshot(512, 512);
    services.userReports->Create(1);
    // After 0.7 seconds the report is half sent, and after 1.2 seconds it has arrived.
    application.Run(0.7, 0.1);
    EXPECT_EQ(reporter.progress, 0.5f);
    EXPECT_FALSE(reporter.hasArrived);
    application.Run(0.5, 0.1);
    EXPECT_EQ(reporter.hasArrived, true);
    ASSERT_EQ(standIns.userReports.sent.size(), 1u);
    EXPECT_EQ(standIns.userReports.sent[0]->screenshots.size(), 1u);

    // A lost report is answered with false and is not added to those already sent.
    standIns.userReports.send.succeeds = false;
    services.userReports->Create(2);
    application.Run(1.2, 0.1);
    EXPECT_EQ(reporter.hasArrived, false);
    EXPECT_EQ(standIns.userReports.sent.size(), 1u);
}
