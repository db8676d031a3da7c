/*
 * Lets enemies loose on a player among building pieces and checks whether he is hurt, which pieces
 * suffer and where the creatures go. The helpers put huts, homes and rings around the origin, and
 * IsHurtWithin runs the game until the first wound or the end of its time. The order matters:
 * build, place the player, let the game run for a second or so until the navigation mesh knows the
 * walls, and only then make the enemy. A reference to a piece turns null when the piece is
 * destroyed, and that is how the tests see that a wall has fallen. Tests with several rounds clear
 * away what would get in the way of the next, as they all use the same ground.
 */
#include "base/building/ConstructionTest.h"
#include "control/scenes/PlayerScenesModel.h"
#include "core/IHealth.h"
#include "core/state_machine/State.h"
#include "creatures/health/EnemyHealthModel.h"
#include "creatures/states/Targets.h"
#include "creatures/Target.h"
#include "engine/files/Json.h"
#include "engine/navigation/NavMeshAgent.h"
#include "engine/scene/Template.h"
#include "vitals/food/PlayerFoodModel.h"
#include "vitals/health/PlayerHealthModel.h"
#include "vitals/water/PlayerWaterModel.h"
#include "world/interactables/Doors.h"
#include "world/time/GameTimeModel.h"

using namespace Game;
using namespace Game::Models;

namespace
{
// The player stands among walls, and enemies try to reach him.
class Walls : public ConstructionTest
{
protected:
    using Objects = std::vector<Ref<GameObject>>;

    Walls()
    {
        Find<PlayerFoodModel>()->CantHunger(true); // so that only enemies hurt the player
        Find<PlayerWaterModel>()->CantThirst(true);
    }
    // The heading is in degrees about the vertical axis. Enemies that start at positive z get 180,
    // so that they face the origin.
    static GameObject& Make(const char* name, const Vector3& position, float heading = 0)
    {
        return Instantiate(Assets::Current().FindTemplate(name), position, Math::FromEuler(0, heading, 0));
    }
    // A hut of one cell around the origin.
    static Objects MakeHut(const char* wall = "construction_wood_wall_solid", int storeys = 1)
    {
        // Others rely on this order: the foundation is 0, the roof 1, and the walls follow from 2,
        // the first of them towards positive z. With a second storey, its roof is 6 and its walls
        // are 7 to 10.
        Objects hut{Make("construction_wood_foundation_square", {})};
        for (int storey = 0; storey < storeys; ++storey)
        {
            // The top of the foundation is at 0.3 and a storey is 2.8 high, so the second floor
            // lies at 3.1, where the roof of the first storey is, and its own roof at 5.9.
            const float floor = 0.3f + 2.8f * static_cast<float>(storey);
            hut.emplace_back(Make("construction_wood_roof_square", {0, floor + 2.8f, 0}));
            // The offset turns along with the wall, so the four stand 1.5 from the middle on the
            // sides of a cell of 3 metres.
            for (const float heading : {0.0f, 90.0f, 180.0f, 270.0f})
                hut.emplace_back(Make(wall, Math::FromEuler(0, heading, 0) * Vector3(0, floor, 1.5f), heading));
        }
        return hut;
    }
    // The same with a doorway that faces the heading, on a foundation at this height.
    static Objects MakeHome(float heading, float height)
    {
        Objects hut = MakeHut();
        // Index 2 is the wall towards positive z. The doorway takes over its slot, so the list
        // still names all six parts.
        DestroyNow(hut[2]);
        hut[2] = Make("construction_wood_wall_door", {0, 0.3f, 1.5f});
        Turn(hut, heading, height);
        return hut;
    }
    // Turns the parts about the origin of the world, not about the middle of the building, so the
    // hut must still stand where MakeHut put it.
    static void Turn(const Objects& hut, float heading, float height)
    {
        const Quaternion turn = Math::FromEuler(0, heading, 0);
        for (const Ref<GameObject>& part : hut)
        {
            Transform& place = part->GetTransform();
            // Both values are worked out from the old place before the call changes it.
            place.SetPositionAndRotation(turn * place.Position() + Math::Up * height, turn * place.Rotation());
        }
    }
    static Objects MakePalisade()
    {
        Objects ring;
        // Six pieces, from 0 to 300 degrees; 360 would double the first.
        for (float heading = 0; heading < 360; heading += 60)
            ring.emplace_back(
                Make("defense_wall_wood_middle", Math::FromEuler(0, heading, 0) * Vector3(0, 0, 2), heading));
        return ring;
    }
    // A ring around the origin. The gate is its first piece.
    static Objects MakeYard(const char* gate, float heading = 0)
    {
        constexpr int pieces = 16;
        Objects yard;
        for (int i = 0; i < pieces; ++i)
        {
            // Each piece turns 22.5 degrees further. At this radius a side of the ring is 2 * 5.95
            // * tan(11.25°), about 2.37 metres, so a change to the radius or the number opens gaps
            // or makes the pieces overlap.
            const float turn = heading + 360.0f * static_cast<float>(i) / pieces;
            yard.emplace_back(Make(
                i == 0 ? gate : "defense_wall_wood_high", Math::FromEuler(0, turn, 0) * Vector3(0, 0, 5.95f), turn));
        }
        return yard;
    }
    // Passes over references that are already null, as enemies may have broken some of the pieces.
    static void Destroy(const Objects& objects)
    {
        for (const Ref<GameObject>& object : objects)
            if (object)
                DestroyNow(object);
    }
    // Counts from the same day each time, two whole days after the start. Going from 22 to 6
    // therefore sets the clock back by 16 hours rather than on to the next morning.
    static void SetHour(float hour)
    {
        const auto clock = Find<GameTimeModel>();
        clock->SetTicks(clock->DayDurationTicks() * 2 + clock->GetHourTicks(hour));
        clock->SetEnviroTicks(clock->Ticks());
    }
    // Fills up the health first, so earlier wounds don't count, and returns at the first loss. A
    // result of false costs the whole time, so long limits are only cheap where a wound is
    // expected. Any loss counts, whatever its cause.
    bool IsHurtWithin(double seconds)
    {
        const auto health = Find<PlayerHealthModel>();
        health->SetHealth(health->HealthMax());
        for (double time = 0; time < seconds && health->Health() == health->HealthMax(); time += 0.1)
            application.Run(0.1);
        return health->Health() < health->HealthMax();
    }
};
} // namespace

