/*
 * Looks at the bars, buttons, status icons and badges that show the player's state, and checks
 * that they follow the models. A test changes food, health or another model, then reads which
 * views are active, what they say or where they lie. Clicking an offer leads back through the
 * purchase to the statistic, so both ends of that path are checked. Whether an offer costs coins
 * or an advert depends on whether an advert is ready, which the Advert class lets a test decide.
 */
#include "core/ids/PurchaseID.h"
#include "core/ids/ViewConfigID.h"
#include "vitals/Vitals.h"

#include "engine/input/Screen.h"
#include "engine/time/Time.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/RectTransform.h"
#include "items/definitions/ItemData.h"
#include "items/definitions/ItemsDB.h"
#include "items/definitions/SavableItem.h"
#include "items/service/Currencies.h"
#include "services/adverts/AdvertisementsModel.h"
#include "services/online/NetworkModel.h"
#include "services/purchases/PurchasesModel.h"
#include "ui/hud/ActionsLogModel.h"
#include "ui/views/ViewsSystem.h"
#include "vitals/consumption/PlayerBleedingDamagerModel.h"
#include "vitals/consumption/PlayerPoisonDamagerModel.h"
#include "vitals/status/PlayerStatusModels.h"
#include "vitals/status/StatBarViewModels.h"
#include "vitals/status/StatBarViews.h"
#include "vitals/status/StatsEffectModel.h"
#include "vitals/status/StatsEffectViews.h"

using namespace Game::Models;
using namespace Game::Views;
using testing::ElementsAre;
using testing::IsEmpty;

namespace
{
// An advert under the test's control. It loads only when canLoad allows it, and a purchase
// succeeds at once, so the reward can be checked right after the click.
class Advert : public Game::Purchases::PurchaserBase, public Game::Purchases::IWatchPurchase
{
public:
    bool IsCanPurchase() const override { return isLoaded; }
    void Purchase(Game::Purchases::PurchaseCallback callback) override { callback(PurchaseResult::Successfully); }
    void Prepare() override
    {
        ++attempts;
        // The state is set before OnReady, so that a listener asking IsCanPurchase gets the new
        // answer.
        isLoaded = canLoad;
        OnReady(canLoad);
    }
    void Cancel() override {}

    // Decides the outcome of the next Prepare, while isLoaded is the present state. A test may
    // also set isLoaded directly to skip the loading.
    bool canLoad = false;
    bool isLoaded = false;
    int attempts = 0;
};
// Lets AddObjects create the component from its name in JSON.
REGISTER_TYPE(Advert)

class StatBars : public Vitals
{
protected:
    template <class V>
    static Ref<V> Shown()
    {
        return SceneManager::Current().FindObjectOfType<V>();
    }
    // Gives "coins", "advert", both words joined, or nothing, so one comparison also shows that
    // the other button is hidden.
    static std::string Buttons()
    {
        const Ref<Transform> bar = Shown<FoodBarView>()->GetTransform();
        return std::string(bar->Find("Buy")->GetGameObject().IsActiveSelf() ? "coins" : "") +
               (bar->Find("Watch")->GetGameObject().IsActiveSelf() ? "advert" : "");
    }
    // Applies the difference as an ordinary change, so the bar is told of it as in play.
    void SetFood(float value) { food->AdjustFood(value - food->FoodCurrent()); }
    // Names the active icons in the order of their place in the view, which is a sibling of the
    // food bar. Inactive ones are skipped.
    static std::vector<std::string> Icons()
    {
        std::vector<std::string> names;
        const Transform& bar = Shown<FoodBarView>()->GetTransform();
        const Ref<Transform> icons = bar.Parent()->Find("PlayerStatusView");
        for (int i = 0; i < icons->ChildCount(); ++i)
            if (icons->Child(i)->GetGameObject().IsActiveSelf())
                names.push_back(icons->Child(i)->GetGameObject().Name());
        return names;
    }
};
} // namespace

TEST_F(StatBars, ALowStatisticCanBeRefilledForCoins)
{
    TakeAdvertsAway();
    // Leaves exactly 15 coins, the price of one refill, so the purchase below ends at 0.
    Find<CoinsModel>()->Adjust(15 - Find<CoinsModel>()->Coins());
    // The offer appears below 40, not at 40 itself.
    SetFood(40);
    EXPECT_EQ(Buttons(), "");
    SetFood(39.9f);
    EXPECT_EQ(Buttons(), "coins");
    Click(Shown<FoodBarView>(), "Buy");
    EXPECT_NEAR(food->FoodCurrent(), 100, 0.1);
    EXPECT_EQ(Find<CoinsModel>()->Coins(), 0);
    EXPECT_EQ(Buttons(), "");

    SetFood(35);
    Click(Shown<FoodBarView>(), "Buy"); // the player can't pay
    EXPECT_NEAR(food->FoodCurrent(), 35, 0.1);
    // The threshold is now 20, and again the value itself is not low enough.
    Find<PlayerFoodBarViewModel>()->SetAddonLevel(7); // levels beyond the last use its threshold
    SetFood(20);
    EXPECT_EQ(Buttons(), "");
    SetFood(19);
    EXPECT_EQ(Buttons(), "coins");
}

