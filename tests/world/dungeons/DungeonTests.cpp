/*
 * These tests play the dungeons through: they load a scene, walk along waypoints, pull levers, and
 * check which ways are open, what the spawners hold and what a saved game brings back. The fixture
 * supplies the shared moves, and its CloseFor saves, ends the game and starts it again with the
 * clock moved. That replaces the scene's objects, so tests look them up by name again afterwards.
 * Two tests use the plain CoreScene instead and load the dungeon scenes additively, to examine how
 * things lie and whether guards can find their way.
 */
#include "control/cameras/CameraSettings.h"
#include "control/combat/IDamageable.h"
#include "control/scenes/EnvironmentTransitions.h"
#include "control/scenes/TeleporHomeModel.h"
#include "control/WorldTest.h"
#include "core/ids/EnvironmentSceneID.h"
#include "core/ids/ViewConfigID.h"
#include "core/IHealth.h"
#include "creatures/health/EnemyHealthModel.h"
#include "creatures/spawning/EnemyActivatableSpawner.h"
#include "engine/camera/Camera.h"
#include "engine/device/Device.h"
#include "engine/math/Math.h"
#include "engine/navigation/Navigation.h"
#include "engine/physics/CharacterController.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/physics/Terrain.h"
#include "engine/render/Renderer.h"
#include "engine/scene/SceneEvent.h"
#include "items/service/InventoryOperationsModel.h"
#include "persistence/StorageModel.h"
#include "story/quests/QuestsModel.h"
#include "ui/popups/PopupViews.h"
#include "ui/views/ViewsSystem.h"
#include "vitals/death/LoseViewModel.h"
#include "vitals/health/PlayerHealthModel.h"
#include "world/dungeons/BombDestroyEnter.h"
#include "world/dungeons/DungeonGates.h"
#include "world/progress/DungeonProgressModel.h"
#include "world/progress/ProgressSpawners.h"
#include "world/progress/TriggerSpawners.h"
#include "world/treasure/DeadManChests.h"
#include "world/treasure/TreasureLootPopup.h"

using namespace Game;
using namespace Game::Models;

namespace
{
class DungeonTest : public WorldTest
{
protected:
    // Returns when the scene is loaded, so that the caller can look up its objects by name at
    // once.
    void GoTo(EnvironmentSceneID id)
    {
        scenes->TransitionToEnvironment(id, true);
        WaitUntilLoaded();
    }
    // Saves, ends the game and begins it again as if the given seconds had gone by. The target
    // time is taken before closing and set before the scene has finished loading, so that whatever
    // is restored there counts the time away. A negative number turns the clock back.
    void CloseFor(float seconds)
    {
        Find<Core::Storage::StorageModel>()->SaveChanged();
        const DateTime then = Device::Current().UtcNow() + TimeSpan::FromSeconds(seconds);
        Close();
        Restart();
        Device::Current().SetUtcNow(then);
        WaitUntilLoaded();
    }
    // The name may be a path such as "Pit/Lever". The object must be in a loaded scene, since the
    // result of the search is used without a check.
    template <class T>
    Ref<T> Get(std::string_view name) const
    {
        return application.Scenes().FindByName(name)->GetComponent<T>();
    }
    // Asks the model anew at each call, so it can also be used after CloseFor, when a kept
    // reference would belong to the game that has ended.
    static Ref<DungeonProgressModel> Run(EnvironmentSceneID id = EnvironmentSceneID::Waterfall)
    {
        return Find<DungeonsProgressModel>()->GetDungeonProgressModel(id);
    }

