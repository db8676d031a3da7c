/*
 * Tests when and where creatures appear, vanish and return. CreatureSpawners builds small scenes
 * from JSON, moves the clocks with SetHour or SetHours and counts the living with CountOf. Camp
 * does the like for a guarded camp, which it saves, destroys and builds again to act out a later
 * visit. Three kinds of time are at work: the hours of the game and of the sky, the seconds that
 * the application runs, and the UTC time of the device, which ComeBackAfter moves.
 */
#include "control/cameras/CameraSettings.h"
#include "control/combat/IDamageable.h"
#include "control/ControlTest.h"
#include "control/scenes/PlayerScenesModel.h"
#include "creatures/health/EnemyHealthModel.h"
#include "creatures/spawning/EnemiesCamp.h"
#include "creatures/spawning/EnemyActivatableSpawner.h"
#include "creatures/spawning/RangeSpawner.h"
#include "engine/device/Device.h"
#include "engine/math/Math.h"
#include "engine/scene/Template.h"
#include "engine/time/Time.h"
#include "items/world/LootObject.h"
#include "persistence/StorageModel.h"
#include "ui/messages/ZoneModel.h"
#include "ui/views/ViewsSystem.h"
#include "vitals/health/PlayerHealthModel.h"
#include "world/activators/Activatable.h"
#include "world/time/GameTimeModel.h"

using namespace Game;
using namespace Game::Models;

namespace
{
// Each step is a single frame of one second, so two minutes are 120 frames. Long respawn times
// stay affordable this way.
void Wait(Application& application, int minutes)
{
    for (int second = 0; second < minutes * 60; ++second)
    {
        Core::Model<PlayerHealthModel>()->RefillHealth(); // he doesn't eat
        application.RunFrame(1);
    }
}

class CreatureSpawners : public ControlTest
{
protected:
    CreatureSpawners() : ControlTest(80) {}
    // Bodies that still lie in the scene don't count, so the number falls with the killing blow
    // and not only when the body is removed.
    static std::size_t CountOf(const Ref<GameObject>& parent)
    {
        std::size_t living = 0;
        for (const auto& health : parent->GetComponentsInChildren<EnemyHealthModel>())
            living += !health->IsDead();
        return living;
    }
    static void SetHour(float hour) { SetHours(hour, hour); }
    // The sun stands still while the player is in a cave, so that the two clocks differ afterwards.
    static void SetHours(float ofGame, float ofSky)
    {
        const auto clock = Find<GameTimeModel>();
        // Both clocks are set within the same day, two whole days after their zero. A smaller hour
        // therefore turns them back: 5.2 after 22 is the morning before that evening, not the one
        // after it.
        clock->SetTicks(clock->DayDurationTicks() * 2 + clock->GetHourTicks(ofGame));
        clock->SetEnviroTicks(clock->DayDurationTicks() * 2 + clock->GetHourTicks(ofSky));
    }
};
} // namespace