TEST_F(Walls, ProtectThePlayerInsideUntilOneFalls)
{
    const struct
    {
        const char* kind;
        bool breaksWalls;
    } enemies[] = {{"animal_wolf", false}, {"boar", false}, {"skeleton_kamikadze", false}, {"troll", true}};
    // The plus turns the lambda into a plain function pointer, so that both entries have the same
    // type. MakeHut itself wouldn't fit, as its default arguments aren't part of its type.
    for (const auto make : {&MakePalisade, +[] { return MakeHut(); }})
        for (const Vector3& place : {Vector3(), Vector3(0, 0, 1), Vector3(0.9f, 0, 0.9f), Vector3(0, 0, -1)})
            for (const auto& [kind, breaksWalls] : enemies)
            {
                SCOPED_TRACE(testing::Message() << kind << " at " << place.x << ", " << place.z);
                const Objects walls = make();
                // Just above the foundation, whose top is at 0.3; within the palisade he drops to
                // the ground.
                player->SetPosition(place + Vector3(0, 0.35f, 0));
                application.Run(1.5); // until the navigation mesh knows the walls
                const Ref<GameObject> enemy = Make(kind, {0, 0, 6}, 180);
                // Checks both ways: the troll must get through within 90 seconds, and the others
                // must not hurt him in 10.
                EXPECT_EQ(IsHurtWithin(breaksWalls ? 90 : 10), breaksWalls);
                // Only asks for a fallen piece where the enemy breaks walls; for the others it
                // says nothing.
                EXPECT_TRUE(!breaksWalls || std::ranges::count(walls, nullptr) > 0);
                Destroy(walls);
                // The enemy may be gone by now, for which the reference is tested.
                if (enemy)
                    DestroyNow(enemy);
            }
}