    // Each point holds the world's x and z; the height follows from the ground. A failed ASSERT
    // leaves just this method, so the calling test goes on from wherever the player got stuck.
    void Follow(std::initializer_list<Vector2> way)
    {
        for (const Vector2& place : way)
            ASSERT_TRUE(WalkTo(place.x, place.y)) << "on the way to " << place.x << ", " << place.y;
    }
    // Puts the player there, who looks at the thing and uses it.
    void Use(std::string_view name, const Vector3& from)
    {
        player->SetPosition(from);
        const Vector3 way = application.Scenes().FindByName(name)->GetTransform().Position() - from;
        // Multiplying by (1, 0, 1) drops the height, so the player turns about the upright axis
        // and doesn't tilt towards a thing above or below him.
        player->SetRotation(Math::LookRotation(way * Vector3(1, 0, 1)));
        Find<Vantor3D::CameraSettings>()->LookAhead();
        // Gives the game time to notice what the player now faces before the key is tapped.
        application.Run(0.5);
        Tap(Key::E);
    }
    // Goes through a real death: the player is killed, the screen for it is given 12 seconds to
    // appear, and its button is clicked. He must then stand within 1.5 of the named fire.
    void DieAndComeBackAt(std::string_view fire)
    {
        Find<PlayerHealthModel>()->KillPlayer();
        application.Run(12, slowFrame);
        const auto view = Views::ViewsSystem::Instance()->ActiveViews().at(ViewConfigID::Lose).back();
        // The system hands out views by their interface, but Click wants a component, so the view
        // is cast and wrapped in a reference with its own identity.
        Click(Ref<Component>(&dynamic_cast<Component&>(*view), view.Identity()), "Panel/PlayAgain");
        application.Run(0.5);
        EXPECT_LT(Math::Distance(Place(), application.Scenes().FindByName(fire)->GetTransform().Position()), 1.5f);
    }
    void KillEverybody()
    {
        for (const auto& enemy : application.Scenes().FindObjectsOfType<EnemyHealthModel>())
            enemy->GetComponent<IDamageable>()->Damage(100000, player->GetGameObject());
    }
    // The player stays in place, can't be killed, and strikes the enemies that come.
    void StrikeWhoComes()
    {
        // Health is refilled at each call, so this has to be called again and again while the
        // fight goes on; the tests do so once per second of play.
        Find<PlayerHealthModel>()->RefillHealth();
        for (const auto& enemy : application.Scenes().FindObjectsOfType<EnemyHealthModel>())
            if (Math::Distance(enemy->GetTransform().Position(), Place()) < 3)
                enemy->GetComponent<IDamageable>()->Damage(100000, player->GetGameObject());
    }
    // The name must be that of a spawner in the loaded scene. An empty spawner, whose find has
    // been taken, gives false.
    bool IsThere(std::string_view find) const { return Get<ProgressSpawner>(find)->Instance() != nullptr; }
    // Takes a find, which must not come back before the next run, whatever happens to the game.
    void TakeAndRestart(std::string_view find)
    {
        ASSERT_TRUE(IsThere(find));
        Get<ProgressSpawner>(find)->Instance()->Delete();
        CloseFor(60);
        // A second of play gives the spawner its chance to put the find back, which would be the
        // failure.
        application.Run(1);
        EXPECT_FALSE(IsThere(find));
    }
    // After a completed run, the door in its scene is locked for an hour. Then the find is there again.
    void ExpectLockedThenFilledAnew(
        EnvironmentSceneID id, EnvironmentSceneID doorScene, std::string_view door, std::string_view find)
    {
        // The caller's last step has led out of the dungeon, so a scene may still be loading here.
        WaitUntilLoaded();
        EXPECT_TRUE(scenes->PlayerIsOnMainLocation());
        EXPECT_EQ(Run(id)->PassesCount(), 1);
        // A completed run starts the count of reached fires from zero, while the number of passes
        // stays.
        EXPECT_EQ(Run(id)->ControllPoint(), 0);
        EXPECT_TRUE(Find<DeadManLootChestModel>()->Unlock());
        if (!scenes->PlayerOnLocation(doorScene))
            GoTo(doorScene);
        EXPECT_TRUE(Get<DungeonEnter>(door)->IsLocked());
        // Of the 3600 seconds 3570 pass while the game is closed, which leaves 30. Loading uses up
        // a few of them, so anything from 20 to 30 is accepted below.
        CloseFor(3570);
        EXPECT_TRUE(Get<DungeonEnter>(door)->IsLocked());
        EXPECT_NEAR(Run(id)->GetProgressRemainingTime(), 25, 5);
        // Outlasts what is left of the lock in the running game, so that it has to open without
        // another restart.
        application.Run(30, 0.25);
        EXPECT_FALSE(Get<DungeonEnter>(door)->IsLocked());
        GoTo(id);
        application.Run(1);
        EXPECT_TRUE(IsThere(find));
    }
};
} // namespace

TEST_F(DungeonTest, TheCavesLeadFromTheWaterfallToTheOtherSideOfTheRockAndAreLockedForAnHour)
{
    GoTo(EnvironmentSceneID::Waterfall);
    EXPECT_TRUE(Run()->InProgress());
    Follow({{0, -50}, {-6, -42}, {-5, -34}, {0, -28}, {0, -20}, {1, -5}, {0, 1}, {3, 9}});
    Follow({{5, 15}, {9, 15.5f}, {17, 19}, {23, 26}, {22, 42}, {10, 48}, {-4, 45}, {-9, 35}});
    // The lookout's fire is the second on the way.
    EXPECT_EQ(Run()->ControllPoint(), 2);
    // Has to be tried before the lever is pulled: the same point is reached further down, once the
    // bars are up.
    EXPECT_FALSE(WalkTo(-17, 33.5f)) << "bars close the way";
    Use("Lake/Lever", {9, 1.2f, 36.9f});
    EXPECT_EQ(Heard("Switch"), 1);
    application.Run(3);
    DieAndComeBackAt("Lake/Check point: lookout");
    TakeAndRestart("Finds/Chest: lake"); // the bars stay up
    application.Run(3);
    // After the restart the bars must simply be up. A sound would mean that the lever's effect was
    // played once more.
    EXPECT_EQ(Heard("Switch") + Heard("StoneDestroy"), 0);
    Follow({{9, 15.5f}, {17, 19}, {23, 26}, {22, 42}, {10, 48}, {-4, 45}, {-9, 35}, {-17, 33.5f}});
    Follow({{-29, 27}, {-38, 24}, {-45, 26}, {-48, 37}, {-45, 47}, {-37, 55}, {-34, 62}});
    EXPECT_EQ(Run()->ControllPoint(), 3);
    // The last step leads out of the cave and completes the run.
    EXPECT_TRUE(WalkTo(-32, 72));
    ExpectLockedThenFilledAnew(
        EnvironmentSceneID::Waterfall, EnvironmentSceneID::MainIsland, "Waterfall/Entrance/Door", "Finds/Chest: lake");
}

