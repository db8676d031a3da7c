/*
 * Plays the attack that a town hall upgrade sets off, from its waves of enemies to victory or
 * defeat. The fixture first builds the hall to level 1, because the attack belongs to the step to
 * level 2. Tests then start the attack, let time pass and kill enemies directly, reading the count
 * from VillageAttackModel and the living enemies from the runtime set of EnemiesSpawnModel.
 * Setting the health of the hall to 0 loses the attack, which some tests use to end one and begin
 * the next. Towers, fences and the gate are tried on the same ground.
 */
#include "base/attacks/EnemiesSpawnModel.h"
#include "base/attacks/VillageAttackModel.h"
#include "base/building/BuildingHealthModel.h"
#include "base/village/HouseBuilding.h"
#include "base/village/VillageBuildingModel.h"
#include "control/combat/IDamageable.h"
#include "control/player/ScenePoints.h"
#include "control/WorldTest.h"
#include "core/ids/EnvironmentSceneID.h"
#include "core/ids/ViewConfigID.h"
#include "core/ids/WorldObjectID.h"
#include "creatures/enemies/EnemiesGroup.h"
#include "creatures/enemies/EnemyDamageReciver.h"
#include "creatures/Target.h"
#include "engine/math/Math.h"
#include "engine/navigation/Navigation.h"
#include "engine/text/Format.h"
#include "engine/ui/Label.h"
#include "persistence/StorageModel.h"
#include "ui/cinematic/CinematicModel.h"
#include "ui/messages/NotificationContainerViewModel.h"
#include "vitals/health/PlayerHealthModel.h"
#include "world/objects/WorldObjectCreator.h"

using namespace Game;
using namespace Game::Models;

namespace
{
class VillageAttack : public WorldTest
{
protected:
    VillageAttack()
    {
        Prepare();
        hall->StartBuildingProcess(false);
        hall->CompleteBuildingProcess();
        application.Run(0.2);
    }
    // Runs at the start and after each restart, since hall and attack must then be looked up in
    // the new game. The player is moved first and gets half a second before the lookup.
    void Prepare()
    {
        player->SetPosition({48, 3.2f, -24});
        application.Run(0.5);
        hall = Find<VillageBuildingModel>()->Townhall();
        attack = Find<VillageAttackModel>();
    }
    // Saving comes first, or the new game wouldn't know of the attack. The world must be loaded
    // before Prepare() can move the player and find the hall.
    void PlayAnew()
    {
        Find<Core::Storage::StorageModel>()->SaveChanged();
        Restart();
        WaitUntilLoaded();
        Prepare();
    }
    // Unlike PlayAnew(), this doesn't look up the hall again. A test that comes back to the island
    // must ask VillageBuildingModel for it, while attack stays usable in the other scene.
    void GoTo(EnvironmentSceneID place)
    {
        scenes->TransitionToEnvironment(place, true);
        WaitUntilLoaded();
        application.Run(0.5);
    }
    // Returns a copy of the list, so killing an enemy doesn't disturb a loop over it.
    std::vector<Ref<Signalwork::EnemyContext>> Enemies() const
    {
        return Find<EnemiesSpawnModel>()->EnemiesRuntimeSet()->Items;
    }
    // Kills enemies until only this many are left.
    void KillUntil(int left)
    {
        // One enemy is killed in each round, so the count isn't overshot. When the field is empty
        // between two waves, the round just lets 0.3 seconds pass. After 300 rounds, 90 seconds of
        // game time, it gives up.
        for (int i = 0; i < 300 && attack->EnemiesLeft > left; ++i)
        {
            // Keeps the player alive, so that his death doesn't disturb the attack.
            Find<PlayerHealthModel>()->SetHealth(100);
            if (const auto enemies = Enemies(); !enemies.empty())
                enemies.front()->GetComponent<IDamageable>()->Damage(1000, {});
            application.Run(0.3);
        }
        // A failed ASSERT leaves only this helper; the test that called it goes on.
        ASSERT_EQ(attack->EnemiesLeft, left);
    }
    // The label is known by the name of its parent. The text "no panel" lets a test also check
    // that the panel has gone.
    std::string Panel() const
    {
        for (const auto& label : SceneManager::Current().FindObjectsOfType<Label>())
            if (label->GetTransform().Parent() && label->GetTransform().Parent()->GetGameObject().Name() == "Enemies")
                return label->GetText();
        return "no panel";
    }

