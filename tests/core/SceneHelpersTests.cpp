/*
 * Checks small scene components as they work together, and a runtime set that follows which
 * enemies are active. The first test builds four objects from JSON and looks at them after a
 * frame; the second makes an enemy by hand and moves it between two sets. The loaded objects keep
 * the order of the JSON, so the indexes 0 to 3 mean Sign, Shadow, Switcher and Lamp.
 */
#include "control/ControlTest.h"
#include "creatures/enemies/EnemiesGroup.h"
#include "engine/scene/GameEvent.h"

using Signalwork::EnemiesContextRuntimeSet;
using Signalwork::EnemiesGroup;

TEST_F(ControlTest, SmallHelpersInScenes)
{
    const auto objects = AddObjects(R"([
        {"name": "Sign", "position": [0, -8, 10], "LookAtPlayer": {"_target": "."}},
        {"name": "Shadow", "FollowToTarget": {"_target": "Sign"}},
        {"name": "Switcher", "GameObjectSwithcer": {}, "DisableAtStart": {"m_Objects": ["Lamp"]},
         "GameEventListener": {"Response": [{"object": "Switcher", "component": "GameObjectSwithcer", "method": "Switch", "value": {"object": "Lamp"}}]}},
        {"name": "Lamp"}
    ])");
    application.RunFrame();
    const Transform& sign = objects[0]->GetTransform();
    EXPECT_NEAR(glm::distance(sign.Forward(), Vector3(0, 0, -1)), 0, 0.01f); // level, not turned upwards
    EXPECT_EQ(objects[1]->GetTransform().Position(), sign.Position());
    EXPECT_FALSE(objects[3]->IsActiveSelf());
    // DisableAtStart has switched the lamp off, so the first event turns it on and the second
    // turns it off again.
    for (const bool isOn : {true, false})
    {
        objects[2]->GetComponent<GameEventListener>()->OnEventRaised();
        EXPECT_EQ(objects[3]->IsActiveSelf(), isOn);
    }
}

TEST(EnemiesGroupTest, ASetHoldsTheEnemiesThatAreThere)
{
    const Application application({.isStepped = true});
    auto& all = Assets::Current().FindOrMake<EnemiesContextRuntimeSet>("Attackers");
    GameObject& first = GameObject::Make("First");
    const Ref<Game::AI::Arborix::EnemyContext> context = first.AddComponent<Game::AI::Arborix::EnemyContext>();
    EnemiesGroup& group = first.AddComponent<EnemiesGroup>();
    group.SetRuntimeSet(all);
    group.AddToSet(); // it already is a member
    EXPECT_EQ(all.Items, std::vector{context});
    first.SetActive(false); // as when it returns to its pool
    EXPECT_TRUE(all.Items.empty());
    first.SetActive(true);
    EXPECT_EQ(all.Items.size(), 1u);
    // Changing the set of an active enemy takes it out of the old one at once, without switching
    // it off first.
    group.SetRuntimeSet(Assets::Current().FindOrMake<EnemiesContextRuntimeSet>("Others"));
    EXPECT_TRUE(all.Items.empty());
}
