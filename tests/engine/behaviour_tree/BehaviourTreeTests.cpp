/*
 * Runs behaviour trees in a stepped application and compares what their tasks report with the
 * expected order. Most tests build a root task in code and hand it to MakeTree, while one reads an
 * asset from JSON that two objects share. The Say and Fault tasks write into the list said, which
 * the fixture empties before each test, so its content is the history of starts and ends. Time
 * moves on when a test calls Run or RunFrame, so changes made between two such calls are seen by
 * the next frame. The movement tests need a floor with a collider and a NavMeshAgent on the moving
 * object.
 */
#include "engine/behaviour_tree/BehaviourTree.h"
#include "engine/behaviour_tree/Composites.h"
#include "engine/behaviour_tree/NavMeshMovement.h"
#include "engine/behaviour_tree/StockTasks.h"
#include "engine/files/Json.h"
#include "engine/log/Log.h"
#include "engine/math/Math.h"
#include "engine/navigation/NavMeshAgent.h"
#include "engine/physics/Collider.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace
{
// Shared by all tests and tasks here, so it must be emptied before a new history is recorded.
std::vector<std::string> said;

// Records what happens to it.
class Say : public BehaviourTask
{
public:
    // The JSON reader makes a task by its type name and fills it through Describe, so a Say must
    // also exist without arguments.
    Say() = default;
    explicit Say(std::string what, TaskStatus result = TaskStatus::Running) : what(std::move(what)), result(result) {}

    std::string what;
    TaskStatus result = TaskStatus::Running;

    void OnStart() override { said.push_back(what); }
    TaskStatus OnUpdate() override { return result; }
    // Written both when the task finishes by itself and when it is interrupted, so the entry alone
    // doesn't tell which of the two happened.
    void OnEnd() override { said.push_back(what + " ends"); }
    // The names given here are the keys that the JSON of a tree uses, such as "what" in {"type":
    // "Say", "what": "bite"}.
    void Describe(Fields& fields) override
    {
        fields("what", what);
        fields("result", result);
    }
};
REGISTER_TYPE(Say)

class Fault : public BehaviourTask
{
public:
    // The exception takes the place of a status, so the tree itself has to decide how the task
    // ended.
    TaskStatus OnUpdate() override { throw std::runtime_error("no teeth"); }
    void OnEnd() override { said.push_back("fault ends"); }
};
REGISTER_TYPE(Fault)

class Spawner : public Component
{
public:
    Ref<Object> heard;
    // std::get throws if the argument holds another type, so a listener like this needs an event
    // that carries an object.
    void OnGone(const Constant& argument) { heard = std::get<Ref<Object>>(argument); }
};

class Trees : public testing::Test
{
protected:
    // The list outlives each fixture, and entries of an earlier test would spoil the exact
    // comparisons.
    Trees() { said.clear(); }
    static BehaviourTree& MakeTree(std::unique_ptr<BehaviourTask> root)
    {
        GameObject& object = GameObject::Make("wolf");
        // The object stays inactive until the root is set, because a tree begins when its object
        // becomes active.
        object.SetActive(false);
        auto& tree = object.AddComponent<BehaviourTree>();
        tree.SetRoot(std::move(root));
        object.SetActive(true);
        return tree;
    }
    // Declared in the fixture so that it exists before a test makes its first object and is gone
    // after the test.
    Application application{{.isStepped = true}};
};
} // namespace