TEST_F(DungeonTest, CreaturesKnowTheWaysInACaveFromTheFirstMomentButNoneOnItsRoof)
{
    // GoTo isn't used, because its wait could let frames pass. The test wants the very first
    // moment in which time runs again.
    scenes->TransitionToEnvironment(EnvironmentSceneID::Waterfall, true);
    for (const bool stands : {true, false}) // time, while the scene is loaded
        while ((Time::TimeScale() == 0) != stands)
            application.RunFrame();
    EXPECT_FALSE(Navigation::Current().IsBuilding());
    NavMeshPath path;
    Navigation::Current().CalculatePath(Place(), Get<Transform>("Lake/Check point: lookout")->Position(), path);
    EXPECT_EQ(path.status, NavMeshPath::Status::Complete);

    const Vector3 passage(0, 0, -50);
    const auto roof = Get<Terrain>("Roof");
    // SampleHeight is added to the terrain's own height to give the height of the roof in the
    // world.
    const float height = roof->GetTransform().Position().y + roof->SampleHeight(passage);
    // No walkable point may lie within 2 of the roof above the passage, or creatures could be
    // placed up there.
    EXPECT_FALSE(Navigation::Current().SamplePosition(passage + Vector3(0, height, 0), 2));
}

TEST_F(DungeonTest, TheMineLeadsRoundThePitDownToItsHoist)
{
    const auto id = EnvironmentSceneID::Mine;
    GoTo(id);
    // A scene or template that can't be read properly is looked for in the log by its folder, so
    // that a broken file is named as the cause before the walk fails over it.
    EXPECT_FALSE(log.Contains("data/scenes") || log.Contains("templates/world")) << "a fault in a file";
    Follow({{10, -53}, {0, -44}, {0, -25}, {-8, -21}, {-17, -14}, {-21, -7}});
    EXPECT_FALSE(WalkTo(-20, -2)) << "he would fall into the pit, where the road has broken off";
    Follow({{-21, -7}, {-36, -4}, {-40, 0}, {-45, 9}});
    Follow({{-45, 17}, {-32, 20}, {-18, 10}, {-14, 13}, {-7, 18}, {-8, 30}, {-8, 45}});
    EXPECT_FALSE(WalkTo(14, 45)) << "fallen rock closes the way";
    Follow({{-20, 45}, {-31, 43.6f}});
    // Letting the cart go clears the fallen rock. The next walk passes (14, 45), which couldn't be
    // reached a moment ago.
    Use("Runaway cart/Brake", {-34.4f, 15.6f, 44.4f});
    application.Run(7);
    Follow({{-20, 45}, {0, 45}, {14, 45}, {23, 43}, {32, 39}, {37, 35}});
    DieAndComeBackAt("Vein/Check point: vein");
    TakeAndRestart("Finds/Chest: vein");
    Follow({{37, 35}, {38, 26}, {44, 21}, {41, 10}, {32, 0}, {22, 0}, {20, -9}, {12, -19}});
    Follow({{4, -16}, {1.7f, -7}});
    EXPECT_FALSE(WalkTo(0, -2)) << "bars stand before the hoist";
    Use("Pit/Lever", {6.7f, 2.2f, -9.6f});
    const auto waves = Get<EnemyActivatableSpawner>("Waves");
    // Up to 120 seconds of play, one per round, ending early when all are dead. The player stays
    // at the lever, so an enemy who can't reach him makes the loop run out and the next check
    // fail.
    for (int i = 0; i < 120 && !waves->KilledAll(); ++i, application.Run(1, slowFrame))
        StrikeWhoComes();
    EXPECT_TRUE(waves->KilledAll()) << "he waits at the lever, and somebody doesn't come";
    application.Run(10, slowFrame); // until the hoist has come down
    Follow({{1.7f, -7}});
    // The bars that stopped him at (0, -2) must now be out of the way of the hoist.
    EXPECT_TRUE(WalkTo(-0.5f, -0.6f));
    ExpectLockedThenFilledAnew(id, EnvironmentSceneID::MainIsland, "Gates/MineEntrance/Door", "Finds/Chest: vein");
}

