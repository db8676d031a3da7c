/*
 * Checks that a purchase takes the right coins, reports its outcome once and in order, is saved at
 * once and never stays under way after a failure. The fixture puts a purchaser that answers on
 * demand in place of the one for an advert, and gathers the callback results and the model's
 * events in a single list. Tests buy something and compare that list, so the order of callback and
 * event is checked as well as their number.
 */
#include "core/controllers/ControllersSystem.h"
#include "core/CoreScene.h"
#include "core/ids/ControllerID.h"
#include "core/ids/ControllersStateID.h"
#include "core/ids/PurchaseID.h"
#include "crafting/craft/CraftModel.h"
#include "items/definitions/ItemsDB.h"
#include "items/service/Currencies.h"
#include "persistence/StorageModel.h"
#include "services/purchases/CoinPurchasers.h"
#include "services/purchases/PurchasesModel.h"
#include "services/settings/FirebaseRemoteSettingsModel.h"
#include "services/statistics/StatisticsModel.h"

using namespace Game::Models;
using namespace Game::Purchases;
using namespace Game::Models::RemoteSettings;
using testing::ElementsAre;
using testing::IsEmpty;

namespace
{
// Stands in for adverts and the store, and answers later.
class LatePurchaser : public PurchaserBase
{
public:
    bool IsCanPurchase() const override { return true; }
    // The callback is only stored, so the purchase stays open until a test calls it. When told to
    // fail, it throws before storing anything, and the model never gets an answer.
    void Purchase(PurchaseCallback callback) override
    {
        if (fails)
            throw std::runtime_error("boom");
        answer = std::move(callback);
    }
    PurchaseCallback answer;
    bool fails = false;
};
// Registered so that the fixture can create it by name from JSON.
REGISTER_TYPE(LatePurchaser)

constexpr PurchaseID Advert = PurchaseID::CraftBoostWatch;

class Notes : public Object
{
public:
    void Bought(PurchaseID id) { lines.push_back("bought " + std::string(NameOf(id))); }
    void Failed(PurchaseID id) { lines.push_back("failed " + std::string(NameOf(id))); }
    std::vector<std::string> lines;
};

class PurchasesTest : public CoreScene
{
protected:
    // Listeners are added first, then the scene object is made and found, and only then can it be
    // set as the purchaser for the advert.
    PurchasesTest()
    {
        model->OnPurchaseSuccessfully.Add(&notes, &Notes::Bought);
        model->OnPurchaseUnsuccessfully.Add(&notes, &Notes::Failed);
        AddObjects(R"([{"name": "Advert", "LatePurchaser": {}}])");
        late = application.Scenes().FindObjectOfType<LatePurchaser>();
        model->PurchasersProvider()->Set(Advert, late);
    }
    // Buys something, and returns the events in order. A purchaser that answers later has sent only the first ones.
    std::vector<std::string> Buy(PurchaseID id)
    {
        model->Purchase(
            id, [this](PurchaseResult result) { notes.lines.push_back("callback " + std::string(NameOf(result))); });
        return Take();
    }
    // Empties the list while returning it, so each check sees only what happened since the one
    // before.
    std::vector<std::string> Take() { return std::exchange(notes.lines, {}); }
    // Uses the info without testing it, so the id must be one that is paid for with coins.
    int CostOf(PurchaseID id) { return model->GetInfo<IPurchaseCoinInfo>(id)->CoinCost(); }

    Notes notes;
    Ref<LatePurchaser> late;
    const Ref<PurchasesModel> model = Find<PurchasesModel>();
    const Ref<CoinsModel> coins = Find<CoinsModel>();
};
} // namespace

TEST_F(PurchasesTest, CostCoinsIfThereAreEnough)
{
    constexpr PurchaseID id = PurchaseID::PlayerInventoryExpandGold;
    ASSERT_EQ(CostOf(id), 20);
    // One coin short: the purchase is refused, nothing is taken, and the caller still hears of it
    // before the listeners do. With exactly 20 it succeeds and leaves 0.
    coins->SetCoins(19);
    EXPECT_FALSE(model->IsCanPurchase(id));
    EXPECT_THAT(Buy(id), ElementsAre("callback Failure", "failed PlayerInventoryExpandGold"));
    EXPECT_EQ(coins->Coins(), 19);
    coins->SetCoins(20);
    EXPECT_THAT(Buy(id), ElementsAre("callback Successfully", "bought PlayerInventoryExpandGold"));
    EXPECT_EQ(coins->Coins(), 0);
    EXPECT_FALSE(model->IsPurchasing());
}

TEST_F(PurchasesTest, APurchaseIsOnDiskAtOnce)
{
    const auto statistics = Find<StatisticsModel>();
    coins->SetCoins(100);
    // The change made inside the callback must be saved together with the price: 100 - 15 leaves
    // 85 coins, and the 7 resources are there after the restart.
    model->Purchase(PurchaseID::TeleportGold, [&](PurchaseResult) { statistics->GatherResource(7); });
    Restart(); // nothing else is saved
    EXPECT_EQ(Find<CoinsModel>()->Coins(), 85);
    EXPECT_EQ(Find<StatisticsModel>()->GatheredResources(), 7u);
}

