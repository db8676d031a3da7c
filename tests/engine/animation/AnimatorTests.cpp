/*
 * Drives an Animator through small controllers built in code or read from JSON, and checks states,
 * clip events, curves, blending, layers and root motion. The fixture makes a figure with a
 * Fighter, whose methods are called by clip events and whose fields are written by curves. Calls
 * and changes of state go into the shared list said, which is cleared for each test. Clips and the
 * controller are assets that tests alter before they add an animator, then they run the
 * application for an exact time and compare.
 */
#include "engine/animation/Animator.h"
#include "engine/camera/Camera.h"
#include "engine/files/Json.h"
#include "engine/log/Log.h"
#include "engine/math/Math.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace
{
std::vector<std::string> said;

class Fighter : public Component
{
public:
    // Clip events find a method by the name given here. A name that no component has is reported
    // in the log.
    static void Methods(MethodList& list)
    {
        list("Hit", &Fighter::Hit);
        list("End", &Fighter::End);
        list("Leave", &Fighter::Leave);
        list("Break", &Fighter::Break);
    }
    // Curves reach these fields by name, and also their parts, as in "light.g".
    void Describe(Fields& fields) override
    {
        fields("light", light);
        fields("isLit", isLit);
        fields("steps", steps);
    }
    void Hit(float force) { said.push_back("hit " + std::to_string(static_cast<int>(force))); }
    void End() { said.push_back("end"); }
    // Deactivates the object from within one of its own clip events.
    void Leave() { GetGameObject().SetActive(false); }
    void Break() { throw std::runtime_error("broken"); }

    Color light{0, 0, 0, 1};
    bool isLit = false;
    int steps = 0;
};
REGISTER_TYPE(Fighter)

class Witness : public StateMachineBehaviour
{
public:
    void OnStateEnter(Animator&, const AnimatorStateInfo& state, int) override { Say("enter ", state); }
    void OnStateExit(Animator&, const AnimatorStateInfo& state, int) override { Say("exit ", state); }
    void OnStateUpdate(Animator&, const AnimatorStateInfo&, int) override { ++updates; }
    void Describe(Fields& fields) override { fields("name", name); }
    std::string name;
    int updates = 0;

private:
    void Say(const char* what, const AnimatorStateInfo& state)
    {
        // The state is asked for its name, since it is recognised by comparison. Both the plain
        // name and the one with its layer in front must match. Other states show as "?".
        said.push_back(
            what + std::string(
                       state.IsName("Idle")          ? "Idle"
                       : state.IsName("Base.Attack") ? "Attack"
                                                     : "?"));
    }
};
REGISTER_TYPE(Witness)

class AnimatorTests : public testing::Test
{
protected:
    AnimatorTests()
    {
        said.clear();
        // The events stand out of order on purpose of the check: the hit at 0.5 must come before
        // the end at 1.
        attack.events = {{1, "End", {}}, {0.5f, "Hit", 7.0f}};
        walk.isLooping = true;
        // The argument tells the two moments apart: 0 at the start of a play, 1 at its end.
        walk.events = {{0, "Hit", 0.0f}, {1, "Hit", 1.0f}};
        controller.parameters = {{"Attack", AnimatorParameter::Kind::Trigger}, {"Speed"}, {"X"}, {"Y"}};
        AnimatorLayer& layer = controller.layers.emplace_back();
        layer.name = "Base";
        AddState("Idle", nullptr).transitions.push_back({"Attack", {{"Attack"}}});
        // There is no condition here. The state goes back to Idle when its clip has played once.
        AddState("Attack", &attack).transitions.push_back({"Idle", {}, 1});
    }
    AnimatorState& AddState(const char* name, AnimationClip* clip)
    {
        AnimatorState& state = controller.layers[0].states.emplace_back();
        state.name = name;
        // A state without a clip has no motion but still reports to its witness.
        if (clip)
            state.motions.push_back({clip});
        auto witness = std::make_unique<Witness>();
        witness->name = name;
        state.behaviours.push_back(std::move(witness));
        return state;
    }
    Animator& AddAnimator()
    {
        // The first state is entered in the next frame and not here. Tests clear said after this
        // call and still see "enter Idle".
        auto& animator = object.AddComponent<Animator>();
        animator.SetController(Ref<AnimatorController>(controller));
        return animator;
    }

    // Members are built in this order and destroyed in reverse, so the application is there before
    // the assets and the object and outlives these references.
    Application application{{.isStepped = true}};
    AnimationClip& attack = Assets::Current().FindOrMake<AnimationClip>("AttackClip");
    AnimationClip& walk = Assets::Current().FindOrMake<AnimationClip>("WalkClip");
    AnimatorController& controller = Assets::Current().FindOrMake<AnimatorController>("Figure");
    GameObject& object = GameObject::Make("figure");
    Fighter& fighter = object.AddComponent<Fighter>();
};
} // namespace