TEST_F(DungeonTest, NobodyRunsOrJumpsOffTheMinesRoadIntoThePit)
{
    GoTo(EnvironmentSceneID::Mine);
    // Guards could push the player or stand in his way, and so change the outcome of a run.
    KillEverybody();
    const Vector2 pit(0, -2);
    const Vector3 road[] = {{4, 24.5f, -22.5f},    {-7, 24, -21.5f},    {-15, 22.7f, -16},    {-20, 21.6f, -10},
                            {-21, 20.7f, -6.5f},   {-20, 16.8f, 12.5f}, {-15.5f, 16, 12},     {-10, 14.2f, 16},
                            {-7.2f, 13.2f, 18.5f}, {-7, 13, 21.5f},     {23.5f, 7.1f, -0.7f}, {20.5f, 5.9f, -7}};
    int runs = 0;
    for (const Vector3& start : road)
        for (float aside = -75; aside <= 75; aside += 15, ++runs)
        {
            // The angle is measured from the z axis towards x, as the rotation about the upright
            // axis is. From (4, -22.5) to the pit at (0, -2) it is atan2(-4, 20.5), about -11
            // degrees, so the headings from there go from -86 to 64.
            const float ahead = glm::degrees(std::atan2(pit.x - start.x, pit.y - start.z));
            player->SetPosition(start);
            player->SetRotation(Math::FromEuler(0, ahead + aside, 0));
            Find<Vantor3D::CameraSettings>()->LookAhead();
            application.Run(0.1, slowFrame);
            Press(Key::W);
            Press(Key::LeftShift);
            float highest = start.y; // since he last stood on the ground
            bool falls = false;
            for (int frame = 0; frame < 40 && !falls; ++frame)
            {
                // Every other run jumps, pressing the key at frames 0, 8, 16, 24 and 32. As a
                // start has 11 headings, an odd number, the headings that jump alternate from one
                // start to the next.
                if (runs % 2 == 0 && frame % 8 == 0)
                    Press(Key::Space);
                application.RunFrame(slowFrame);
                Release(Key::Space);
                // On the ground the mark follows the player down, so walking down the road isn't
                // taken for a fall. In the air it keeps the highest point: after a jump that
                // reaches 25, he falls once he is below 21.
                highest = player->GetComponent<CharacterController>()->IsGrounded() ? Place().y
                                                                                    : std::max(highest, Place().y);
                falls = Place().y < highest - 4;
            }
            // Keys left down would carry over into the next run, and so would the harm from a
            // drop, hence the refill.
            Release(Key::W);
            Release(Key::LeftShift);
            Find<PlayerHealthModel>()->RefillHealth();
            EXPECT_FALSE(falls) << "from " << start.x << ", " << start.z << ", heading " << ahead + aside;
        }
}

TEST_F(DungeonTest, AllWhomTheMinesLeverCallsComeWhereverThePlayerWaits)
{
    GoTo(EnvironmentSceneID::Mine);
    const auto waves = Get<EnemyActivatableSpawner>("Waves");
    // Starts the spawner directly, without the walk to the lever; the enemies' ways to the player
    // are what matters here.
    waves->StartSpawn();
    const Vector3 places[] = {{-9, 2.5f, -12}, {12, 5.2f, -19}, {0, 2.4f, -10.5f}, {4, 3.7f, -16}}; // around the tower
    for (int i = 0; i < 90 && !waves->KilledAll(); ++i, application.Run(1, slowFrame))
    {
        // The player moves every 15 seconds. Within the 90 rounds he takes places 0, 1, 2, 3 and
        // then 0 and 1 again, so enemies already on their way have to find a new one.
        if (i % 15 == 0)
            player->SetPosition(places[i / 15 % 4]);
        StrikeWhoComes();
    }
    EXPECT_EQ(waves->KilledEnemies, waves->TotalEnemies());
}

TEST_F(DungeonTest, TheCryptLeadsFromTheChurchToAMoundAndIsFilledWhenTheChurchIsLoaded)
{
    const auto id = EnvironmentSceneID::Church;
    const auto goDown = [this]
    {
        player->SetPosition({-2.6f, 4.6f, 2.6f});
        EXPECT_TRUE(WalkTo(-2.6f, 7.5f));
        WaitUntilLoaded();
        // The crypt lies far off at x 300, while the church is near 0, so x alone tells where the
        // player is.
        EXPECT_NEAR(Place().x, 300, 3);
    };
    GoTo(id);
    EXPECT_FALSE(log.Contains("data/scenes") || log.Contains("templates/world")) << "a fault in a file";
    goDown();
    Follow({{300, -38}, {300, -22}, {300, -5}, {297, 2}, {294, 8}, {275, 8}, {268, 8}});
    const auto burns = [this](const std::string& fire)
    {
        const Transform& bowl = application.Scenes().FindByName("Crypt/Gratings/Fire: " + fire)->GetTransform();
        return bowl.Find("Fire")->GetGameObject().IsActiveSelf();
    };
    EXPECT_FALSE(burns("bones"));
    Use("Crypt/Levers/Lever: bones", {266.6f, 4.2f, 8});
    // Each lever lights its own fire, and the way on needs both. The second is pulled further
    // down.
    EXPECT_TRUE(burns("bones") && !burns("knights")) << "one of the two levers has been pulled";
    Follow({{285, 8}, {294, 8}, {297, 2}});
    DieAndComeBackAt("Crypt/Inside/Fires/Check point: rotunda");
    TakeAndRestart("Crypt/Finds/Chest: bishop");
    Follow({{304, 2}, {306, 8}, {321, 8}, {325, 11}, {332, 9.5f}});
    Use("Crypt/Levers/Lever: knights", {332.8f, 4.6f, 8});
    application.Run(3);
    Follow(
        {{325, 11}, {321, 8}, {306, 8}, {304, 14}, {300, 17}, {300, 30}, {296, 40}, {290, 43}, {276, 42}, {267, 43}});
    EXPECT_TRUE(WalkTo(254, 50));
    // Here the door stands in the same scene as the dungeon, so the church is given for both.
    ExpectLockedThenFilledAnew(id, id, "CryptEntrance", "Crypt/Finds/Chest: bishop");

    // The lock ends while the player waits in the church, beside a crypt that was emptied.
    Get<ProgressSpawner>("Crypt/Finds/Chest: bishop")->Instance()->Delete();
    // Completing the run by hand sets the lock, with the chest already gone. Loading the church
    // again must not fill the crypt while it is locked.
    Run(id)->PassLocation();
    GoTo(id);
    EXPECT_TRUE(Get<DungeonEnter>("CryptEntrance")->IsLocked());
    EXPECT_FALSE(IsThere("Crypt/Finds/Chest: bishop"));
    // Ends the lock with the church loaded, so the refill can't depend on the scene being loaded
    // after the lock has ended.
    Run(id)->ResetProgress();
    goDown();
    application.Run(1);
    EXPECT_TRUE(IsThere("Crypt/Finds/Chest: bishop"));
}

