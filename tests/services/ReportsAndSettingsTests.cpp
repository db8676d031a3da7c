#include "core/controllers/ControllersSystem.h"
#include "core/CoreScene.h"
#include "core/ids/ControllerID.h"
#include "core/ids/ControllersStateID.h"
#include "core/ids/ItemIDs.h"
#include "core/ids/PurchaseID.h"
#include "engine/device/ServiceStandIns.h"
#include "services/analytics/AnalyticsModel.h"
#include "services/settings/FirebaseRemoteSettingsModel.h"
#include "services/settings/RemoteSettingsModel.h"
#include "services/statistics/StatisticsModel.h"
#include "vitals/death/PlayerDeathModel.h"
#include "world/time/GameTimeModel.h"

using namespace Game::Models;

namespace
{
// The list is held by reference, so events sent later appear in it without being fetched again.
class AnalyticsTest : public CoreScene
{
protected:
    const Ref<AnalyticsModel> analytics = Find<AnalyticsModel>();
    std::vector<AnalyticsEvent>& sent = ServiceStandIns::Current().analyticsA.events;
};
} // namespace

TEST_F(AnalyticsTest, EventsGoOutUnderTheirNamesWithTheirParameters)
{
    // The number is joined to the event's name, while the values in braces are matched by position
    // to parameter names the event defines. Numbers and ids arrive as text.
    analytics->SendWithPostfix(AnalyticEventID::GetResourcesGlobalDays, 3, {"Wood"});
    analytics->Send(AnalyticEventID::CoinsSpend, {PurchaseID::TeleportGold, 15});
    analytics->Send(AnalyticEventID::GameSessionStart);
    ASSERT_EQ(sent.size(), 3u);
    EXPECT_EQ(sent[0].name, "GetResourcesGlobalDays3");
    EXPECT_EQ(sent[0]["ResourcesID"], "Wood");
    EXPECT_EQ(sent[1]["PurchaseID"], "TeleportGold");
    EXPECT_EQ(sent[1]["CoinCost"], "15");
    // An event without parameters has none at all, which differs from an empty set of them.
    EXPECT_FALSE(sent[2].parameters);

    // Tiers are counted from zero but named from one, so 9 becomes Tier10. An event that has no
    // tiers gets a fixed name instead of an error.
    EXPECT_EQ(AnalyticsModel::GetTierEventName(AnalyticEventID::Mission_Completed, 9), "Tier10_Completed");
    EXPECT_EQ(AnalyticsModel::GetTierEventName(AnalyticEventID::GameReset, 9), "UnknownTierId");
}

TEST_F(AnalyticsTest, AFaultyReportIsLoggedAndDropped)
{
    // Both lack parameters: the first has none, the second only one of the two used in the test
    // above. Neither may throw into the game; they leave a line in the log and nothing is sent.
    analytics->Send(AnalyticEventID::OpenCraft);
    analytics->Send(AnalyticEventID::CoinsSpend, {PurchaseID::TeleportGold});
    EXPECT_TRUE(sent.empty());
    EXPECT_TRUE(log.Contains("The event OpenCraft could not be reported"));
    EXPECT_TRUE(log.Contains("The event CoinsSpend could not be reported"));
}

TEST_F(CoreScene, SettingsTellHowThingsArePaidForFromTheStart)
{
    using namespace RemoteSettings;
    const auto settings = Find<RemoteSettingsModel>();
    // Taken by reference, so the change below reaches the stored settings. The purchase is chosen
    // at each call, so it follows the flag at once.
    auto& inventory = settings->Get<InventoryRemoteSettings>(RemoteSettingID::Inventory);
    EXPECT_EQ(inventory.PurchaseIDBuySlot(), PurchaseID::InventoryExpandWatch);
    inventory.IsBuySlotsGold = true;
    EXPECT_EQ(inventory.PurchaseIDBuySlot(), PurchaseID::PlayerInventoryExpandGold);
    EXPECT_TRUE(settings->Get<LoomRemoteSettings>(RemoteSettingID::Loom).IsBoostGold);
    // The id leads to settings of another type, and a wrong pairing must be noticed instead of
    // giving unrelated values.
    EXPECT_THROW(settings->Get<LoomRemoteSettings>(RemoteSettingID::Craft), std::bad_cast);

    const auto expands = Find<ExpandRemoteSettings>();
    // A container that can't be expanded answers with None, so callers have to check for it before
    // they look up settings.
    EXPECT_EQ(expands->Get(ExpandGroup::loot_container_barrel), RemoteSettingID::None);
    const auto id = expands->Get(ExpandGroup::loot_container_militarybox);
    EXPECT_EQ(settings->Get<IRemoteSettingsExpand>(id).PurchaseIDBuySlotGold(), PurchaseID::MilitaryChaestSlotBuyGold);

    const auto prices = Find<FirebaseRemoteSettingsModel>(); // no controller was enabled
    EXPECT_GT(prices->GetParam<Firebase::RepairRemoteSettings>().ItemLowGold01, 0);
}

TEST_F(CoreScene, StatisticsBeginAnewWithEachLife)
{
    using namespace Core::Controllers;
    Find<ControllersSystem>()->ProcessModificator(
        ControllerProcessingID::AddThese, {ControllerID::StatisticsController});
    const auto statistics = Find<StatisticsModel>();
    const auto clock = Find<GameTimeModel>();
    statistics->Kill();
    statistics->KillZombie();
    statistics->GatherResource(5);
    statistics->GatherResource(5);
    // Gives the session time something to count; the tolerance allows for the length of a frame.
    application.Run(2);
    EXPECT_EQ(statistics->GatheredResources(), 10u);
    EXPECT_NEAR(statistics->TimeGameSession(), 2, 0.1);

    // The start of a life is kept relative to the start of the game's clock, so these 700 ticks
    // are the value expected after the revival.
    clock->SetTicks(clock->StartTicks() + 700);
    Find<PlayerDeathModel>()->Revival();
    EXPECT_EQ(statistics->StartAliveTimeTicks(), 700u);
    // The counters are unsigned, so a sum of zero means that each of them was reset.
    EXPECT_EQ(statistics->KilledAll() + statistics->KilledZombie() + statistics->GatheredResources(), 0u);
    // Exact, because no frame has run since the revival.
    EXPECT_EQ(statistics->TimeGameSession(), 0);
}
