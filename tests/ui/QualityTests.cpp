/*
 * Checks how the graphics level is chosen and what it changes in the scene. Two tests play at a
 * fixed frame rate, show and hide the tutorial's dark screen and see whether the start check
 * lowers the level; they set the mapper, the unfinished tutorial and the controller up before any
 * time passes. The others call QualityModel directly, then look at its frame rate setting, at
 * which objects are active or at the world that is drawn.
 */
#include "core/controllers/ControllersSystem.h"
#include "core/CoreScene.h"
#include "core/ids/ControllerID.h"
#include "core/ids/LayerID.h"
#include "core/ids/ViewConfigID.h"
#include "core/ids/ViewID.h"
#include "engine/render/Drawing.h"
#include "game/quality/PerformanceStartCheckModel.h"
#include "story/tutorial/TutorialModel.h"
#include "ui/quality/QualityModel.h"
#include "ui/views/ViewsSystem.h"

using namespace Game::Models;
using namespace Game::Views;

namespace
{
// Shows the tutorial's dark screen with a template that the game has.
class DarkMapper : public ViewsMapper
{
public:
    ViewConfigData Item(ViewConfigID key) const override
    {
        return key == ViewConfigID::TutorialDark ? ViewConfigData{key, ViewID::Black, "BlackView", "", LayerID::Over}
                                                 : ViewsMapper::Item(key);
    }
};

class QualityTest : public CoreScene
{
protected:
    // Run takes the length of a frame as its second argument: Play(15, 2) gives about 30 frames of
    // 1/15 second, whatever the speed of the machine that runs the test.
    void Play(int framesPerSecond, double seconds) { application.Run(seconds, 1.0 / framesPerSecond); }
};
} // namespace

TEST_F(QualityTest, ASlowDeviceGetsLowerGraphicsOnce)
{
    const Ref<ViewsSystem> views = ViewsSystem::Instance();
    views->SetMapper(views->GetGameObject().AddComponent<DarkMapper>());
    const Ref<QualityModel> quality = Find<QualityModel>();
    // Starting at High leaves room for two drops, so a second one would show as Low instead of
    // Medium.
    quality->SetQuality(QualityID::High);
    Find<TutorialModel>()->SetIsComplete(false);
    Find<Core::Controllers::ControllersSystem>()->Activation(ControllerID::PerformanceStartCheckController);

    Play(15, 2);
    // The dark screen comes and goes twice with no frame in between, and this still costs only one
    // level.
    for (int i = 0; i < 2; ++i)
        views->Hide(views->Show(ViewConfigID::TutorialDark));
    Play(15, 4);
    EXPECT_EQ(quality->QualityID(), QualityID::Medium);
    EXPECT_TRUE(Find<PerformanceStartCheckModel>()->PerformanceChecked());
    // Once the check is done, another dark screen and four more slow seconds change nothing.
    views->Hide(views->Show(ViewConfigID::TutorialDark));
    Play(15, 4);
    EXPECT_EQ(quality->QualityID(), QualityID::Medium);
}

TEST_F(QualityTest, AFastDeviceKeepsItsGraphics)
{
    const Ref<ViewsSystem> views = ViewsSystem::Instance();
    views->SetMapper(views->GetGameObject().AddComponent<DarkMapper>());
    Find<TutorialModel>()->SetIsComplete(false);
    Find<Core::Controllers::ControllersSystem>()->Activation(ControllerID::PerformanceStartCheckController);
    Play(60, 2);
    views->Hide(views->Show(ViewConfigID::TutorialDark));
    Play(60, 4);
    // No level is set in this test, so Medium is the one the model starts with. The next line
    // makes sure that it stayed because the check was passed, not because the check never ran.
    EXPECT_EQ(Find<QualityModel>()->QualityID(), QualityID::Medium);
    EXPECT_TRUE(Find<PerformanceStartCheckModel>()->PerformanceChecked());
}