TEST_F(Trees, AnEventInterruptsLessImportantTasks)
{
    auto root = std::make_unique<Selector>();
    // Without this the Selector would stay with the running patrol and not look at the Death
    // branch again.
    root->reconsiders = true;
    auto& dying = root->Add<Sequence>();
    // Fails as long as no Death has arrived, which lets the Selector pass on to the living branch.
    dying.Add<HasReceivedEvent>().event = "Death";
    dying.Add(std::make_unique<Say>("die", TaskStatus::Success));
    // The listener gets the tree's own game object as the argument, which the check of
    // spawner.heard relies on.
    dying.Add<SendEvent>().event = "OnDisable";
    auto& living = root->Add<Sequence>();
    living.Add<Wait>().seconds = 1;
    // This Say keeps running, so "patrol ends" can come only from an interruption or from the tree
    // being stopped.
    living.Add(std::make_unique<Say>("patrol"));
    BehaviourTree& tree = MakeTree(std::move(root));
    auto& spawner = GameObject::Make().AddComponent<Spawner>();
    tree.OnEvent("OnDisable").Add(&spawner, &Spawner::OnGone);

    application.Run(0.5);
    EXPECT_TRUE(said.empty());
    // 0.5 and 1 second make 1.5, which is past the Wait of 1 second.
    application.Run(1);
    EXPECT_THAT(said, ElementsAre("patrol"));
    tree.SendEvent("Death");
    application.RunFrame();
    // The interrupted task ends before the more important one starts.
    EXPECT_THAT(said, ElementsAre("patrol", "patrol ends", "die", "die ends"));
    EXPECT_EQ(spawner.heard, Ref<Object>(tree.GetGameObject()));
    EXPECT_EQ(tree.Status(), TaskStatus::Success);

    // restartWhenComplete is not set, so a further frame must add nothing to the four entries.
    application.RunFrame();
    EXPECT_EQ(said.size(), 4u) << "an ended tree rests";
    // Once the listener is removed and heard is cleared, an empty heard at the end shows that
    // nothing reached the spawner any more.
    tree.OnEvent("OnDisable").Remove(&spawner, &Spawner::OnGone);
    spawner.heard = {};
    tree.SendEvent("Death"); // sent again after the tree has ended
    // Switching the object off and on starts the tree from its root, so the Wait of 1 second has
    // to pass again before "patrol".
    tree.GetGameObject().SetActive(false);
    tree.GetGameObject().SetActive(true);
    application.Run(1.5);
    EXPECT_EQ(said.back(), "patrol") << "it begins anew, and the event is used up";
    EXPECT_FALSE(spawner.heard);
    // Disabling the component ends the running task at once, without another frame.
    tree.SetEnabled(false);
    EXPECT_EQ(said.back(), "patrol ends");
}

TEST_F(Trees, AnErrorIsLoggedAndFailsOnlyItsTask)
{
    auto root = std::make_unique<Selector>();
    // The exception counts as a failure of this task: its OnEnd still runs, and the Selector tries
    // the next child in the same frame.
    root->Add<Fault>();
    root->Add(std::make_unique<Say>("go on"));
    MakeTree(std::move(root));
    LogCapture log;
    application.RunFrame();
    EXPECT_THAT(said, ElementsAre("fault ends", "go on"));
    // The message names the type of the task, the object and the text of the exception, so the
    // faulty task can be found.
    EXPECT_TRUE(log.Contains("Fault"));
    EXPECT_TRUE(log.Contains("wolf"));
    EXPECT_TRUE(log.Contains("no teeth"));
}

