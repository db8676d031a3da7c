/*
 * Checks that the game's clock follows playing time, stops under windows and changes speed on
 * request. Pass runs the application for some seconds and returns the ticks gained, while making
 * sure that the clock's two counters advance together. The window tests combine popups, cinematic
 * scenes and loss of focus, because these all act on the one global time scale, and whichever ends
 * last must leave it right.
 */
#include "core/CoreScene.h"
#include "core/ids/ViewConfigID.h"
#include "engine/device/Device.h"
#include "ui/cinematic/CinematicModel.h"
#include "ui/views/ViewsSystem.h"
#include "world/time/GameTimeModel.h"

using Game::Models::GameTimeModel;

class GameClock : public CoreScene
{
protected:
    // Lets the first second go by, so start-up does not disturb the measurements.
    GameClock() { application.Run(1); }

    // One tick is 100 nanoseconds, so a second has ten million.
    static constexpr std::uint64_t second = 10'000'000;
    // The ticks that pass on both clocks in so many seconds.
    std::uint64_t Pass(double seconds)
    {
        const std::uint64_t before = clock->Ticks(), enviroBefore = clock->EnviroTicks();
        application.Run(seconds);
        EXPECT_EQ(clock->EnviroTicks() - enviroBefore, clock->Ticks() - before);
        return clock->Ticks() - before;
    }

    Ref<GameTimeModel> clock = Find<GameTimeModel>();
};

TEST_F(GameClock, FollowsRealTimeAndItsSpeed)
{
    // The tolerance is a twentieth of a second, in ticks.
    EXPECT_NEAR(Pass(2), 2 * second, second / 20);
    clock->ScaleTo(0.5f, 0);
    EXPECT_NEAR(Pass(2), second, second / 20);

    clock->ScaleNormal(0);
    Device::Current().SetUtcNow(Device::Current().UtcNow() + TimeSpan::FromSeconds(3600)); // the machine slept
    // An hour's jump of the device's clock must not reach the game. After the jump back the same
    // check also catches a clock that runs backwards, since the unsigned difference would wrap to
    // a huge number.
    EXPECT_LT(Pass(0.1), 2 * second);
    Device::Current().SetUtcNow(Device::Current().UtcNow() - TimeSpan::FromSeconds(7200));
    EXPECT_LT(Pass(0.1), 2 * second);
}

TEST_F(GameClock, StandsStillUnderAWindowThatOpensAllTheSame)
{
    const Ref<Game::Views::ViewsSystem> views = Find<Game::Views::ViewsSystem>();
    const auto popup = views->Show(ViewConfigID::NoSpaceForSavePopup);
    ASSERT_TRUE(popup);
    const Transform& place = dynamic_cast<Component&>(*popup).GetTransform();
    // Time already stands still while the popup is growing, so its animation cannot depend on the
    // time scale. It has its full size after 0.4 seconds in all.
    application.Run(0.15);
    EXPECT_EQ(Time::TimeScale(), 0);
    EXPECT_LT(place.LocalScale().x, 0.99f);
    application.Run(0.25);
    EXPECT_EQ(place.LocalScale().x, 1);
    EXPECT_EQ(Pass(5), 0);
    views->Hide(popup);
    EXPECT_EQ(Time::TimeScale(), 1);
    EXPECT_NEAR(Pass(1), second, second / 20);
}

TEST_F(GameClock, StandsStillUnderAWindowOnceNoSceneRunsWhicheverCameFirst)
{
    const Ref<Game::Views::ViewsSystem> views = Find<Game::Views::ViewsSystem>();
    const Ref<Game::Models::CinematicModel> scene = Find<Game::Models::CinematicModel>();
    for (const ViewConfigID id : {ViewConfigID::Settings, ViewConfigID::NoSpaceForSavePopup})
    {
        SCOPED_TRACE(NameOf(id));
        // First case: the scene is running when the window opens, so time goes on until the scene
        // ends. The window is then hidden during a second scene, and the end of that one must not
        // stop time for a window that is gone.
        scene->SetCinematicStarted(true);
        auto window = views->Show(id);
        EXPECT_EQ(Time::TimeScale(), 1);
        scene->SetCinematicStarted(false);
        EXPECT_EQ(Time::TimeScale(), 0);
        scene->SetCinematicStarted(true);
        EXPECT_EQ(Time::TimeScale(), 1);
        views->Hide(window);
        EXPECT_EQ(Time::TimeScale(), 1);
        scene->SetCinematicStarted(false);
        EXPECT_EQ(Time::TimeScale(), 1);

        // Second case: the window stands first and has stopped time, which the scene has to set
        // going again.
        window = views->Show(id);
        scene->SetCinematicStarted(true);
        EXPECT_EQ(Time::TimeScale(), 1) << "or it would never end";
        scene->SetCinematicStarted(false);
        EXPECT_EQ(Time::TimeScale(), 0);
        views->Hide(window);
        EXPECT_EQ(Time::TimeScale(), 1);
    }
}