TEST_F(AnimatorTests, AClipCallsAMethodAtItsHitFrame)
{
    struct Case
    {
        float scale;
        float speed;
        AnimationClock clock;
        double hitAfter; // 0: never
    };
    // The hit lies at 0.5 in the clip. Half the time scale or half the speed doubles the wait to 1
    // second. At time scale 0 the scaled clock never gets there, while the unscaled one still
    // needs 0.5.
    for (const Case& test :
         {Case{1, 1, AnimationClock::Scaled, 0.5}, Case{0.5f, 1, AnimationClock::Scaled, 1},
          Case{1, 0.5f, AnimationClock::Scaled, 1}, Case{0, 1, AnimationClock::Scaled, 0},
          Case{0, 1, AnimationClock::Unscaled, 0.5}, Case{1, 1, AnimationClock::Physics, 0.5}})
    {
        auto& animator = AddAnimator();
        animator.SetClock(test.clock);
        animator.SetSpeed(test.speed);
        Time::SetTimeScale(test.scale);
        animator.SetTrigger("Attack");
        said.clear();
        // The run stops 0.05 seconds before the hit, and the next one ends 0.05 after it. For 0.5
        // these are 0.45 and 0.55, so a hit that is early or late fails the test.
        application.Run(test.hitAfter == 0 ? 5 : test.hitAfter - 0.05);
        EXPECT_THAT(said, testing::Not(testing::Contains("hit 7")));
        if (test.hitAfter > 0)
        {
            application.Run(0.1);
            EXPECT_THAT(said, ElementsAre("enter Idle", "enter Attack", "exit Idle", "hit 7"));
        }
        // The time scale belongs to the whole application, so the next case must find it at 1
        // again.
        Time::SetTimeScale(1);
        DestroyNow(&animator);
    }
}

TEST_F(AnimatorTests, EveryMomentComesOnceInFramesOfAnyLength)
{
    for (const double frame : {1.0 / 60, 0.25, 3.0})
    {
        auto& animator = AddAnimator();
        animator.SetTrigger("Attack");
        said.clear();
        // A frame of 3 seconds covers the whole attack and the way back in one step, and must
        // still report every moment once.
        application.Run(3, frame);
        // Changes of state are reported at once, clip events only when the frame's pose is set.
        std::stable_partition(
            said.begin(), said.end(), [](const std::string& line) { return line.starts_with("e") && line != "end"; });
        EXPECT_THAT(
            said, ElementsAre("enter Idle", "enter Attack", "exit Idle", "enter Idle", "exit Attack", "hit 7", "end"))
            << frame;
        DestroyNow(&animator);
    }
}

TEST_F(AnimatorTests, ALoopTellsItsStartAndEndInEachPlay)
{
    AddState("Walk", &walk);
    // 1/64 has an exact binary form, so 160 such frames add up to exactly 2.5 seconds. The other
    // case does it all in one frame.
    for (const double frame : {1.0 / 64, 2.5})
    {
        auto& animator = AddAnimator();
        animator.Play("Walk");
        application.RunFrame(0.001);
        // Playing the state again restarts it at 0, so the short frame before doesn't count.
        animator.Play("Walk");
        said.clear();
        application.Run(2.5, frame);
        std::erase_if(said, [](const std::string& line) { return !line.starts_with("hit"); });
        // In 2.5 plays there are three starts and two ends.
        EXPECT_THAT(said, ElementsAre("hit 0", "hit 1", "hit 0", "hit 1", "hit 0")) << frame;
        DestroyNow(&animator);
    }
}