TEST_F(DungeonTest, TheCryptsStairsLeadDownFromAllSidesButNotThroughTheirSlab)
{
    const Vector2 stairs(-2.58f, 5.5f); // their middle, in the church's floor
    // Walks the given way, with points relative to the middle of the stairs, and tells whether it
    // ended in the crypt. From the side (1.8, -0.5) the player starts at (-0.78, 5) and goes to
    // (-2.58, 5), (-2.58, 6.4) and (-2.58, 8).
    const auto isBelow = [this, &stairs](const Vector2& from, std::initializer_list<Vector2> way)
    {
        // The round before may have left him in the crypt, so he is first brought back up.
        if (Place().x > 200)
            GoTo(EnvironmentSceneID::Church);
        player->SetPosition({stairs.x + from.x, 4.4f, stairs.y + from.y});
        for (const Vector2& place : way)
            if (!scenes->SceneLoading())
            {
                WalkTo(stairs.x + place.x, stairs.y + place.y);
                application.Run(0.5); // he may still be falling
            }
        WaitUntilLoaded();
        return Place().x > 200;
    };
    const std::vector<Vector2> sides{{0, -3}, {1.8f, -0.5f}, {1.8f, 1.4f}, {0.3f, 2.9f}};
    GoTo(EnvironmentSceneID::Church);
    for (const Vector2& side : sides)
        EXPECT_TRUE(isBelow(side, {{0, side.y}, {0, 0.9f}, {0, 2.5f}})) << "from " << side.x << ", " << side.y;
    // With the run completed, the entrance is locked and the slab lies over the stairs.
    Run(EnvironmentSceneID::Church)->PassLocation();
    GoTo(EnvironmentSceneID::Church);
    // This way leads right across the slab: from (0, -3) through (0, -1.5) to (0, 3).
    for (const Vector2& side : sides)
        EXPECT_FALSE(isBelow(side, {{0, side.y / 2}, -side})) << "from " << side.x << ", " << side.y;
}

TEST_F(CoreScene, NothingLooseHangsInTheAirInTheCaves)
{
    const auto isLoose = [](const std::string& name)
    {
        // Names are compared by their beginning, so numbered copies of a thing count as well.
        constexpr std::string_view kinds[] = {"loot_container", "PowderKegs", "Crate",   "Urn",  "Candles",
                                              "Bench",          "Coins",      "Brazier", "Wreck"};
        return std::ranges::any_of(kinds, [&](std::string_view kind) { return name.starts_with(kind); });
    };
    // Whether the thing reaches out over a gap by more than a third of its base.
    const auto hangs = [](const Transform& thing)
    {
        constexpr float deep = 0.3f;
        const Bounds bounds = thing.GetComponent<MeshRenderer>()->GetBounds();
        int gaps = 0;
        // Nine points are tested, in the middle and at 0.6 of the half width each way. The
        // outermost edge is left out, since the box round a thing is often wider than its base.
        for (const float x : {-0.6f, 0.0f, 0.6f})
            for (const float z : {-0.6f, 0.0f, 0.6f})
            {
                float below = 1000;
                const Vector3 place = bounds.center + bounds.extents * Vector3(x, 0, z);
                for (const RaycastHit& hit :
                     Physics::RaycastAll({place, -Math::Up}, 20, Layers::Visible, Triggers::Ignore))
                    if (!hit.collider->GetTransform().IsChildOf(thing))
                        below = std::min(below, bounds.Min().y - hit.point.y);
                gaps += below > deep && below < 1000; // none: that corner is in the rock
            }
        // Three of the nine points over a drop deeper than 0.3 are enough.
        return gaps >= 3;
    };
    int things = 0;
    Find<PlayerScenesModel>()->EnvironmentLoaded(); // the finds wait for it
    for (const char* const scene : {"Waterfall", "Mine", "Church"})
    {
        application.Scenes().Load(scene, LoadMode::Additive);
        application.Run(0.1);
        for (const auto& renderer : application.Scenes().FindObjectsOfType<MeshRenderer>(true))
            if (isLoose(renderer->Name()))
            {
                ++things;
                EXPECT_FALSE(hangs(renderer->GetTransform()))
                    << renderer->GetTransform().Parent()->Name() << "/" << renderer->Name() << " in " << scene;
            }
        // Rays and searches take in all that is loaded, so one dungeon has to go before the next
        // one comes, or its rock could seem to hold up things in another.
        application.Scenes().Unload(application.Scenes().Find(scene));
        application.Run(0.1);
    }
    // Without this the test would also pass if the names had changed and nothing were found.
    EXPECT_GT(things, 80);
}

