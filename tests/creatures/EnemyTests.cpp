/*
 * Follows a hit on one creature from its damage receiver through its health to the events of its
 * behaviour tree, and checks healing, death and the start of a new life. The fixture builds that
 * creature from a template with a configuration of its own and counts tree events and received
 * hits as they arrive. Separate tests cover the kraken's stored health and reactions that are set
 * up in scene data.
 */
#include "control/ControlTest.h"
#include "core/ids/EnemyID.h"
#include "creatures/death/DeathController.h"
#include "creatures/enemies/EnemiesModel.h"
#include "creatures/enemies/EnemyDamageReciver.h"
#include "creatures/health/EnemyHealthModel.h"
#include "creatures/kraken/FirstKrakenModel.h"
#include "engine/scene/Template.h"
#include "persistence/StorageModel.h"

using namespace Game;
using namespace Game::AI::Arborix;
using namespace Game::Models;
using testing::ElementsAre;

namespace
{
class EnemyTest : public ControlTest, public Object
{
protected:
    EnemyTest() : ControlTest(60)
    {
        // Registered under a name, so that the reader in CopyConfig can find it again.
        auto& config = Assets::Current().FindOrMake<EnemyConfig>("Brute");
        std::string error;
        Json::Read(R"({"health": 200, "moveSpead": 4, "attackDistance": 3})", config, error);
        // Made inactive so that both components get their configuration before SetActive below
        // starts them.
        GameObject& made = InstantiateInactive(Assets::Current().FindTemplate("TreeCreature"));
        CopyConfig(made.GetComponent<EnemyContext>(), "config");
        CopyConfig(made.GetComponent<EnemyHealthModel>(), "_config");
        made.GetTransform().SetPosition({0, 0, 15});
        made.SetActive(true);
        enemy = made;
        tree = enemy->GetComponent<BehaviourTree>();
        health = enemy->GetComponent<EnemyHealthModel>();
        receiver = enemy->GetComponent<EnemyDamageReciver>();
        for (const char* event : {"Death", "DamageRecived"})
            tree->OnEvent(event).Add(this, &EnemyTest::OnTreeEvent);
        receiver->OnReceiveDamage.Add(this, &EnemyTest::OnReceive);
    }
    // Fills one field by letting the component describe itself to a reader over a document with
    // that single entry. Find returns the Brute configuration whatever is asked for, and a
    // reported problem fails the test.
    template <class T>
    static void CopyConfig(const Ref<T>& component, const std::string& field)
    {
        const JsonDocument data("{\"" + field + "\": \"Brute\"}");
        struct Reader : JsonReader
        {
            explicit Reader(JsonValue node) : JsonReader(node, Unknown::Ignore) {}
            void Report(const std::string& where, const std::string& what) override { ADD_FAILURE() << where << what; }
            Ref<Object> Find(JsonValue, TypeId) override { return Assets::Current().Find<EnemyConfig>("Brute"); }
        } reader(data.Root());
        component->Describe(reader);
    }
    void OnTreeEvent(const Constant&) { ++treeEvents; }
    void OnReceive(Ref<EnemyDamageReciver>) { ++hits; }

    Ref<GameObject> enemy;
    Ref<BehaviourTree> tree;
    Ref<EnemyHealthModel> health;
    Ref<EnemyDamageReciver> receiver;
    int treeEvents = 0, hits = 0;
};
} // namespace

TEST_F(EnemyTest, ItsTreeLearnsItsNumbersOnceAndItsOrdersAnewInEachLife)
{
    const auto number = [&](const char* name) { return tree->GetVariable<float>(name)->value; };
    // The configured 4 is scaled by the current modifier, while the attack distance of 3 is passed
    // on as it is.
    EXPECT_EQ(number("RunSpeed"), 4 * Find<EnemiesModifierModel>()->SpeedScaler());
    EXPECT_EQ(number("AttackRange"), 3);
    EXPECT_EQ(tree->GetVariable<Ref<GameObject>>("Player")->value, Ref(player->GetGameObject()));
    const auto context = enemy->GetComponent<EnemyContext>();
    context->SetAttackPlayer(true);
    context->SetHaveRightToAttackPlayer(false);
    context->SetRunAway(true);
    // Off and on again begins a new life. The three orders were set to the opposite of what is
    // expected afterwards.
    enemy->SetActive(false);
    enemy->SetActive(true);
    EXPECT_FALSE(context->AttackPlayer());
    EXPECT_TRUE(context->HaveRightToAttackPlayer());
    EXPECT_FALSE(tree->GetVariable<bool>("RunAway")->value);
}

