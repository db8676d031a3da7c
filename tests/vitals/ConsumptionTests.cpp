/*
 * Uses real items from the first inventory cell and follows what they do to health, food, water,
 * poison and bleeding. ApplyItemModel takes the item and starts its effects, PlayerConsumeModel
 * tracks the time of eating, and the effects then work over the simulated seconds. Eating and its
 * effects run on separate clocks, which several tests rely on. Each test starts from an empty
 * inventory and reads the items' own properties where the expected harm depends on them.
 */
#include "items/PlayerItems.h"
#include "vitals/consumption/ApplyItemModel.h"
#include "vitals/consumption/PlayerBleedingDamagerModel.h"
#include "vitals/consumption/PlayerConsumeModel.h"
#include "vitals/consumption/PlayerPoisonDamagerModel.h"
#include "vitals/food/PlayerFoodModel.h"
#include "vitals/health/PlayerHealthModel.h"
#include "vitals/water/PlayerWaterModel.h"

using namespace Game;
using namespace Game::Models;

namespace
{
// Each of these must have a PoisonDamage property, because two tests compute the expected health
// from it.
constexpr auto poisonous = {
    "food_mushroom", "food_fish_raw", "food_meat_chicken_raw", "food_meat_pork_raw", "food_meat_bear_raw"};

// The effects of eating, drinking and taking medicine.
class Consumption : public PlayerItems
{
protected:
    // Later checks take an empty first cell, or an empty Show, as proof that the used item is
    // gone.
    Consumption() { inventory->RemoveAllItems(); }

    // Uses an item from the first cell, as a window does.
    void Use(const std::shared_ptr<SavableItem>& item)
    {
        inventory->SetItem(0, item);
        UseAgain();
    }
    // Applies whatever the cell holds by now, such as a flask with sips left, and may also be
    // called on an emptied cell.
    void UseAgain() { Find<ApplyItemModel>()->ApplyItem(*inventory, inventory->GetCell(0)); }
    float HealthAfter(float seconds)
    {
        application.Run(seconds, 0.25);
        return Health()->Health();
    }
    // Looked up at each call, so it also serves after a restart.
    static Ref<PlayerHealthModel> Health() { return Find<PlayerHealthModel>(); }
};
} // namespace

TEST_F(Consumption, MedicineWorksByAndByAndOnlyOneAtATime)
{
    Health()->SetHealth(20);
    Find<PlayerBleedingDamagerModel>()->SetBleeding(true);
    Use(Make("medical_bottle_middle", 2)); // 50 over 5 s
    // One bottle of the two is taken as soon as its use begins, not when it ends.
    EXPECT_EQ(Show(*inventory), "medical_bottle_middle");
    const auto consume = Find<PlayerConsumeModel>();
    EXPECT_TRUE(consume->IsConsumed(*inventory, 0));
    EXPECT_FALSE(consume->IsCanConsume());
    // Half of the 5 s brings 25 of the 50.
    EXPECT_EQ(HealthAfter(2.5f), 45);
    EXPECT_EQ(consume->RemainingTimeNormalized(), 0.5f);
    // The second half of the drinking passes, but the other 25 health are still to come when time
    // goes on.
    Time::SetTimeScale(0); // eating goes on, healing waits
    application.Run(2.5, 0.25);
    EXPECT_TRUE(consume->IsCanConsume());
    EXPECT_FALSE(consume->Item());
    Time::SetTimeScale(1);

    // Takes the cell of the remaining bottle, so the inventory is empty once it is used. The
    // bleeding stops at once, while its healing takes time.
    Use(Make("medical_bandage"));
    EXPECT_FALSE(Find<PlayerBleedingDamagerModel>()->IsBleeding());
    EXPECT_EQ(Show(*inventory), "");
    SaveAndRestart();
    // From 45, the bottle's remaining 25 and the bandage's 20 come to 90, across the restart.
    EXPECT_NEAR(HealthAfter(10), 20 + 50 + 20, 0.001); // no more and no less
    EXPECT_TRUE(Find<PlayerConsumeModel>()->IsCanConsume());
}