    Ref<HouseBuilding> hall;
    Ref<VillageAttackModel> attack;
};
} // namespace

TEST_F(VillageAttack, TheTownHallGrowsWhenAllWavesAreBeaten)
{
    ASSERT_EQ(hall->Level(), 1);
    attack->StartTownHallUpgrade();
    application.Run(4);
    // 12 enemies belong to the whole attack, but only the first wave of 3 is on the field.
    EXPECT_EQ(Panel(), "12 / 12");
    EXPECT_EQ(Enemies().size(), 3u);
    // One enemy left is still an attack. The hall must not grow before the last one is dead.
    KillUntil(1);
    EXPECT_EQ(hall->Level(), 1);
    EXPECT_TRUE(attack->AttackModeActive());
    KillUntil(0);
    application.Run(0.2);
    EXPECT_EQ(hall->Level(), 2);
    EXPECT_FALSE(attack->AttackModeActive());
    application.Run(1);
    EXPECT_EQ(Panel(), "no panel");

    const auto cutscene = Find<CinematicModel>();
    ASSERT_TRUE(cutscene->CinematicStarted());
    // The limit of 900 frames keeps a film that doesn't end from hanging the test.
    for (int frame = 0; frame < 900 && cutscene->CinematicStarted(); ++frame)
        application.RunFrame();
    const auto notices = Find<NotificationContainerViewModel>();
    // The notice has to come up after the film, within 2 seconds, and be gone again 2 seconds
    // later.
    application.Run(2);
    ASSERT_TRUE(notices->IsHasCurrent()) << "nobody could read that the attack is over";
    EXPECT_EQ(notices->DataCurrent()->ViewConfigID, ViewConfigID::AttackSessionCompleted);
    application.Run(2);
    EXPECT_FALSE(notices->IsHasCurrent());
}

TEST_F(VillageAttack, OnlyFiveOfThoseWhoMeetThePlayerFightHim)
{
    const auto fighters = [this]
    { return std::ranges::count_if(Enemies(), [](const auto& enemy) { return enemy->GoesForPlayer(); }); };
    // The player is healed before each frame, as eight attackers stand around him for many
    // seconds.
    const auto run = [this](double seconds)
    {
        for (const double end = Time::Now() + seconds; Time::Now() < end; application.RunFrame())
            Find<PlayerHealthModel>()->RefillHealth();
    };
    run(8); // nobody notices him until a moment after the film about the town hall
    std::vector<Ref<GameObject>> attackers;
    for (int i = 0; i < 8; ++i)
    {
        // Eight places on a circle of radius 3, 45 degrees apart: i = 2 turns (0, 0, 3) by 90
        // degrees to (3, 0, 0).
        const Vector3 place = Place() + Math::FromEuler(0, 45.0f * static_cast<float>(i), 0) * Vector3(0, 0, 3);
        const Ref<GameObject> attacker = AddObjects(Text::Format(
            R"([{{"template": "SmallBesieger", "position": [{0}, {1}, {2}]}}])", place.x, place.y, place.z))[0];
        attacker->GetComponent<Signalwork::EnemyContext>()->SetAttackShelter(true);
        // Puts the attacker into the runtime set that Enemies() reads. Otherwise fighters()
        // wouldn't count it.
        attacker->AddComponent<Signalwork::EnemiesGroup>().SetRuntimeSet(
            Find<EnemiesSpawnModel>()->EnemiesRuntimeSet());
        attackers.push_back(attacker);
    }
    run(12); // until the others have ended their first blow
    EXPECT_EQ(fighters(), 5);
    // The five fighters are removed at once, which frees their places. The player is moved next to
    // those who held back and ends up beside the last of them, and 8 - 5 = 3 may now fight.
    for (const Ref<GameObject>& attacker : attackers)
        if (attacker->GetComponent<Signalwork::EnemyContext>()->GoesForPlayer())
            DestroyNow(attacker);
        else
            player->SetPosition(attacker->GetTransform().Position() + Vector3(1, 0.1f, 0));
    run(8);
    EXPECT_EQ(fighters(), 3) << "now they may";
}