TEST_F(GameClock, StandsStillWhileThePlayerIsAwayAndUntilTheyCloseTheSettings)
{
    const Ref<Game::Views::ViewsSystem> views = Find<Game::Views::ViewsSystem>();
    for (int round = 0; round < 2; ++round) // the second time, the settings exist already
    {
        application.SetFocus(false);
        application.SetPaused(true);
        EXPECT_EQ(Pass(5), 0);
        application.SetPaused(false);
        application.SetFocus(true);
        // Losing focus and being paused are reported separately, yet they may open the settings
        // just once, in the second round too.
        EXPECT_EQ(views->ActiveViews().at(ViewConfigID::Settings).size(), 1u);
        // Coming back is not enough: the settings are still open, so time stands still until
        // HideAll.
        EXPECT_EQ(Pass(1), 0);
    }
    views->HideAll();
    EXPECT_EQ(Time::TimeScale(), 1);
    EXPECT_NEAR(Pass(1), second, second / 20);
}

TEST_F(GameClock, StandsStillUnderAWindowToWhichThePlayerReturns)
{
    const Ref<Game::Views::ViewsSystem> views = Find<Game::Views::ViewsSystem>();
    const auto popup = views->Show(ViewConfigID::NoSpaceForSaveExitConfig); // the settings don't cover this popup
    application.SetFocus(false);
    EXPECT_FALSE(views->IsShow(ViewConfigID::Settings));
    application.SetFocus(true);
    EXPECT_EQ(Pass(1), 0);
    views->Hide(popup);
    EXPECT_NEAR(Pass(1), second, second / 20);
}

TEST_F(GameClock, SpeedFadesAndReturnsToItsSavedValue)
{
    clock->ScaleTo(0.5f, 2);
    application.Run(1);
    // Halfway through a fade of 2 seconds from 1 to 0.5 the speed is 0.75.
    EXPECT_NEAR(clock->Scale(), 0.75f, 0.02f);
    application.Run(1.1);
    EXPECT_EQ(clock->Scale(), 0.5f);

    clock->ScaleSave();
    clock->ScaleStop(0);
    clock->ScaleRestore(0);
    EXPECT_EQ(clock->Scale(), 0.5f);
    clock->ScaleRestore(0); // nothing is saved any more
    EXPECT_EQ(clock->Scale(), 1);
    EXPECT_THROW(clock->ScaleTo(-1, 0), std::out_of_range);

    clock->ScaleTo(0.5f, 0);
    clock->ScaleSave();
    // Without the reset, this fade would have reached about 0.35 after a second, and ScaleRestore
    // would bring back 0.5. Both must be forgotten, which leaves 1.
    clock->ScaleTo(0.2f, 2);
    clock->ScaleReset(); // forgets the fade and the saved speed
    application.Run(1);
    EXPECT_EQ(clock->Scale(), 1);
    clock->ScaleRestore(0);
    EXPECT_EQ(clock->Scale(), 1);
}

TEST_F(GameClock, TellsTheTimeOfDay)
{
    const std::uint64_t day = clock->DayDurationTicks();
    // A day and a half: one whole day and 12 hours. GetTimeOfDay does not start again at midnight
    // and gives 36 for the same ticks.
    clock->SetTicks(day * 3 / 2);
    EXPECT_EQ(clock->Days(), 1u);
    EXPECT_EQ(clock->Hours(), 12u);
    EXPECT_EQ(clock->TimeOfDay(), 12);
    EXPECT_EQ(clock->GetTimeOfDay(day * 3 / 2), 36);
    EXPECT_EQ(clock->GetHourTicks(6), day / 4);
    // 0.0625 seconds would be 625,000 ticks, but the value is rounded to whole milliseconds: 62.5
    // becomes 63, hence 630,000. Halves go away from zero, so the negative value mirrors it.
    EXPECT_EQ(GameTimeModel::GetTicks(0.0625f), 630'000);
    EXPECT_EQ(GameTimeModel::GetTicks(-0.0625f), -630'000);
}