TEST_F(CreatureSpawners, AnimalsComeInTheirHoursOneAfterTheOther)
{
    SetHour(3);
    const Ref<GameObject> home = AddObjects(R"([{"name": "Herd", "position": [20, 0, 20], "RangeSpawner": {
        "_animalsProvider": "AnimalsProvider", "_container": ".", "_timeSpawnBegin": 6, "_timeSpawnEnd": 20,
        "_radius": 3, "_intervalSpawnSeconds": 10, "_countMax": 2, "_animalID": "Chicken"}}])")
                                     .front();
    const auto spawner = home->GetComponent<RangeSpawner>();
    // 12 seconds exceed the interval of 10, so an animal is due, but hour 3 lies outside the
    // window from 6 to 20.
    application.Run(12);
    EXPECT_EQ(CountOf(home), 0u);
    SetHour(7);
    application.Run(0.1);
    EXPECT_EQ(CountOf(home), 1u) << "the animal that was owed";
    application.Run(10);
    EXPECT_EQ(CountOf(home), 2u);
    // _countMax is 2, so another full interval brings no third animal.
    application.Run(12);
    EXPECT_EQ(CountOf(home), 2u);

    home->GetComponentInChildren<EnemyHealthModel>()->SetHealth(0);
    // The search finds the animal that was just killed, because it stays the first one under the
    // parent until it is destroyed.
    Destroy(home->GetComponentInChildren<EnemyHealthModel>()->GetGameObject());
    application.Run(0.1);
    EXPECT_EQ(spawner->CountSpawned(), 2) << "it had lived longer than the interval";

    // Both ends belong to the window. The one from 22 to 4 runs over midnight, so 23, 0 and 24 are
    // inside and 4.02 is outside. The one from 6 to 6 is open at 6 alone, not all day.
    const std::tuple<float, float, std::vector<float>, std::vector<float>> windows[] = {
        {22, 4, {23, 0, 4, 22, 24}, {4.02f, 21.98f}}, {6, 6, {6}, {5.99f, 6.01f}}, {6, 20, {6, 12, 20}, {0, 5, 21}}};
    for (const auto& [begin, end, inside, outside] : windows)
    {
        std::string error;
        // The JSON holds only the two hours and is read into the spawner that already lives, so
        // each row replaces the window of the row before.
        Json::Read(
            R"({"_timeSpawnBegin": )" + std::to_string(begin) + R"(, "_timeSpawnEnd": )" + std::to_string(end) + "}",
            *spawner, error);
        for (const float hour : inside)
            EXPECT_TRUE(spawner->GetIsCanSpawn(hour)) << hour;
        for (const float hour : outside)
            EXPECT_FALSE(spawner->GetIsCanSpawn(hour)) << hour;
    }
}

TEST_F(CreatureSpawners, NightCreaturesAreGoneInTheMorning)
{
    SetHour(22);
    const Ref<GameObject> den = AddObjects(R"([{"template": "NightWolves", "position": [0, 0, -30],
        "RangeSpawner": {"_radius": 2}}])")
                                    .front();
    application.Run(3);
    ASSERT_EQ(CountOf(den), 1u);
    const auto health = Find<PlayerHealthModel>();
    // He isn't healed here: the loop ends with the first bite, or after a minute without one.
    for (int second = 0; second < 60 && health->Health() == health->HealthMax(); ++second)
        application.Run(1);
    EXPECT_LT(health->Health(), health->HealthMax()) << "it came";
    // 5.2 is past the night, but the wolf has just bitten the player and is near him. It may go
    // only once he has been moved far away, which happens below.
    SetHour(5.2f);
    application.Run(1);
    EXPECT_EQ(CountOf(den), 1u) << "nobody vanishes before the player's eyes";
    player->SetPosition({0, 0.05f, 38});
    application.Run(1);
    EXPECT_EQ(CountOf(den), 0u);
}

TEST_F(CreatureSpawners, NightWolvesComeOutOfTheDarkNotOutOfThinAir)
{
    Find<PlayerScenesModel>()->EnvironmentLoaded();
    application.Run(1); // until the navigation mesh is ready
    // The den stands in front of the player at each of these distances, never farther off than the
    // 28 metres that the wolf has to exceed when it appears.
    for (const float distance : {6.0f, 14.0f, 28.0f})
    {
        SCOPED_TRACE(distance);
        SetHour(19.9f);
        const Ref<GameObject> den =
            AddObjects(R"([{"template": "NightWolves", "position": [0, 0, )" + std::to_string(distance) + "]}]")
                .front();
        application.Run(1);
        SetHour(20.1f);
        // A tenth of a second lets the wolf appear but not walk far, so the position measured
        // below is practically the one where it came into the world.
        application.Run(0.1);
        const auto wolf = den->GetComponentInChildren<EnemyHealthModel>();
        ASSERT_TRUE(wolf);
        const Vector3 way = wolf->GetTransform().Position() - player->Position();
        EXPECT_GT(glm::length(way), 28);
        // The vector leads from the player to the wolf, so a negative product with his forward
        // direction means that it is behind him.
        EXPECT_LT(glm::dot(way, player->GetTransform().Forward()), 0) << "he looks at its den";
        const auto health = Find<PlayerHealthModel>();
        health->RefillHealth();
        for (int second = 0; second < 40 && health->Health() == health->HealthMax(); ++second)
            application.Run(1);
        EXPECT_LT(health->Health(), health->HealthMax()) << "it has smelt him";
        // The next distance has to start without this den, or its wolf could be the one that
        // bites.
        DestroyNow(den);
    }
}

