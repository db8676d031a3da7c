/*
 * Plays timelines and animation clips in a stepped application and compares what they told, in
 * order, with a list. The paint mixer, the signal reactions, the end event and the stop handler
 * all append to that one list, so their order among each other is tested too. The fixture prepares
 * two overlapping clips and three signals but starts nothing; a test calls Play or Evaluate and
 * then runs frames.
 */
#include "engine/animation/Animation.h"
#include "engine/animation/TimelineTracks.h"
#include "engine/log/Log.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace
{
std::vector<std::string> said;

struct PaintClip : TimelineClip
{
    float red = 0;
    std::string brush; // a name that the director knows
};

class PaintMixer : public MixerOf<PaintClip>
{
public:
    void OnGraphStart() override { said.push_back("start"); }
    void OnGraphStop() override { said.push_back("stop"); }
    void ProcessFrame() override
    {
        ++frames;
        red = 0;
        for (std::size_t i = 0; i < Clips().size(); ++i)
            red += Clips()[i].red * Weight(i);
        hasBrush = Clips().empty() || Director().Resolve<Transform>(Clips()[0].brush);
    }
    static inline int frames;
    static inline float red;
    static inline bool hasBrush;
};
class PaintTrack : public TrackOf<PaintMixer>
{
};

class Stage : public Component
{
public:
    // Reactions and animation events name their method by text, so Say and Leave are listed here.
    // Stopped is bound by pointer and needs no entry.
    static void Methods(MethodList& list)
    {
        list("Say", &Stage::Say);
        list("Leave", &Stage::Leave);
    }
    void Say(std::string text) { said.push_back(text); }
    void Leave() { GetGameObject().SetActive(false); }
    void Stopped(TimelineDirector& director) { said.push_back(director.IsPlaying() ? "?" : "stopped"); }
};
REGISTER_TYPE(Stage)

class TimelineTests : public testing::Test
{
protected:
    TimelineTests()
    {
        said.clear();
        PaintMixer::frames = 0;
        auto paint = std::make_unique<PaintTrack>();
        // A clip begins with its start and duration: the first covers 0 to 1, the second 0.5 to 2,
        // so they blend between 0.5 and 1.
        paint->clips = {{{0, 1}, 1, "Brush"}, {{0.5f, 1.5f}, 3, {}}};
        timeline.tracks.push_back(std::move(paint));
        // Listed latest first, so the tests also show that signals come by time and not by
        // position.
        timeline.signals = {{9, "Last"}, {0.5f, "Middle"}, {0, "First"}};
        director.SetPlaysOnEnable(false);
        director.SetTimeline(timeline);
        director.OnStopped.Add(&stage, &Stage::Stopped);
        for (const char* signal : {"First", "Middle", "Last"})
            director.ReactionTo(signal).calls.push_back({&object, "Stage", "Say", std::string(signal)});
        director.OnEnd.calls.push_back({&object, "Stage", "Say", std::string("end")});
    }

    Application application{{.isStepped = true}};
    Timeline& timeline = Assets::Current().FindOrMake<Timeline>("Scene");
    GameObject& object = GameObject::Make("stage");
    Stage& stage = object.AddComponent<Stage>();
    TimelineDirector& director = object.AddComponent<TimelineDirector>();
};
} // namespace

TEST_F(TimelineTests, SignalsAndItsEndComeOnceInOrder)
{
    EXPECT_EQ(director.Duration(), 9);
    // The timeline now ends before the signal at 9, which is still expected, ahead of the end
    // event.
    timeline.duration = 2;
    for (const double frame : {1.0 / 60, 0.5, 10.0})
    {
        said.clear();
        director.Play();
        application.Run(10, frame);
        EXPECT_THAT(said, ElementsAre("start", "First", "Middle", "Last", "end", "stop", "stopped")) << frame;
    }
    director.SetWrap(TimelineWrap::Loop);
    said.clear();
    director.Play();
    // One frame of 5 seconds holds two rounds of 2 and half of a third, so the third has no Last.
    // The mixer starts once, not once a round.
    application.Run(5, 5);
    EXPECT_THAT(
        said,
        ElementsAre("start", "First", "Middle", "Last", "end", "First", "Middle", "Last", "end", "First", "Middle"));
    said.clear();
    object.SetActive(false);
    EXPECT_THAT(said, ElementsAre("stop", "stopped"));
}

TEST_F(TimelineTests, StandsAtSpeedZeroPausedAndAtTimeScaleZero)
{
    timeline.duration = 1;
    director.Play();
    application.Run(0.25);
    director.SetSpeed(0);
    application.Run(5);
    director.SetSpeed(1);
    director.Pause();
    application.Run(5);
    director.Play();
    Time::SetTimeScale(0);
    application.Run(5);
    Time::SetTimeScale(1);
    EXPECT_NEAR(director.GetTime(), 0.25, 1e-4);
    application.Run(0.5);
    EXPECT_THAT(said, ElementsAre("start", "First", "Middle"));
}

