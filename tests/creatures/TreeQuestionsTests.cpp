/*
 * Runs small behaviour trees, written as JSON, on a fresh creature and checks the status and the
 * variables they leave behind. Each test goes through Ask, which puts the text of one task into a
 * tree with a fixed set of variables, starts it and lets one frame pass. What a task is to examine
 * must therefore be in the world before Ask is called. Ask leaves its creature in the world, so
 * the creatures of one test all stand at the same spot.
 */
#include "control/ControlTest.h"
#include "core/IHealth.h"
#include "engine/animation/Animator.h"
#include "engine/audio/Audio.h"
#include "engine/behaviour_tree/BehaviourTree.h"

// The conditions with which designers' trees examine the things around a creature.
namespace
{
class TreeQuestions : public ControlTest
{
protected:
    TreeQuestions() : ControlTest(40) {}

    // Makes a creature high above the floor, where nothing else is. Its tree knows an object and a list of objects.
    Ref<BehaviourTree> Ask(const std::string& task, const Ref<GameObject>& object, bool isListed = false)
    {
        // FindOrMake gives back an existing asset for a known name, so the counter gives each
        // question a name, and a tree, of its own.
        auto& asset = Assets::Current().FindOrMake<BehaviourTreeAsset>("question " + std::to_string(++_count));
        std::string error;
        // The task is pasted in right after the opening brace of the root, so it must come without
        // its outer braces; the two at the end close the root and the document.
        EXPECT_TRUE(Json::Read(
            R"({"variables": [{"type": "SharedObject", "name": "Thing"}, {"type": "SharedObject", "name": "Found"},
                {"type": "SharedObjectList", "name": "Things"}, {"type": "SharedFloat", "name": "Rage", "value": 1},
                {"type": "SharedInt", "name": "Times", "value": 2}, {"type": "SharedString", "name": "Move", "value": "Roar"},
                {"type": "SharedVector", "name": "Place", "value": [0, 50, 3]},
                {"type": "SharedAudioIdList", "name": "Cries", "value": ["WolfAggr01"]}], "root": {)" +
                task + "}}",
            asset, error))
            << error;
        GameObject& creature = GameObject::Make("Creature");
        // Inactive until the asset and the variables are set, so that the tree doesn't start
        // without them.
        creature.SetActive(false);
        creature.GetTransform().SetPosition({0, 50, 0});
        auto& tree = creature.AddComponent<BehaviourTree>();
        tree.SetAsset(asset);
        tree.SetVariable("Thing", object);
        // Without isListed the list stays as the tree made it, with nothing in it.
        if (isListed)
            tree.GetVariable<SharedList<Ref<GameObject>>>("Things")->value->push_back(object);
        creature.SetActive(true);
        // Callers see the status after this single frame: a task that needs more time is still
        // Running.
        application.RunFrame();
        return tree;
    }

private:
    // Starts from 0 in each test, as gtest makes a new fixture for each, so the names differ only
    // within one test.
    int _count = 0;
};
} // namespace

TEST_F(TreeQuestions, WhetherSomethingLivesAndWhetherAListHoldsAnything)
{
    const auto added =
        AddObjects(R"([{"name": "Boar", "EnemyHealthModel": {"_healthMax": 50}, "children": [{"name": "Tusk"}]},
        {"name": "Stone"}])");
    // The tusk is a child, so it isn't among the added objects and the stone has index 1. Having
    // no health of its own, the tusk can only count as alive through its parent.
    const Ref<GameObject> boar = added[0], stone = added[1], tusk = boar->GetTransform().Find("Tusk")->GetGameObject();
    const std::string lives = R"("type": "IsTargetAlive", "objectToCheck": {"variable": "Thing"})";
    const std::string holds = R"("type": "ListNotNullOrEmpty", "list": {"variable": "Things"})";
    application.RunFrame();
    boar->GetComponent<IHealth>()->AdjustHealth(50);
    EXPECT_EQ(Ask(lives, tusk)->Status(), TaskStatus::Success);
    EXPECT_EQ(Ask(lives, stone)->Status(), TaskStatus::Failure);
    // An empty reference is a plain failure, just like an object without health.
    EXPECT_EQ(Ask(lives, {})->Status(), TaskStatus::Failure);
    // This is the whole of _healthMax, so nothing is left.
    boar->GetComponent<IHealth>()->AdjustHealth(-50);
    EXPECT_EQ(Ask(lives, tusk)->Status(), TaskStatus::Failure);

    EXPECT_EQ(Ask(holds, stone, true)->Status(), TaskStatus::Success);
    EXPECT_EQ(Ask(holds, stone)->Status(), TaskStatus::Failure);
    // Ask declares no variable of this name, so this is the null half of the condition; the line
    // before tests the empty half.
    EXPECT_EQ(
        Ask(R"("type": "ListNotNullOrEmpty", "list": {"variable": "Nothing"})", {})->Status(), TaskStatus::Failure);
}