TEST_F(CreatureSpawners, TwoDensNearThePlayerSendNoMoreWolvesAtOnceThanOne)
{
    // A den at 900 metres is too far off to matter, so the first row gives the figures of one den
    // alone: 3 wolves in a night, 2 at once. A second den nearby raises the number of the night to
    // 4 but leaves the 2 at once as they are.
    for (const auto& [place, inOneNight] : {std::pair("[0, 0, 900]", 3u), {"[0, 0, -25]", 4u}})
    {
        SetHour(19.9f);
        const auto dens = AddObjects(
            R"([{"template": "NightWolves", "position": [0, 0, 25]}, {"template": "NightWolves", "position": )" +
            std::string(place) + "}]");
        application.Run(0.1);
        SetHour(20.1f);
        std::size_t most = 0, all = 0;
        for (int second = 0; second < 880; ++second)
        {
            Find<PlayerHealthModel>()->RefillHealth();
            application.RunFrame(1);
            std::size_t now = 0;
            for (const Ref<GameObject>& den : dens)
                for (const auto& wolf : den->GetComponentsInChildren<EnemyHealthModel>())
                    if (!wolf->IsDead() && Math::Distance(wolf->GetTransform().Position(), Place()) < 60)
                    {
                        ++now;
                        // A wolf is killed in the same step in which it is counted and is passed
                        // over as dead from then on. So the total adds up wolves, not the seconds
                        // that they spend near the player, and each step counts just those that
                        // newly came within 60 metres.
                        wolf->GetComponent<IDamageable>()->Damage(1000, player->GetGameObject());
                    }
            most = std::max(most, now);
            all += now;
        }
        EXPECT_EQ(most, 2u) << place;
        EXPECT_EQ(all, inOneNight) << place;
        for (const Ref<GameObject>& den : dens)
            DestroyNow(den);
    }
}

TEST_F(CreatureSpawners, AnimalsOfDayAndNightKeepToTheSkyThatThePlayerSees)
{
    // Builds a group, gives it two seconds to appear and takes it away again, so that no creature
    // of one question is left when the next is asked.
    const auto comes = [this](const char* kind)
    {
        const Ref<GameObject> home =
            AddObjects(R"([{"template": ")" + std::string(kind) + R"(", "position": [20, 0, 20]}])").front();
        application.Run(2);
        const bool isThere = CountOf(home) > 0;
        DestroyNow(home);
        return isThere;
    };
    for (const float sky : {1.0f, 4.0f, 9.0f, 12.0f, 18.0f, 22.0f})
        for (const float game : {2.0f, 12.0f, 23.0f})
        {
            SetHours(game, sky);
            // The hour of the game must make no difference. With the sky at 22 and the game at 12
            // wolves come; with the sky at 12 and the game at 23 chickens and boars do.
            const bool isNight = sky < 5 || sky > 20;
            EXPECT_EQ(comes("NightWolves"), isNight) << sky << ", " << game;
            EXPECT_EQ(comes("Chickens"), !isNight) << sky << ", " << game;
            EXPECT_EQ(comes("Boars"), !isNight) << sky << ", " << game;
        }
}

