/*
 * Sets the environment clock to chosen hours and checks what follows from it: the day and night
 * flags, the fireflies and a global behaviour variable. It also checks that the clock stops in the
 * church and runs again on the island, and that the player's location is read from the name of the
 * streamed sector.
 */
#include "control/player/PlayerLocation.h"
#include "control/WorldTest.h"
#include "core/ids/ControllerID.h"
#include "core/ids/EnvironmentSceneID.h"
#include "engine/behaviour_tree/BehaviourVariables.h"
#include "engine/scene/Streaming.h"
#include "world/environment/EnvironmentTime.h"
#include "world/time/GameTimeModel.h"

using namespace Game::Models;

class Day : public WorldTest
{
protected:
    void GoToHour(int hour)
    {
        const auto time = Find<GameTimeModel>();
        // Three whole days are added to the hour, so hour 4 is the fourth hour of the fourth day.
        time->SetEnviroTicks(time->DayDurationTicks() * 3 + time->GetHourTicks(static_cast<float>(hour)));
        application.Run(2.2);
    }
    void TravelTo(EnvironmentSceneID place)
    {
        Find<PlayerScenesModel>()->TransitionToEnvironment(place, true);
        WaitUntilLoaded();
    }
};

TEST_F(Day, PassesOnTheIslandAndStandsStillInTheChurch)
{
    const auto day = Find<EnvironmentTimeModel>();
    const Transform& fireflies = *application.Scenes().FindByName("Night")->GetTransform().Find("Fireflies");
    // Each row is hour, day, night. At 5 and 7 it is neither, so the two flags are not opposites.
    const std::tuple<int, bool, bool> hours[] = {{4, false, true}, {5, false, false}, {7, false, false},
                                                 {8, true, false}, {19, true, false}, {20, false, true}};
    for (const auto& [hour, isDay, isNight] : hours)
    {
        GoToHour(hour);
        EXPECT_EQ(day->IsNight(), isNight) << hour;
        EXPECT_EQ(fireflies.GetGameObject().IsActiveSelf(), isNight) << hour;
        EXPECT_EQ(day->IsDayTime(), isDay) << hour;
        EXPECT_EQ(BehaviourVariables::Global().Find<bool>("DayTime")->value, isDay) << hour;
    }
    const auto ticksOf = [&](double seconds)
    {
        const std::uint64_t before = Find<GameTimeModel>()->EnviroTicks();
        application.Run(seconds);
        return Find<GameTimeModel>()->EnviroTicks() - before;
    };
    EXPECT_GT(ticksOf(1), 0u);
    TravelTo(EnvironmentSceneID::Church);
    EXPECT_EQ(ticksOf(1), 0u);
    EXPECT_EQ(Find<PlayerLocationModel>()->GetLocation().locationId, LocationId::Church);
    TravelTo(EnvironmentSceneID::MainIsland);
    EXPECT_GT(ticksOf(1), 0u);
}

TEST_F(Day, TheAreaOfTheIslandIsKnownByItsSector)
{
    const auto location = Find<PlayerLocationModel>();
    EXPECT_EQ(location->GetLocation().locationId, LocationId::MainIsland_01_Start);
    const auto sectorOf = [] { return Find<StreamingMember>()->Sectors().front(); };
    // The number in the name picks the area and may come first, as in "4_Road". It counts as a
    // whole: 15 is not taken for 5. No number, or one without an area, gives Unknown.
    for (const auto& [name, id] :
         {std::pair("A_Area_5_B", LocationId::MainIsland_05_Old_Castle),
          {"A_Area_15_B", LocationId::Unknown},
          {"A_Area", LocationId::Unknown},
          {"4_Road", LocationId::MainIsland_04_Grand_Road}})
    {
        sectorOf()->GetGameObject().SetName(name);
        EXPECT_EQ(location->GetLocation().locationId, id) << name;
    }
    // With its controller off the model answers Unknown and logs it, although the sector still has
    // a name that gave an area a moment ago.
    Find<Core::Controllers::ControllersSystem>()->Deactivation(ControllerID::PlayerLocationController);
    EXPECT_EQ(location->GetLocation().locationId, LocationId::Unknown);
    EXPECT_TRUE(log.Contains("Can`t get location data. Controller not active"));
}