TEST_F(TreeQuestions, WhatStandsInTheWay)
{
    const struct
    {
        // The settings are appended to the JSON of the task, hence their leading comma. An empty
        // name in found means that the task must fail.
        const char *what, *objects, *settings, *found;
    } cases[] = {
        {"the nearer of two",
         R"({"name": "Far", "position": [0, 50, 4], "BoxCollider": {}, "Target": {"_targetID": "Obstacle"}},
            {"name": "Near", "position": [3, 50, 0], "BoxCollider": {}, "Target": {"_targetID": "Obstacle"}})",
         "", "Near"},
        {"too far",
         R"({"name": "Far", "position": [0, 50, 5.2], "BoxCollider": {}, "Target": {"_targetID": "Obstacle"}})", "",
         ""},
        {"nothing to attack", R"({"name": "Stone", "position": [0, 50, 3], "BoxCollider": {}})", "", ""},
        {"a part of it", R"({"name": "House", "Target": {"_targetID": "Obstacle"}, "children": [
            {"name": "Wall", "position": [0, 50, 3], "BoxCollider": {}}]})",
         "", "House"},
        {"a wolf before the wall",
         R"({"name": "Wolf", "position": [0, 50, 2], "BoxCollider": {}, "Target": {"_targetID": "Enemy"}},
            {"name": "Wall", "position": [0, 50, 3], "BoxCollider": {}, "Target": {"_targetID": "Obstacle"}})",
         R"(, "lineOfSight": {"value": false})", "Wall"},
        {"hidden", R"({"name": "Wall", "position": [0, 50, 4], "BoxCollider": {}, "Target": {"_targetID": "Obstacle"}},
            {"name": "Screen", "layer": "Water", "position": [0, 50, 2], "BoxCollider": {}})",
         "", ""},
        {"hidden, but it needn't be seen",
         R"({"name": "Wall", "position": [0, 50, 4], "BoxCollider": {}, "Target": {"_targetID": "Obstacle"}},
            {"name": "Screen", "layer": "Water", "position": [0, 50, 2], "BoxCollider": {}})",
         R"(, "lineOfSight": {"value": false})", "Wall"},
        {"of a layer that doesn't count",
         R"({"name": "Wall", "layer": "Water", "position": [0, 50, 3], "BoxCollider": {}, "Target": {"_targetID": "Obstacle"}})",
         "", ""},
    };
    // With no distance in the settings the task uses its own reach: a wall 4 metres away is found,
    // one at 5.2 isn't. A screen in the Water layer is outside the mask, so it can't be the
    // answer, but it still blocks the view unless lineOfSight is false.
    for (const auto& test : cases)
    {
        SCOPED_TRACE(test.what);
        const auto added = AddObjects("[" + std::string(test.objects) + "]");
        application.RunFrame();
        const auto tree = Ask(
            R"("type": "ObstacleWithinDistance", "objectLayerMask": ["Default"], "returnedObject": {"variable": "Found"})" +
                std::string(test.settings),
            {});
        const Ref<GameObject> found = tree->GetVariable<Ref<GameObject>>("Found")->value;
        EXPECT_EQ(found ? found->Name() : "", test.found);
        // Looks at the first character, which is the terminating zero for an empty name.
        EXPECT_EQ(tree->Status(), *test.found ? TaskStatus::Success : TaskStatus::Failure);
        // Otherwise the obstacles of this case would be found in the next one.
        for (const Ref<GameObject>& object : added)
            DestroyNow(object);
    }
}