TEST_F(Trees, ObjectsShareAnAssetButNotItsVariables)
{
    auto& asset = Assets::Current().FindOrMake<BehaviourTreeAsset>("Wolf");
    std::string error;
    // Angry and Points are declared by the tree itself. DayTime is not, so IsBool has to look for
    // it among the global variables.
    ASSERT_TRUE(Json::Read(
        R"({"variables": [{"type": "SharedBool", "name": "Angry"}, {"type": "SharedObjectList", "name": "Points"}],
            "root": {"type": "Selector", "reconsiders": true, "children": [
                {"type": "Sequence", "reconsiders": true, "children": [
                    {"type": "IsBool", "variable": {"variable": "Angry"}}, {"type": "Say", "what": "bite"}]},
                {"type": "Sequence", "children": [
                    {"type": "IsBool", "variable": {"variable": "DayTime"}}, {"type": "Say", "what": "sleep"}]}]}})",
        asset, error));
    EXPECT_EQ(error, "");
    std::vector<Ref<BehaviourTree>> wolves;
    for (int i = 0; i < 2; ++i)
    {
        GameObject& wolf = GameObject::Make("wolf");
        wolf.SetActive(false);
        wolves.emplace_back(wolf.AddComponent<BehaviourTree>());
        wolves.back()->SetAsset(asset);
        // In the first frame both branches fail and the tree completes. Without a restart it would
        // rest and miss the later changes of Angry and DayTime.
        wolves.back()->restartWhenComplete = true;
    }

    // This is the variable of the first wolf itself, not a copy of its value: writing to it below
    // changes what that wolf's tree reads.
    const auto angry = wolves[0]->GetVariable<bool>("Angry");
    ASSERT_TRUE(angry);
    // Asking for a variable with the wrong type gives nothing, just as asking for an unknown name
    // does.
    EXPECT_FALSE(wolves[0]->GetVariable<float>("Angry"));
    wolves[0]->SetVariable("Hungry", true);
    EXPECT_FALSE(wolves[0]->GetVariable<bool>("Hungry")) << "the tree has no such variable";

    // Both trees get the same list, so a point added after the assignment is seen through either
    // of them.
    const auto points = std::make_shared<std::vector<Ref<GameObject>>>();
    for (const auto& wolf : wolves)
    {
        wolf->SetVariable("Points", points);
        wolf->GetGameObject().SetActive(true);
    }
    points->emplace_back(GameObject::Make("point"));
    EXPECT_EQ(wolves[1]->GetVariable<SharedList<Ref<GameObject>>>("Points")->value->size(), 1u);

    application.RunFrame();
    EXPECT_TRUE(said.empty()) << "there is no DayTime yet";
    BehaviourVariables::Global().Set("DayTime", true);
    // Changes the first wolf alone. It bites, while the second, whose Angry is still false, goes
    // to sleep.
    angry->value = true;
    application.RunFrame();
    EXPECT_THAT(said, ElementsAre("bite", "sleep"));
    // The inner Sequence reconsiders its condition, so the bite ends and the first wolf falls
    // asleep too. The second wolf sleeps on and adds no entry.
    angry->value = false;
    application.RunFrame();
    EXPECT_THAT(said, ElementsAre("bite", "sleep", "bite ends", "sleep"));
}

TEST_F(Trees, SeekFollowsItsTargetAndTellsWhenThereIsNoWay)
{
    GameObject::Make("floor").AddComponent<BoxCollider>().SetSize({40, 0.1f, 40});
    GameObject& prey = GameObject::Make("prey");
    prey.GetTransform().SetPosition({10, 0, 0});
    auto seek = std::make_unique<Seek>();
    seek->target = Ref(&prey);
    seek->speed = 5;
    seek->arriveDistance = 1;
    BehaviourTree& tree = MakeTree(std::move(seek));
    tree.GetTransform().SetPosition({-10, 0, 0});
    tree.GetGameObject().AddComponent<NavMeshAgent>();

    // The prey is 20 units away, and 2 seconds at speed 5 cover at most 10 of them.
    application.Run(2);
    EXPECT_EQ(tree.Status(), TaskStatus::Running);
    // From about the middle of the floor the new place is some 14 units away, which takes less
    // than 3 of the 5 seconds. Seek must notice that its target moved.
    prey.GetTransform().SetPosition({10, 0, 10});
    application.Run(5);
    EXPECT_EQ(tree.Status(), TaskStatus::Success);
    EXPECT_NEAR(glm::length(tree.GetTransform().Position() - prey.GetTransform().Position()), 1, 0.3f);

    // Far beyond the floor, so no path leads there.
    prey.GetTransform().SetPosition({1000, 0, 0});
    // The tree has ended with Success and would otherwise not look for a way again.
    tree.restartWhenComplete = true;
    application.RunFrame();
    application.RunFrame();
    EXPECT_EQ(tree.Status(), TaskStatus::Failure);
}