TEST_F(VillageAttack, IsLostWhenTheTownHallFalls)
{
    attack->StartTownHallUpgrade();
    application.Run(1);
    KillUntil(8); // in the second wave
    ASSERT_FALSE(Enemies().empty());
    // The fall of the hall ends everything together: the enemies vanish, the upgrade is dropped
    // and the hall keeps level 1.
    hall->GetComponent<BuildingHealthModel>()->SetHealth(0);
    application.Run(0.2);
    EXPECT_TRUE(Enemies().empty());
    EXPECT_EQ(hall->Level(), 1);
    EXPECT_FALSE(hall->IsBuildingProcess());
    EXPECT_FALSE(attack->AttackModeActive());
    const float ground = hall->GetTransform().Position().y;
    EXPECT_NEAR(hall->GetTransform().Find("1/Look/Ruin")->Position().y, ground, 0.01f) << "it grows out of the ground";
    // Long enough for another wave to appear if the attack were still going on, and for the hall
    // to be whole again.
    application.Run(20);
    EXPECT_TRUE(Enemies().empty());
    EXPECT_NEAR(hall->GetTransform().Find("1/Look/Whole")->Position().y, ground, 0.01f) << "it is sunk when repaired";
}

TEST_F(VillageAttack, GoesOnAtItsWave)
{
    attack->StartTownHallUpgrade();
    application.Run(1);
    attack->SetWaveIndex(-1); // as in a damaged save
    PlayAnew();
    application.Run(1);
    KillUntil(8); // 3 of the first wave, 1 of the second
    PlayAnew();
    // A wave that was begun starts over. Of 12 enemies the 3 of the first wave stay beaten, but
    // the one killed in the second is back, so 9 are left and not 8.
    EXPECT_EQ(attack->EnemiesLeft, 9);
    application.Run(1);
    EXPECT_EQ(Enemies().size(), 3u);

    GoTo(EnvironmentSceneID::Church);
    EXPECT_TRUE(Enemies().empty());
    EXPECT_TRUE(attack->AttackModeActive());
    // The attack stays active in the other scene, but no enemies may appear there, even after ten
    // seconds.
    application.Run(10);
    EXPECT_TRUE(Enemies().empty());
    GoTo(EnvironmentSceneID::MainIsland);
    player->SetPosition({48, 3.2f, -24});
    application.Run(1);
    EXPECT_EQ(attack->EnemiesLeft, 9);
    EXPECT_EQ(Enemies().size(), 3u);
    KillUntil(0);
    application.Run(0.2);
    // The hall is asked for again, because the island was loaded anew after hall was looked up.
    EXPECT_EQ(Find<VillageBuildingModel>()->Townhall()->Level(), 2);
}

// Without a defender the attackers must reach the hall and damage it.
TEST_F(VillageAttack, TheyReachTheTownHall)
{
    player->SetPosition({30, 3.5f, -40});
    attack->StartTownHallUpgrade();
    const auto health = hall->GetComponent<BuildingHealthModel>();
    // Stops at the first harm to the hall, or after 90 seconds.
    for (int second = 0; second < 90 && health->Health() == health->HealthMax(); ++second)
    {
        application.Run(1);
        Find<PlayerHealthModel>()->SetHealth(100);
    }
    EXPECT_LT(health->Health(), health->HealthMax());
}

