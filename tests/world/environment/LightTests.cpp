/*
 * Drives the sky, sun, moon and sea through the environment clock and reads the results from the
 * current drawing. The fixture moves the clock and runs the game briefly, since the drawn values
 * follow only as it runs. Further checks cover the sky material's added colour, the switching off
 * of light and water in an interior, and the size of the streamed region.
 */
#include "control/scenes/UnloadUnusedAssets.h"
#include "core/controllers/ControllersModel.h"
#include "core/controllers/Modificators.h"
#include "core/CoreScene.h"
#include "core/ids/EnvironmentSceneID.h"
#include "engine/render/Drawing.h"
#include "engine/scene/Streaming.h"
#include "world/environment/ChunkLoaders.h"
#include "world/environment/CoreEnvironmentModel.h"
#include "world/environment/LightModel.h"
#include "world/time/GameTimeModel.h"

using namespace Game::Models;
using Core::Controllers::ControllersModel;
using Core::Controllers::LocationModificatorsProvider;

class Sky : public CoreScene
{
protected:
    void GoToHour(float hour)
    {
        const auto time = Find<GameTimeModel>();
        time->SetEnviroTicks(time->DayDurationTicks() + time->GetHourTicks(hour));
        application.Run(0.1);
    }
    // A reference, so it shows what the latest hour made of the sky. A colour that is to be
    // compared later has to be copied, as noon is below.
    const Surroundings& air = Drawing::Current().surroundings;
};

TEST_F(Sky, TurnsWithTheEnvironmentClock)
{
    application.Run(0.5);
    GoToHour(12);
    EXPECT_NEAR(Find<LightModel>()->NormalizedTime(), 0.5f, 0.001f);
    const Color noon = air.sky.top;
    EXPECT_EQ(Drawing::Current().Look().world.sky.stars, 0);
    EXPECT_EQ(Drawing::Current().globalValues.GetFloat("_SUNDISK_NONE"), 0);
    const Vector4 light = Drawing::Current().globalValues.GetVector("Light_Direction");
    EXPECT_GT(light.y, 0.8f) << "the sun is high";
    EXPECT_EQ(Drawing::Current().Look().world.water.mirroredColor, Color(1, 1, 1, 1));

    GoToHour(0);
    EXPECT_EQ(Drawing::Current().Look().world.sky.stars, 1);
    EXPECT_LT(air.sky.top.b, noon.b / 2);
    EXPECT_EQ(Drawing::Current().globalValues.GetFloat("_SUNDISK_NONE"), 1);
    const Color mirrored = Drawing::Current().Look().world.water.mirroredColor;
    EXPECT_LT(mirrored.r, mirrored.b) << "the sea mirrors the night bluer than it is";
}

TEST_F(Sky, NoHourIsDarkerThanMidnightAndTheMoonNeverStandsInThePlaceOfTheSun)
{
    application.Run(0.5);
    // Of level ground under the open sky, to the eye.
    const auto brightness = [](const Render::World& world)
    {
        // Colours are squared before they are added, and the root at the end brings the sum back
        // to what the eye sees.
        const auto square = [](const Color& color) { return color.g * color.g; };
        // The downward part of the direction is the share that level ground receives: 1 from
        // straight above, 0.5 from 30 degrees over the horizon.
        const float sun = square(world.sun.color) * world.sun.intensity * -world.sun.direction.y;
        return std::sqrt(square(world.ambientSky) + sun);
    };
    GoToHour(0);
    const float midnight = brightness(Drawing::Current().Look().world);
    Vector3 before = Drawing::Current().Look().world.sun.direction;
    // The step is three minutes, which makes about 480 steps over the day.
    for (float hour = 0; hour < 24; hour += 0.05f)
    {
        GoToHour(hour);
        const Render::World& world = Drawing::Current().Look().world;
        // The margin allows an hour to fall up to 12 percent below midnight.
        EXPECT_GT(brightness(world), midnight * 0.88f) << hour;
        // A dot product under 0.99 is a turn of more than 8 degrees. A body that circles once a
        // day moves 0.75 degrees in a step, so only a change of body gets there.
        const bool isOther = glm::dot(before, world.sun.direction) < 0.99f; // the sun now, or the moon
        // The change may happen only while both the light and the moon have practically faded out,
        // or it would be seen as a jump.
        EXPECT_TRUE(!isOther || world.sun.intensity + world.sky.moon < 0.01f) << hour;
        EXPECT_TRUE(world.sky.moon == 0 || world.sky.sunDisk == Render::Sky::SunDisk::None) << hour;
        before = world.sun.direction;
    }
}

TEST_F(Sky, IsBrightenedByItsMaterial)
{
    application.Run(0.5);
    const Color before = Drawing::Current().Look().world.sky.top;
    EXPECT_EQ(before, air.sky.top) << "nothing is added at first";
    // Only red is added, so the check below also shows that green and blue stay as they were.
    air.skybox->values.SetColor("_AdditiveColor", {0.25f, 0, 0, 1});
    const Color after = Drawing::Current().Look().world.sky.top;
    EXPECT_EQ(after, Color(before.r + 0.25f, before.g, before.b, 1));
}

TEST_F(Sky, AndSeaStayOutsideAnInterior)
{
    application.Run(0.5);
    const auto provider = Assets::Current().Find<LocationModificatorsProvider>("LocationModificatorsProvider");
    Find<ControllersModel>()->ApplyModificator((*provider)[EnvironmentSceneID::Church]);
    EXPECT_FALSE(Find<LightModel>()->IsActiveAndEnabled());
    EXPECT_FALSE(Find<CoreEnvironmentModel>()->WaterActive);
    // Going back to the island must undo what the church switched off, not just leave it.
    Find<ControllersModel>()->ApplyModificator((*provider)[EnvironmentSceneID::MainIsland]);
    EXPECT_TRUE(Find<LightModel>()->IsActiveAndEnabled());
    EXPECT_TRUE(Find<CoreEnvironmentModel>()->WaterActive);
}

TEST_F(Sky, TheLoadedRegionHasTheSizeOfTheComingScene)
{
    application.Run(0.5);
    const auto region = application.Scenes().FindObjectOfType<RegionLoader>();
    const auto table =
        Assets::Current().Find<Game::Providers::ChunkLoadersConfigProvider>("ChunkLoadersConfigProvider");
    // A size set by hand first, so that the check below sees it replaced by the one from the
    // table.
    region->SetLoadSize({1, 2, 3});
    // This notification, not a change of scene, is what makes the region take its new size here.
    Find<UnloadUnusedAssetsModel>()->SetUnusedSceneAssetsUnloaded();
    EXPECT_EQ(region->LoadSize(), (*table)[EnvironmentSceneID::MainIsland]->LoadSize());
    // A scene without an entry still gets one, the default, and the lookup writes this to the log.
    EXPECT_TRUE((*table)[EnvironmentSceneID::GamePlayTestScene_POI]);
    EXPECT_TRUE(log.Contains("GamePlayTestScene_POI not found. Default key value is used"));
}
