#include "control/cameras/CameraSettings.h"
#include "control/scenes/TeleporHomeModel.h"
#include "control/WorldTest.h"
#include "core/ids/EnvironmentSceneID.h"
#include "core/ids/ViewConfigID.h"
#include "engine/device/Device.h"
#include "engine/math/Math.h"
#include "persistence/StorageModel.h"
#include "ui/popups/PopupViews.h"
#include "ui/views/ViewsSystem.h"
#include "vitals/death/LoseViewModel.h"
#include "vitals/health/PlayerHealthModel.h"
#include "world/dungeons/BombDestroyEnter.h"
#include "world/dungeons/DungeonGates.h"
#include "world/progress/DungeonProgressModel.h"
#include "world/treasure/DeadManChests.h"

using namespace Game;
using namespace Game::Models;

namespace
{
class DungeonTest : public WorldTest
{
protected:
    void GoTo(EnvironmentSceneID id)
    {
        scenes->TransitionToEnvironment(id, true);
        WaitUntilLoaded();
    }
    void CloseFor(float seconds)
    {
        Find<Core::Storage::StorageModel>()->SaveChanged();
        const DateTime then = Device::Current().UtcNow() + TimeSpan::FromSeconds(seconds);
        Close();
        Restart();
        Device::Current().SetUtcNow(then);
        WaitUntilLoaded();
    }
    // With the key held, and the eyes on the goal.
    testing::AssertionResult WalkTo(float x, float z)
    {
        Press(Key::W);
        const auto camera = Find<Vantor3D::CameraSettings>();
        float away = 0;
        for (int frame = 0; frame < 1500 && !scenes->SceneLoading(); ++frame)
        {
            const Vector3 way = Vector3(x, 0, z) - Place() * Vector3(1, 0, 1);
            away = glm::length(way);
            if (away < 0.7f)
                break;
            Find<PlayerHealthModel>()->RefillHealth(); // the guards strike who doesn't fight
            player->SetRotation(Math::LookRotation(way));
            camera->LookAhead();
            application.RunFrame();
        }
        Release(Key::W);
        application.RunFrame();
        if (away < 0.7f || scenes->SceneLoading())
            return testing::AssertionSuccess();
        return testing::AssertionFailure() << "stuck at " << Place().x << ", " << Place().y << ", " << Place().z;
    }
    template <class T>
    Ref<T> Get(std::string_view name) const
    {
        return application.Scenes().FindByName(name)->GetComponent<T>();
    }
    static Ref<DungeonProgressModel> Run() { return Find<WaterfallProgressModel>(); }
};
} // namespace

TEST_F(DungeonTest, TheCavesLeadFromTheWaterfallToTheOtherSideOfTheRockAndAreLockedForAnHour)
{
    const auto follow = [this](std::initializer_list<Vector2> way)
    {
        for (const Vector2& place : way)
            ASSERT_TRUE(WalkTo(place.x, place.y)) << "on the way to " << place.x << ", " << place.y;
    };
    GoTo(EnvironmentSceneID::Waterfall);
    EXPECT_TRUE(Run()->InProgress());
    follow({{0, -50}, {-6, -42}, {-5, -34}, {0, -28}, {0, -20}, {1, -5}, {0, 1}, {3, 9}});
    follow({{5, 15}, {9, 15.5f}, {17, 19}, {23, 26}, {22, 42}, {10, 48}, {-4, 45}, {-9, 35}});
    EXPECT_EQ(Run()->ControllPoint(), 2);
    EXPECT_FALSE(WalkTo(-17, 33.5f)) << "bars close the way";
    follow({{-7, 34}, {9, 37}}); // through the water
    player->SetPosition({9, 1.2f, 36.9f});
    player->SetRotation(Math::FromEuler(0, 180, 0));
    Find<Vantor3D::CameraSettings>()->LookAhead();
    application.Run(0.5);
    Click(MouseButton::Left, {640, 360});
    application.Run(3);
    CloseFor(60); // the bars stay up
    application.Run(3);
    follow({{-7, 34}, {-17, 33.5f}, {-29, 27}, {-38, 24}, {-45, 26}, {-48, 37}, {-45, 47}, {-37, 55}, {-34, 62}});
    EXPECT_EQ(Run()->ControllPoint(), 3);
    EXPECT_TRUE(WalkTo(-32, 72));
    WaitUntilLoaded();
    EXPECT_TRUE(scenes->PlayerIsOnMainLocation());
    EXPECT_EQ(Run()->PassesCount(), 1);
    EXPECT_EQ(Run()->ControllPoint(), 0);
    EXPECT_TRUE(Find<DeadManLootChestModel>()->Unlock());
    EXPECT_TRUE(Get<DungeonEnter>("Waterfall/Entrance/Door")->IsLocked());
    CloseFor(1800);
    EXPECT_TRUE(Get<DungeonEnter>("Waterfall/Entrance/Door")->IsLocked());
    EXPECT_NEAR(Run()->GetProgressRemainingTime(), 1800, 30);
    CloseFor(1800);
    EXPECT_FALSE(Get<DungeonEnter>("Waterfall/Entrance/Door")->IsLocked());
}