TEST_F(AnimatorTests, ASampledClipWritesFieldsAtSpeedZero)
{
    GameObject& hand = GameObject::Make("Hand", object.GetTransform());
    walk.events.clear();
    walk.curves = {
        {"", "Fighter", "light.g", Curve::Linear({{0, 0}, {1, 1}})},
        {"", "Fighter", "isLit", Curve::Linear({{0, 0}, {1, 1}})},
        {"", "Fighter", "steps", Curve::Linear({{0, 0}, {1, 10}})},
        {"Hand", "Transform", "position.x", Curve::Linear({{0, 0}, {1, 4}})},
        {"Foot", "Transform", "position.x", Curve::Constant(1)},
        {"", "Fighter", "nothing", Curve::Constant(1)}};
    AddState("Day", &walk);
    LogCapture log;
    auto& animator = AddAnimator();
    // At speed 0 the time given to Play stays, and the pose must be written all the same.
    animator.SetSpeed(0);
    for (const float time : {0.75f, 0.25f})
    {
        animator.Play("Day", 0, time);
        application.Run(0.1);
        EXPECT_FLOAT_EQ(fighter.light.g, time);
        EXPECT_EQ(fighter.isLit, time > 0.5f);
        // Whole numbers are rounded, with halves going to the even side: 7.5 becomes 8 and 2.5
        // becomes 2.
        EXPECT_EQ(fighter.steps, time > 0.5f ? 8 : 2);
        EXPECT_FLOAT_EQ(hand.GetTransform().LocalPosition().x, 4 * time);
        EXPECT_FLOAT_EQ(animator.GetCurrentState().normalizedTime, time);
    }
    // One error is for the missing object Foot and one for the missing field. They come once, not
    // in every frame or for every time.
    EXPECT_EQ(log.Count(LogLevel::Error), 2);
    EXPECT_TRUE(log.Contains("\"Foot\""));
}

TEST_F(AnimatorTests, AFarFigurePosesLessOftenAndMissesNoCall)
{
    controller.layers[0].states.clear();
    AddState("Walk", &walk);
    walk.length = 0.1f;
    // The height changes throughout the clip, so each new pose shows as a changed y.
    walk.curves = {{"", "Transform", "position.y", Curve::Linear({{0, 0}, {0.1f, 1}})}};
    GameObject& eye = GameObject::Make("eye");
    eye.SetTag("MainCamera");
    eye.AddComponent<Camera>();
    auto& animator = object.AddComponent<Animator>();
    std::string error;
    Json::Read(R"({"posesEachFrameWithin": 25})", animator, error);
    animator.SetController(Ref<AnimatorController>(controller));
    application.RunFrame(0.01);

    struct Case
    {
        float z; // the camera looks along z
        int poses;
    };
    // Up to a distance of 25 all 40 frames set a pose, even behind the camera. Beyond that it is
    // every second frame in view, which gives 20, and every fourth behind the camera, which gives
    // 10.
    for (const Case& place : {Case{20, 40}, Case{-20, 40}, Case{30, 20}, Case{-30, 10}})
    {
        object.GetTransform().SetLocalPosition({0, 0, place.z});
        said.clear();
        int poses = 0;
        for (int frame = 0; frame < 40; ++frame)
        {
            const float before = object.GetTransform().LocalPosition().y;
            application.RunFrame(0.01);
            poses += object.GetTransform().LocalPosition().y != before;
        }
        EXPECT_EQ(poses, place.poses) << place.z;
        // 40 frames of 0.01 seconds are four plays of the 0.1 second clip, each with a call at its
        // start and its end. Skipped poses must not lose any.
        EXPECT_EQ(said.size(), 8u) << "a call at each start and end, " << place.z;
    }
}