TEST_F(TimelineTests, ATracksMixerRunsOnceForEachEvaluatedFrameWithWeights)
{
    director.SetReference("Brush", &object);
    // At 0.75 both clips weigh a half: 0.5 * 1 + 0.5 * 3 = 2. At 2 the second clip is already
    // over.
    const std::vector<std::pair<double, float>> redAt = {{0, 1}, {0.25, 1}, {0.75, 2}, {1.5, 3}, {2, 0}, {9, 0}};
    for (const auto& [time, red] : redAt)
    {
        director.SetTime(time);
        director.Evaluate();
        EXPECT_FLOAT_EQ(PaintMixer::red, red) << time;
        EXPECT_TRUE(PaintMixer::hasBrush);
    }
    EXPECT_EQ(PaintMixer::frames, 6);
    EXPECT_THAT(said, ElementsAre("start")) << "evaluating tells no signals";
    director.SetTime(0);
    director.Play();
    // These are 20 frames of 0.25 on top of the 6 evaluated ones; Play adds none of its own.
    application.Run(5, 0.25);
    EXPECT_EQ(PaintMixer::frames, 26);
}

TEST_F(TimelineTests, ActivatesAndAnimatesBoundObjects)
{
    AnimationClip& clip = Assets::Current().FindOrMake<AnimationClip>("Rise");
    clip.curves = {{"", "Transform", "position.y", Curve::Linear({{0, 0}, {1, 2}})}};
    clip.events = {{0, "Say", std::string("up")}, {1, "Say", std::string("there")}};
    GameObject& door = GameObject::Make("door");
    door.AddComponent<Stage>();
    timeline.tracks.clear();
    // The signal at 9 would stretch the timeline, and its end would not come within the 3.5
    // seconds that run here.
    timeline.signals.clear();
    auto animation = std::make_unique<AnimationTrack>();
    animation->name = "Door";
    animation->clips = {{{1, 1}, clip}};
    timeline.tracks.push_back(std::move(animation));
    auto activation = std::make_unique<ActivationTrack>();
    activation->name = "Door";
    activation->clips = {{0.5f, 2}};
    timeline.tracks.push_back(std::move(activation));
    director.SetReference("Door", &door);
    director.Play();
    application.Run(0.25, 0.25);
    EXPECT_FALSE(door.IsActiveSelf());
    // The time is now 1.5: inside the activation from 0.5 to 2.5, and halfway through the rise
    // from 1 to 2, hence a height of 1.
    application.Run(1.25, 0.25);
    EXPECT_TRUE(door.IsActiveSelf());
    EXPECT_FLOAT_EQ(door.GetTransform().LocalPosition().y, 1);
    application.Run(2, 0.25);
    EXPECT_THAT(said, ElementsAre("up", "there", "end", "stopped"));
}

TEST_F(TimelineTests, AReactionMayDeactivateTheStage)
{
    timeline.duration = 2;
    // Added after the call that says Middle, so that word still comes. The single frame reaches
    // past the end, yet neither Last nor the end event may follow once the object is inactive.
    director.ReactionTo("Middle").calls.push_back({&object, "Stage", "Leave", {}});
    director.Play();
    application.Run(5, 5);
    EXPECT_THAT(said, ElementsAre("start", "First", "Middle", "stop", "stopped"));
}

TEST_F(TimelineTests, ASingleAnimationPlaysAClipToItsEnd)
{
    AnimationClip& clip = Assets::Current().FindOrMake<AnimationClip>("Badge");
    // The event lies beyond the last key at 1, where the clip ends; it is still told then, once.
    clip.events = {{5, "Say", std::string("end")}};
    clip.curves = {{"", "Transform", "position.y", Curve::Linear({{0, 0}, {1, 2}})}};
    auto& animation = object.AddComponent<Animation>();
    animation.Play(clip);
    application.Run(0.5);
    EXPECT_TRUE(animation.IsPlaying());
    application.Run(1);
    EXPECT_FALSE(animation.IsPlaying());
    EXPECT_THAT(said, ElementsAre("end"));
    EXPECT_EQ(object.GetTransform().LocalPosition().y, 2);

    animation.Play(clip);
    animation.SetSpeed(0);
    // Even at speed zero the clip poses its object: a quarter of the way from 0 to 2 is 0.5.
    animation.SetNormalizedTime(0.25f);
    application.Run(1);
    EXPECT_EQ(object.GetTransform().LocalPosition().y, 0.5f);
}