TEST_F(Consumption, AFlaskIsEmptyAfterThreeSips)
{
    const auto water = Find<PlayerWaterModel>();
    water->SetWater(0);
    Use(Make("food_botabag"));
    application.Run(2, 0.25);
    SaveAndRestart();
    EXPECT_EQ(inventory->GetItem(0)->GetProperty(ItemProperty::Name::Sips)->Int.Current, 2);
    // Two sips are left, so the third call meets an empty cell.
    UseAgain();
    UseAgain();
    UseAgain(); // there is nothing left
    EXPECT_TRUE(inventory->IsEmptyCell(0));
    application.Run(2, 0.25);
    // Three sips of 60. The tolerance allows for the water lost meanwhile.
    EXPECT_NEAR(Find<PlayerWaterModel>()->Water(), 180, 0.5);
}

TEST_F(Consumption, AnAntidoteAfterTheMealSparesMostOfThePoison)
{
    for (const char* const food : poisonous)
    {
        SCOPED_TRACE(food);
        Health()->SetHealth(50);
        const auto meal = Make(food);
        const float harm = meal->GetProperty(ItemProperty::Name::PoisonDamage)->Float.Current;
        Use(meal);
        // The antidote comes only when the meal is finished, so some of the poison may have worked
        // by then.
        while (!Find<PlayerConsumeModel>()->IsCanConsume())
            application.Run(0.25, 0.25);
        Use(Make("medical_antidote")); // heals 5 as well
        // From 50 and the healed 5, less than a third of the harm may be missing. With a harm of
        // 30, health must stay above 45.
        EXPECT_GT(HealthAfter(40), 55 - harm / 3);
        EXPECT_FALSE(Find<PlayerPoisonDamagerModel>()->IsHasPoison());
    }
}

TEST_F(Consumption, PoisonsAddUpAndNoMore)
{
    float harm = 0;
    for (const char* const food : poisonous)
    {
        const auto meal = Make(food);
        harm += meal->GetProperty(ItemProperty::Name::PoisonDamage)->Float.Current;
        // The meals follow without any time between them, so their poisons overlap and must add up
        // instead of replacing each other.
        Use(meal);
    }
    EXPECT_NEAR(HealthAfter(40), 100 - harm, 0.01);
}

TEST_F(Consumption, AStarvingPlayerSurvivesAnyRawMeal)
{
    for (const char* const food : poisonous)
    {
        SCOPED_TRACE(food);
        // Far more than the player can hold, so hunger works alongside the poison in every round.
        Find<PlayerFoodModel>()->AdjustFood(-1000);
        Health()->SetHealth(25);
        Use(Make(food));
        EXPECT_GT(HealthAfter(60), 0);
    }
}

TEST_F(Consumption, AnItemWithoutATimeWorksAtOnce)
{
    for (const bool isTimeMissing : {false, true})
    {
        Health()->SetHealth(50);
        const auto bandage = Make("medical_bandage");
        // Set before the property loses its name, since it is found by that name.
        bandage->GetProperty(ItemProperty::Name::ConsumeTime)->Float.Current = 0;
        if (isTimeMissing)
            bandage->GetProperty(ItemProperty::Name::ConsumeTime)->Name = "";
        Use(bandage);
        // A single frame brings the bandage's whole 20.
        EXPECT_EQ(HealthAfter(0.25f), 70);
        EXPECT_TRUE(Find<PlayerConsumeModel>()->IsCanConsume());
        EXPECT_TRUE(inventory->IsEmptyCell(0));
    }
}

TEST_F(Consumption, RareItemsFillBeyondTheMaximumAndThatIsSaved)
{
    for (const char* const name : {"medical_bottle_epic", "food_meat_bear_cooked", "food_bottle_large"})
    {
        Use(Make(name));
        // Lets one item's effect finish before the next is used.
        application.Run(10, 0.25);
    }
    const auto expectAddons = []
    {
        EXPECT_EQ(Health()->HealthAddon(), Health()->HealthBonus());
        // Lower limits instead of exact values, since food and water keep falling while time runs.
        EXPECT_GT(Find<PlayerFoodModel>()->FoodAddon(), 40);
        EXPECT_GT(Find<PlayerWaterModel>()->WaterAddon(), 90);
    };
    expectAddons();
    SaveAndRestart();
    expectAddons();
}
