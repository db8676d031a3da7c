/*
 * Steps an application through chosen stretches of time and checks what tweens do to a panel's
 * alpha or a transform's scale, and when their listeners are called. Panel offers the getter and
 * setter that a fade works through, and its listeners write into a list that the tests compare.
 * Some of these listeners kill tweens, start new ones or destroy the target while the tweens are
 * being updated. Time passes just when a test calls Run or RunFrame, so the values can be worked
 * out beforehand.
 */
#include "engine/tween/Tween.h"

#include "engine/log/Log.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace
{
class Panel : public Component
{
public:
    float Alpha() const { return _alpha; }
    void SetAlpha(float alpha) { _alpha = alpha; }
    void Done() { said.push_back("done"); }
    // The killing has to come first: after the new fade was started, KillAll would take that one
    // too and Done would never be heard.
    void Next()
    {
        said.push_back("next");
        Tween::KillAll(*this);
        Fade(0, 0.1f).OnComplete(this, &Panel::Done);
    }
    // Destroys the panel from within its own tween's listener, so a test must not touch the panel
    // afterwards.
    void Leave() { DestroyNow(&GetGameObject()); }
    Tween& Fade(float to, float seconds) { return Tween::To(*this, &Panel::Alpha, &Panel::SetAlpha, to, seconds); }

    std::vector<std::string> said;

private:
    float _alpha = 1;
};

class TweenTests : public testing::Test
{
protected:
    // Declared before the panel, as members are built in this order and the panel's object needs a
    // running application.
    Application application{{.isStepped = true}};
    Panel& panel = GameObject::Make("panel").AddComponent<Panel>();
};
} // namespace

TEST_F(TweenTests, MovesByItsClockAndCompletesOnce)
{
    // The Ref turns empty once its tween is over, which the checks below use to see that it ended.
    const Ref<Tween> fade = panel.Fade(0, 1).SetEase(Ease::Linear).OnComplete(&panel, &Panel::Done);
    const Ref<Tween> grow = Tween::Scale(panel.GetTransform(), {3, 3, 3}, 1).SetEase(Ease::Linear).SetUnscaled();
    application.Run(0.5);
    EXPECT_NEAR(panel.Alpha(), 0.5, 1e-4);
    // With time standing still the fade waits at 0.5, while the unscaled growth uses this half
    // second to finish.
    Time::SetTimeScale(0);
    application.Run(0.5);
    EXPECT_NEAR(panel.Alpha(), 0.5, 1e-4);
    EXPECT_FALSE(grow);
    EXPECT_EQ(panel.GetTransform().LocalScale(), Vector3(3));
    Time::SetTimeScale(1);
    application.Run(0.5);
    EXPECT_FALSE(fade);
    EXPECT_EQ(panel.Alpha(), 0);
    application.Run(1);
    EXPECT_THAT(panel.said, ElementsAre("done"));
}

TEST_F(TweenTests, KilledHalfWayNeverCompletes)
{
    Panel& other = GameObject::Make("other").AddComponent<Panel>();
    panel.Fade(0, 1).SetEase(Ease::Linear).OnComplete(&panel, &Panel::Done);
    // Belongs to other but moves panel. Killing panel's tweens stops the inner fade, yet the
    // sequence itself still completes, hence the two "done" of other.
    Tween::Sequence(other).Append(panel.Fade(0, 1)).OnComplete(&other, &Panel::Done);
    other.Fade(0, 1).OnComplete(&other, &Panel::Done);
    application.Run(0.5);
    Tween::KillAll(panel);
    const float left = panel.Alpha();
    application.Run(2);
    EXPECT_EQ(panel.Alpha(), left);
    EXPECT_TRUE(panel.said.empty());
    EXPECT_THAT(other.said, ElementsAre("done", "done"));
}