TEST_F(DungeonTest, WhoDiesComesBackAtTheFarthestFire)
{
    GoTo(EnvironmentSceneID::Waterfall);
    for (const std::string_view fire : {"Temple/Check point: temple", "Lake/Check point: lookout"})
    {
        const Vector3 place = application.Scenes().FindByName(fire)->GetTransform().Position();
        player->SetPosition(place + Math::Up * 0.1f);
        application.Run(0.2);
        player->SetPosition({-1, 2.5f, -20});
        Find<LoseViewModel>()->OnPlayAgain();
        application.Run(0.2);
        EXPECT_LT(Math::Distance(Place(), place), 1.5f) << fire;
    }
    player->SetPosition({-1, 2.5f, -29});
    application.Run(0.2);
    EXPECT_EQ(Run()->ControllPoint(), 2);
}

TEST_F(DungeonTest, TheWayHomeLeadsOutOfTheCaves)
{
    GoTo(EnvironmentSceneID::Waterfall);
    const auto popup = [] { return Views::ViewsSystem::Instance()->IsShow(ViewConfigID::TeleporHomeConfig); };
    Find<TeleporHomeModel>()->ShowPopup();
    application.Run(3);
    Find<TeleporHomeModel>()->ShowPopup(); // begins to wait anew
    application.Run(4);
    EXPECT_FALSE(popup());
    application.Run(1.5);
    ASSERT_TRUE(popup());
    Click(SceneManager::Current().FindObjectOfType<Views::QuestionPopupView>(), "Panel/Buttons/OkButton");
    application.Run(0.2);
    WaitUntilLoaded();
    const Vector3 home = application.Scenes().FindByName("Arrival/Start")->GetTransform().Position();
    EXPECT_TRUE(scenes->PlayerIsOnMainLocation());
    EXPECT_LT(Math::Distance(Place(), home), 1);
}

TEST_F(DungeonTest, ABombGoesOffThoughTheGameIsClosed)
{
    const auto wall = [this] { return Get<BombDestroyEnter>("Waterfall/Entrance/Blocked way"); };
    EXPECT_TRUE(wall()->DoorObject()->IsActiveSelf());
    wall()->PlantBomb();
    CloseFor(20);
    EXPECT_TRUE(wall()->BombPlanted());
    EXPECT_FALSE(Run()->Unlocked());
    CloseFor(-1e6f); // a clock that was wrong is set right
    EXPECT_LE(wall()->GetRemainingBombTime(), 60);
    CloseFor(120);
    EXPECT_TRUE(wall()->IsOpen());
    EXPECT_FALSE(wall()->DoorObject()->IsActiveSelf());
    EXPECT_TRUE(Run()->Unlocked());
}

TEST_F(DungeonTest, ManyVisitsLeaveNoMoreFilesThanOne)
{
    const auto filesAfter = [this](int visits)
    {
        for (int i = 0; i < visits; ++i)
        {
            GoTo(EnvironmentSceneID::Waterfall);
            application.Run(0.5);
            Run()->PassLocation();
            GoTo(EnvironmentSceneID::MainIsland);
            Run()->ResetProgress();
        }
        Find<Core::Storage::StorageModel>()->SaveChanged();
        application.Run(0.5);
        return std::distance(std::filesystem::directory_iterator(saveFolder), {});
    };
    const auto files = filesAfter(1);
    EXPECT_LT(filesAfter(5), files + 5) << "encounters on the way may leave one";
}