TEST_F(AnimatorTests, TransitionsTakeTheirTime)
{
    AnimatorTransition& transition = controller.layers[0].states[0].transitions[0];
    transition.duration = 0.4f;
    // The transition now depends on a number and no longer on the trigger.
    transition.conditions = {{"Speed", AnimatorCondition::Test::Greater, 0.5f}};
    controller.layers[0].states[1].tag = "Busy";
    auto& animator = AddAnimator();
    animator.SetFloat("Speed", 1, 1, 1);
    // The last two arguments of SetFloat damp the change, so the value comes close to 1 without
    // reaching it. It is well above the 0.5 that the condition asks for.
    EXPECT_NEAR(animator.GetFloat(Animator::StringToHash("Speed")), 0.99, 1e-3);
    application.Run(0.2);
    EXPECT_TRUE(animator.IsInTransition());
    // Half of the 0.4 seconds has passed. Until the transition ends, the state being left is the
    // current one and the other is the next.
    EXPECT_TRUE(animator.GetCurrentState().IsName("Idle"));
    EXPECT_TRUE(animator.GetNextState().IsTag("Busy"));
    application.Run(0.3);
    EXPECT_FALSE(animator.IsInTransition());
    // Attack has played since the transition began, and so for the full 0.5 seconds, not just for
    // the 0.1 since it ended.
    EXPECT_NEAR(animator.GetCurrentState().normalizedTime, 0.5, 1e-3);
    // Idle's witness is updated until the transition is over, which is about 24 frames in 0.4
    // seconds.
    EXPECT_GT(animator.GetBehaviour<Witness>()->updates, 20);
    EXPECT_EQ(animator.GetBehaviour<Witness>()->name, "Idle");

    animator.SetLayerWeight(0, 1.5f);
    // Weights above 1 are stored as they are.
    EXPECT_EQ(animator.GetLayerWeight(0), 1.5f);
}

TEST_F(AnimatorTests, StartsAnewAfterDeactivationUnlessKept)
{
    for (const bool isKept : {false, true})
    {
        auto& animator = AddAnimator();
        animator.SetKeepsState(isKept);
        animator.Play("Attack");
        // A quarter of the clip is too short for Attack to end by itself, so a figure found in
        // Idle afterwards must have started anew.
        application.Run(0.25);
        object.SetActive(false);
        animator.SetFloat("Speed", 3); // the value is kept while the object is inactive
        object.SetActive(true);
        application.RunFrame();
        EXPECT_EQ(animator.GetCurrentState().IsName("Attack"), isKept);
        EXPECT_EQ(animator.GetFloat("Speed"), 3);
        DestroyNow(&animator);
    }
}

TEST_F(AnimatorTests, BadCallsAreToldAndADeactivatingOneIsTheLast)
{
    // All four fall on the same moment and run in the order of the list. An unknown method and one
    // that throws are logged and passed over. After Leave has deactivated the object, End must not
    // be called.
    attack.events = {{0, "Nothing", {}}, {0, "Break", {}}, {0, "Leave", {}}, {0, "End", {}}};
    LogCapture log;
    AddAnimator().Play("Attack");
    said.clear();
    application.Run(0.1);
    EXPECT_TRUE(log.Contains("The clip \"AttackClip\" calls \"Nothing\", which no component of \"figure\" has"));
    EXPECT_TRUE(log.Contains("broken"));
    EXPECT_EQ(log.Lines().size(), 2u);
    EXPECT_THAT(said, testing::Not(testing::Contains("end")));
}

namespace
{
class Mover : public Component
{
public:
    // The animator's delta is that of the current step, so it has to be added up here to give the
    // whole way.
    void OnMove() { moved += GetComponent<Animator>()->DeltaPosition(); }
    Vector3 moved{0, 0, 0};
};
} // namespace

