/*
 * Pins down the order in which components are woken, enabled, started, disabled and destroyed, and
 * how scenes, events, routines and watched transforms behave around those moments. Speakers write
 * their calls into the shared list said, which the fixture clears before each test. The
 * application is stepped by hand, so a test decides how many frames pass between two checks.
 * Further components destroy objects, make new ones or throw in the middle of such a call.
 */
#include "engine/Application.h"
#include "engine/log/Log.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace
{
std::vector<std::string> said;

class Speaker : public Component
{
public:
    void Awake() override { Say("awake"); }
    void OnEnable() override { Say("enable"); }
    void Start() override { Say("start"); }
    // Updates are counted and not said, since otherwise the lists would depend on the number of
    // frames.
    void Update() override { ++updates; }
    void OnDisable() override { Say("disable"); }
    void OnDestroy() override { Say("destroy"); }

    int updates = 0;

protected:
    void Say(const std::string& what) { said.push_back(Name() + " " + what); }
};

class Model : public Speaker
{
};
// The tests expect a Model ahead of a plain Speaker when objects wake, enable, start and disable,
// but not when they are destroyed.
REGISTER_TYPE(Model, -10)

class Lifecycle : public testing::Test
{
protected:
    Lifecycle() { said.clear(); }
    Application application{{.isStepped = true}};
};

// A detached object says nothing yet. Its components wake when a scene takes it over.
std::unique_ptr<GameObject> MakeSpeaker(const char* name, bool isModel = false)
{
    auto object = GameObject::MakeDetached(name);
    isModel ? object->AddComponent<Model>() : object->AddComponent<Speaker>();
    return object;
}

class OneScene : public SceneSource
{
public:
    const std::vector<std::string>& List() const override { return _list; }
    bool IsReady(const std::string& name) override
    {
        // Island is the one name that can be loaded. The throw stands for a source that fails.
        if (name != "Island")
            throw std::runtime_error("no such scene");
        return true;
    }
    std::vector<std::unique_ptr<GameObject>> Make(const std::string&) override
    {
        std::vector<std::unique_ptr<GameObject>> objects;
        // The plain speaker is made first, so a model that wakes first owes this to its order and
        // not to its place in the list.
        objects.push_back(MakeSpeaker("a"));
        objects.push_back(MakeSpeaker("model", true));
        return objects;
    }

private:
    std::vector<std::string> _list{"First", "Island"};
};

struct Early : System
{
    static constexpr int Order = -1;
};
struct Late : System
{
    void BeforeFrame() override
    {
        ++frames;
        // This asks for a system of a lower order while the systems are being called. If the new
        // one pushed Late one place on, Late could be called again in the same frame.
        Application::Current().Get<Early>();
    }
    int frames = 0;
};
} // namespace

TEST_F(Lifecycle, SceneLoadAwakesAllBeforeItEnablesAnyAndModelsGoFirst)
{
    application.Scenes().SetSource(std::make_unique<OneScene>());
    // Index 1 of the source's list is Island.
    const auto load = application.Scenes().Load(1);
    application.RunFrame();
    // After one frame the load stands at 0.9 and is not finished. The next frame completes it, and
    // by its end the objects have also started.
    EXPECT_FLOAT_EQ(load->Progress(), 0.9f);
    application.RunFrame();
    EXPECT_TRUE(load->IsDone());
    EXPECT_THAT(said, ElementsAre("model awake", "a awake", "model enable", "a enable", "model start", "a start"));

    said.clear();
    application.Scenes().Load("Island");
    application.Run(0.1);
    // The old objects are disabled and destroyed before the new ones wake, so the two sets never
    // overlap.
    EXPECT_THAT(
        said, ElementsAre(
                  "model disable", "a disable", "a destroy", "model destroy", "model awake", "a awake", "model enable",
                  "a enable", "model start", "a start"));
    EXPECT_EQ(application.Scenes().Scenes().size(), 1u);
}

TEST_F(Lifecycle, ASceneThatCannotBeLoadedLeavesTheOthers)
{
    LogCapture log;
    application.Scenes().SetSource(std::make_unique<OneScene>());
    GameObject& object = GameObject::Make("stays");
    // A Ref turns false when its object is destroyed, which a plain reference couldn't show.
    const Ref<GameObject> kept = object;
    const auto load = application.Scenes().Load("Nowhere");
    application.Run(0.1);
    EXPECT_TRUE(load->IsDone());
    EXPECT_TRUE(kept);
    EXPECT_TRUE(log.Contains("Nowhere"));
}