TEST_F(Walls, HaveDoorwaysByWhichHuntersComeInInsteadOfBreakingThem)
{
    const struct
    {
        float rise;   // of the ground, for each metre
        float height; // of the foundation
        bool isWay;   // not if it is too high for the player as well
    } places[] = {{0, 0, true}, {0, 0.4f, true}, {0.2f, 0.02f, true}, {0, 1.1f, false}};
    int turn = 0;
    for (const auto& [rise, height, isWay] : places)
    {
        // Lifts him clear before the ground is replaced. The slope passes through height 0 at the
        // origin, whatever its rise.
        player->SetPosition({0, 2 + height, 0});
        SetUpGround(rise);
        for (const auto& [kind, fits] :
             {std::pair("skeleton_lite", true),
              {"skeleton_warrior", true},
              {"zombie_base", true},
              {"NightWolf", true},
              {"boar", true},
              {"animal_bear", false}})
        {
            // The checks below want the home undamaged, which wouldn't hold for these.
            if (!isWay && std::string_view(kind).starts_with("skeleton"))
                continue; // they break in
            // Each round faces another way: 47, 94, 141 and so on. Skipped rounds don't use up a
            // number.
            const float heading = 47.0f * static_cast<float>(++turn);
            SCOPED_TRACE(testing::Message() << kind << ", " << rise << ", " << height << ", towards " << heading);
            SetHour(22);
            const Objects home = MakeHome(heading, height);
            const Quaternion facing = Math::FromEuler(0, heading, 0);
            player->SetPosition(facing * Vector3(0, 0, -0.6f) + Math::Up * (height + 0.35f));
            application.Run(1.2);
            Objects pack;
            for (const float aside : {-1.0f, 1.0f})
            {
                // In front of the doorway, one on each side of its middle. The ground rises along
                // z, so at z = 7 with a rise of 0.2 they start at a height of 1.4.
                const Vector3 place = facing * Vector3(aside, 0, 7);
                pack.emplace_back(Make(kind, {place.x, place.z * rise, place.z}, heading + 180));
            }
            const auto health = Find<PlayerHealthModel>();
            health->SetHealth(health->HealthMax());
            int sunk = 0; // frames
            // Ten seconds at most, and less once he is hurt.
            for (int frame = 0; frame < 300 && health->Health() == health->HealthMax(); ++frame)
            {
                application.RunFrame(1.0 / 30);
                for (const Ref<GameObject>& one : pack)
                {
                    // Undoes the heading, so that the home lies along the axes again; the height
                    // isn't changed by this.
                    const Vector3 place = glm::inverse(facing) * one->GetTransform().Position();
                    // The floor is 0.3 above the height of the foundation, so a creature counts as
                    // sunk when it is over 0.2 below the floor and well inside the walls. Both
                    // creatures add to the same sum.
                    sunk += std::abs(place.x) < 1 && std::abs(place.z) < 1 && place.y < height + 0.1f;
                }
            }
            // A wound is wanted only if the creature fits through the doorway and the doorway can
            // be reached; the bear must stay out even on level ground.
            EXPECT_EQ(health->Health() < health->HealthMax(), fits && isWay);
            EXPECT_LT(sunk, 5) << "they wade through the floor";
            // This holds for those that stay outside too: they mustn't take to the walls instead.
            for (const Ref<GameObject>& part : home)
                EXPECT_EQ(part->GetComponent<IHealth>()->Health(), part->GetComponent<IHealth>()->HealthMax());
            Destroy(pack);
            Destroy(home);
        }
    }
}

TEST_F(Walls, HaveDoorwaysThatADoorOrABarricadeShuts)
{
    for (const char* const kind : {"defense_door_wood", "defense_barricade_wood"})
        for (const float heading : {0.0f, 20.0f, 45.0f})
            for (const Vector3& place : {Vector3(0.2f, 0.3f, 1), Vector3(-0.2f, 0, 2.1f)}) // in the hut, and before it
            {
                SCOPED_TRACE(testing::Message() << kind << " towards " << heading << ", at " << place.z);
                SetHour(22);
                const Quaternion facing = Math::FromEuler(0, heading, 0);
                Objects home = MakeHome(heading, 0);
                // The place is given for a home that faces z and is turned with it. The doorway is
                // at 1.5, so 1 is behind it, on the floor, and 2.1 before it, on the ground. As
                // the last part, it can be found with back() and goes with the home.
                home.emplace_back(Make(kind, facing * place, heading));
                player->SetPosition(facing * Vector3(0, 0, -0.6f) + Math::Up * 0.35f);
                application.Run(1.2);
                // Each attempt has a wolf of its own that starts outside, so the first one can't
                // already be at the door when it opens.
                const auto isEntered = [&](double seconds)
                {
                    const Ref<GameObject> wolf = Make("NightWolf", facing * Vector3(0, 0, 6), heading + 180);
                    const bool isHurt = IsHurtWithin(seconds);
                    DestroyNow(wolf);
                    return isHurt;
                };
                EXPECT_FALSE(isEntered(6));
                // The barricade has no opener, so for it the test ends with the shut doorway.
                if (const auto door = home.back()->GetComponentInChildren<ManualDoorOpener>())
                {
                    // Each call switches between open and shut.
                    door->InteractDoor(player->GetTransform());
                    application.Run(0.5);
                    EXPECT_TRUE(isEntered(10)) << "it is open";
                }
                Destroy(home);
            }
}