TEST_F(AnimatorTests, BlendedRootMotionIsDeliveredAndNotApplied)
{
    AnimationClip& aside = Assets::Current().FindOrMake<AnimationClip>("Aside");
    AnimationClip& still = Assets::Current().FindOrMake<AnimationClip>("Still");
    aside.isLooping = still.isLooping = true;
    // Both clips move the root by 2 in a play, the walk along z and the other along x.
    walk.rootZ = aside.rootX = Curve::Linear({{0, 0}, {1, 2}});
    AnimatorState& state = AddState("Move", &still);
    // The pairs are places in the plane of X and Y: standing at the centre, walking at Y = 1,
    // going aside at X = 1.
    state.motions = {{&still, {0, 0}}, {&walk, {0, 1}}, {&aside, {1, 0}}};
    state.blendX = "X";
    state.blendY = "Y";
    auto& animator = AddAnimator();
    auto& mover = object.AddComponent<Mover>();
    animator.OnAnimatorMove.Add(&mover, &Mover::OnMove);
    object.GetTransform().SetEulerAngles({0, 90, 0});
    animator.Play("Move");
    animator.SetFloat("Y", 0.5f);
    application.Run(2.5);
    // Y = 0.5 mixes half of the walk with standing still, which makes 1 a second. The turn by 90
    // degrees points it along x, so 2.5 seconds give 2.5, across the ends of the loop.
    EXPECT_NEAR(glm::distance(mover.moved, Vector3(2.5, 0, 0)), 0, 1e-3);
    EXPECT_NEAR(glm::distance(animator.Velocity(), Vector3(1, 0, 0)), 0, 1e-3);
    // While someone listens, the motion is handed over and the figure itself stays where it is.
    EXPECT_EQ(object.GetTransform().Position(), Vector3(0));

    animator.OnAnimatorMove.Clear();
    animator.SetAppliesRootMotion(true);
    application.Run(1);
    EXPECT_NEAR(object.GetTransform().Position().x, 1, 1e-3);
}

TEST_F(AnimatorTests, ControllersAndTheirExchangedClipsAreData)
{
    AnimatorController& read = Assets::Current().FindOrMake<AnimatorController>("Read");
    std::string error;
    Json::Read(
        R"({"parameters": [{"name": "Show", "kind": "Trigger"}], "layers": [{"name": "Base", "states": [
            {"name": "Hidden", "transitions": [{"to": "Shown", "conditions": [{"parameter": "Show", "test": "Is"}]}]},
            {"name": "Shown", "motions": [{"clip": "WalkClip"}],
             "behaviours": [{"type": "Witness", "name": "told"}]}]}]})",
        read, error);
    EXPECT_EQ(error, "");
    AnimatorOverride& exchange = Assets::Current().FindOrMake<AnimatorOverride>("Exchange");
    exchange.controller = read;
    // Each pair names the clip in the controller and the one played instead.
    exchange.clips = {{walk, attack}};
    auto& animator = object.AddComponent<Animator>();
    animator.SetController(Ref<AnimatorOverride>(exchange));
    animator.SetTrigger("Show");
    application.Run(2);
    // The witness knows no name for Shown, hence the question mark. The calls are those of the
    // attack, which shows that the walk was exchanged, and they come once because that clip
    // doesn't loop.
    EXPECT_THAT(said, ElementsAre("enter ?", "hit 7", "end"));
    EXPECT_EQ(animator.GetBehaviour<Witness>()->name, "told");
}

TEST_F(AnimatorTests, TheCurvesOfAClipStandByObjectAndField)
{
    AnimationClip clip;
    std::string error;
    Json::Read(
        R"({"curves": {"Arm/Hand": {"rotation.x": [[0, 0], [1, 90]], "Light.color.r": 1}, ".": {"GameObject.active": 0}}})",
        clip, error);
    EXPECT_EQ(error, "");
    ASSERT_EQ(clip.curves.size(), 3u);
    const auto expect = [&](std::size_t i, const char* path, const char* component, const char* field)
    {
        EXPECT_EQ(clip.curves[i].path, path);
        EXPECT_EQ(clip.curves[i].component, component);
        EXPECT_EQ(clip.curves[i].field, field);
    };
    // A field without a component belongs to Transform.
    expect(0, "Arm/Hand", "Transform", "rotation.x");
    // The component ends at the first dot, and the rest, dots included, is the field. The plain
    // number in the JSON stands for a constant curve.
    expect(1, "Arm/Hand", "Light", "color.r");
    // A path of "." means the animated object itself and is kept as an empty path.
    expect(2, "", "GameObject", "active");
    EXPECT_EQ(clip.curves[0].curve, (Curve{{0, 0}, {1, 90}}));
}