TEST_F(TweenTests, ItsListenerMayStartTheNextOrDestroyTheTarget)
{
    panel.Fade(0.5f, 0.1f).OnComplete(&panel, &Panel::Next);
    panel.Fade(0.5f, 0.2f).OnComplete(&panel, &Panel::Done); // killed by Next
    application.Run(1);
    EXPECT_THAT(panel.said, ElementsAre("next", "done"));

    // The first step destroys the target, so the second step and the fade of 9 seconds must go
    // with it and leave no tween behind.
    Tween::Sequence(panel).Append(panel.Fade(1, 0.1f).OnComplete(&panel, &Panel::Leave)).Append(panel.Fade(0, 1));
    panel.Fade(0, 9);
    application.Run(1);
    EXPECT_EQ(application.Get<Tweens>().Count(), 0);
}

TEST_F(TweenTests, SequencesKeepTheirOrderInLongFramesToo)
{
    // Two rounds of 0.2 + 1 + 0.2 seconds take 2.8 seconds, so a single frame of 5 seconds passes
    // all of them and must still call the listeners in order.
    for (const double frame : {1.0 / 60, 5.0})
    {
        panel.said.clear();
        panel.SetAlpha(0);
        const auto fadeWaitFade = [&]() -> Tween&
        {
            return Tween::Sequence(panel)
                .Append(panel.Fade(1, 0.2f).OnComplete(&panel, &Panel::Done))
                .Append(Tween::Wait(panel, 1))
                .Append(panel.Fade(0.25f, 0.2f));
        };
        fadeWaitFade().SetLoops(2).OnComplete(&panel, &Panel::Next);
        if (frame < 1)
        {
            // At 0.7 seconds the sequence is in its wait, which lasts from 0.2 to 1.2, so alpha
            // rests at 1.
            application.Run(0.7);
            EXPECT_EQ(panel.Alpha(), 1);
        }
        application.Run(5, frame);
        EXPECT_THAT(panel.said, testing::Contains("next").Times(1));
        EXPECT_EQ(panel.said[0] + panel.said[1] + panel.said[2], "donedonenext");
        // Lets the short fade that Next started run out before the next frame length is tried.
        application.Run(1);
    }
}

TEST_F(TweenTests, YoYoGoesThereAndBackAndAShakeEndsWhereItBegan)
{
    // Alpha falls from 1 to 0 in the first second and climbs in the next: 0.25 at 1.25 seconds,
    // and 0.75 at 2.25, on the way down again.
    const Ref<Tween> bounce = panel.Fade(0, 1).SetEase(Ease::Linear).SetLoops(-1, Loop::YoYo);
    application.Run(1.25);
    EXPECT_NEAR(panel.Alpha(), 0.25, 1e-3);
    application.Run(1);
    EXPECT_NEAR(panel.Alpha(), 0.75, 1e-3);
    bounce->Kill();

    Transform& transform = panel.GetTransform();
    Tween::ShakeScale(transform, 0.5f, {});
    application.Run(0.1);
    EXPECT_NE(transform.LocalScale(), Vector3(1));
    application.Run(0.5);
    EXPECT_EQ(transform.LocalScale(), Vector3(1));
}

TEST_F(TweenTests, AnEndlessSequenceComesBackFromAFrameOfManyHours)
{
    panel.SetAlpha(0);
    // A round that takes no time would repeat forever within one frame if the rounds were simply
    // played one by one.
    Tween::Sequence(panel).SetLoops(-1).Append(Tween::Wait(panel, 0));
    Tween::Sequence(panel).SetLoops(-1, Loop::YoYo).Append(panel.Fade(1, 0.25f).SetEase(Ease::Linear));
    application.RunFrame(0);
    // There and back takes 0.5 seconds, so a day is a whole number of rounds. The rest, 0.3125,
    // lies 0.0625 after the turn at 0.25, which leaves alpha at 0.75.
    application.RunFrame(24 * 3600 + 0.3125); // a quarter of the way back
    EXPECT_NEAR(panel.Alpha(), 0.75, 0.01);
    EXPECT_EQ(application.Get<Tweens>().Count(), 2);
}