TEST_F(Walls, HaveGatesThatLetNobodyInWhileTheyAreShut)
{
    for (const char* const kind : {"defense_door_wood", "defense_door_stone"})
        for (const float heading : {0.0f, 20.0f, 45.0f, 70.0f})
        {
            SCOPED_TRACE(testing::Message() << kind << " towards " << heading);
            // The gate lies towards the heading, and the enemies start 10 metres out in the same
            // direction, so it is the nearest piece to them.
            const Objects yard = MakeYard(kind, heading);
            const auto gate = yard.front()->GetComponentInChildren<ManualDoorOpener>();
            player->SetPosition({0, 0.05f, 0});
            application.Run(1.5);
            const auto isReachedBy = [&](const char* enemy, double seconds)
            {
                const Ref<GameObject> made =
                    Make(enemy, Math::FromEuler(0, heading, 0) * Vector3(0, 0, 10), heading + 180);
                const bool isHurt = IsHurtWithin(seconds);
                DestroyNow(made);
                return isHurt;
            };
            EXPECT_FALSE(isReachedBy("animal_wolf", 8));
            gate->InteractDoor(player->GetTransform());
            application.Run(1);
            EXPECT_TRUE(isReachedBy("animal_wolf", 15)) << "it is open";
            // The second call shuts the gate again; the two checks that follow depend on it.
            gate->InteractDoor(player->GetTransform());
            application.Run(1);
            EXPECT_FALSE(isReachedBy("zombie_base", 8));
            // For a heading above 0 the condition is already true and no troll is made, which
            // spares up to 90 seconds of game time. It comes last because it breaks the yard.
            EXPECT_TRUE(heading > 0 || isReachedBy("troll", 90)) << "it breaks in";
            Destroy(yard);
        }
}

TEST_F(Walls, HaveGatesThatCanBeShutInTheFaceOfAWolf)
{
    const Objects yard = MakeYard("defense_door_wood");
    const auto gate = yard.front()->GetComponentInChildren<ManualDoorOpener>();
    player->SetPosition({0, 0.05f, 0});
    application.Run(1.5);
    for (const float distance : {1.0f, 1.5f, 2.0f})
    {
        // Opens the gate, which is shut at the start of each round; the call further down shuts it
        // again. An extra call between them would turn the following rounds round.
        gate->InteractDoor(player->GetTransform());
        application.Run(1);
        const Ref<GameObject> wolf = Make("animal_wolf", {0, 0, 11}, 180);
        const Transform& place = wolf->GetTransform();
        // The gate is at 5.95, so with a distance of 1 it is shut once the wolf has come to about
        // 6.95.
        const float outside = yard.front()->GetTransform().Position().z;
        for (int frame = 0; frame < 600 && place.Position().z > outside + distance; ++frame)
            application.RunFrame();
        // Stops the test if the wolf never came, since the shut gate would then prove nothing.
        ASSERT_LT(place.Position().z, outside + distance);
        gate->InteractDoor(player->GetTransform());
        EXPECT_FALSE(IsHurtWithin(5)) << distance;
        DestroyNow(wolf);
    }
}

