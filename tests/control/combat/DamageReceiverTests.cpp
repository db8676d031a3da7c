/*
 * Checks what a hit on the player or on an object leads to: lost health, wear on a shield, a flash
 * on the screen, a reported kill or a line in the log. Hits go in through the damage receivers,
 * and the fixture records the events that follow, so that tests can compare them with the new
 * state of the models.
 */
#include "control/combat/DamagableHelper.h"
#include "control/combat/DamageReceivers.h"
#include "core/ids/ViewConfigID.h"

#include "control/ControlTest.h"
#include "control/movement/PlayerLandModel.h"
#include "core/IHealth.h"
#include "creatures/Target.h"
#include "engine/input/Screen.h"
#include "engine/ui/RectTransform.h"
#include "items/definitions/ItemsDB.h"
#include "items/definitions/SavableItem.h"
#include "services/statistics/StatisticsModel.h"
#include "ui/views/ViewsSystem.h"
#include "vitals/death/PlayerDeathModel.h"
#include "vitals/health/PlayerHealthModel.h"
#include "vitals/status/ReceiveDamageView.h"

using namespace Game::Models;
using Game::Views::ViewsSystem;
using testing::ElementsAre;

namespace
{
// A plain health of 30 that isn't held at 0: two hits of 20 leave -10, which counts as dead. It is
// registered below under the name that the scene JSON uses.
class SomeHealth : public Component, public IHealth
{
public:
    bool IsDead() const override { return _health <= 0; }
    float Health() const override { return _health; }
    float HealthMax() const override { return 30; }
    void AdjustHealth(float adjustment) override { _health += adjustment; }
    void SetHealth(float health) override { _health = health; }

private:
    float _health = 30;
};
REGISTER_TYPE_AS("TestHealth", SomeHealth)

class DamageReceiverTest : public ControlTest, public Object
{
protected:
    DamageReceiverTest()
    {
        player->GetComponent<PlayerDamageReceiver>()->OnTakeDamage.Add(this, &DamageReceiverTest::OnTakeDamage);
        Find<StatisticWorldObjectsNodel>()->OnKill.Add(this, &DamageReceiverTest::OnKill);
    }
    void OnTakeDamage(float value, Ref<GameObject>) { felt.push_back(value); }
    void OnKill(TargetID killer, WorldObjectID) { killers.push_back(killer); }
    static bool IsFlashing() { return ViewsSystem::Instance()->IsShow(ViewConfigID::ReceiveDamage); }

    std::vector<float> felt;
    std::vector<TargetID> killers;
};
} // namespace

TEST_F(DamageReceiverTest, AShieldInTheHandTakesHalfOfEachHitButOfNoFallUntilItBreaks)
{
    const auto body = player->GetComponent<PlayerDamageReceiver>();
    const auto health = Find<PlayerHealthModel>();
    const auto hotBar = Find<HotBarModel>();
    const auto shield = Share<Game::SavableItem>(ItemsDB::Instance().GetItem("weapon_shield_wood"), 1);
    hotBar->ItemsContainer().SetItem(1, shield);
    const Ref<GameObject> foe = AddObjects(R"([{"name": "Foe"}])")[0];
    body->Damage(10, foe);
    EXPECT_EQ(health->HealthCurrent(), 90) << "it isn't in the hand";
    hotBar->Equp(1);
    // A reference into the shield's own property: later reads see the wear, and writing 0 breaks
    // the shield.
    float& left = shield->GetProperty("Durability")->Float.Current;
    const float whole = left;
    body->Damage(10, foe);
    // The shield takes half of the 10: 90 - 5 = 85, and the hit costs it 1 durability.
    EXPECT_EQ(health->HealthCurrent(), 85);
    EXPECT_EQ(left, whole - 1);
    Find<PlayerLandModel>()->NotGroundedTime = 1;
    // The curve turns the landing speed of 14 into a share of 100 health. The full loss is felt
    // and the shield doesn't wear.
    Find<PlayerLandModel>()->OnPlayerLand({0, -14, 0});
    const float fallen = health->HealthCurrent();
    EXPECT_FLOAT_EQ(85 - fallen, Find<PlayerLandModel>()->DamageCurve().Evaluate(14) * 100);
    EXPECT_EQ(left, whole - 1);
    left = 0;
    body->Damage(10, foe);
    EXPECT_EQ(health->HealthCurrent(), fallen - 10);
}

TEST_F(DamageReceiverTest, ThePlayerFeelsEveryHitUnlessJustRevived)
{
    const auto body = player->GetComponent<PlayerDamageReceiver>();
    const auto health = Find<PlayerHealthModel>();
    body->Damage(10, {});
    // A hit of 0 takes no health and yet is reported to the listeners.
    body->Damage(0, {});
    EXPECT_EQ(health->HealthCurrent(), 90);
    EXPECT_THAT(felt, ElementsAre(10, 0));
    EXPECT_TRUE(IsFlashing());
    application.Run(3);
    EXPECT_FALSE(IsFlashing());

    Find<PlayerDeathModel>()->BeginImunitet();
    // Neither the health nor the listeners notice this hit, so felt still holds the two from
    // before.
    body->Damage(50, {});
    EXPECT_EQ(health->HealthCurrent(), 90);
    EXPECT_EQ(felt.size(), 2u);
    EXPECT_FALSE(IsFlashing());
}

TEST_F(DamageReceiverTest, TheDestroyerOfAnObjectIsReportedOnce)
{
    const Ref<GameObject> object = AddObjects(
                                       R"([{"name": "Chest", "TestHealth": {}, "WorldObjectModel": {}, "children": [
            {"name": "Lid", "WorldObjectDamageReceiver": {"_worldObjectModel": "Chest"}}]}])")
                                       .front();
    const auto lid = object->GetComponentInChildren<WorldObjectDamageReceiver>();
    // The lid passes the damage to the chest's health: 30 - 20 = 10 leaves it alive, and the next
    // hit brings it to -10 and reports the player. The third finds it dead and adds no second
    // kill.
    lid->Damage(20, player->GetGameObject());
    EXPECT_TRUE(killers.empty());
    lid->Damage(20, player->GetGameObject());
    lid->Damage(20, {}); // in the same frame, so it is still there
    EXPECT_THAT(killers, ElementsAre(TargetID::Player));
}

TEST_F(DamageReceiverTest, DevelopersSeeWhoIsHurt)
{
    DamagableHelper::ShowDamage(*player->GetComponent<PlayerDamageReceiver>(), 2.5f);
    EXPECT_TRUE(log.Contains("[iLoggeri]Player damage PlayerDamageReceiver: [2.5]"));
}