TEST_F(StatBars, ASurplusIsSeenUntilItIsUsedUp)
{
    const auto addon = [] { return Shown<FoodBarView>()->GetTransform().Find("Addon")->GetComponent<Image>(); };
    // Without the second argument the gain stops at the maximum and leaves no surplus.
    food->AdjustFood(120);
    EXPECT_FALSE(addon()->GetGameObject().IsActiveSelf());
    // Food is full already, so this goes to the addon, which holds 50. The first loss of 25 leaves
    // half of it and the second nothing.
    food->AdjustFood(120, true);
    EXPECT_TRUE(addon()->GetGameObject().IsActiveSelf());
    food->AdjustFood(-25);
    EXPECT_NEAR(addon()->FillAmount(), 0.5, 0.01);
    food->AdjustFood(-25);
    EXPECT_FALSE(addon()->GetGameObject().IsActiveSelf());
}

TEST_F(StatBars, AnAdvertIsPreparedOnceAndCoinsStandInForIt)
{
    const Ref<Advert> advert = AddObjects(R"([{"Advert": {}}])").front()->GetComponent<Advert>();
    Find<PurchasesModel>()->PurchasersProvider()->Set(PurchaseID::FoodAddonWatch, advert);
    Find<NetworkModel>()->SetIsHasConnection(true);
    // Each value is low enough for an offer, but one failed attempt must do for all three.
    for (const float value : {35.0f, 34.0f, 33.0f})
        SetFood(value);
    EXPECT_EQ(advert->attempts, 1);
    EXPECT_EQ(Buttons(), "coins");

    advert->canLoad = true;
    // The connection has to go and come back: its return is what starts a second attempt.
    Find<NetworkModel>()->SetIsHasConnection(false);
    Find<NetworkModel>()->SetIsHasConnection(true);
    EXPECT_EQ(Buttons(), "advert");
    const Ref<Transform> gain = Shown<FoodBarView>()->GetTransform().Find("Watch/Offer/Price");
    // Food stands at 33, so a refill brings 67.
    EXPECT_EQ(gain->GetComponent<Label>()->GetText(), "+67");
    Click(Shown<FoodBarView>(), "Watch");
    EXPECT_NEAR(food->FoodCurrent(), 100, 0.1);
    EXPECT_EQ(Heard("Health"), 1);
}

TEST_F(StatBars, AnAdvertThatComesLateIsOfferedToTheStarving)
{
    const Ref<Advert> advert = AddObjects(R"([{"Advert": {}}])").front()->GetComponent<Advert>();
    Find<PurchasesModel>()->PurchasersProvider()->Set(PurchaseID::FoodAddonWatch, advert);
    // Food can't fall further, so no later change of it will refresh the bar. The news of the
    // advert has to do that.
    SetFood(0); // and so it stays
    EXPECT_EQ(Buttons(), "coins");
    advert->isLoaded = true;
    Find<AdvertisementsModel>()->OnReady();
    EXPECT_EQ(Buttons(), "advert");
}

TEST_F(StatBars, AnOffersIconDoesNotCoverItsKey)
{
    for (const Transform* const bar : {&Shown<HealthBarView>()->GetTransform(), &Shown<FoodBarView>()->GetTransform()})
        for (const std::string button : {"Buy", "Watch"})
        {
            // Both buttons are switched on by hand, whatever the offers are, and time runs before
            // the rectangles are read so that the layout can settle.
            bar->Find(button)->GetGameObject().SetActive(true);
            application.Run(0.1);
            const auto area = [&](const char* part)
            { return bar->Find(button + "/Offer/" + part)->GetComponent<RectTransform>()->WorldRect(); };
            for (const char* const sign : {"KeyHint", "Price"})
                EXPECT_FALSE(area("Icon").Overlaps(area(sign))) << bar->GetGameObject().Name() << " " << button;
        }
}

