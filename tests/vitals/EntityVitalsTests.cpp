#include "control/ControlTest.h"
#include "control/player/PlayerRunModel.h"
#include "engine/physics/CharacterController.h"
#include "vitals/entity/EntityVitals.h"
#include "vitals/stamina/PlayerStaminaModel.h"
#include "world/time/GameTimeModel.h"

using namespace Game::Models;
using namespace Sundrift;

namespace
{
class EntityVitalsTest : public ControlTest
{
protected:
    Ref<EntityEventHandler> Add(const std::string& vitals)
    {
        const auto added = AddObjects(R"([{"name": "Creature", "EntityEventHandler": {}, )" + vitals + "}]");
        application.RunFrame();
        return added.front()->GetComponent<EntityEventHandler>();
    }
};
} // namespace

TEST_F(EntityVitalsTest, HealthComesBackAWhileAfterALoss)
{
    const auto entity = Add(R"("GenericVitals": {"m_MaxHealth": 50})");
    EXPECT_EQ(entity->Health.Value(), 50);
    EXPECT_FALSE(entity->ChangeHealth.Try(5));
    EXPECT_TRUE(entity->ChangeHealth.Try(-20));
    EXPECT_EQ(entity->Health.Value(), 32); // a tenth isn't felt
    application.Run(1.9);
    EXPECT_EQ(entity->Health.Value(), 32);
    application.Run(1.1);
    EXPECT_NEAR(entity->Health.Value(), 42, 0.5);
    entity->ChangeHealth.Try(-100);
    EXPECT_EQ(entity->Health.Value(), 0);
    EXPECT_FALSE(entity->ChangeHealth.Try(10));
}

TEST_F(EntityVitalsTest, WhatBelongsToTheNightDiesInTheMorning)
{
    const auto time = Find<GameTimeModel>();
    const auto setHour = [&](std::uint64_t hour)
    { time->SetTicks((time->Days() + 1) * time->DayDurationTicks() + time->DayDurationTicks() * hour / 24); };
    setHour(4);
    const auto entity = Add(R"("EntityVitals": {"isNightEnemy": true})");
    application.Run(5);
    EXPECT_EQ(entity->Health.Value(), 100);
    setHour(6);
    application.Run(4.1);
    EXPECT_EQ(entity->Health.Value(), 0);
}

TEST_F(EntityVitalsTest, RunningAheadAndJumpingCostStamina)
{
    const auto stamina = Find<PlayerStaminaModel>();
    Find<PlayerRunModel>()->RunStart();
    application.Run(1);
    EXPECT_EQ(stamina->Stamina(), 100); // standing
    Press(Key::W);
    application.Run(2);
    Release(Key::W);
    EXPECT_NEAR(stamina->Stamina(), 90, 2);
    const float before = stamina->Stamina();
    player->Jump.ForceStart();
    EXPECT_EQ(stamina->Stamina(), before - 8);
}