TEST_F(CreatureSpawners, ASkeletonThatOutlivesTheNightFallsForGood)
{
    const Ref<GameObject> night = AddObjects(R"([{"SkeletonSpawnManager": {}}])").front();
    const auto clock = Find<GameTimeModel>();
    // Moves only the sky; the clock of the game stays where it was.
    const auto set = [&](float hour)
    { clock->SetEnviroTicks(clock->DayDurationTicks() * 2 + clock->GetHourTicks(hour)); };
    set(7.3f);
    GameObject& skeleton =
        Instantiate(Assets::Current().FindTemplate("skeleton_lite"), Place(), glm::identity<Quaternion>());
    // The test creates the skeleton itself instead of letting it be spawned, so it has to be hung
    // under the manager's object by hand.
    skeleton.GetTransform().SetParent(night->GetTransform());
    application.Run(3);
    EXPECT_FALSE(skeleton.GetComponent<EnemyHealthModel>()->IsDead());
    set(7.7f);
    application.Run(0.5);
    const auto health = Find<PlayerHealthModel>();
    // A known health makes the comparison below exact, whatever happened to him in the seconds
    // before.
    health->SetHealth(100);
    skeleton.GetComponent<IDamageable>()->Damage(1, player->GetGameObject());
    application.Run(3);
    EXPECT_EQ(health->Health(), 100) << "a late blow wakes it";
    EXPECT_TRUE(skeleton.GetComponent<EnemyHealthModel>()->IsDead());
}

TEST_F(CreatureSpawners, APostIsFilledAgainAfterRealTimeWhereverThePlayerWas)
{
    const Ref<GameObject> home = AddObjects(R"([{"name": "Post", "position": [20, 0, 20], "AnimalPointSpawner": {
        "_durationRespawn": 300, "_animalID": "Boar", "_container": ".", "_animalsProvider": "AnimalsProvider"}}])")
                                     .front();
    application.RunFrame();
    EXPECT_EQ(CountOf(home), 1u);
    home->SetActive(false);
    home->SetActive(true);
    EXPECT_EQ(CountOf(home), 1u) << "not a second one beside the living";
    home->GetComponentInChildren<IDamageable>()->Damage(1000, {});
    application.Run(60);
    EXPECT_EQ(CountOf(home), 0u);
    home->SetActive(false);
    // 60 + 250 = 310 seconds since the death exceed the 300 of _durationRespawn, although the post
    // was active for only the first 60 of them. The waiting time has to run on while the post is
    // switched off.
    application.Run(250, 1);
    home->SetActive(true);
    application.RunFrame();
    EXPECT_EQ(CountOf(home), 1u);
}

TEST_F(CreatureSpawners, WhoeverWasKilledComesBackLaterAndUnseen)
{
    SetHour(8);
    const Ref<GameObject> wood = AddObjects(R"([{"name": "Wood", "position": [0, 0, -30], "children": [
        {"template": "Enemy", "position": [-9, 0, 0], "EnemySpawner": {"enemyID": "zombie_base"}},
        {"template": "Enemy", "position": [-5, 0, 0], "EnemySpawner": {"enemyID": "rabbit"}},
        {"template": "AnimalPost", "position": [0, 0, 0], "AnimalPointSpawner": {"_animalID": "Wolf"}},
        {"template": "Chickens", "position": [5, 0, 0], "RangeSpawner": {"_radius": 2}},
        {"name": "Hut", "position": [9, 0, 0], "WorldEnemyObjectSpawner": {"_data": {"_uuid": "4f3b5d7f9b1d4f3b8d7f9b1d3f5b7d9f"},
            "_id": "hut", "_durationRespawn": 600, "_comesUnseen": true, "_worldObjectID": "enemy_zombie_base"}}]}])")
                                     .front();
    // Heading 0 looks along +z, away from the wood at z = -30, and 180 looks towards it. From z =
    // -12 the middle of the wood is 18 metres away, from z = 25 it is 55.
    const auto goTo = [this](float z, float heading)
    {
        player->SetPosition({0, 0.05f, z});
        player->SetRotation(Math::FromEuler(0, heading, 0));
        Find<Vantor3D::CameraSettings>()->LookAhead();
        application.Run(0.5);
    };
    const auto waitAndCount = [&](int minutes)
    {
        Wait(application, minutes);
        return CountOf(wood);
    };
    goTo(38, 0);
    Find<PlayerScenesModel>()->EnvironmentLoaded();
    // The five posts bring seven creatures together, and the count has to return to exactly this
    // number at the end.
    const std::size_t all = 7;
    ASSERT_EQ(waitAndCount(2), all);
    for (const auto& creature : wood->GetComponentsInChildren<EnemyHealthModel>())
        creature->GetGameObject().GetComponent<IDamageable>()->Damage(1000, player->GetGameObject());
    // Nine minutes are less than the 600 seconds of the hut, and none of the other posts may be
    // quicker.
    EXPECT_EQ(waitAndCount(9), 0u) << "too early";
    goTo(-12, 180);
    // By now 9 + 3 = 12 minutes have passed since the deaths. The steps from here on change where
    // he stands and where he looks: near and facing them, near and turned away, far and facing
    // them. Only far and turned away brings them back.
    EXPECT_EQ(waitAndCount(3), 0u) << "before his eyes";
    goTo(-12, 0);
    EXPECT_EQ(waitAndCount(1), 0u) << "behind his back";
    goTo(25, 180);
    EXPECT_EQ(waitAndCount(1), 0u) << "he looks back at them";
    goTo(25, 0);
    EXPECT_EQ(waitAndCount(3), all);
}