// Guards who can't get on stop where they are, and can be shot at leisure.
TEST_F(CoreScene, TheWaysThroughTheCavesAreFreeForTheirGuards)
{
    // The points of a way are joined in order, so five points give four paths to check. A scene
    // with two separate ways is listed twice.
    const std::pair<const char*, std::vector<Vector3>> ways[] = {
        {"Mine", {{10, 26, -63}, {-18, 22, -12}, {-48, 20, 4}, {-16, 16, 12}, {-2, 12, 45}}}, // down to the barricade
        {"Mine", {{24, 10, 42}, {48, 8, 30}, {31, 7, 0}, {19, 5, -7}, {6, 2, -9}, {-12, 2, -8}}},
        {"Waterfall", {{3, 4.4f, 8}, {4, 5, 15}, {-6, 1, 39}}}};
    for (const auto& [scene, places] : ways)
    {
        application.Scenes().Load(scene, LoadMode::Additive);
        application.Run(0.1);
        // Paths asked for while the navigation is still being built would say nothing about the
        // finished scene.
        while (Navigation::Current().IsBuilding())
            application.RunFrame();
        for (std::size_t i = 1; i < places.size(); ++i)
        {
            NavMeshPath path;
            // Finding some path isn't enough: it must also be complete, and not end at an obstacle
            // on the way.
            EXPECT_TRUE(Navigation::Current().CalculatePath(places[i - 1], places[i], path));
            EXPECT_EQ(path.status, NavMeshPath::Status::Complete)
                << scene << ", to " << places[i].x << ", " << places[i].z;
        }
        application.Scenes().Unload(application.Scenes().Find(scene));
        application.Run(0.1);
    }
}

TEST_F(DungeonTest, TheDeadMansChestHoldsTheSameInEachDungeonUntilItIsEmptied)
{
    const auto reward = Find<DeadManLootChestModel>();
    reward->SetUnlock(true); // as in an older save, in which each dungeon's chest had its own
    // Goes to the dungeon, opens its chest and returns the items as text, so that comparing two
    // lists compares names, counts and order. The popup stays open, and the caller has to close it
    // before travelling on.
    const auto lookInto = [&](EnvironmentSceneID id, const Vector3& from)
    {
        GoTo(id);
        application.Run(3);
        Use("Dead man's chest", from);
        application.Run(6); // until its wheels stand
        EXPECT_TRUE(Views::ViewsSystem::Instance()->IsShow(ViewConfigID::DeadManLootPopup));
        std::vector<std::string> items;
        for (const auto& item : application.Scenes().FindObjectOfType<TreasureLootObject>()->LootItems())
            items.push_back(item->Name() + " " + std::to_string(item->Count()));
        return items;
    };
    const Vector3 inMine(-3.6f, 3.1f, -9.3f), atWaterfall(-45.8f, 1.3f, 13);
    const auto items = lookInto(EnvironmentSceneID::Mine, inMine);
    EXPECT_FALSE(items.empty());
    Tap(Key::Escape);
    application.Run(0.5);
    EXPECT_EQ(lookInto(EnvironmentSceneID::Waterfall, atWaterfall), items);
    Tap(Key::Escape);
    application.Run(0.5);
    reward->SetNeedResetItems(true); // by another completed run
    EXPECT_NE(lookInto(EnvironmentSceneID::Mine, inMine), items);
    Click(application.Scenes().FindObjectOfType<Views::TreasureLootPopupView>(), "Panel/Content/Buttons/Take");
    application.Run(0.5);
    // Taking the items uses up the reward, so the chest is locked until another one is earned.
    EXPECT_FALSE(reward->Unlock());
}

TEST_F(DungeonTest, GuardsBeatenInTheMineStayDeadForThisRun)
{
    GoTo(EnvironmentSceneID::Mine);
    application.Run(0.5);
    player->SetPosition({-8.7f, 23.8f, -20.6f}); // near enough to wake the guard
    application.Run(0.5);
    const auto isThere = [this](std::string_view guard)
    { return Get<ObjectsTriggerSpawner>(guard)->ObjectInstance() != nullptr; };
    for (const std::string_view guard : {"Guards/Road guard", "Guards/Sleeping giant"})
    {
        SCOPED_TRACE(guard);
        // Checked before the fight, since a guard who was missing from the start would pass for a
        // dead one later.
        ASSERT_TRUE(isThere(guard));
        EXPECT_TRUE(Get<ObjectsTriggerSpawner>(guard)->ObjectInstance()->IsActiveInHierarchy());
    }
    player->SetPosition({20, 6.8f, 2}); // near enough to keep the giant awake
    application.Run(0.5);
    KillEverybody();
    // Bodies remain for a few seconds, and the spawner holds its guard for that long.
    application.Run(5);
    EXPECT_FALSE(isThere("Guards/Road guard"));
    EXPECT_FALSE(isThere("Guards/Sleeping giant"));
    EXPECT_TRUE(isThere("Guards/Powder man")) << "he waits";
    CloseFor(60);
    application.Run(0.5);
    EXPECT_FALSE(isThere("Guards/Road guard"));
    EXPECT_FALSE(isThere("Guards/Sleeping giant"));
    // The powder man is the counterpart to the other two: he shows that the restart brings back
    // those who weren't killed, and doesn't just leave the mine empty.
    EXPECT_TRUE(isThere("Guards/Powder man"));
}

