/*
 * Checks the vitals of creatures and of the player in a running scene, including what a loss looks
 * and sounds like. Creatures are built from a piece of JSON and driven through their
 * EntityEventHandler, whose Try calls tell whether a change was accepted. The player's tests
 * change health or stamina and then look at sounds, animation and camera. Cries and shaking need
 * time to fade, so pauses of 2 s separate the cases.
 */
#include "control/cameras/CameraShake.h"
#include "control/combat/IDamageable.h"
#include "control/ControlTest.h"
#include "control/player/PlayerRunModel.h"
#include "engine/animation/Animator.h"
#include "engine/audio/Audio.h"
#include "engine/audio/AudioClip.h"
#include "engine/physics/CharacterController.h"
#include "vitals/entity/EntityVitals.h"
#include "vitals/health/PlayerHealthModel.h"
#include "vitals/stamina/PlayerStaminaModel.h"
#include "world/time/GameTimeModel.h"

using namespace Game::Models;
using namespace Sundrift;

namespace
{
class EntityVitalsTest : public ControlTest
{
protected:
    // The vitals are pasted in after a comma, so the text must hold at least one component. A
    // frame runs before the handler is returned, so that the components are set up.
    Ref<EntityEventHandler> Add(const std::string& vitals)
    {
        const auto added = AddObjects(R"([{"name": "Creature", "EntityEventHandler": {}, )" + vitals + "}]");
        application.RunFrame();
        return added.front()->GetComponent<EntityEventHandler>();
    }
    // Runs frames until health changes, 200 at most, and tells whether the player was near the
    // ground by then. Call it while the fall still goes on, because the health it compares with is
    // read at the start.
    bool RunUntilLanded()
    {
        const float before = Find<PlayerHealthModel>()->Health();
        for (int i = 0; i < 200 && Find<PlayerHealthModel>()->Health() == before; ++i)
            application.RunFrame();
        return Place().y < 1;
    }
};
} // namespace

TEST_F(EntityVitalsTest, HealthComesBackAWhileAfterALoss)
{
    const auto entity = Add(R"("GenericVitals": {"m_MaxHealth": 50})");
    EXPECT_EQ(entity->Health.Value(), 50);
    // Health is full, so a gain is refused.
    EXPECT_FALSE(entity->ChangeHealth.Try(5));
    EXPECT_TRUE(entity->ChangeHealth.Try(-20));
    EXPECT_EQ(entity->Health.Value(), 32); // a tenth of the damage is absorbed
    application.Run(1.9);
    EXPECT_EQ(entity->Health.Value(), 32);
    // Recovery waits about 2 s after the loss. The remaining second brings about 10, from 32 to
    // 42.
    application.Run(1.1);
    EXPECT_NEAR(entity->Health.Value(), 42, 0.5);
    entity->ChangeHealth.Try(-100);
    EXPECT_EQ(entity->Health.Value(), 0);
    // A creature at zero can't be healed.
    EXPECT_FALSE(entity->ChangeHealth.Try(10));
}

TEST_F(EntityVitalsTest, NightCreaturesDieInTheMorning)
{
    const auto time = Find<GameTimeModel>();
    // Goes to the given hour of the following day, so time never runs backwards: hour 6 is a
    // quarter of a day past the start of the next one.
    const auto setHour = [&](std::uint64_t hour)
    { time->SetTicks((time->Days() + 1) * time->DayDurationTicks() + time->DayDurationTicks() * hour / 24); };
    setHour(4);
    const auto entity = Add(R"("EntityVitals": {"isNightEnemy": true})");
    // Longer than the wait after sunrise below, so the night itself proves harmless.
    application.Run(5);
    EXPECT_EQ(entity->Health.Value(), 100);
    setHour(6);
    application.Run(4.1);
    EXPECT_EQ(entity->Health.Value(), 0);
}

TEST_F(EntityVitalsTest, ThePlayerCriesOnceFlinchesAndTheViewShakesAtEachGreatLoss)
{
    const auto health = Find<PlayerHealthModel>();
    const auto animator = player->GetComponent<Animator>();
    const int hurt = animator->GetLayerIndex("Hurt");
    // Counts cries still playing, not all since the start, so each case must let the earlier ones
    // end.
    const auto cries = []
    {
        return std::ranges::count_if(
            Audio::Current().Sounds(), [](const PlayedSound& sound)
            { return sound.isPlaying && sound.clip->Name().find("PlayerTakeHit") != std::string::npos; });
    };
    const auto isShaken = []
    { return FPCameraController::Instance()->GetTransform().LocalRotation() != Quaternion(1, 0, 0, 0); };
    const auto isFlinching = [&] { return animator->GetCurrentState(hurt).IsName("Flinch"); };
    application.Run(2);

    health->AdjustHealth(-3); // as poison does
    application.Run(0.1);
    EXPECT_EQ(cries(), 1);
    EXPECT_TRUE(isFlinching());
    EXPECT_FALSE(isShaken());
    application.Run(2);
    EXPECT_FALSE(isFlinching());

    // Unlike the small loss above, a hit of 20 also shakes the view, still with a single cry.
    player->GetComponent<IDamageable>()->Damage(20, {});
    application.Run(0.1);
    EXPECT_EQ(cries(), 1);
    EXPECT_TRUE(isShaken());
    application.Run(2);

    health->SetEquipmentBonus(30);
    health->RefillHealth();
    health->AdjustHealth(10, true); // above the maximum, as after a good meal
    // The maximum falls from 130 to 100 and the surplus of 10 stays. These 30 points are no
    // injury, so there must be no cry and no shaking.
    health->SetEquipmentBonus(0);   // a coat is taken off
    application.Run(0.1);
    EXPECT_EQ(health->HealthCurrent(), 110);
    EXPECT_EQ(cries(), 0);
    EXPECT_FALSE(isShaken());
    player->GetComponent<IDamageable>()->Damage(10, {});
    application.Run(0.1);
    EXPECT_EQ(health->HealthCurrent(), 100);
    EXPECT_EQ(cries(), 1);
    application.Run(2);

    player->SetPosition({0, 14, 0});
    application.Run(1);
    // The first loss must come at the ground, not in the air.
    EXPECT_TRUE(RunUntilLanded());
    EXPECT_LT(health->Health(), 100);
    EXPECT_EQ(cries(), 1);
}

TEST_F(EntityVitalsTest, RunningAheadAndTheJumpActivityCostStamina)
{
    const auto stamina = Find<PlayerStaminaModel>();
    Find<PlayerRunModel>()->RunStart();
    application.Run(1);
    EXPECT_EQ(stamina->Stamina(), 100); // while the player stands
    Press(Key::W);
    application.Run(2);
    Release(Key::W);
    // Two seconds of running cost about 10.
    EXPECT_NEAR(stamina->Stamina(), 90, 2);
    const float before = stamina->Stamina();
    player->Jump.ForceStart(); // jumps in play don't start this activity, and cost nothing
    // Taken at the start itself, before any frame runs.
    EXPECT_EQ(stamina->Stamina(), before - 8);
}