TEST_F(CreatureSpawners, AnEnemyWithoutAPoolIsTriedAgain)
{
    AddObjects(R"([{"name": "Grave", "EnemySpawner": {"respawTime": 5}}])");
    application.RunFrame();
    EXPECT_TRUE(log.Contains("Handle Enemy Spawner error. Try Respawn"));
    // With the log emptied, the same message can only come from another try, which is due after
    // the 5 seconds of respawTime.
    log.Clear();
    application.Run(5.1);
    EXPECT_TRUE(log.Contains("Handle Enemy Spawner error. Try Respawn"));
}

namespace
{
class Camp : public ControlTest
{
protected:
    using Controller = OpenWorld::EnemiesCamp::EnemiesCampController;
    using Model = OpenWorld::EnemiesCamp::EnemiesCampModel;

    Camp() : ControlTest(120) { Build(); }
    // The _uuid values are the same at each call, which lets a new camp take up what the one
    // before it saved.
    void Build()
    {
        camp = AddObjects(R"([{"template": "EnemiesCamp", "position": [40, 0, 0],
            "EnemiesCampModel": {"_data": {"_uuid": "0123456789abcdef0123456789abcdef"}},
            "EnemiesCampController": {"zoneName": "Old camp"}, "children": [{"name": "Loot 3/Chest",
                "LootObject": {"_data": {"_uuid": "1123456789abcdef0123456789abcdef"}},
                "LootRespawnObject": {"_data": {"_uuid": "2123456789abcdef0123456789abcdef"}}}]}])")
                   .front();
    }
    // Loads the scene again, so many minutes later.
    void ComeBackAfter(double minutes)
    {
        // The order matters. The state is saved while the camp still exists, and the clock is
        // moved before Build, so that the new camp starts in the later time. The player goes back
        // to the origin, 40 metres from the middle of the camp, so that he isn't standing in it
        // while it is built; WalkIn brings him there.
        Find<Core::Storage::StorageModel>()->SaveChanged();
        Destroy(camp);
        Find<Sundrift::PlayerEventHandler>()->SetPosition({0, 0.05f, 0});
        application.Run(0.2);
        Device::Current().SetUtcNow(Device::Current().UtcNow() + TimeSpan::FromSeconds(minutes * 60));
        Build();
        application.Run(0.2);
    }
    void WalkIn()
    {
        // This is 20 metres from the middle of the camp and already inside its zone. The frames
        // that follow let the zone notice him.
        Find<Sundrift::PlayerEventHandler>()->SetPosition({20, 0.05f, 0});
        application.Run(0.8);
    }
    int Guards() const { return camp->GetComponent<Controller>()->AliveEnemiesCount(); }
    void KillAll()
    {
        for (const auto& guard : camp->GetComponentsInChildren<EnemyHealthModel>())
            if (!guard->IsDead())
                guard->GetComponent<IDamageable>()->Damage(1000, player->GetGameObject());
    }
    // Chests that no win has brought out yet are inactive and aren't found here: before the first
    // win the result is 0, although the camp contains 5.
    std::size_t Chests() const { return camp->GetComponentsInChildren<LootObject>().size(); }
    void EmptyChests()
    {
        for (const auto& chest : camp->GetComponentsInChildren<LootObject>())
        {
            chest->Open();
            // Fewer empty cells than cells means that the chest held at least one item.
            EXPECT_LT(chest->ItemsContainer().GetEmptyCellsCount(), chest->ItemsContainer().CountCells());
            for (int cell = 0; cell < chest->CountOpenStart(); ++cell) // the others are locked
                chest->ItemsContainer().ClearCell(cell);
            Find<Views::ViewsSystem>()->HideAll();
        }
    }

    // Build replaces it, so nothing that was fetched from an earlier camp may be used after
    // ComeBackAfter.
    Ref<GameObject> camp;
};
} // namespace

