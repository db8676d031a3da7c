/*
 * Puts the player's hunger, thirst, cold, stamina, poison, bleeding and healing through simulated
 * time and compares the numbers that come out. A test sets a starting state through the models,
 * lets time pass with Run (seconds, then length of a frame) or one long RunFrame, and reads the
 * values again. The needs and processes act on the same health, so an expected value is the sum of
 * what struck in that time. Tests that restart halfway check that running effects go on from the
 * saved state.
 */
#include "vitals/Vitals.h"

#include "story/tutorial/TutorialModel.h"
#include "vitals/cold/PlayerWarmModel.h"
#include "vitals/consumption/GainProcessModel.h"
#include "vitals/consumption/PlayerBleedingDamagerModel.h"
#include "vitals/consumption/PlayerPoisonDamagerModel.h"
#include "vitals/DamagerModels.h"
#include "vitals/death/PlayerDeathModel.h"
#include "vitals/health/PlayerHealthRegenerationModel.h"
#include "vitals/stamina/PlayerStaminaModel.h"

using namespace Game::Models;

TEST_F(Vitals, StarvingHurtsForAllTheTimeOfALongFrame)
{
    food->AdjustFood(-food->FoodCurrent());
    application.Run(4.5, 0.25); // of the 5 s to the first damage
    EXPECT_EQ(health->Health(), 100);
    // The 4.5 s before and these 12 s make 16.5 s. Damage of 2 falls due at 5, 10 and 15 s, all
    // within this one frame, and 3.5 s remain to the fourth.
    application.RunFrame(12);
    EXPECT_EQ(health->Health(), 100 - 3 * 2);
    EXPECT_FLOAT_EQ(Find<PlayerHungerDamagerModel>()->RemainingTimeHealthDecrease(), 3.5f);
    EXPECT_EQ(log.Count(LogLevel::Exception), 0);

    food->AdjustFood(10);
    // Long enough for two more damages, so an unchanged 94 shows that food has stopped them.
    application.RunFrame(12);
    EXPECT_EQ(health->Health(), 94);
}

TEST_F(Vitals, HungerAndThirstAreFeltOnlyAfterTheTutorial)
{
    Find<TutorialModel>()->SetIsComplete(false);
    Find<TutorialModel>()->SetIsStart(false);
    for (int minute = 0; minute < 30; ++minute)
        application.Run(60, 1);
    EXPECT_NEAR(food->Food(), 20, 0.2);
    EXPECT_NEAR(water->Water(), 40, 0.2);
    // Low food alone isn't hunger yet. The flag turns only once the tutorial is completed.
    EXPECT_FALSE(food->IsHungering());

    Find<TutorialModel>()->CompleteTutorial();
    application.Run(5, 1);
    EXPECT_TRUE(food->IsHungering());
    EXPECT_TRUE(water->IsThirsting());

    food->AdjustFood(-100);
    water->AdjustWater(-100);
    // Hunger strikes every 5 s and thirst every 4 s, so 20 s cost 8 + 10 and leave 82.
    application.Run(20, 0.25); // 4 times hunger, 5 times thirst
    EXPECT_EQ(health->Health(), 100 - 4 * 2 - 5 * 2);
    SaveAndRestart(); // the player is still hungry, although nothing changes
    EXPECT_TRUE(food->IsHungering());
    EXPECT_TRUE(water->IsThirsting());
    // The restart came at a whole number of both intervals, so the same 20 s cost 18 again, down
    // to 64.
    application.Run(20, 0.25);
    EXPECT_EQ(health->Health(), 82 - 4 * 2 - 5 * 2);
}

TEST_F(Vitals, DamageWithoutAnIntervalIsRefused)
{
    const auto added =
        AddObjects(R"([{"PlayerHungerDamagerModel": {"_data": {"_uuid": "none"}, "_timeHealthDecrease": 0}}])");
    EXPECT_TRUE(log.Contains("_timeHealthDecrease is too short"));
    // Nothing is asserted here: the test passes if the call returns.
    added[0]->GetComponent<PlayerHungerDamagerModel>()->ProcessDamage(10); // a damage that would never end
}