// Each of the four listeners throws once: for the unloaded scene, the loaded scene, the change of
// the active scene and the completed operation. The load must still finish, with one loaded scene
// left and no change under way.
TEST_F(Lifecycle, AListenerThatFailsDuringALoadStopsNothing)
{
    struct Faulty : Object
    {
        void FailOne(std::string) { Fail(); }
        void FailScene(Ref<Scene>) { Fail(); }
        void FailChange(Ref<Scene>, Ref<Scene>) { Fail(); }
        void FailOperation(AsyncOperation&) { Fail(); }
        void Fail()
        {
            ++count;
            throw std::runtime_error("a fault of its own");
        }
        int count = 0;
    } faulty;
    LogCapture log;
    SceneManager& scenes = application.Scenes();
    scenes.SetSource(std::make_unique<OneScene>());
    // Without a scene to replace, nothing would be unloaded and the first listener would not be
    // called.
    scenes.MakeScene("Before");
    scenes.OnSceneUnloaded.Add(&faulty, &Faulty::FailOne);
    scenes.OnSceneLoaded.Add(&faulty, &Faulty::FailScene);
    scenes.OnActiveSceneChanged.Add(&faulty, &Faulty::FailChange);
    const auto load = scenes.Load("Island");
    load->OnCompleted.Add(&faulty, &Faulty::FailOperation);

    application.Run(0.1);
    EXPECT_EQ(faulty.count, 4);
    EXPECT_TRUE(load->IsDone());
    EXPECT_FALSE(scenes.IsChangingScene());
    ASSERT_EQ(scenes.Scenes().size(), 1u);
    EXPECT_TRUE(scenes.Scenes().front()->IsLoaded());
}

TEST_F(Lifecycle, ASystemIsCalledOnceAFrameAlsoWhenItMakesAnEarlierOne)
{
    const Late& late = application.Get<Late>();
    application.RunFrame();
    EXPECT_EQ(late.frames, 1);
}

TEST_F(Lifecycle, ActivityReachesTheWholeSubtreeInsideTheCall)
{
    GameObject& parent = GameObject::Make("parent");
    parent.SetActive(false);
    GameObject& child = GameObject::Make("child", parent.GetTransform());
    auto& speaker = child.AddComponent<Speaker>();
    EXPECT_TRUE(said.empty());
    // With true, the search also covers inactive objects. Without it, the speaker under the
    // inactive parent is not found.
    EXPECT_TRUE(parent.GetComponentInChildren<Speaker>(true));
    EXPECT_FALSE(parent.GetComponentInChildren<Speaker>());

    parent.SetActive(true);
    // Waking and enabling happen inside SetActive, while the start waits for the next frame. A
    // later activation enables again but neither wakes nor starts again.
    EXPECT_THAT(said, ElementsAre("child awake", "child enable"));
    application.RunFrame();
    EXPECT_EQ(speaker.updates, 1);
    parent.SetActive(false);
    parent.SetActive(true);
    EXPECT_THAT(said, ElementsAre("child awake", "child enable", "child start", "child disable", "child enable"));
}

TEST_F(Lifecycle, AllDoomedObjectsAreDisabledBeforeAnyIsDestroyed)
{
    GameObject& parent = GameObject::Make("parent");
    parent.AddComponent<Speaker>();
    const Ref<Speaker> child = GameObject::Make("child", parent.GetTransform()).AddComponent<Speaker>();
    said.clear();
    // Destroy only marks the objects. Both speakers therefore still start in the coming frame
    // before they are disabled and destroyed at its end.
    Destroy(&parent);
    EXPECT_TRUE(child) << "it goes at the end of the frame";
    application.RunFrame();
    EXPECT_FALSE(child);
    EXPECT_THAT(
        said, ElementsAre(
                  "parent start", "child start", "parent disable", "child disable", "parent destroy", "child destroy"));
    // Access through a Ref to a destroyed object throws instead of touching freed memory.
    EXPECT_THROW(child->updates = 1, EmptyReference);
}

namespace
{
class Bomb : public Component
{
public:
    Event<> OnBang;
    void Update() override { throw std::runtime_error("boom"); }
};

class Holder : public Component
{
public:
    // The bomb must be alive here, because its event is reached through the Ref.
    void Watch(Ref<Bomb> value)
    {
        bomb = value;
        bomb->OnBang.Add(this, &Holder::Heard);
        routine = StartRoutine(Tick());
    }
    // The arrow of an empty Ref throws, and the bomb may be gone before its holder is disabled.
    // The listener is therefore removed through the Ref itself.
    void OnDisable() override { bomb.Remove(&Bomb::OnBang, this, &Holder::Heard); }
    void Heard()
    {
        ++heard;
        // The first holder that hears the bang destroys the bomb while its event is still being
        // raised. Those that hear it later find the Ref empty and must not destroy it again.
        if (bomb)
            DestroyNow(&bomb->GetGameObject());
    }
    Routine Tick()
    {
        // The count goes up after each wait, so it equals the number of frames the routine has
        // lived through.
        for (;; ++ticks)
            co_await NextFrame();
    }
    Ref<Bomb> bomb;
    RoutineId routine = 0;
    int heard = 0;
    int ticks = 0;
};
} // namespace