TEST_F(Walls, KeepOutCreaturesWhosePostsTheyCover)
{
    Find<PlayerScenesModel>()->EnvironmentLoaded();
    SetHour(22);
    const struct
    {
        const char* what;
        Objects (*make)();
        // The creature must be at least this far from the origin, and less than 4 metres further.
        float size; // from its middle to its walls
    } homes[] = {
        {"a hut", [] { return MakeHut(); }, 1.5f},
        {"a hut that is open on one side",
         []
         {
             const Objects hut = MakeHut();
             // Takes out the wall at 270 degrees. Its null reference stays in the list, where
             // Destroy passes over it.
             DestroyNow(hut.back());
             return hut;
         },
         1.5f},
        {"a yard",
         []
         {
             Objects yard;
             // Sixteen walls. At radius 7 a side is about 2.79 metres, a little less than the 3
             // metres that a wall covers in a hut, so no gaps remain.
             for (float heading = 0; heading < 360; heading += 22.5f)
                 yard.emplace_back(
                     Make("construction_wood_wall_solid", Math::FromEuler(0, heading, 0) * Vector3(0, 0, 7), heading));
             return yard;
         },
         7},
        {"a house", [] { return AddObjects(R"([{"template": "CottageA", "HouseBuilding": {"data": {"level": 1}}}])"); },
         2},
        {"a cave",
         []
         { return AddObjects(R"([{"position": [0, 3, 0], "layer": "Scenery", "BoxCollider": {"size": [9, 1, 9]}}])"); },
         0},
    };
    // None of these gives a position, so they stand in the middle of the home, from where the
    // distances are measured. The outer braces are added below.
    const char* const posts[] = {
        R"("template": "AnimalPost", "AnimalPointSpawner": {"_animalID": "Wolf"})",
        R"("template": "NightWolves", "RangeSpawner": {"_radius": 1})",
        R"("template": "Enemy", "EnemySpawner": {"enemyID": "zombie_base", "randomPointRadius": 1})",
        R"("StageEnemy": {"enemyID": "skeleton_lite"})",
        R"("WorldEnemyObjectSpawner": {"_data": {"_uuid": "0f1e2d3c4b5a69788796a5b4c3d2e1f0"}, "_id": "post", "_worldObjectID": "enemy_zombie_base"})",
    };
    player->SetPosition({0, 0.05f, 60});
    for (const auto& [what, make, size] : homes)
    {
        const Objects home = make();
        // The spawner comes after this, so that the navigation mesh already has the walls when it
        // looks for a place.
        application.Run(1.5);
        for (const char* const post : posts)
        {
            SCOPED_TRACE(testing::Message() << what << ", " << post);
            const Ref<GameObject> spawner = AddObjects(std::string("[{") + post + "}]").front();
            // Long enough for the creature to appear, but too short for it to walk far from where
            // it was put.
            application.Run(0.2);
            const auto creature = spawner->GetComponentInChildren<EnemyHealthModel>();
            ASSERT_TRUE(creature);
            const float distance = glm::length(creature->GetTransform().Position());
            EXPECT_GE(distance, size);
            EXPECT_LT(distance, size + 4);
            // The creature is a child of the spawner and goes with it.
            DestroyNow(spawner);
        }
        Destroy(home);
    }
}

TEST_F(Walls, AreBesetByWolvesWhoStandBesideEachOther)
{
    MakeHut();
    SetHour(22);
    player->SetPosition({0, 0.35f, 0.6f});
    application.Run(1.5);
    std::vector<const Transform*> pack;
    for (int i = 0; i < 3; ++i)
    {
        // One behind the other, at 6, 7.2 and 8.4, so they have to spread out by themselves. The
        // plain pointers hold because nothing destroys the wolves during the test.
        pack.push_back(&Make("animal_wolf", {0, 0, 6 + 1.2f * static_cast<float>(i)}, 180).GetTransform());
        const auto patience = pack.back()->Find("Mind/If/IsHeldUp")->GetComponent<Core::StateMachine::ConditionBase>();
        std::string error;
        // Outlasts the 18 seconds that this test runs: 15 here and one for each wolf below.
        Json::Read(R"({"_duration": 60})", *patience, error); // until it prowls round the hut
        EXPECT_EQ(error, "");
    }
    application.Run(15);
    for (const Transform* const one : pack)
    {
        const Vector3 place = one->Position();
        EXPECT_LT(Math::Distance(place, player->GetTransform().Position()), 3.5f);
        // The list contains the wolf itself, which is let through.
        for (const Transform* const other : pack)
            EXPECT_TRUE(one == other || Math::Distance(place, other->Position()) > 0.7f);
        // This second passes once for each wolf, so the later ones are examined later; place is a
        // copy and keeps the earlier position.
        application.Run(1);
        EXPECT_LT(Math::Distance(place, one->Position()), 0.1f) << "it dances on the spot";
    }
}