TEST_F(VillageAttack, TheFencesAndTheGateHoldThemUp)
{
    std::vector<Ref<HouseBuilding>> walls;
    // The order matters: walls[1], the southern fence, is the one brought down further below.
    for (const char* const name : {"Village/Gate", "Village/Fence south", "Village/Fence north"})
        walls.push_back(SceneManager::Current().FindByName(name)->GetComponent<HouseBuilding>());
    // Adds up the distances between the corners of the path to a point at the hall. The path must
    // be complete, as the length of a partial one would say nothing about the way in.
    const auto wayIn = [](const Vector3& from)
    {
        NavMeshPath path;
        Navigation::Current().CalculatePath(from, {36, 2.9f, -25}, path);
        EXPECT_EQ(path.status, NavMeshPath::Status::Complete);
        float length = 0;
        for (std::size_t i = 1; i < path.corners.size(); ++i)
            length += Math::Distance(path.corners[i - 1], path.corners[i]);
        return length;
    };
    // Starts an attack and counts the seconds until the hall is first harmed, at most 90. The hall
    // must be whole when this is called, or the count ends at 0.
    const auto secondsToTheHall = [&]
    {
        const auto health = hall->GetComponent<BuildingHealthModel>();
        attack->StartTownHallUpgrade();
        int seconds = 0;
        for (; seconds < 90 && health->Health() == health->HealthMax(); ++seconds)
            application.Run(1);
        return seconds;
    };
    player->SetPosition({62, 3.5f, -58});
    application.Run(8); // the scene of the new hall has hidden the player until now
    player->GetComponent<Game::Target>()->SetEnabled(false); // boars live there
    const int without = secondsToTheHall();
    // Ends the first attack, so that the second can be timed with the walls standing. The 3
    // seconds after the building give the hall time to be repaired.
    hall->GetComponent<BuildingHealthModel>()->SetHealth(0);
    for (const Ref<HouseBuilding>& wall : walls)
    {
        wall->StartBuildingProcess(false);
        wall->CompleteBuildingProcess();
    }
    application.Run(3);
    // This point is about 18 units from the target in a straight line, so less than 22 means going
    // through the gate.
    const Vector3 road(18, 2.8f, -26);
    EXPECT_LT(wayIn(road), 22) << "the gate is open";

    EXPECT_GT(secondsToTheHall(), without + 15);
    EXPECT_TRUE(std::ranges::any_of(
        walls, [](const auto& wall) { return wall->template GetComponent<BuildingHealthModel>()->IsDead(); }));
    // Mends what the attackers broke. The attack is still on, so the gate is closed and each way
    // in must be at least 25 longer than the straight line.
    for (const Ref<HouseBuilding>& wall : walls)
        wall->GetComponent<BuildingHealthModel>()->SetHealth(100);
    application.Run(2);
    for (const Ref<Transform>& point : SceneManager::Current().FindObjectOfType<ScenePoints>()->Points())
        EXPECT_GT(wayIn(point->Position()), Math::Distance(point->Position(), {36, 2.9f, -25}) + 25) << "the long way";
    walls[1]->GetComponent<BuildingHealthModel>()->SetHealth(0);
    application.Run(2);
    EXPECT_LT(wayIn(road), 30) << "over the ruin of a fence";
    // The fall of the hall ends the attack, and the gate opens again for the short way.
    hall->GetComponent<BuildingHealthModel>()->SetHealth(0);
    application.Run(2);
    EXPECT_LT(wayIn(road), 22) << "the attack is over";
}