TEST_F(EnemyTest, HitsAreToldAndItHealsWhenItIsLeftAlone)
{
    const float max = health->HealthMax();
    receiver->Damage(max / 2, player->GetGameObject());
    EXPECT_EQ(treeEvents, 1);
    // Eight seconds of attack heal nothing. Once it ends, 4.9 seconds are still too few, but by
    // 5.2 a tenth is back: with a maximum of 200, from 100 to 120.
    enemy->GetComponent<EnemyContext>()->SetAttackPlayer(true);
    application.Run(8);
    EXPECT_EQ(health->Health(), max / 2);
    enemy->GetComponent<EnemyContext>()->SetAttackPlayer(false);
    application.Run(4.9);
    EXPECT_EQ(health->Health(), max / 2);
    application.Run(0.3);
    EXPECT_FLOAT_EQ(health->Health(), max * 0.6f);
    application.Run(10);
    EXPECT_EQ(health->Health(), max);

    // The lethal hit adds a single tree event, not one for damage and another for death. The hit
    // after it adds nothing to either counter.
    receiver->Damage(max, {});
    receiver->Damage(max, {});
    EXPECT_EQ(treeEvents, 2);
    EXPECT_EQ(hits, 2) << "the dead feel nothing";
    EXPECT_FALSE(enemy->GetTransform().Find("HitBox")->GetGameObject().IsActiveSelf());
}

TEST_F(EnemyTest, SkeletonsGoAtOnceAndOthersLieForFourSeconds)
{
    auto& death = enemy->AddComponent<Controllers::DeathController>();
    death.Init(health, EnemyID::crab_normal);
    health->SetHealth(0);
    application.Run(3.9);
    EXPECT_TRUE(enemy);
    // At the next check 4.9 seconds have passed since the death, so the countdown of the first
    // life must have been dropped.
    death.Init(health, EnemyID::skeleton_lite); // reused before it disappeared
    application.Run(1);
    EXPECT_TRUE(enemy);
    health->SetHealth(-1);
    application.RunFrame();
    EXPECT_FALSE(enemy);
}

TEST_F(EnemyTest, TheKrakenIsAsMuchAliveAfterARestart)
{
    const auto kraken = Find<FirstKrakenModel>();
    kraken->SetConfig(Assets::Current().FindOrMake<AI::Behaviours::Kraken::KrakenConfig>("Kraken"));
    kraken->SetKrakenActive();
    EXPECT_EQ(kraken->Health(), 400);
    // Differs from the full 400, so a fresh kraken can't pass for a restored one.
    kraken->SetKrakenHealth(123);
    Find<Core::Storage::StorageModel>()->SaveChanged();
    Restart();
    application.RunFrame();
    EXPECT_TRUE(Find<FirstKrakenModel>()->Active());
    EXPECT_EQ(Find<FirstKrakenModel>()->Health(), 123);
}

TEST_F(EnemyTest, DesignersCanAnswerItsHits)
{
    // The objects come back in the order of the array. The alarm refers to the other two by name,
    // and a hit on the brute calls SetActive(false) on the bell.
    const auto added = AddObjects(
        R"([{"name": "Bell"}, {"name": "Brute", "template": "TreeCreature", "position": [5, 0, 9]}, {"name": "Alarm", "EnemyDamageListenerTest": {}, "EnemyDamageListener": {
        "enemy": "Brute", "onRecivedDamage": [{"object": "Bell", "method": "SetActive", "value": false}]}}])");
    EXPECT_TRUE(added[0]->IsActiveSelf());
    added[1]->GetComponent<EnemyDamageReciver>()->Damage(5, player->GetGameObject());
    EXPECT_FALSE(added[0]->IsActiveSelf());
}