TEST_F(Walls, HoldAttackersWhoStandBesideEachOther)
{
    const struct
    {
        const char* kind;
        int count;
        Vector3 player; // in the hut, whose doorway lies towards z
    } packs[] = {
        {"skeleton_lite", 3, {0.1f, 0, -0.1f}},
        {"zombie_base", 4, {-0.5f, 0, 0.2f}},
        {"NightWolf", 4, {-0.4f, 0, 0.3f}}};
    const Objects home = MakeHome(0, 0);
    SetHour(22);
    for (const auto& [kind, count, place] : packs)
    {
        player->SetPosition(place + Vector3(0, 0.35f, 0));
        application.Run(1.5);
        Objects pack;
        // Side by side at -1.4, 0, 1.4 and 2.8, and by turns 7 and 8 metres away, so that none
        // begins within another.
        for (int i = 0; i < count; ++i)
            pack.emplace_back(Make(kind, {static_cast<float>(i) * 1.4f - 1.4f, 0, 7 + static_cast<float>(i % 2)}, 180));
        int framesTogether = 0;
        for (int frame = 0; frame < 600; ++frame)
        {
            // Keeps him alive through 20 seconds of attacks, so that the crowd stays around him.
            Find<PlayerHealthModel>()->RefillHealth();
            application.RunFrame(1.0 / 30);
            // Each pair is found twice, once from either side, which is why the sum is halved
            // below. The limit of 90 then means 3 seconds at 30 frames, summed over all pairs.
            for (const Ref<GameObject>& one : pack)
                framesTogether += std::ranges::count_if(
                    pack,
                    [&](const Ref<GameObject>& other) {
                        return one != other &&
                               Math::Distance(one->GetTransform().Position(), other->GetTransform().Position()) < 0.35f;
                    });
        }
        EXPECT_LT(framesTogether / 2, 90) << kind;
        Destroy(pack);
    }
}

TEST_F(Walls, AreProwledRoundAllNightButNotByDay)
{
    constexpr double frame = 1.0 / 20;
    MakeHut();
    const auto health = Find<PlayerHealthModel>();
    for (const char* const kind : {"NightWolf", "zombie_base", "animal_bear", "wolf"})
    {
        SCOPED_TRACE(kind);
        // Needed in each round, as the one before ended in the morning.
        SetHour(22);
        player->SetPosition({0, 0.35f, 0.6f});
        application.Run(1.5);
        std::vector<Ref<GameObject>> pack;
        for (const float aside : {-1.5f, 1.5f})
        {
            // Its first frame passes 35 metres away, and only then is it moved to the hut.
            // Whatever it takes from its start belongs to the far place, and by day it is expected
            // to be far off again.
            pack.emplace_back(Make(kind, {aside, 0, 35}));
            application.RunFrame();
            pack.back()->GetTransform().SetPosition({aside, 0, 4.5f});
            pack.back()->GetTransform().SetRotation(Math::FromEuler(0, 180, 0));
        }
        struct Rest
        {
            // The place where the creature last settled, the time since when, and the longest stay
            // so far.
            Vector3 place;
            double since = 0, longest = 0;
        };
        std::array<Rest, 2> rests;
        std::array<std::set<float>, 2> goals;
        for (double time = 0; time < 60; time += frame)
        {
            application.RunFrame(frame);
            for (std::size_t i = 0; i < 2; ++i)
            {
                const Vector3 place = pack[i]->GetTransform().Position();
                // A step of over a metre begins a new rest and keeps the record. One that settles
                // at 0 and leaves at 10 seconds has a longest stay of just under 10.
                if (Math::Distance(place, rests[i].place) > 1)
                    rests[i] = {place, time, rests[i].longest};
                // Updated in each frame, so a creature that never leaves is counted too.
                rests[i].longest = std::max(rests[i].longest, time - rests[i].since);
                EXPECT_LT(glm::length(place), 20);
                // Collects the different x values of its goals. Up to 39 in a minute are allowed,
                // about one every 1.5 seconds; goals that differ only in z count as one.
                goals[i].insert(pack[i]->GetComponent<NavMeshAgent>()->Destination().x);
            }
        }
        // His health isn't filled up between the rounds, so a wound in one of them also fails
        // those after it, unless it heals.
        EXPECT_EQ(health->Health(), health->HealthMax());
        for (const Rest& rest : rests)
            EXPECT_LT(rest.longest, 25) << "it stands at one wall";
        for (const std::set<float>& chosen : goals)
            EXPECT_LT(chosen.size(), 40u) << "it trembles, as it changes its mind all the time";
        SetHour(6);
        // Time to walk off before the distance is checked.
        application.Run(50, frame);
        for (const Ref<GameObject>& one : pack)
        {
            EXPECT_GT(glm::length(one->GetTransform().Position()), 18);
            DestroyNow(one);
        }
    }
}