TEST_F(AnimatorTests, TurnsOfTwoClipsBlendTheShortWay)
{
    for (AnimationClip* const clip : {&attack, &walk})
    {
        clip->events.clear();
        clip->curves = {{"", "Transform", "rotation.x", Curve::Constant(clip == &walk ? -40.0f : 20.0f)}};
    }
    AnimatorState& state = controller.layers[0].states.front();
    state.motions = {{&attack, {0, 0}}, {&walk, {1, 0}}};
    state.blendX = "X";
    state.blendY = "Y";
    Animator& animator = AddAnimator();
    animator.SetFloat("X", 0.5f);
    application.Run(0.1);
    // Halfway between 20 and -40 is -10, which reads as 350. Blending 20 with 320 as plain numbers
    // would give 170, the long way round.
    EXPECT_NEAR(object.GetTransform().LocalEulerAngles().x, 350, 0.01f);

    // A blend of rotations about two axes also rotates about the third. That rotation must not remain afterwards.
    DestroyNow(&animator);
    // The clips now turn about x and z, and no curve writes y.
    walk.curves.front().field = "rotation.z";
    Animator& other = AddAnimator();
    other.SetFloat("X", 0.5f);
    application.Run(0.1);
    EXPECT_GT(std::abs(Math::DeltaAngle(0, object.GetTransform().LocalEulerAngles().y)), 1);
    other.SetFloat("X", 0);
    application.Run(0.1);
    // With X at 0 just the first clip plays, so the turn about y that came from the blend must be
    // gone. DeltaAngle makes a reading just below 360 count as close to 0.
    EXPECT_NEAR(Math::DeltaAngle(0, object.GetTransform().LocalEulerAngles().y), 0, 0.01f);
}

TEST_F(AnimatorTests, StepsKeepUpWithTheFigure)
{
    AnimationClip& still = Assets::Current().FindOrMake<AnimationClip>("Still");
    AnimationClip& turn = Assets::Current().FindOrMake<AnimationClip>("Turn");
    still.isLooping = turn.isLooping = true;
    // Standing still takes 4 seconds a play, so the first case expects a quarter of a play in a
    // second.
    still.length = 4;
    walk.rootZ = Curve::Linear({{0, 0}, {1, 2}});
    turn.rootTurn = Curve::Linear({{0, 0}, {1, 90}});
    AnimatorState& state = AddState("Move", &still);
    state.motions = {{&still, {0, 0}}, {&walk, {1, 0}}, {&turn, {0, 1}}};
    state.blendX = "X";
    state.blendY = "Y";
    state.keepsStep = true;
    auto& animator = AddAnimator();
    struct Case
    {
        Vector2 blend;
        float ahead, turn;
        float plays; // in a second
    };
    // The rate follows from the way to go divided by the way of one play. The walk covers 2, so 3
    // needs 1.5 plays. Half a walk covers 1 and needs 3. The turn covers 90 degrees, so 180 needs
    // 2. Without progress the clip runs at its own speed.
    for (const Case& test :
         {Case{{0, 0}, 0, 0, 0.25f}, Case{{1, 0}, 3, 0, 1.5f}, Case{{0.5f, 0}, 3, 0, 3}, Case{{0, 1}, 0, 180, 2},
          Case{{1, 0}, 0, 0, 1}})
    {
        animator.SetFloat("X", test.blend.x);
        animator.SetFloat("Y", test.blend.y);
        animator.SetProgress(test.ahead, test.turn);
        // Playing the state again sets its time to 0, so the time reached is the number of plays
        // in this case alone.
        animator.Play("Move");
        application.Run(1, 1.0 / 50);
        EXPECT_NEAR(animator.GetCurrentState().normalizedTime, test.plays, 0.01f) << test.ahead << ' ' << test.turn;
    }
}