TEST_F(PurchasesTest, ALateAnswerCountsOnceAndHoldsUpOnlyItsOwnPurchaser)
{
    EXPECT_THAT(Buy(Advert), IsEmpty());
    EXPECT_TRUE(model->IsPurchasing());
    // The same purchaser is still busy, so a second request fails at once without disturbing the
    // first. A purchase from another one goes through in the meantime.
    EXPECT_THAT(Buy(Advert), ElementsAre("callback Failure", "failed CraftBoostWatch"));
    EXPECT_THAT(Buy(PurchaseID::CoinOne), ElementsAre("callback Successfully", "bought CoinOne"));
    EXPECT_TRUE(model->IsPurchasing()); // while the advert is shown
    // A copy, so it can be called twice whatever the first call does to the stored one. The second
    // answer must bring neither a callback nor an event.
    const PurchaseCallback answer = late->answer;
    answer(PurchaseResult::Successfully);
    answer(PurchaseResult::Successfully);
    EXPECT_THAT(Take(), ElementsAre("callback Successfully", "bought CraftBoostWatch"));
    EXPECT_FALSE(model->IsPurchasing());
}

TEST_F(PurchasesTest, NeverStayUnderWayWhenSomethingGoesWrong)
{
    // Two ways to fail before any answer: a purchaser that throws and an id that can't be bought.
    // Both must end as an ordinary failure.
    late->fails = true;
    EXPECT_THAT(Buy(Advert), ElementsAre("callback Failure", "failed CraftBoostWatch"));
    EXPECT_THAT(Buy(PurchaseID::None), ElementsAre("callback Failure", "failed None"));
    EXPECT_FALSE(model->IsCanPurchase(PurchaseID::None));
    coins->SetCoins(100);
    // An error in the caller's own callback doesn't undo the purchase: the listeners still hear of
    // it. There is no callback line, because this callback throws instead of noting its result.
    model->Purchase(PurchaseID::TeleportGold, [](PurchaseResult) { throw std::runtime_error("boom"); });
    EXPECT_THAT(Take(), ElementsAre("bought TeleportGold"));
    EXPECT_FALSE(model->IsPurchasing());
}

TEST_F(PurchasesTest, BoostsArePricedByTheWorkInProgress)
{
    const auto craft = Find<CraftModel>();
    // Nothing is being crafted yet, so there is nothing to speed up and the price is 0.
    EXPECT_EQ(CostOf(PurchaseID::CraftBoostGold), 0);
    for (int i = 0; i < 3; ++i)
        craft->TryAddItem(ItemsDB::Instance().GetItem("tool_hatchet_stone"));
    EXPECT_EQ(CostOf(PurchaseID::CraftBoostGold), 10); // for one waiting item

    const auto campFire = Find<FirebaseRemoteSettingsModel>()->GetParam<Firebase::CampfireRemoteSettings>();
    EXPECT_EQ(CostOf(PurchaseID::CampFireBoostGold), campFire.BoostGoldPerSlot); // no campfire is open
}

TEST_F(PurchasesTest, EveryPurchaseForCoinsHasItsPurchaser)
{
    for (const auto& [number, name] : NamesOf(PurchaseID()))
    {
        const auto id = static_cast<PurchaseID>(number);
        // Left out are the gift, which gives coins instead of costing them, and the craft boost,
        // whose price is 0 without work and would fail the check below.
        if (!name.ends_with("Gold") || id == PurchaseID::RateGameGiftGold || id == PurchaseID::CraftBoostGold)
            continue;
        // Must stop the test on a missing info, since CostOf would use it on the next line.
        ASSERT_TRUE(model->GetInfo<IPurchaseCoinInfo>(id)) << name;
        EXPECT_GT(CostOf(id), 0) << name;
    }
    coins->SetCoins(0);
    Buy(PurchaseID::CoinOne);
    EXPECT_EQ(coins->Coins(), 1);
    using namespace Core::Controllers;
    // The gift goes through the inventory operations, so their controller has to be enabled before
    // it is bought.
    Find<ControllersSystem>()->ProcessModificator(
        ControllerProcessingID::AddThese, {ControllerID::InventoryOperationsController});
    Buy(PurchaseID::RateGameGiftGold); // uses the player's items
    // The 1 coin from before and 15 from the gift.
    EXPECT_EQ(coins->Coins(), 16);
    EXPECT_TRUE(model->GetInfo<SkipBuildingProcessGold>(PurchaseID::SkipBuildingProcessGold));
    // A purchase paid for by watching has no price in coins, so asking for one gives an empty
    // result.
    EXPECT_FALSE(model->GetInfo<IPurchaseCoinInfo>(Advert));
}