TEST_F(StatBars, ARefillOfHealthStopsTheBleeding)
{
    Find<CoinsModel>()->Adjust(100);
    Find<PlayerBleedingDamagerModel>()->SetBleeding(true);
    health->SetHealth(25);
    Click(Shown<HealthBarView>(), "Buy");
    EXPECT_EQ(health->Health(), 100);
    // Refilling alone would leave the player bleeding and losing health again.
    EXPECT_FALSE(Find<PlayerBleedingDamagerModel>()->IsBleeding());
}

TEST_F(StatBars, IconsTellWhatWeakensThePlayer)
{
    EXPECT_THAT(Icons(), IsEmpty());
    SetFood(10);
    // A second low value and a second dose of poison must not add a second icon of the same kind.
    SetFood(9);
    Find<PlayerPoisonDamagerModel>()->AddPoison(10, 1);
    Find<PlayerPoisonDamagerModel>()->AddPoison(10, 1);
    EXPECT_THAT(Icons(), ElementsAre("HungerStatusView", "PoisoningView"));
    // One antidote ends both doses, and only the icon of hunger stays.
    Find<PlayerPoisonDamagerModel>()->AddAntidote();
    EXPECT_THAT(Icons(), ElementsAre("HungerStatusView"));
    SetFood(90);
    EXPECT_THAT(Icons(), IsEmpty());
}

TEST_F(StatBars, NewsOfGatheredThingsCoverNeitherWarningsNorTheStick)
{
    Screen::Current().SetSize({2400, 1080}); // the longest phones
    const Ref<Transform> stick =
        ViewsSystem::Instance()->Show<ViewBase>(ViewConfigID::Joystick)->GetTransform().Find("Ring");
    // Takes the rectangles of all direct children of a view beside the food bar. They are read
    // anew in each round, as warnings push things around.
    const auto areas = [](const char* view)
    {
        std::vector<Rect> areas;
        const Ref<Transform> parent = Shown<FoodBarView>()->GetTransform().Parent()->Find(view);
        for (int i = 0; i < parent->ChildCount(); ++i)
            areas.push_back(parent->Child(i)->GetComponent<RectTransform>()->WorldRect());
        return areas;
    };
    // The first entry does nothing and the others pile up, so the index of a round is also the
    // number of warnings expected in it.
    const std::vector<std::function<void()>> troubles{
        [] {},
        [&] { SetFood(5); },
        [&] { water->AdjustWater(-195); },
        [] { Find<PlayerBleedingDamagerModel>()->SetBleeding(true); },
        [] { Find<PlayerPoisonDamagerModel>()->AddPoison(100, 1); },
        [] { Find<AttackDelayStatusViewModel>()->StartWaitAttack(); }};
    for (std::size_t count = 0; count < troubles.size(); ++count)
    {
        troubles[count]();
        // The same five things are gathered in each round, and the list must show five lines each
        // time instead of growing.
        for (const char* const item : {"Wood", "Stone", "food_apple", "resource_rope", "resource_cloth"})
            Find<ActionsLogModel>()->SendMessage(
                Game::MessageInventoryGatheredData{1, ItemsDB::Instance().GetItem(item)});
        // Gives new warnings and lines time to take their places before they are measured.
        application.Run(0.3);
        const std::vector<Rect> warnings = areas("PlayerStatusView"), news = areas("ResourceMessagesView/Content");
        EXPECT_EQ(warnings.size(), count);
        EXPECT_EQ(news.size(), 5u);
        for (const Rect& one : news)
        {
            for (const Rect& warning : warnings)
                EXPECT_FALSE(warning.Overlaps(one)) << count << " warnings";
            EXPECT_FALSE(stick->GetComponent<RectTransform>()->WorldRect().Overlaps(one)) << count << " warnings";
        }
    }
}

TEST_F(StatBars, BadgesTellWhatAnItemDoesWhileTimeStands)
{
    const auto item = Share<Game::SavableItem>(ItemsDB::Instance().GetItem("food_coconut"), 1);
    const auto effect = Find<StatsEffectModel>();
    effect->SetViewContainer(Shown<FoodBarView>()->GetTransform());
    Time::SetTimeScale(0);
    effect->AddStatsEffect(item, {100, 100, 0});
    effect->AddStatsEffect(item, {100, 100, 0}); // ends the first effect
    std::vector<std::string> texts;
    for (const Ref<AddStatEffectView>& badge : Shown<AddStatsEffectView>()->AddStatEffectViews())
        texts.push_back(badge->GetGameObject().GetComponentInChildren<Label>()->GetText());
    // Two badges, not four: the second effect has replaced the first.
    EXPECT_THAT(texts, ElementsAre("+5", "+30"));
    // The badges vanish although the time scale is zero, so they can't depend on the game's time.
    application.Run(2);
    EXPECT_THAT(Shown<AddStatsEffectView>()->AddStatEffectViews(), IsEmpty());
}