TEST_F(QualityTest, FrameRatesThatAreNoChoiceGoToTheNearestFirst)
{
    const Ref<QualityModel> quality = Find<QualityModel>();
    struct
    {
        // A lower count is faster. The ends hold, so 3 can't get slower and 0 can't get faster. 9
        // is outside the choices and goes to 3 in both directions: the first step only reaches the
        // nearest choice and doesn't go on to 2.
        int before, faster, slower;
    } const cases[] = {{3, 2, 3}, {2, 1, 3}, {0, 0, 1}, {9, 3, 3}};
    for (const auto& [before, faster, slower] : cases)
    {
        SCOPED_TRACE(before);
        quality->SetVSyncCount(before);
        quality->IncreaseFrameRate();
        EXPECT_EQ(quality->VSyncCount(), faster);
        // Set again because the increase has just changed it; both directions have to start from
        // the same count.
        quality->SetVSyncCount(before);
        quality->DecreaseFrameRate();
        EXPECT_EQ(quality->VSyncCount(), slower);
    }
}

TEST_F(QualityTest, DecorationFollowsTheLevel)
{
    // Only Low has its own entry in "settings"; the other levels take "defaultSettings", which
    // swaps Rich and Plain back.
    const auto objects = AddObjects(R"([
        {"name": "Sky", "CoreActivationController": {"_containerClouds": "./Clouds", "_containerMoon": "./Moon"},
         "children": [{"name": "Clouds"}, {"name": "Moon"}]},
        {"name": "Effects", "EffectQuality": {
            "settings": [{"qualityID": "Low", "activate": ["./Plain"], "deactivate": ["./Rich"]}],
            "defaultSettings": {"activate": ["./Rich"], "deactivate": ["./Plain"]}},
         "children": [{"name": "Rich"}, {"name": "Plain"}]}])");
    const auto seen = [&]
    {
        std::string names;
        // Reads exactly two children of each object, in the order of the JSON, so an object added
        // above needs two as well.
        for (const Ref<GameObject>& object : objects)
            for (int i = 0; i < 2; ++i)
                if (const Ref<Transform> child = object->GetTransform().Child(i); child->GetGameObject().IsActiveSelf())
                    names += child->Name() + " ";
        return names;
    };
    // The objects need one frame to take on the starting level. Later changes show at once,
    // without another frame.
    application.RunFrame();
    EXPECT_EQ(seen(), "Clouds Moon Rich ");
    Find<QualityModel>()->SetQuality(QualityID::Low);
    EXPECT_EQ(seen(), "Moon Plain ");
    Find<QualityModel>()->SetQuality(QualityID::High);
    EXPECT_EQ(seen(), "Clouds Moon Rich ");
}

TEST_F(QualityTest, TheIslandIsDrawnWithLessOnALowLevel)
{
    application.Scenes().Load("MainIsland", LoadMode::Additive);
    application.Run(1);
    const auto lookAt = [&](QualityID level) -> const Render::World&
    {
        Find<QualityModel>()->SetQuality(level);
        // The new level reaches the drawn world only when a frame is run.
        application.RunFrame();
        return Drawing::Current().Look().world;
    };
    // A copy, because lookAt returns a reference and the next call draws again. With two
    // references, both names could end up on the Low world.
    const Render::World high = lookAt(QualityID::High);
    const Render::World& low = lookAt(QualityID::Low);
    // High needs more than one and a half times as many instances: if Low has 100, 150 is too few
    // and 151 is enough.
    EXPECT_GT(high.instances.size(), low.instances.size() * 3 / 2) << "grass";
    EXPECT_GT(high.sky.clouds, 0.1f);
    EXPECT_EQ(low.sky.clouds, 0);
    EXPECT_GT(high.sun.shadowDistance, 30);
    EXPECT_EQ(low.sun.shadowDistance, 0);
    EXPECT_EQ(high.resolution, 0);
    EXPECT_EQ(low.resolution, 540);
}