TEST_F(DungeonTest, GuardsStayDeadWhenThePlayerLeavesBeforeTheirBodiesAreGone)
{
    GoTo(EnvironmentSceneID::Mine);
    application.Run(0.5);
    // The guards whom the spawners hold at this moment. A guard counts as long as his body is
    // there, and sleeping ones count too.
    const auto guards = [this]
    {
        std::vector<Ref<GameObject>> there;
        for (const auto& spawner : application.Scenes().FindObjectsOfType<ObjectsTriggerSpawner>())
            if (spawner->ObjectInstance())
                there.push_back(spawner->ObjectInstance());
        return there;
    };
    ASSERT_GT(guards().size(), 6u);
    for (const Ref<GameObject>& guard : guards()) // the bodies are up to 4 seconds old in the end
    {
        application.Run(0.5);
        // A guard who hasn't been woken is inactive, so he is woken before his health is set to
        // zero.
        guard->SetActive(true);
        guard->GetComponentInChildren<IHealth>()->SetHealth(0);
    }
    // The game closes while bodies still lie there. The deaths must have been saved as they
    // happened, and not when the bodies vanished.
    CloseFor(60);
    application.Run(0.5);
    EXPECT_TRUE(guards().empty());
}

TEST_F(DungeonTest, TheMineOpensOnceTheFallHasBeenDugThrough)
{
    const auto quests = Find<QuestsModel>();
    const auto boards = [this] { return application.Scenes().FindByName("Gates/MineEntrance/Boards") != nullptr; };
    // Quest, stage, and whether the boards give way. The case that opens them has to come last,
    // because Use needs the boards to be there.
    for (const auto& [quest, stage, isOpen] : {std::tuple(70, 30, false), {80, 10, false}, {80, 14, true}})
    {
        quests->ActivateQuest(quests->GetQuest(quest), stage);
        application.Run(0.2);
        Use("Gates/MineEntrance/Boards", {20, 6.1f, 44});
        application.Run(0.5);
        EXPECT_EQ(!boards(), isOpen) << quest << ", " << stage;
    }
    // The boards must stay gone in the next game.
    CloseFor(60);
    application.Run(0.5);
    EXPECT_FALSE(boards());
    player->SetPosition({19, 6.1f, 44});
    EXPECT_TRUE(WalkTo(25, 44));
    WaitUntilLoaded();
    EXPECT_TRUE(scenes->PlayerOnLocation(EnvironmentSceneID::Mine));
    // Walks back out by the entrance, to check on which side of the fall the player comes out.
    EXPECT_TRUE(WalkTo(10, -71));
    WaitUntilLoaded();
    EXPECT_LT(Place().x, 8) << "behind the fall, which may lie there again";
}

TEST_F(DungeonTest, TheDeadComeBackAtTheFarthestFire)
{
    GoTo(EnvironmentSceneID::Waterfall);
    for (const std::string_view fire : {"Temple/Check point: temple", "Lake/Check point: lookout"})
    {
        const Vector3 place = application.Scenes().FindByName(fire)->GetTransform().Position();
        player->SetPosition(place + Math::Up * 0.1f);
        application.Run(0.2);
        // Takes him away from the fire, so that standing near it afterwards can only come from the
        // return.
        player->SetPosition({-1, 2.5f, -20});
        Find<LoseViewModel>()->OnPlayAgain();
        application.Run(0.2);
        EXPECT_LT(Math::Distance(Place(), place), 1.5f) << fire;
    }
    // This spot is on the first stretch of the way, long before the lookout. Passing an earlier
    // part again must not lower the reached point.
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
    Find<TeleporHomeModel>()->ShowPopup(); // the waiting time starts again
    // By now 7 seconds have passed since the first call but 4 since the second. The popup has to
    // come within the next 1.5, that is 5.5 after the second call.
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
    // Someone who is already at home gets no offer, even after 6 seconds, longer than the wait
    // above.
    Find<TeleporHomeModel>()->ShowPopup();
    application.Run(6);
    EXPECT_FALSE(popup()) << "he is there";
}

TEST_F(DungeonTest, TheWayHomeIsOfferedInEachGameUntilItIsAnswered)
{
    GoTo(EnvironmentSceneID::Church);
    const auto popup = [] { return Views::ViewsSystem::Instance()->IsShow(ViewConfigID::TeleporHomeConfig); };
    // Calls the component's method by name, in place of the event in the scene that would set it
    // off.
    BoundCall{
        .object = application.Scenes().FindByName("Way home"),
        .component = "TeleportHomeMessageActivator",
        .method = "Activate"}();
    application.Run(1);
    // The first round closes the game one second after the call, with the offer still pending, and
    // the second while the popup is open. In both cases the next game has to show it again.
    for (const std::string_view endedWhile : {"it was still to come", "it was shown"})
    {
        CloseFor(1);
        application.Run(5.5);
        ASSERT_TRUE(popup()) << "the game ended while " << endedWhile;
    }
    // Refusing is an answer too, so the offer must be gone for good.
    Click(SceneManager::Current().FindObjectOfType<Views::QuestionPopupView>(), "Panel/Buttons/BackButton");
    CloseFor(1);
    application.Run(6);
    EXPECT_FALSE(popup());
}