namespace
{
class Dropper : public Component // creates objects while it is disabled and destroyed
{
public:
    void OnDisable() override { GameObject::Make("disabled's").AddComponent<Speaker>(); }
    void OnDestroy() override { GameObject::Make("destroyed's").AddComponent<Speaker>(); }
};
} // namespace

// Objects made during an unload go to a scene that stays, and wake there. When the last scene
// goes, or the application shuts down, there is no such scene, and the new objects must never say
// anything.
TEST_F(Lifecycle, ObjectsMadeByAnUnloadingSceneMoveOrNeverWake)
{
    SceneManager& scenes = application.Scenes();
    const Ref<Scene> going = scenes.MakeScene("going");
    const Ref<Scene> staying = scenes.MakeScene("staying");
    GameObject::Make("dropper").AddComponent<Dropper>();
    scenes.Unload(going);
    application.RunFrame();
    EXPECT_THAT(
        said, ElementsAre(
                  "disabled's awake", "disabled's enable", "destroyed's awake", "destroyed's enable",
                  "disabled's start", "destroyed's start"));
    EXPECT_TRUE(scenes.FindByName("disabled's")->GetScene() == staying);

    said.clear();
    GameObject::Make("dropper").AddComponent<Dropper>();
    scenes.Unload(staying);
    application.RunFrame();
    application.RunFrame();
    // These lines come from the two objects that moved here earlier. The second dropper's objects
    // are silent.
    EXPECT_THAT(
        said, ElementsAre("disabled's disable", "destroyed's disable", "disabled's destroy", "destroyed's destroy"));

    said.clear();
    GameObject::Make("dropper").AddComponent<Dropper>();
    application.Shutdown();
    EXPECT_TRUE(said.empty());
}

TEST_F(Lifecycle, AnObjectMayBeDestroyedWhileOthersHoldItAndListenToIt)
{
    LogCapture log;
    const Ref<Bomb> bomb = GameObject::Make("bomb").AddComponent<Bomb>();
    std::vector<Ref<Holder>> holders;
    for (int i = 0; i < 10; ++i)
    {
        // Every other holder is a child of the bomb, and is destroyed with it.
        auto& holder =
            GameObject::Make("holder", i % 2 ? Ref<Transform>(bomb->GetTransform()) : nullptr).AddComponent<Holder>();
        holder.Watch(bomb);
        holders.push_back(holder);
    }
    application.RunFrame();
    // The bomb throws in its update. The log names the object, and the frame goes on for the
    // others.
    EXPECT_TRUE(log.Contains("Update of a component on \"bomb\": boom"));

    bomb->OnBang(); // the first listener destroys it
    EXPECT_FALSE(bomb);
    application.Run(0.1);
    for (std::size_t i = 0; i < holders.size(); ++i)
    {
        // The odd holders are children of the bomb and have gone with it. The even ones remain and
        // have each heard the bang once, although the bomb died during it.
        ASSERT_EQ(bool(holders[i]), i % 2 == 0);
        if (holders[i])
        {
            EXPECT_FALSE(holders[i]->bomb);
            EXPECT_EQ(holders[i]->heard, 1);
            // One tick comes from the single frame above and six from the 0.1 seconds at 60 frames
            // a second.
            EXPECT_EQ(holders[i]->ticks, 7);
        }
    }
}

namespace
{
class Walker : public Component
{
public:
    Routine Outer()
    {
        log.push_back("outer");
        // Outer goes on in the same frame in which Inner ends, so "inner" and "back" appear
        // together.
        co_await Inner(2);
        log.push_back("back");
        const Until ready([this] { return isReady; });
        co_await ready;
        log.push_back("ready");
        try
        {
            // The exception leaves the awaited routine and arrives here, where it can be caught
            // like one from a plain call.
            co_await Failing();
        }
        catch (const std::exception& error)
        {
            log.push_back(error.what());
        }
        co_await Seconds(0.5f);
        log.push_back("late");
        // A routine that stops itself still runs to its next wait. It is not resumed from there,
        // so "never" is not logged.
        StopRoutine(id);
        co_await NextFrame();
        log.push_back("never");
    }
    Routine Inner(int frames)
    {
        // The string must survive the waits in the routine's own storage, and be released with it.
        const std::string kept = "inner, long enough to need memory of its own";
        for (int i = 0; i < frames; ++i)
            co_await NextFrame();
        log.push_back(kept.substr(0, 5));
    }
    Routine Failing()
    {
        co_await Seconds(0);
        throw std::runtime_error("failed");
    }
    std::vector<std::string> log;
    bool isReady = false;
    RoutineId id = 0;
};
} // namespace