TEST_F(TreeQuestions, TasksTakeEveryKindOfVariable)
{
    std::string error;
    // There is one state and no transition, so nothing uses up a trigger and GetBool can still
    // read it after the frame.
    ASSERT_TRUE(Json::Read(
        R"({"parameters": [{"name": "Roar", "kind": "Trigger"}, {"name": "Stamp", "kind": "Trigger"}],
            "layers": [{"name": "Base", "states": [{"name": "Idle"}]}]})",
        Assets::Current().FindOrMake<AnimatorController>("Roaring"), error))
        << error;
    // The animator sits on the child while the task is given the lion, so it has to search
    // downwards.
    const auto lion =
        AddObjects(R"([{"name": "Lion", "children": [{"name": "Model", "Animator": {"controller": "Roaring"}}]}])")[0];
    const auto moves = lion->GetComponentInChildren<Animator>();
    const std::string more = R"({"type": "SetFloat", "variable": {"variable": "Rage"}, "value": {"value": 5}})";

    // The braces are needed when this task is the child of the Repeater below, but Ask adds its
    // own, so they are cut off here.
    EXPECT_EQ(Ask(more.substr(1, more.size() - 2), {})->GetVariable<float>("Rage")->value, 5);
    const std::string roar = R"("type": "SetRandomTrigger", "paramaterNames": [{"variable": "Move"}])";
    // With no target the task turns to the creature itself, which has no animator.
    EXPECT_EQ(Ask(roar, {})->Status(), TaskStatus::Failure);
    EXPECT_TRUE(log.Contains("Animator is null"));
    EXPECT_EQ(Ask(roar + R"(, "targetGameObject": {"variable": "Thing"})", lion)->Status(), TaskStatus::Success);
    EXPECT_TRUE(moves->GetBool("Roar"));
    EXPECT_FALSE(moves->GetBool("Stamp"));

    // Sounds may already be there, so only the increase counts.
    const auto heard = Audio::Current().Sounds().size();
    EXPECT_EQ(
        Ask(R"("type": "PlaySound", "_random": true, "_randomAudioIDs": {"variable": "Cries"})", {})->Status(),
        TaskStatus::Success);
    EXPECT_EQ(Audio::Current().Sounds().size(), heard + 1);
    // Times is 2 and the child finishes at once, one round a frame: after the frame in Ask one is
    // still to come, and the next frame completes it.
    const auto twice = Ask(R"("type": "Repeater", "count": {"variable": "Times"}, "child": )" + more, {});
    EXPECT_EQ(twice->Status(), TaskStatus::Running);
    application.RunFrame();
    EXPECT_EQ(twice->Status(), TaskStatus::Success);
    const auto sprint =
        Ask(R"("type": "SprintAttackAction", "speed": {"value": 10}, "targetPosition": {"variable": "Place"})", {});
    // Place lies 3 metres from the creature, which takes 0.3 seconds at speed 10.
    application.Run(0.5);
    EXPECT_EQ(sprint->Status(), TaskStatus::Success);
    EXPECT_NEAR(sprint->GetTransform().Position().z, 3, 0.2f);
}

TEST_F(TreeQuestions, AChoiceAtRandomTakesEachAndGoesOnWhenOneFails)
{
    // Left open on purpose: the callers add the number and the two closing braces.
    const std::string set = R"({"type": "SetFloat", "variable": {"variable": "Rage"}, "value": {"value": )";
    std::set<float> chosen;
    // If both numbers are equally likely, the chance that 40 rounds miss one of them is 2 / 2^40.
    for (int i = 0; i < 40; ++i)
    {
        // SetRandomTrigger fails here for want of an animator, so when it is drawn first the
        // selector has to try another child.
        const auto tree = Ask(
            R"("type": "RandomSelector", "children": [{"type": "SetRandomTrigger"}, )" + set + "5}}, " + set + "7}}]",
            {});
        EXPECT_EQ(tree->Status(), TaskStatus::Success);
        chosen.insert(tree->GetVariable<float>("Rage")->value);
    }
    // Rage begins at 1, so a round in which neither number was set would show up as a third value.
    EXPECT_EQ(chosen, (std::set<float>{5, 7}));
}