TEST_F(Trees, PreyTurnsAwayFromItsHunterAndRunsUntilItIsSafe)
{
    GameObject::Make("floor").AddComponent<BoxCollider>().SetSize({60, 0.1f, 60});
    GameObject& hunter = GameObject::Make("hunter");
    hunter.GetTransform().SetPosition({3, 0, 0});
    auto root = std::make_unique<Sequence>();
    auto& turn = root->Add<TurnTo>();
    turn.target = Ref(&hunter);
    // The hunter stands at a right angle to the direction the prey faces at first, so the turn
    // takes 90 / 90 = 1 second. The Sequence starts to flee only after that.
    turn.angularSpeed = 90;
    auto& near = root->Add<IsNear>();
    near.target = Ref(&hunter);
    // The hunter is 3 units away, so this succeeds the first time. After the flight it is about 12
    // away, and the same check makes the Sequence fail.
    near.distance = 5;
    auto& flee = root->Add<Flee>();
    flee.target = Ref(&hunter);
    flee.fleeDistance = 12;
    BehaviourTree& tree = MakeTree(std::move(root));
    tree.GetGameObject().AddComponent<NavMeshAgent>();

    application.Run(0.8);
    EXPECT_EQ(tree.GetTransform().Position().x, 0) << "it takes a second to turn";
    application.Run(6);
    EXPECT_EQ(tree.Status(), TaskStatus::Success);
    // Fleeing 12 units from a hunter at x = 3 ends at x = 3 - 12 = -9, and 0.1 is left for
    // inexactness.
    EXPECT_LT(tree.GetTransform().Position().x, -8.9f);
    tree.restartWhenComplete = true;
    application.RunFrame();
    // The prey may have to turn by 180 degrees first, which takes 2 seconds, before the distance
    // is checked.
    application.Run(3);
    EXPECT_EQ(tree.Status(), TaskStatus::Failure) << "nobody is near";
}

TEST_F(Trees, PreyRunsAlongTheWaterAndNotIntoIt)
{
    GameObject& shore = GameObject::Make("shore"); // slopes down towards the sea, which is at x < 0
    shore.AddComponent<BoxCollider>().SetSize({60, 0.1f, 60});
    // At 6 degrees the ground rises by about 0.105 for each unit of x: some 0.63 at the hunter and
    // 0.21 at the prey, close to the heights given to them.
    shore.GetTransform().SetRotation(Math::AngleAxis(6, Math::Forward));
    GameObject& hunter = GameObject::Make("hunter");
    hunter.GetTransform().SetPosition({6, 0.6f, 0});
    auto flee = std::make_unique<Flee>();
    flee->target = Ref(&hunter);
    // The straight way from the hunter leads to x < 0, where the ground lies below this height, so
    // the prey has to turn aside.
    flee->lowest = 0;
    BehaviourTree& tree = MakeTree(std::move(flee));
    tree.GetTransform().SetPosition({2, 0.2f, 0});
    tree.GetGameObject().AddComponent<NavMeshAgent>();
    float lowest = 1;
    // Allows 100 steps of 0.1 seconds, and looks at the height after each so that a short dip into
    // the water is noticed too.
    for (int i = 0; i < 100 && tree.Status() != TaskStatus::Success; ++i)
    {
        application.Run(0.1);
        lowest = std::min(lowest, tree.GetTransform().Position().y);
    }
    EXPECT_EQ(tree.Status(), TaskStatus::Success) << "it has got away";
    EXPECT_GT(lowest, -0.1f);
}

TEST_F(Trees, SeveralThingsAtOnceEndTogetherOrWithTheFirstFailure)
{
    // Gives each child its index as its name, so the history tells which child did what. It
    // returns a copy of the list, as the next call empties it.
    const auto play = [](std::initializer_list<TaskStatus> results)
    {
        said.clear();
        auto root = std::make_unique<Parallel>();
        int number = 0;
        for (const TaskStatus result : results)
            root->Add(std::make_unique<Say>(std::to_string(number++), result));
        BehaviourTree& tree = MakeTree(std::move(root));
        // The lambda captures nothing, so it can't use the fixture's own member.
        Application::Current().Run(0.1);
        DestroyNow(tree.GetGameObject());
        return said;
    };
    using enum TaskStatus;
    EXPECT_THAT(play({Success, Success}), ElementsAre("0", "0 ends", "1", "1 ends"));
    // The failure of 1 ends the running 0 and keeps 2 from being started at all.
    EXPECT_THAT(play({Running, Failure, Running}), ElementsAre("0", "1", "1 ends", "0 ends"));
}