TEST_F(Camp, ABeatenCampHoldsLootAndAnHourLaterNewGuards)
{
    application.Run(1);
    EXPECT_EQ(Guards(), 2) << "they don't wait until somebody would see them come";
    EXPECT_EQ(Find<ZoneModel>()->PlayerZone(), "");
    WalkIn();
    EXPECT_EQ(Find<ZoneModel>()->PlayerZone(), "Old camp");
    EXPECT_EQ(Guards(), 2);
    EXPECT_EQ(Chests(), 0u);

    KillAll();
    application.RunFrame();
    EXPECT_EQ(Heard("ObjectiveCompleate"), 1);
    EXPECT_EQ(Chests(), 1u);
    EXPECT_FALSE(camp->GetComponent<Controller>()->SpawnersGroup()->IsActiveSelf());
    EXPECT_EQ(camp->GetComponentsInChildren<EnemyHealthModel>().size(), 2u) << "the dead lie there for a moment";
    application.Run(5);
    EXPECT_EQ(camp->GetComponentsInChildren<EnemyHealthModel>().size(), 0u);

    ComeBackAfter(10);
    WalkIn();
    EXPECT_EQ(Guards(), 0);
    EXPECT_EQ(Chests(), 1u) << "the chest that was left there";
    float seconds = 0;
    EXPECT_TRUE(camp->GetComponent<Model>()->TryGetEnemiesCooldownTime(seconds));
    // The hour of waiting less the 10 minutes that have passed. The tolerance of 10 seconds allows
    // for what runs in between.
    EXPECT_NEAR(seconds, 50 * 60, 10);

    // Even a whole day doesn't take away a chest that nobody emptied. In the loop below the chests
    // are gone after an hour, because he empties them first.
    ComeBackAfter(24 * 60);
    EXPECT_EQ(Chests(), 1u) << "he has won it";

    for (const int guards : {3, 4, 4}) // the last group comes again each time
    {
        EmptyChests();
        ComeBackAfter(60);
        EXPECT_EQ(Chests(), 0u);
        WalkIn();
        EXPECT_EQ(Guards(), guards);
        KillAll();
        application.RunFrame();
        EXPECT_EQ(Chests(), 2u);
    }
    // The clock goes back by more than a year, to long before the last win. A camp that waited for
    // the old moment would stay empty for some 600,000 minutes more; here the guards have to be
    // due after 59 + 2 = 61 minutes.
    ComeBackAfter(-600'000); // as when a wrong clock is corrected
    WalkIn();
    EXPECT_EQ(Guards(), 0);
    ComeBackAfter(59);
    WalkIn();
    Find<PlayerScenesModel>()->EnvironmentLoaded();
    Wait(application, 2);
    EXPECT_EQ(Guards(), 0) << "he still stands there";
    // The time is already up, so it is only his going away, to 80 metres from the camp, that lets
    // them come.
    Find<Sundrift::PlayerEventHandler>()->SetPosition({-40, 0.05f, 0});
    application.Run(5);
    EXPECT_EQ(Guards(), 4);
    // One for each win so far, against 2, 3, 4 and 4 guards.
    EXPECT_EQ(camp->GetComponent<Model>()->Counter(), 4);
}

TEST_F(Camp, EachWinFillsItsChestsHoweverLateTheLastOnesWereEmptied)
{
    const auto fight = [&]
    {
        WalkIn();
        KillAll();
        application.RunFrame();
    };
    const auto emptyChest = [&]
    {
        // Looked up at each call, since ComeBackAfter has built another camp in the meantime.
        const auto chest = camp->GetTransform().Find("Loot 3/Chest")->GetComponent<LootObject>();
        chest->Open();
        int items = 0;
        for (int cell = 0; cell < chest->CountOpenStart(); ++cell)
        {
            items += chest->ItemsContainer().IsHasItemInCell(cell);
            chest->ItemsContainer().ClearCell(cell);
        }
        Find<Views::ViewsSystem>()->HideAll();
        return items;
    };
    // 50 + 15 = 65 minutes lie between two wins, enough for new guards. After the third win the
    // chest is emptied only 15 minutes before the next fight, and still the fourth win has to fill
    // it with 5 items again.
    for (int level = 1; level <= 3; ++level)
    {
        fight();
        ComeBackAfter(50);
        if (level == 3)
        {
            EXPECT_EQ(emptyChest(), 5);
        }
        ComeBackAfter(15);
    }
    fight();
    EXPECT_EQ(emptyChest(), 5);
    EXPECT_EQ(emptyChest(), 0) << "only a win fills it";
}

TEST_F(Camp, ChestsThatWereLeftThereStandBesideTheNextOnes)
{
    // The argument includes inactive objects, so the chests of later wins are compared as well,
    // before a single fight has taken place.
    const auto chests = camp->GetComponentsInChildren<LootObject>(true);
    EXPECT_EQ(chests.size(), 5u);
    for (const auto& chest : chests)
        for (const auto& other : chests)
            EXPECT_TRUE(
                chest == other ||
                glm::distance(chest->GetTransform().Position(), other->GetTransform().Position()) > 1.1f)
                << chest->GetTransform().Parent()->Name() << ", " << other->GetTransform().Parent()->Name();
}

TEST_F(CreatureSpawners, WavesGoForThePlayerAndEachOfThemCounts)
{
    const Ref<GameObject> ambush = AddObjects(R"([{"name": "Ambush", "position": [0, 0, 18], "rotation": [0, 0, 0],
        "SpawnEnemiesActivatable": {"_enemyActivatableSpawner": "."},
        "EnemyActivatableSpawner": {"_container": ".", "_data": {"_uuid": "00112233445566778899aabbccddeeff"}, "_waves": [
            {"_enemyID": "zombie_base", "_count": 1}, {"_enemyID": "crab_normal", "_count": 2, "_spawnDelay": 4},
            {"_enemyID": "skeleton_lite", "_count": 1, "_spawnDelay": 4}]}}])")
                                       .front();
    const auto spawner = ambush->GetComponent<EnemyActivatableSpawner>();
    SetHour(12);
    ambush->GetComponent<Activatable>()->OnActivate();
    application.Run(2);
    // Switching the ambush off interrupts the first wave without a death, and that must not pass
    // for a kill.
    ambush->SetActive(false);
    application.Run(10);
    EXPECT_EQ(spawner->KilledEnemies, 0) << "nobody was killed";
    ambush->SetActive(true);
    // 17 seconds leave room for the two later waves with their delays of 4 seconds each. Then 1 +
    // 2 + 1 = 4 enemies have to be alive at once, so none of the waves was lost by the
    // interruption.
    for (int i = 0; i < 17; ++i)
    {
        Find<PlayerHealthModel>()->RefillHealth();
        application.Run(1);
    }
    ASSERT_EQ(CountOf(ambush), 4u);
    for (const auto& enemy : ambush->GetComponentsInChildren<EnemyHealthModel>())
    {
        EXPECT_LT(glm::length(enemy->GetTransform().Position() - player->Position()), 12);
        enemy->GetGameObject().GetComponent<IDamageable>()->Damage(1000, player->GetGameObject());
    }
    application.Run(5);
    EXPECT_EQ(spawner->KilledEnemies, 4);
    EXPECT_EQ(spawner->ProgressStatus(), ProgressStatus::WaitForResetProgress);
}