TEST_F(AnimatorTests, AnAdditiveLayerTurnsJointsOnFromWhereTheyAre)
{
    walk.curves = {{"", "Transform", "rotation.x", Curve::Constant(30)}};
    attack.curves = {{"", "Transform", "rotation.x", Curve::Constant(10)}};
    attack.events.clear();
    controller.layers[0].states.clear();
    AddState("Walk", &walk);
    AnimatorLayer& layer = controller.layers.emplace_back();
    layer.name = "Struck";
    layer.isAdditive = true;
    layer.states.resize(2);
    // Rest has no motion and therefore adds nothing to the layer below.
    layer.states[0].name = "Rest";
    layer.states[1].name = "Jolt";
    layer.states[1].motions.push_back({&attack});
    layer.states[1].transitions.push_back({"Rest", {}, 1});
    // The jolt can begin from whichever state the layer is in. It returns to Rest after one play.
    layer.fromAnyState.push_back({"Jolt", {{"Attack"}}});
    auto& animator = AddAnimator();
    const auto angle = [&] { return object.GetTransform().LocalEulerAngles().x; };
    application.Run(0.5);
    EXPECT_NEAR(angle(), 30, 0.01f);
    animator.SetTrigger("Attack");
    application.Run(0.5);
    // The layer adds its 10 degrees to the 30 of the walk. A layer that replaced the pose would
    // give 10.
    EXPECT_NEAR(angle(), 40, 0.01f);
    application.Run(1);
    EXPECT_NEAR(angle(), 30, 0.01f);
}

TEST_F(AnimatorTests, ALayerKeepsItsWeightWhileItsStateBeginsAnew)
{
    walk.curves = {{"", "Transform", "position.x", Curve::Constant(0)}};
    attack.curves = {{"", "Transform", "position.x", Curve::Constant(10)}};
    attack.events.clear();
    controller.layers[0].states.clear();
    AddState("Walk", &walk);
    AnimatorLayer& layer = controller.layers.emplace_back();
    layer.name = "Arms";
    layer.weight = 0.6f; // on its way up
    layer.states.resize(1);
    layer.states[0].name = "Draw";
    layer.states[0].motions.push_back({&attack});
    AnimatorTransition& again = layer.fromAnyState.emplace_back();
    again = {"Draw", {{"Attack"}}};
    again.duration = 0.4f;
    // Without this, a transition from any state could not enter the state that is already playing.
    again.isToItself = true;
    AddAnimator().SetTrigger("Attack");
    for (int i = 0; i < 6; ++i)
    {
        application.Run(0.1);
        // The layer gives 0.6 of 10 over a base of 0. The six looks cover 0.6 seconds and so the
        // whole 0.4 second transition, during which both sides are the same state and the weight
        // must not sink.
        EXPECT_NEAR(object.GetTransform().LocalPosition().x, 6, 0.01f);
    }
}

TEST_F(AnimatorTests, NeighboursDontMoveInStep)
{
    controller.layers[0].states.clear();
    AddState("Walk", &walk);
    AddState("Once", &attack);
    std::vector<float> moments;
    for (int i = 0; i < 4; ++i)
    {
        auto& animator = GameObject::Make("neighbour").AddComponent<Animator>();
        std::string error;
        Json::Read(R"({"startsAnywhere": true})", animator, error);
        animator.SetController(Ref<AnimatorController>(controller));
        // Evaluate brings the animator into its state without running a frame, so the time read
        // below is the one it started with.
        animator.Evaluate();
        // Each newcomer is compared with all earlier ones. Differences of more than a tenth of a
        // play are expected.
        for (const float other : moments)
            EXPECT_GT(std::abs(animator.GetCurrentState().normalizedTime - other), 0.1f);
        moments.push_back(animator.GetCurrentState().normalizedTime);
        // The random start is for the loop. A clip that plays once must begin at 0 even with this
        // option.
        animator.Play("Once");
        animator.Evaluate();
        EXPECT_EQ(animator.GetCurrentState().normalizedTime, 0) << "a blow begins at its beginning";
    }
}