TEST_F(DungeonTest, TheWayHomeIsOfferedToBusyHandsButNotInAFight)
{
    const auto popup = [] { return Views::ViewsSystem::Instance()->IsShow(ViewConfigID::TeleporHomeConfig); };
    // Takes a walkable point within 8 of the given one. The zombie is put beside it in the same
    // way, so that he can reach the player.
    const Vector3 place = *Navigation::Current().SamplePosition({58, 3, -25}, 8);
    player->SetPosition(place);
    const auto zombie = AddObjects(R"([{"template": "zombie_base"}])").front();
    zombie->GetTransform().SetPosition(*Navigation::Current().SamplePosition(place + Vector3(3, 0, 0), 3));
    Find<TeleporHomeModel>()->ShowPopup();
    for (int second = 0; second < 40; ++second)
    {
        application.Run(1);
        // The player has to live through 40 seconds of fighting, far longer than the offer takes
        // to appear in peace.
        Find<PlayerHealthModel>()->RefillHealth();
        ASSERT_FALSE(popup()) << "in the fight, after " << second;
    }
    DestroyNow(zombie);
    // Held down for the whole wait, so the player is busy without being in a fight.
    Press(Key::Space);
    application.Run(2);
    Release(Key::Space);
    EXPECT_TRUE(popup());
}

TEST_F(DungeonTest, AGameThatOwesTheWayHomeBeginsWithoutAFault)
{
    // He stands 60 away from the arrival place, since the way home isn't offered to someone who is
    // there.
    player->SetPosition(
        application.Scenes().FindByName("Arrival/Start")->GetTransform().Position() + Vector3(0, 1, 60));
    Find<TeleporHomeModel>()->ShowPopup();
    CloseFor(1);
    EXPECT_EQ(log.Count(LogLevel::Exception), 0);
}

TEST_F(DungeonTest, WhoLeavesAtOnceIsOfferedTheWayHomeOnTheIslandButNotOnceHeHasBeenHome)
{
    const auto popup = [] { return Views::ViewsSystem::Instance()->IsShow(ViewConfigID::TeleporHomeConfig); };
    const auto home = [this] { return application.Scenes().FindByName("Arrival/Start")->GetTransform().Position(); };
    // The first round goes straight to the far place and must get the offer; the second touches
    // home on the way and must not.
    for (const bool passesHome : {false, true})
    {
        GoTo(EnvironmentSceneID::Church);
        BoundCall{
            .object = application.Scenes().FindByName("Way home"),
            .component = "TeleportHomeMessageActivator",
            .method = "Activate"}();
        application.Run(0.5);
        player->SetPosition({300, 4, -38}); // in the crypt
        application.Run(7);
        EXPECT_FALSE(popup()) << "in the crypt";
        GoTo(EnvironmentSceneID::Mine);
        application.Run(7);
        EXPECT_FALSE(popup()) << "in the mine";
        // The named transition sets him down at the mine's door. The usual arrival would bring him
        // home and settle the matter by itself.
        scenes->TransitionToEnvironment(
            EnvironmentSceneID::MainIsland,
            Assets::Current().Find<Game::Providers::EnvironmentTransition>("Places/Mine door"));
        WaitUntilLoaded();
        const Vector3 far = home() + Vector3(0, 1, 60);
        player->SetPosition(passesHome ? home() : far);
        application.Run(2);
        player->SetPosition(far);
        application.Run(7);
        EXPECT_EQ(popup(), !passesHome);
        // The question is answered before the second round, which would otherwise begin with a
        // popup already on the screen.
        if (!passesHome)
            Click(SceneManager::Current().FindObjectOfType<Views::QuestionPopupView>(), "Panel/Buttons/BackButton");
    }
}

TEST_F(DungeonTest, ABombGoesOffThoughTheGameIsClosed)
{
    // Looked up at each use, because every CloseFor replaces the object.
    const auto wall = [this] { return Get<BombDestroyEnter>("Waterfall/Entrance/Blocked way"); };
    EXPECT_TRUE(wall()->DoorObject()->IsActiveSelf());
    wall()->PlantBomb();
    CloseFor(20);
    EXPECT_TRUE(wall()->BombPlanted());
    EXPECT_FALSE(Run()->Unlocked());
    // The clock goes back by a million seconds, more than eleven days. Counted plainly, the bomb
    // would then have that long to go, so the remaining time must be held to 60 at most.
    CloseFor(-1e6f); // as when a wrong clock is corrected
    EXPECT_LE(wall()->GetRemainingBombTime(), 60);
    // Twice the longest time that can remain, so the bomb has to have gone off while the game was
    // closed.
    CloseFor(120);
    EXPECT_TRUE(wall()->IsOpen());
    EXPECT_FALSE(wall()->DoorObject()->IsActiveSelf());
    EXPECT_TRUE(Run()->Unlocked());
}

TEST_F(DungeonTest, ManyVisitsLeaveNoMoreFilesThanOne)
{
    // Makes the given number of complete visits and counts the entries in the save folder.
    // Resetting the progress takes off the lock, so that the next visit can begin at once.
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
    // Five more visits may add at most four files. One left behind by each visit would make five
    // and fail.
    EXPECT_LT(filesAfter(5), files + 5) << "encounters on the way may leave one";
}