TEST_F(Walls, DontHideAPlayerWithinReachOverOrAroundThem)
{
    const struct
    {
        const char* what;
        Objects (*make)();
        float height = 1; // from which the player drops onto the thing
    } things[] = {
        {"a tree", [] { return Objects{Make("Pine", {})}; }},
        {"a boulder",
         [] {
             return Objects{Make("Boulder", {0, 0, 0.8f})};
         }},
        {"a barricade",
         [] {
             return Objects{Make("defense_barricade_wood", {0, 0, 0.2f})};
         }},
        {"a single wall", [] { return Objects{Make("construction_wood_wall_solid", {})}; }},
        {"a chest below him",
         [] {
             return Objects{Make("items_box_wooden_large", {0, 0, -0.8f})};
         }},
        {"his own tomb",
         [] {
             return Objects{Make("Tomb", {0, 0, -0.8f})};
         },
         0.1f},
        {"half walls all around", [] { return MakeHut("construction_wood_wall_half"); }},
    };
    // The chest and the tomb are made at the same z as the player, so he stands over them. The
    // other things lie between him and the enemy, which comes from z = 5, or all around him.
    for (const auto& [what, make, height] : things)
        for (const char* const kind : {"animal_wolf", "wolf"})
        {
            SCOPED_TRACE(testing::Message() << kind << ", " << what);
            const Objects objects = make();
            player->SetPosition({0, height, -0.8f});
            application.Run(1.5);
            const Ref<GameObject> enemy = Make(kind, {0, 0, 5}, 180);
            // A wound within 15 seconds is wanted in every case: none of these things may count as
            // shelter.
            EXPECT_TRUE(IsHurtWithin(15));
            Destroy(objects);
            DestroyNow(enemy);
        }
}

TEST_F(Walls, LetArrowsInThroughTheirWindowsButNoBlows)
{
    for (const char* const wall : {"construction_wood_wall_window", "construction_wood_wall_solid"})
        for (const char* const kind : {"skeleton_archer", "zombie_base", "animal_wolf", "wolf"})
        {
            SCOPED_TRACE(testing::Message() << kind << ", " << wall);
            const Objects hut = MakeHut(wall);
            player->SetPosition({0, 0.35f, 0.8f});
            application.Run(1.5);
            // Compared as string_view, since == on two plain pointers would compare addresses and
            // not text.
            const bool shoots = kind == std::string_view("skeleton_archer");
            const Ref<GameObject> enemy = Make(kind, {0, 0, shoots ? 9 : 4}, 180);
            // Only the archer at the window may hurt him. The solid wall has to stop the arrows,
            // and the window the blows of those who stand right before it.
            EXPECT_EQ(IsHurtWithin(10), shoots && wall == std::string_view("construction_wood_wall_window"));
            Destroy(hut);
            DestroyNow(enemy);
        }
}

TEST_F(Walls, TurnSkeletonsToTheShipAndAreBrokenOnceThatHasFallen)
{
    const Objects hut = MakeHut();
    const Ref<GameObject> ship =
        AddObjects(
            R"([{"name": "Ship", "position": [14, 0, -14], "Target": {"_targetID": "Main"}, "DamageReceiver": {"_id": "Buildings"},
            "BuildingHealthModel": {"_data": {"_uuid": "ffeeddccbbaa00112233445566778899", "Health": 200}, "_healthMax": 200}}])")
            .front();
    const auto health = ship->GetComponent<IHealth>();
    const auto targets = Find<TargetsModel>();
    // From here on skeletons have the ship as a goal; it lies behind the hut as seen from where
    // they start.
    targets->SetShelterTarget(ship->GetComponent<Target>());
    player->SetPosition({0, 0.35f, 1});
    application.Run(1.5);
    // The order counts: both rounds use the same hut, which must still be whole when the first one
    // checks that nothing fell.
    for (const bool hasFallen : {false, true})
    {
        SCOPED_TRACE(hasFallen);
        health->SetHealth(200);
        // The ship keeps its full health in the second round; this switch alone makes the skeleton
        // leave it and go for the player.
        targets->SpareShelter(hasFallen);
        const Ref<GameObject> skeleton = Make("skeleton_lite", {0, 0, 6}, 180);
        // With the ship as goal he must stay unhurt for 20 seconds; afterwards it gets 90, as it
        // has to break a wall first.
        EXPECT_EQ(IsHurtWithin(hasFallen ? 90 : 20), hasFallen);
        EXPECT_EQ(health->Health() < 200, !hasFallen);
        EXPECT_EQ(std::ranges::count(hut, nullptr) > 0, hasFallen);
        DestroyNow(skeleton);
    }
}