TEST_F(Vitals, ImmunityHoldsTheBodysNeedsBackAndOutlastsARestart)
{
    // Looked up at each use, so that checks after the restart ask the model that exists then.
    const auto death = [] { return Find<PlayerDeathModel>(); };
    food->AdjustFood(-100);
    death()->UpdateDeathCounter();
    death()->BeginImunitet(); // for 10 s
    food->AdjustFood(0);
    application.Run(6, 0.25);
    SaveAndRestart();
    EXPECT_EQ(death()->DeathCount(), 1);
    // With the 6 s before the restart this makes 9.75 of the 10 s. Had the restart begun them
    // anew, immunity would still hold at the last check, at 15.75 s.
    application.Run(3.75, 0.25);
    EXPECT_TRUE(death()->IsImmunable());
    EXPECT_EQ(health->Health(), 100);
    // Immunity ends after 0.25 s of these. The 5.75 s left hold one hunger interval, hence a
    // single loss of 2.
    application.Run(6, 0.25);
    EXPECT_FALSE(death()->IsImmunable());
    EXPECT_EQ(health->Health(), 98);
}

TEST_F(Vitals, ColdZonesChillThePlayerAlone)
{
    const auto warm = Find<PlayerWarmModel>();
    // The crate lies inside the cave's trigger while the player is elsewhere, so a zone that took
    // any body for the player would show here.
    AddObjects(R"([
        {"name": "Cave", "position": [500, 0, 0], "BoxCollider": {"isTrigger": true, "size": [50, 50, 50]},
         "ColdZoneTrigger": {"zoneType": "Cold"}},
        {"name": "Crate", "position": [500, 0, 0], "BoxCollider": {}, "Rigidbody": {"useGravity": false}}
    ])");
    application.Run(2);
    EXPECT_FALSE(warm->IsInColdZone());

    const auto zone = AddObjects(R"([
        {"name": "Snow", "BoxCollider": {"isTrigger": true, "size": [50, 500, 50]}, "ColdZoneTrigger": {"zoneType": "Cold"}}
    ])");
    // 34 s take 68 and leave 32, just above the limit of 30. Two seconds later it is 28.
    application.Run(34, 0.05); // at 2 a second from 100 to 30
    EXPECT_FALSE(warm->IsColding());
    application.Run(2, 0.05);
    EXPECT_TRUE(warm->IsColding());
    application.Run(4, 0.05);
    EXPECT_EQ(health->Health(), 97);
    // Hunger makes up for missed intervals in a long frame, but cold doesn't: 10 s cost a single
    // 3.
    application.RunFrame(10); // damages at most once in a frame
    EXPECT_EQ(health->Health(), 94);

    AddObjects(R"([
        {"name": "Fire", "BoxCollider": {"isTrigger": true, "size": [9, 500, 9]}, "ColdZoneTrigger": {"zoneType": "Warm"}}
    ])");
    // The fire stands within the snow, so the player is in both zones: warming wins, yet the cold
    // zone still counts as entered.
    application.Run(10, 0.05);
    EXPECT_FALSE(warm->IsColding());
    EXPECT_TRUE(warm->IsInColdZone());
    // The player never walks out of this zone, so its removal alone has to end the stay.
    DestroyNow(zone[0]);
    application.Run(0.1);
    EXPECT_FALSE(warm->IsInColdZone());
}

TEST_F(Vitals, StaminaComesBackUpToItsMaximum)
{
    const auto stamina = Find<PlayerStaminaModel>();
    stamina->SetEquipmentPercentageBonus(20);
    stamina->AdjustStamina(-100);
    application.Run(5, 0.25);
    EXPECT_FLOAT_EQ(stamina->Stamina(), 40);
    application.Run(60, 0.25);
    EXPECT_EQ(stamina->Stamina(), 120);
    // The bonus had raised the maximum to 120. Taking it away cuts the surplus at once, with no
    // frame in between.
    stamina->SetEquipmentPercentageBonus(0);
    EXPECT_EQ(stamina->Stamina(), 100);
}

TEST_F(Vitals, ABoostGoesOnAfterARestart)
{
    Find<PlayerStaminaModel>()->Boost(); // for 10 s
    application.Run(4, 0.25);
    SaveAndRestart();
    const auto stamina = Find<PlayerStaminaModel>();
    EXPECT_FLOAT_EQ(stamina->BoostRemainingTime(), 6);
    EXPECT_GT(stamina->StaminaMultiplier(), 1);
    stamina->RefillStamina();
    stamina->AdjustStamina(-20);
    // The loss counts before the multiplier: 80 are left, which would read as 120 at a multiplier
    // of 1.5.
    EXPECT_FLOAT_EQ(stamina->Stamina(), 80 * stamina->StaminaMultiplier());
    application.Run(6, 0.25);
    EXPECT_FALSE(stamina->IsBoost());
    EXPECT_EQ(stamina->StaminaMultiplier(), 1);
}