// Each tower alone, from where it stands, shoots an enemy at the far side of the hall.
TEST_F(VillageAttack, TheTowersReachTheTownHallAtEachLevel)
{
    for (const char* const name : {"Village/Tower south", "Village/Tower north"})
    {
        const auto tower = SceneManager::Current().FindByName(name)->GetComponent<HouseBuilding>();
        const Vector3 from = tower->GetTransform().Position();
        // Begins at the tower itself, at distance 0, so the first side is taken in any case. Each
        // later one replaces it only if it is farther from the tower.
        Vector3 place = from;
        for (const Vector3& side : {Vector3(0, 0, 6), Vector3(0, 0, -6), Vector3(6.5f, 0, 0), Vector3(-6.5f, 0, 0)})
            if (const Vector3 other = hall->GetTransform().TransformPoint(side);
                Math::Distance(other, from) > Math::Distance(place, from))
                place = other;
        for (int level = 1; level <= 3; ++level)
        {
            // The same tower is built up further in each round, so the levels must come in the
            // order 1, 2, 3.
            tower->StartBuildingProcess(false);
            tower->CompleteBuildingProcess();
            application.Run(0.2);
            ASSERT_EQ(tower->Level(), level);
            // This enemy keeps its healing, unlike a fully passive one, so the lowest health seen
            // is compared instead of the last.
            const Ref<GameObject> enemy =
                AddObjects(R"([{"template": "SmallBesieger", "BehaviourTree": {"enabled": false},
                "NavMeshAgent": {"enabled": false}}])")
                    .front();
            enemy->GetTransform().SetPosition(place);
            const auto health = enemy->GetComponent<IHealth>();
            float least = health->Health(); // it heals after a while
            for (int second = 0; second < 10; ++second, least = std::min(least, health->Health()))
                application.Run(1);
            EXPECT_LT(least, health->HealthMax()) << name << ", level " << level;
            DestroyNow(enemy);
        }
        tower->GetGameObject().SetActive(false); // so that only the other one shoots
    }
}

// Attackers break through things that block their way, and leave others alone.
TEST_F(VillageAttack, AClosedRingOnlyHoldsThemUp)
{
    const Vector3 centre = hall->GetTransform().Position();
    // Moves the place to walkable ground within 5 units, or keeps it as given if there is none.
    const auto put = [](WorldObjectID kind, const Vector3& place, const Quaternion& turn)
    {
        return Ref(Find<WorldObjectCreator>()->Create(
            kind, Navigation::Current().SamplePosition(place, 5).value_or(place), turn));
    };
    player->SetPosition({30, 3.5f, -40});
    // Stands far from the hall and in nobody's way. It must still exist at the end, after both
    // rings have been attacked.
    const auto lonely = put(WorldObjectID::defense_wall_wood_middle, {-20, 4, -80}, glm::identity<Quaternion>());
    const auto health = hall->GetComponent<BuildingHealthModel>();
    // 44 walls on a circle of radius 15 stand about 2.1 units apart, 40 boxes on one of radius 8
    // about 1.3, close enough to shut the ring.
    for (const auto& [piece, pieces, radius] :
         {std::tuple(WorldObjectID::defense_wall_wood_middle, 44, 15.0f),
          std::tuple(WorldObjectID::items_box_wooden_large, 40, 8.0f)})
    {
        SCOPED_TRACE(NameOf(piece));
        std::vector<Ref<WorldObjectModel>> ring;
        for (int i = 0; i < pieces; ++i)
        {
            // One turn both places the piece and faces it outwards: of 44 pieces, number 11 is at
            // 90 degrees.
            const Quaternion turn = Math::FromEuler(0, 360.0f * static_cast<float>(i) / static_cast<float>(pieces), 0);
            ring.push_back(put(piece, centre + turn * Vector3(0, 0, radius), turn));
        }
        application.Run(1);
        attack->StartTownHallUpgrade();
        // Allows 240 seconds, more than for an open way, as the attackers have to break through
        // first.
        for (int second = 0; second < 240 && health->Health() == health->HealthMax(); ++second)
        {
            application.Run(1);
            Find<PlayerHealthModel>()->SetHealth(100);
        }
        EXPECT_LT(health->Health(), health->HealthMax());
        health->SetHealth(0); // the attack is over
        // Pieces that were broken through have left empty references, so only the rest is cleared
        // away before the next ring.
        for (const auto& object : ring)
            if (object)
                Destroy(object->GetGameObject());
        application.Run(1);
    }
    EXPECT_TRUE(lonely);
}