TEST_F(Lifecycle, RoutinesAwaitFramesTimesConditionsAndEachOther)
{
    auto& walker = GameObject::Make("walker").AddComponent<Walker>();
    // StartRoutine runs Outer to its first wait before it returns the id. That is early enough,
    // since Outer uses the id only near its end.
    walker.id = walker.StartRoutine(walker.Outer());
    EXPECT_THAT(walker.log, ElementsAre("outer"));
    application.RunFrame();
    EXPECT_THAT(walker.log, ElementsAre("outer"));
    application.RunFrame();
    EXPECT_THAT(walker.log, ElementsAre("outer", "inner", "back"));
    walker.isReady = true;
    application.RunFrame();
    application.RunFrame();
    EXPECT_THAT(walker.log, ElementsAre("outer", "inner", "back", "ready", "failed"));

    // At time scale 0 the half second that Outer waits for doesn't pass, however long the
    // application runs.
    Time::SetTimeScale(0);
    application.Run(2);
    EXPECT_EQ(walker.log.back(), "failed") << "game time stands";
    Time::SetTimeScale(1);
    application.Run(1);
    EXPECT_EQ(walker.log.back(), "late");
    EXPECT_EQ(application.Routines().Count(), 0);
}

// A terminal or a debugger may stop the program. When it goes on, everything that waits for real time is due.
TEST(AStoppedProgram, GoesOnWithASecondOfPlayAtMost)
{
    Application application;
    application.RunFrame(0.25);
    application.RunFrame(3600);
    // The long frame counts as one second of game time, so Now is 0.25 + 1. The unscaled clock
    // takes the full hour: 0.25 + 3600.
    EXPECT_EQ(Time::DeltaTime(), 1);
    EXPECT_EQ(Time::Now(), 1.25);
    EXPECT_EQ(Time::UnscaledDeltaTime(), 3600);
    EXPECT_EQ(Time::UnscaledNow(), 3600.25);
}

TEST_F(Lifecycle, DisablingAComponentLeavesItsRoutinesDeactivatingItsObjectEndsThem)
{
    auto& holder = GameObject::Make("holder").AddComponent<Holder>();
    holder.Watch(GameObject::Make("bomb").AddComponent<Bomb>());
    // Disabling the component calls OnDisable, which ends the listening but not the ticking.
    // Deactivating the object ends that too.
    holder.SetEnabled(false);
    EXPECT_EQ(application.Routines().Count(), 1);
    holder.GetGameObject().SetActive(false);
    EXPECT_EQ(application.Routines().Count(), 0);
}

TEST_F(Lifecycle, MovedParentsMoveWatchedChildrenOncePerLook)
{
    Transform& parent = GameObject::Make("parent").GetTransform();
    Transform& child = GameObject::Make("child", parent).GetTransform();
    child.SetLocalPosition({0, 0, 2});
    child.Watch();
    // This discards what was gathered during the setup, so the next look shows just the parent's
    // changes.
    application.Scenes().TakeMoved();
    parent.SetLocalEulerAngles({0, 90, 0});
    parent.SetPosition({10, 0, 0});
    ASSERT_EQ(application.Scenes().TakeMoved().size(), 1u);
    // The turn by 90 degrees carries the child's offset from (0, 0, 2) to (2, 0, 0), and the
    // parent stands at x = 10. Two changes of the parent still give one entry for the child.
    EXPECT_NEAR(glm::distance(child.Position(), Vector3(12, 0, 0)), 0, 1e-5);

    child.SetParent({});
    // Leaving the parent keeps the place and the turn in the world, so the local values must have
    // been recalculated.
    EXPECT_NEAR(glm::distance(child.Position(), Vector3(12, 0, 0)), 0, 1e-5);
    EXPECT_NEAR(child.EulerAngles().y, 90, 1e-3);
    parent.SetPosition({});
    EXPECT_EQ(application.Scenes().TakeMoved().size(), 1u);
}