TEST_F(Vitals, EquipmentRegeneratesTheLiving)
{
    Find<PlayerHealthRegenerationModel>()->SetRegenValue(2);
    application.Run(20, 0.5);
    SetHealth(50, 0);
    application.Run(40, 0.5);
    EXPECT_EQ(health->Health(), 54);
    // The time of the next regeneration passes only after the death, and must not bring the player
    // back.
    application.Run(18, 0.5); // of the 20 s to the next time
    health->KillPlayer();
    application.Run(2.5, 0.5);
    EXPECT_TRUE(health->IsDead());
}

TEST_F(Vitals, PoisonHurtsUntilAnAntidote)
{
    const auto poison = Find<PlayerPoisonDamagerModel>();
    const auto afterSecond = [this]
    {
        application.Run(1, 0.25);
        return health->Health();
    };
    // 20 over 2.5 s is 8 a second, so the last half second takes 4.
    poison->AddPoison(2.5f, 20);
    EXPECT_EQ(afterSecond(), 92);
    EXPECT_EQ(afterSecond(), 84);
    EXPECT_EQ(afterSecond(), 80);
    EXPECT_EQ(afterSecond(), 80);

    // Moves the next poison off the whole seconds run so far. A full second of it still costs 8.
    application.Run(0.5, 0.25);
    poison->AddPoison(2.5f, 20);
    EXPECT_EQ(afterSecond(), 72);
    poison->AddAntidote();
    EXPECT_EQ(afterSecond(), 72);
    EXPECT_EQ(afterSecond(), 72);
}

TEST_F(Vitals, BleedingStopsBeforeItKills)
{
    const auto bleeding = Find<PlayerBleedingDamagerModel>();
    SetHealth(23, 0);
    bleeding->SetBleeding(true);
    application.Run(3, 0.25);
    EXPECT_EQ(health->Health(), 21);
    EXPECT_TRUE(bleeding->IsBleeding());
    // One loss of 2 came in the first 3 s, so 30 s have room for many. Only one more comes: at 21
    // the bleeding goes on, at 19 it has ended.
    application.Run(30, 0.25);
    EXPECT_EQ(health->Health(), 19);
    EXPECT_FALSE(bleeding->IsBleeding());
}

TEST_F(Vitals, AHealGoesOnAfterARestart)
{
    SetHealth(50, 0);
    Find<PlayerHealProcessModel>()->AddHeal(10, 30, false);
    // Half of the heal's 10 s, at 3 a second. Frames of 0.3 s don't divide 5 s evenly, hence the
    // wide tolerance here and the narrow one at the end.
    application.Run(5, 0.3);
    SaveAndRestart();
    EXPECT_NEAR(health->Health(), 65, 1);
    application.Run(20, 0.3);
    EXPECT_NEAR(health->Health(), 80, 0.001);
    EXPECT_FALSE(Find<PlayerHealProcessModel>()->IsHasHeal());
}

TEST_F(Vitals, AHealDoesntWakeTheDead)
{
    Find<PlayerHealProcessModel>()->AddHeal(10, 30, false);
    application.Run(1);
    health->AdjustHealth(-200);
    // The heal still has 9 s to run when the player dies.
    application.Run(2);
    EXPECT_TRUE(health->IsDead());
}

TEST_F(Vitals, MealsAreDigestedWhileTheGameStandsStill)
{
    food->AdjustFood(-50);
    water->AdjustWater(-50);
    SetHealth(50, 0);
    Time::SetTimeScale(0);
    application.RunFrame();
    Find<PlayerEatProcessModel>()->AddEat(5, 20, false);
    Find<PlayerEatProcessModel>()->AddEat(0, 7, false); // at once
    Find<PlayerDrinkProcessModel>()->AddDrink(5, 10, false);
    Find<PlayerHealProcessModel>()->AddHeal(5, 10, false);
    // One second gives 20 / 5 = 4 food and 10 / 5 = 2 water on top of 150. Healing follows the
    // game's time and adds nothing.
    application.RunFrame(30); // counts as one second
    EXPECT_NEAR(food->Food(), 50 + 4 + 7, 0.01);
    EXPECT_NEAR(water->Water(), 152, 0.01);
    EXPECT_EQ(health->Health(), 50);
}