TEST_F(Walls, HoldNoSkeletonOnAnyStorey)
{
    const Ref<GameObject> ship =
        AddObjects(R"([{"name": "Ship", "position": [14, 0, -14], "Target": {"_targetID": "Main"}}])").front();
    Find<TargetsModel>()->SetShelterTarget(ship->GetComponent<Target>());
    player->SetPosition({0, 0.1f, 30});
    // Just above the two floors, which lie at 0.3 and 3.1.
    for (const float floor : {0.35f, 3.15f})
    {
        // Built anew for each floor, as the skeleton has to break its way out.
        const Objects hut = MakeHut("construction_wood_wall_solid", 2);
        application.Run(1.5);
        const Ref<GameObject> skeleton = Make("skeleton_lite", {0, floor, 0});
        // From upstairs the way out takes longer. The ship is about 19.8 metres from the hut, and
        // the skeleton must end within 2 of it.
        application.Run(floor < 1 ? 40 : 120);
        EXPECT_LT(Math::Distance(skeleton->GetTransform().Position(), ship->GetTransform().Position()), 2) << floor;
        DestroyNow(skeleton);
        Destroy(hut);
    }
}

TEST_F(Walls, AreBrokenFromBelowOnASlope)
{
    // The ground falls towards negative z: at the lower edge of an unturned hut, z = -1.5, it is
    // at -0.375, while the floor is at 0.45.
    constexpr float rise = 0.25f, height = 0.15f;
    SetHour(22);
    player->SetPosition({0, 2, 0});
    SetUpGround(rise);
    for (const float heading : {0.0f, 22.5f, 45.0f, 67.5f})
    {
        const Objects hut = MakeHut();
        Turn(hut, heading, height);
        player->SetPosition({0, height + 0.35f, 0});
        application.Run(1.5);
        // Starts downhill, at a height of -1.75, so it meets the side that stands highest above
        // the ground.
        const Ref<GameObject> skeleton = Make("skeleton_lite", {0, -7 * rise, -7});
        const auto isHit = [](const Ref<GameObject>& part)
        { return part->GetComponent<IHealth>()->Health() < part->GetComponent<IHealth>()->HealthMax(); };
        // Looks once a second and stops at the first damage to any part, as a beginning is enough
        // here.
        for (int second = 0; second < 15 && std::ranges::none_of(hut, isHit); ++second)
            application.Run(1, 1.0 / 30);
        EXPECT_TRUE(std::ranges::any_of(hut, isHit)) << "it stands before the hut towards " << heading;
        DestroyNow(skeleton);
        Destroy(hut);
    }
}

TEST_F(Walls, HideNobodyUpstairsFromSkeletonsWithoutAShip)
{
    struct Case
    {
        int storeys;
        float height; // of the foundation above the ground, as on a slope
    };
    for (const auto [storeys, height] : {Case{1, 0}, {2, 0}, {1, 0.8f}}) // with one, he stands on the roof
    {
        const Objects hut = MakeHut("construction_wood_wall_solid", storeys);
        // The whole hut is lifted after it is built, which leaves a gap below it.
        for (const Ref<GameObject>& part : hut)
            part->GetTransform().SetPosition(part->GetTransform().Position() + Math::Up * height);
        // The roof of the first storey is at 3.1, which is also the floor of the second.
        player->SetPosition({0, 3.2f + height, 0});
        application.Run(1.5);
        const Ref<GameObject> skeleton = Make("skeleton_lite", {0, 0, 8}, 180);
        // The two calls follow each other in the same game, so he must be left alone for 20
        // seconds and be hurt at some time in the 100 after that.
        EXPECT_FALSE(IsHurtWithin(20));
        EXPECT_TRUE(IsHurtWithin(100)) << storeys << ", " << height;
        DestroyNow(skeleton);
        Destroy(hut);
    }
}
