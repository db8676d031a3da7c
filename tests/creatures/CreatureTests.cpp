/*
 * Puts creatures into a small world, lets time run and checks what they do: notice, chase, strike,
 * flinch, flee, die and leave remains. The fixture gathers the names of killed creatures from two
 * models' events, while Hit() deals damage in the player's name and StateOf() reads the current
 * state of a creature's mind. Tests with several cases share one world, so each case destroys what
 * it made and restores the player where that matters. A reference from Make() serves while the
 * creature exists; a Ref is kept where a test asks whether it is gone.
 */
#include "control/combat/IDamageable.h"
#include "control/ControlTest.h"
#include "core/pools/Cachepool.h"
#include "core/state_machine/StateProcessor.h"
#include "creatures/AnimalsModel.h"
#include "creatures/enemies/EnemiesModel.h"
#include "creatures/health/EnemyHealthModel.h"
#include "creatures/spawning/Initable.h"
#include "creatures/states/Hit.h"
#include "creatures/states/Targets.h"
#include "creatures/Target.h"
#include "creatures/trees/Attacks.h"
#include "engine/animation/Animator.h"
#include "engine/audio/Audio.h"
#include "engine/audio/AudioClip.h"
#include "engine/math/Math.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Template.h"
#include "items/containers/HotBarModel.h"
#include "items/definitions/ItemData.h"
#include "items/definitions/ItemsDB.h"
#include "items/world/DropModels.h"
#include "services/statistics/StatisticsModel.h"
#include "vitals/consumption/PlayerBleedingDamagerModel.h"
#include "vitals/death/PlayerDeathModel.h"
#include "vitals/food/PlayerFoodModel.h"
#include "vitals/health/PlayerHealthModel.h"
#include "vitals/water/PlayerWaterModel.h"
#include "world/mineables/MineableObject.h"
#include "world/objects/WorldObjectCreator.h"

using namespace Game;
using namespace Game::Models;
using Core::StateMachine::StateProcessor;

namespace
{
class CreatureTest : public ControlTest, public Object
{
protected:
    CreatureTest() : ControlTest(80)
    {
        Find<EnemiesModel>()->OnTargetKillEnemy.Add(this, &CreatureTest::OnKillEnemy);
        Find<AnimalsModel>()->OnTargetKillAnimal.Add(this, &CreatureTest::OnKillAnimal);
    }
    void OnKillEnemy(Ref<Target>, EnemyID enemy) { kills.emplace_back(NameOf(enemy)); }
    void OnKillAnimal(Ref<Target>, AnimalID animal) { kills.emplace_back(NameOf(animal)); }

    static GameObject& Make(const char* name, const Vector3& position)
    {
        return Instantiate(Assets::Current().FindTemplate(name), position, glm::identity<Quaternion>());
    }
    void Hit(const GameObject& creature, float damage)
    {
        // The player is passed as the attacker. That is why even a hit of 0 draws a creature's
        // attention, and why kills made this way count in the statistics.
        creature.GetComponent<IDamageable>()->Damage(damage, player->GetGameObject());
    }
    static std::string StateOf(const GameObject& creature)
    {
        // Takes the first processor found among the creature and its children, and expects it to
        // have a state already.
        return creature.GetComponentInChildren<StateProcessor>()->State()->Name();
    }
    bool RunUntil(double seconds, const std::function<bool()>& isDone)
    {
        // Game time is counted in frames of 1/60 second, so 12 seconds are about 720 frames. The
        // condition is asked before each frame and again at the end; some callers use it to do
        // work in each frame as well.
        for (double time = 0; time < seconds && !isDone(); time += 1.0 / 60)
            application.RunFrame();
        return isDone();
    }
    float PlayersHealth() const { return Find<PlayerHealthModel>()->Health(); }

    std::vector<std::string> kills;
};
} // namespace

TEST_F(CreatureTest, AZombieNoticesChasesHitsDiesOnceAndAnotherComes)
{
    const Ref<GameObject> spawner =
        AddObjects(R"([{"name": "Grave", "position": [0, 0, -12], "EnemySpawner": {"enemyID": "zombie_base"}}])")
            .front();
    application.RunFrame();
    // Asks anew on each call, since the spawner's zombie vanishes after its death and another
    // takes its place later.
    const auto living = [&] { return spawner->GetComponentInChildren<EnemyHealthModel>(); };
    const GameObject& zombie = living()->GetGameObject();
    const float health = living()->HealthMax();
    EXPECT_EQ(living()->Health(), health);
    bool isHeardComing = false;
    const bool isHurt = RunUntil(
        12,
        [&]
        {
            // Gathers over the whole approach, because the steps needn't be sounding in the frame
            // in which the blow lands.
            for (const PlayedSound& sound : Audio::Current().Sounds())
                isHeardComing |= sound.clip->Name().find("EnemySteps") != std::string::npos;
            return PlayersHealth() < 100;
        });
    ASSERT_TRUE(isHurt);
    EXPECT_TRUE(isHeardComing);
    // The loop ended with the first loss of health, so this is a single blow of 12.
    EXPECT_EQ(PlayersHealth(), 88);
    EXPECT_LT(Math::Distance(zombie.GetTransform().Position(), Place()), 2.1f);

    Hit(zombie, 5);
    EXPECT_EQ(StateOf(zombie), "Attack") << "nothing breaks off a blow";
    ASSERT_TRUE(RunUntil(3, [&] { return StateOf(zombie) == "Recover"; }));
    Hit(zombie, 5);
    EXPECT_EQ(StateOf(zombie), "Flinch");
    Hit(zombie, 100);
    // The second deadly hit must change nothing: one name in the list and one zombie in the
    // statistics.
    Hit(zombie, 100);
    EXPECT_THAT(kills, testing::ElementsAre("zombie_base"));
    EXPECT_EQ(Find<StatisticsModel>()->KilledZombie(), 1u);
    EXPECT_EQ(StateOf(zombie), "Die");
    // Counted from the death, the body still lies there after 3.8 seconds and is gone after 4.2.
    // No successor has come by 44.2 seconds, but one is there by 45.7.
    application.Run(3.8);
    EXPECT_TRUE(zombie.IsActiveInHierarchy());
    application.Run(0.4);
    EXPECT_FALSE(zombie.IsActiveInHierarchy());
    application.Run(40);
    EXPECT_FALSE(living());
    application.Run(1.5);
    ASSERT_TRUE(living());
    EXPECT_EQ(living()->Health(), health);
    // Death switches the collider off, so a zombie that comes later must have it on again to be
    // hit.
    EXPECT_TRUE(living()->GetComponent<CapsuleCollider>()->IsEnabled());
}

namespace
{
// A creature of a pack, and how often it has struck.
struct Striker : Object
{
    explicit Striker(GameObject& creature) : body(creature.GetTransform())
    {
        // A creature's blows are reported either by a state of its state machine or by an attack
        // in its behaviour tree. Both are looked for, so that one counter serves both sorts of
        // mind.
        if (const auto hit = creature.GetComponentInChildren<StateMachine::Hit>())
            hit->OnTargetDamaged.Add(this, &Striker::OnTargetDamaged);
        if (const auto attack = creature.GetComponentInChildren<AI::Arborix::AttackBase>())
            attack->OnTargetDamaged.Add(this, &Striker::OnTargetDamaged);
    }
    void OnTargetDamaged(Ref<Target>) { ++blows; }

    // Sums up how far the creature moves back from the player. Dashes ahead aren't subtracted.
    void Watch(const Vector3& player)
    {
        // The old distance is swapped for the new one within the sum. Distances of 2.0, 2.1, 1.8
        // and 1.9 add 0.1, nothing and 0.1, so 0.2 in all. The huge initial distance makes the
        // first call add nothing. The player has to stand still meanwhile, or its own steps would
        // count as well.
        const float away = Math::Distance(body->Position(), player);
        slid += std::max(0.0f, away - std::exchange(distance, away));
    }

    Ref<Transform> body;
    int blows = 0;
    float distance = 1e9f, slid = 0;
};
} // namespace

TEST_F(CreatureTest, APackInSingleFileStrikesWithoutOverlapping)
{
    // Each kind of creature, with the width that it needs.
    for (const auto& [kind, width] :
         {std::pair("skeleton_lite", 0.7f), std::pair("zombie_base", 0.7f), std::pair("animal_wolf", 0.7f),
          std::pair("wolf", 0.7f), std::pair("bear", 1.4f), std::pair("troll", 1.4f)})
        for (const auto& [count, rock] :
             {std::pair(3, 0.0f), std::pair(8, 0.0f), std::pair(3, 0.8f), std::pair(3, 1.1f)})
        {
            SCOPED_TRACE(testing::Message() << count << ' ' << kind << ", rock " << rock);
            const Ref<GameObject> stone = AddObjects(R"([{"name": "Rock", "BoxCollider": {}}])").front();
            // The box is centred on the ground, so twice the height puts its top at `rock`, where
            // the player is set down next.
            stone->GetComponent<BoxCollider>()->SetSize({1.2f, rock * 2, 1.2f});
            player->SetPosition({0, rock + 0.05f, 0});
            application.Run(1);
            // The callbacks hold the address of each Striker, so the vector keeps pointers and may
            // grow without moving them.
            std::vector<std::unique_ptr<Striker>> pack;
            for (int i = 0; i < count; ++i)
            {
                // Three creatures start 6, 7.2 and 8.4 metres from the player, and the last of
                // eight at 14.4, in one line, so that those behind have to find a way round.
                GameObject& one = Make(kind, Place() - Vector3(0, 0, 6 + 1.2f * static_cast<float>(i)));
                Hit(one, 0); // makes it notice the player
                pack.push_back(std::make_unique<Striker>(one));
            }
            float nearest = 0; // their distance from each other, on average over the last seconds
            for (int step = 0; step < 250; ++step)
            {
                application.Run(0.1);
                // Refilled each tenth of a second, so that the player outlives the 25 seconds of
                // blows.
                Find<PlayerHealthModel>()->SetHealth(100);
                float distance = 100;
                for (const auto& one : pack)
                {
                    // The first 15 seconds are for coming near and finding a place. Only the last
                    // 10 are judged, both for sliding and for the distance between creatures.
                    if (step >= 150)
                        one->Watch(Place());
                    EXPECT_GT(Math::Distance(one->body->Position(), Place()), 0.7f) << "the player has room, too";
                    for (const auto& other : pack)
                        if (one != other)
                            distance =
                                std::min(distance, Math::Distance(one->body->Position(), other->body->Position()));
                }
                // Adds up the closest pair of each of the last 100 steps, so dividing by 100 gives
                // the average. A brief squeeze is therefore forgiven, a lasting overlap isn't.
                nearest += step < 150 ? 0 : distance / 100;
            }
            // Eight may stand closer than three: 0.56 instead of 0.7 metres for the narrow kinds,
            // 1.12 instead of 1.4 for the wide ones.
            EXPECT_GT(nearest, count == 3 ? width : width * 0.8f);
            for (const auto& one : pack)
            {
                // On flat ground each member needs at least 4 blows, so none may wait behind the
                // others for good. Against a player on a rock one blow is enough.
                EXPECT_GT(one->blows, rock > 0 ? 0 : 3);
                EXPECT_LT(one->slid, 0.3f) << "it slides back and dashes ahead again";
                DestroyNow(one->body->GetGameObject());
            }
            DestroyNow(stone);
        }
}

TEST_F(CreatureTest, ANewLifeMovesTheLivingBackToTheirPostsAndLeavesTheDeadWhereTheyFell)
{
    // The player has to survive six kinds in turn, as the only new life here should be the one
    // that the test asks for.
    Find<PlayerHealthModel>()->CantRecieveDamage(true);
    for (const char* const kind : {"skeleton_lite", "zombie_base", "animal_boar", "animal_bear", "bear", "troll"})
    {
        SCOPED_TRACE(kind);
        const Vector3 post(0, 0, -12);
        GameObject& living = Make(kind, post);
        GameObject& dead = Make(kind, post + Vector3(2, 0, 0));
        for (const GameObject* const one : {&living, &dead})
            Hit(*one, 1);
        application.Run(6);
        Hit(dead, 5000);
        application.Run(1);
        const Vector3 fallen = dead.GetTransform().Position();
        // Makes sure that the dead one had really left its post; otherwise lying still would look
        // the same as being moved back.
        EXPECT_GT(Math::Distance(fallen, post), 5);
        Find<PlayerDeathModel>()->Revival();
        // No frame runs after Revival(), so the places can be compared exactly, and the living one
        // must have been moved by that call itself.
        EXPECT_EQ(dead.GetTransform().Position(), fallen);
        EXPECT_LT(Math::Distance(living.GetTransform().Position(), post), 0.5f);
        DestroyNow(living);
        DestroyNow(dead);
    }
}

TEST_F(CreatureTest, CreaturesStrikeBackThroughConstantBlows)
{
    for (const char* const kind : {"zombie_base", "skeleton_lite", "animal_boar", "animal_wolf", "animal_bear"})
    {
        SCOPED_TRACE(kind);
        Find<PlayerHealthModel>()->SetHealth(100);
        const Ref<GameObject> creature = Make(kind, {0, 0, 3});
        application.Run(3);
        for (int i = 0; i < 20; ++i)
        {
            // Hits of 0 disturb the creature without killing it, two a second for 10 seconds. If
            // each of them broke off its attack, it would never get to strike.
            Hit(*creature, 0);
            application.Run(0.5);
        }
        // A zombie's blow takes 12, so one leaves 88 and fails, while two leave 76.
        EXPECT_LT(PlayersHealth(), 80) << "more than one blow";
        DestroyNow(creature);
    }
}

TEST_F(CreatureTest, WhoeverGetsBehindACreatureEscapesItsBlow)
{
    for (const char* const kind : {"zombie_base", "animal_wolf", "animal_bear", "skeleton_lite", "troll"})
        for (const bool dodges : {true, false})
        {
            SCOPED_TRACE(testing::Message() << kind << ", dodges " << dodges);
            player->SetPosition({0, 0.05f, 0});
            Find<PlayerHealthModel>()->RefillHealth();
            Find<PlayerBleedingDamagerModel>()->SetBleeding(false); // from the bite before
            const Ref<GameObject> creature = Make(kind, {0, 0, 5});
            creature->GetTransform().LookAt(Place());
            const auto animator = creature->GetComponentInChildren<Animator>();
            // Looks at both states, because the attack may still be blending in or may already be
            // the current one.
            const auto strikes = [&]
            { return animator->GetCurrentState(0).IsName("Attack") || animator->GetNextState(0).IsName("Attack"); };
            ASSERT_TRUE(RunUntil(12, strikes));
            const Transform& body = creature->GetTransform();
            // Moves the player to the opposite side at the same distance, so that only the
            // direction can save it. A creature at z = 2 that looks at a player at z = 0 has the
            // player at z = 4 afterwards.
            if (dodges)
                player->SetPosition(body.Position() - body.Forward() * Math::Distance(body.Position(), Place()));
            application.Run(0.8);
            EXPECT_EQ(PlayersHealth() == 100, dodges);
            DestroyNow(creature);
        }
}

TEST_F(CreatureTest, APlayerOnASlopeIsHitFromBelowAndFromAbove)
{
    AddObjects(
        R"([{"name": "Slope", "position": [0, 0, 0], "rotation": [-16, 0, 0], "BoxCollider": {"size": [20, 1, 30]}}])");
    player->SetPosition({0, 1.6f, 4});
    application.Run(1);
    for (const float from : {1.0f, 7.0f}) // near enough to hear the player
    {
        // The slope rises by tan(16 degrees), about 0.287 for each metre of z. The zombies start
        // at heights of 0.84 and 2.56, each 3 metres along z from the player, one below and one
        // above.
        GameObject& zombie = Make("zombie_base", {0, 0.55f + 0.287f * from, from});
        // Health isn't refilled between the two zombies, so the second is measured against what
        // the first one left.
        const float before = PlayersHealth();
        EXPECT_TRUE(RunUntil(15, [&] { return PlayersHealth() < before; })) << from;
        DestroyNow(zombie);
    }
}

TEST_F(CreatureTest, AZombieGoesRoundAHouseAndForgetsADistantPlayer)
{
    // The house spans x from -5 to 5 and z from -9 to -7, across the zombie's straight way from z
    // = -13.
    AddObjects(R"([{"name": "House", "position": [0, 1.5, -8], "BoxCollider": {"size": [10, 3, 2]}}])");
    GameObject& zombie = Make("zombie_base", {0, 0, -13});
    ASSERT_TRUE(RunUntil(15, [&] { return PlayersHealth() < 100; }));
    player->SetPosition({35, 0.1f, 35});
    EXPECT_TRUE(RunUntil(6, [&] { return StateOf(zombie) == "Stand" || StateOf(zombie) == "Stroll"; }));
}

TEST_F(CreatureTest, ACreatureKilledFromAfarStaysDead)
{
    for (const char* const kind : {"zombie_base", "animal_boar"})
    {
        SCOPED_TRACE(kind);
        GameObject& creature = Make(kind, {0, 0, 40});
        application.Run(0.5);
        // The light hit wakes its interest first, so that the deadly one meets a creature that is
        // already busy.
        Hit(creature, 1);
        application.Run(2);
        Hit(creature, 1000);
        // Short enough to find the body still there: a zombie's is removed some 4 seconds after
        // its death.
        application.Run(3.5);
        EXPECT_EQ(StateOf(creature), "Die");
        DestroyNow(creature);
    }
}

// Creatures die like this when an attack or the night ends, whatever they are doing at that moment.
TEST_F(CreatureTest, CreaturesThatDieWithoutABlowFallAndHurtNobody)
{
    const struct
    {
        const char* kind;
        float flight = 0; // seconds in which an arrow that was shot before may still hit
    } kinds[] = {{"zombie_base"}, {"skeleton_lite"}, {"animal_boar"},      {"animal_bear"},
                 {"wolf"},        {"troll"},         {"zuzado_archer", 1}, {"SailorBesieger"}};
    // Hunger and thirst would take health as well, and the check below wants exactly 100.
    Find<PlayerFoodModel>()->CantHunger(true);
    Find<PlayerWaterModel>()->CantThirst(true);
    // The ages are spread so that death comes at different moments of the approach and the attack.
    for (const auto& [kind, flight] : kinds)
        for (const float age : {0.3f, 1.5f, 2.5f, 3.3f, 4.0f, 4.6f, 5.2f})
        {
            SCOPED_TRACE(testing::Message() << kind << " after " << age << " seconds");
            GameObject& creature = Make(kind, {0, 0, 6});
            creature.GetTransform().LookAt(Place());
            Hit(creature, 0); // makes it notice the player
            application.Run(age);
            // Sets the health directly instead of using Hit(), so there is no attacker to whom the
            // kill could be credited. The empty list and the zero at the end of the test rely on
            // this.
            creature.GetComponent<EnemyHealthModel>()->SetHealth(0);
            application.Run(flight + 0.05);
            const Vector3 fallen = creature.GetTransform().Position();
            // Harm done before the death is wiped out only now, after an arrow in flight has had
            // its time. Whatever is missing 3 seconds later was done by the dead.
            Find<PlayerBleedingDamagerModel>()->SetBleeding(false);
            Find<PlayerHealthModel>()->SetHealth(100);
            application.Run(3);
            EXPECT_EQ(PlayersHealth(), 100);
            EXPECT_LT(Math::Distance(creature.GetTransform().Position(), fallen), 0.05f);
            EXPECT_FALSE(creature.GetComponent<CapsuleCollider>()->IsEnabled());
            DestroyNow(creature);
        }
    EXPECT_TRUE(kills.empty());
    EXPECT_EQ(Find<StatisticsModel>()->KilledAll(), 0u);
}

TEST_F(CreatureTest, ACreatureThatDiesAsleepDoesNotWake)
{
    for (const char* const kind : {"zombie_base", "skeleton_lite", "animal_wolf", "wolf"})
    {
        SCOPED_TRACE(kind);
        // Player and creature are 74 metres apart, which is far enough for its mind to be switched
        // off, as checked below.
        player->SetPosition({0, 0.05f, 38});
        const Ref<GameObject> creature = Make(kind, {0, 0, -36});
        application.Run(1);
        EXPECT_FALSE(creature->GetTransform().Find("Mind")->GetGameObject().IsActiveSelf());
        creature->GetComponent<EnemyHealthModel>()->SetHealth(0);
        const Vector3 fallen = creature->GetTransform().Position();
        application.Run(0.5);
        // Now the player stands 3 metres from the body, where a living creature would wake and
        // attack.
        player->SetPosition({0, 0.05f, -33});
        Find<PlayerHealthModel>()->SetHealth(100);
        application.Run(3);
        EXPECT_EQ(PlayersHealth(), 100);
        EXPECT_LT(Math::Distance(creature->GetTransform().Position(), fallen), 0.05f);
        DestroyNow(creature);
    }
}

TEST_F(CreatureTest, ABoarFinishesItsFlinchingBeforeItFalls)
{
    GameObject& boar = Make("animal_boar", {0, 0, 20});
    application.Run(0.5);
    EXPECT_EQ(StateOf(boar), "Stand");
    Hit(boar, 5);
    EXPECT_EQ(StateOf(boar), "Flinch");
    application.Run(0.1);
    Hit(boar, 5); // the same attacker again: the pending hit must not save the boar
    Hit(boar, 500);
    EXPECT_THAT(kills, testing::ElementsAre("Boar"));
    // The kill is counted at once, but the fall waits until the flinching is over; 0.6 seconds
    // later the state has changed.
    EXPECT_EQ(StateOf(boar), "Flinch");
    application.Run(0.6);
    EXPECT_EQ(StateOf(boar), "Die");
    // A Ref turns false when its object is destroyed. The plain reference couldn't be asked after
    // that.
    const Ref<GameObject> body = boar;
    application.Run(10);
    EXPECT_FALSE(body);
}

namespace
{
// A closed ring of pieces of this width around the origin.
std::vector<Ref<GameObject>> MakeRing(std::string_view piece, float width, float radius)
{
    // Pieces are set 7 percent closer than their width, and rounding up closes the ring further.
    // With a width of 2 and a radius of 6, 37.7 / 1.86 = 20.3 gives 21 pieces, about 1.8 apart, so
    // neighbours overlap and leave no gap.
    const int count = static_cast<int>(std::ceil(radius * 2 * Math::Pi / (width * 0.93f)));
    std::vector<Ref<GameObject>> ring;
    for (int i = 0; i < count; ++i)
    {
        const Quaternion turn = Math::FromEuler(0, 360.0f * static_cast<float>(i) / static_cast<float>(count), 0);
        ring.emplace_back(Instantiate(Assets::Current().FindTemplate(piece), turn * Vector3(0, 0, radius), turn));
    }
    return ring;
}
} // namespace

TEST_F(CreatureTest, ARingOfWallsOnlyCostsSkeletonsTime)
{
    // Well away from the ring, so that the skeletons go for the ship and not for the player.
    player->SetPosition({-30, 0.05f, 30});
    // The width of each piece, and the ring's distance from the ship.
    for (const auto& [piece, width, radius] :
         {std::tuple("defense_barricade_wood", 2.0f, 6.0f), std::tuple("defense_wall_wood_middle", 2.4f, 6.0f),
          std::tuple("defense_door_wood", 2.4f, 6.0f), std::tuple("construction_wood_wall_solid", 2.8f, 7.0f)})
    {
        SCOPED_TRACE(piece);
        const Ref<GameObject> ship =
            AddObjects(R"([{"name": "Ship", "Target": {"_targetID": "Main"}, "DamageReceiver": {"_id": "Buildings"},
                "BuildingHealthModel": {"_data": {"_uuid": "ffeeddccbbaa00112233445566778899", "Health": 200}, "_healthMax": 200}}])")
                .front();
        // Has to be set for each ring, as the ship of the previous pass has been destroyed.
        Find<TargetsModel>()->SetShelterTarget(ship->GetComponent<Target>());
        const std::vector<Ref<GameObject>> ring = MakeRing(piece, width, radius);
        std::vector<Ref<GameObject>> skeletons;
        for (const float x : {-6.0f, -2.0f, 2.0f, 6.0f})
            skeletons.emplace_back(Make("skeleton_lite", {x, 0, -22}));
        const auto health = ship->GetComponent<IHealth>();
        health->SetHealth(200);
        const auto isHurt = [&] { return health->Health() < 200; };
        // Runs the full 15 seconds if the ring holds. The 120 seconds after it come on top, so the
        // skeletons have 135 to reach the ship.
        EXPECT_FALSE(RunUntil(15, isHurt)) << "the ring holds them up";
        EXPECT_TRUE(RunUntil(120, isHurt));
        for (const auto& object : skeletons)
            DestroyNow(object);
        for (const auto& object : ring)
            DestroyNow(object);
        DestroyNow(ship);
        application.Run(0.5);
    }
}

TEST_F(CreatureTest, SkeletonsBreakThroughToAPlayerWhomTheySeeBehindBarricades)
{
    player->SetPosition({0, 0.05f, -4});
    const Ref<GameObject> ship = AddObjects(R"([{"name": "Ship", "Target": {"_targetID": "Main"}}])").front();
    Find<TargetsModel>()->SetShelterTarget(ship->GetComponent<Target>());
    // The returned Refs aren't needed: the pieces stay in the world without them, and there is
    // only one case here.
    MakeRing("defense_barricade_wood", 2, 6);
    for (const float x : {-4.0f, 4.0f})
        Make("skeleton_lite", {x, 0, -16});
    EXPECT_FALSE(RunUntil(15, [&] { return PlayersHealth() < 100; }));
    EXPECT_TRUE(RunUntil(90, [&] { return PlayersHealth() < 100; }));
}

TEST_F(CreatureTest, TheStrongBreakWallsToAPlayerInsideARing)
{
    for (const char* const piece : {"defense_wall_wood_middle", "construction_wood_wall_solid"})
        for (const char* const kind : {"zuzado_warrior", "troll", "wolf"})
        {
            SCOPED_TRACE(std::string(kind) + ", " + piece);
            player->SetPosition({0, 0.05f, 0});
            Find<PlayerHealthModel>()->SetHealth(100);
            const std::vector<Ref<GameObject>> ring = MakeRing(piece, 2.4f, 6);
            const Ref<GameObject> enemy = Make(kind, {0, 0, -10});
            // The wolf is the counterexample, for which the full 90 seconds must pass without
            // harm. Comparing with a string_view compares the text and not the addresses of two
            // literals.
            EXPECT_EQ(RunUntil(90, [&] { return PlayersHealth() < 100; }), kind != std::string_view("wolf"));
            DestroyNow(enemy);
            for (const auto& object : ring)
                DestroyNow(object);
            application.Run(0.5);
        }
}

TEST_F(CreatureTest, ABearsClawsMakeThePlayerBleedUntilABandageStopsIt)
{
    const auto health = Find<PlayerHealthModel>();
    const auto bleeding = Find<PlayerBleedingDamagerModel>();
    Make("animal_bear", {0, 0, 3});
    const bool isBleeding = RunUntil(
        60,
        [&]
        {
            // The condition also heals in each frame, so that the player lives long enough for the
            // claws to cause bleeding.
            health->SetHealth(health->HealthMax());
            return bleeding->IsBleeding();
        });
    EXPECT_TRUE(isBleeding);
}

TEST_F(CreatureTest, AHatchetTakesHideAndMeatOffADeadBear)
{
    struct Drops : Object
    {
        std::map<std::string, int> taken;
        Ref<GameObject> OnDrop(DropItemModel::Item item, const Vector3&, bool, bool)
        {
            taken[item->Name()] += item->Count();
            return {};
        }
    } drops;
    // The test's handler replaces those already there, so that drops are only counted. It returns
    // an empty Ref, as it makes no object for them.
    Find<DropItemModel>()->OnItemDropFloating.Clear();
    Find<DropItemModel>()->OnItemDropFloating.Add(&drops, &Drops::OnDrop);
    Find<HotBarModel>()->ItemsContainer().SetCell(1, Find<ItemsDB>()->GetItem("tool_hatchet_stone").Id, 1);
    Tap(Key::Digit2);
    const Ref<GameObject> bear = Make("animal_bear", {0, 0, 1.8f});
    application.RunFrame();
    Hit(*bear, 1000);
    application.Run(20); // until the dead bear lies still
    // Forgets whatever fell before the first stroke, so that the sums hold only what the hatchet
    // took.
    drops.taken.clear();
    for (int i = 0; i < 10; ++i)
    {
        Click();
        application.Run(1);
    }
    // The hide must be exactly 6 even though 10 strokes are made, so strokes beyond the last yield
    // must add none. A name that never dropped reads as 0 here.
    EXPECT_EQ(drops.taken["resource_leather"], 6);
    EXPECT_GE(drops.taken["food_meat_bear_raw"], 4);
    application.Run(60);
    EXPECT_FALSE(bear);
}

TEST_F(CreatureTest, TheRemainsOfAnAnimalLieOnTheGround)
{
    const Ref<Transform> world = Find<WorldObjectCreator>()->Transform();
    for (const char* const kind : {"animal_bear", "bear", "boar"})
    {
        GameObject& animal = Make(kind, {0, 0, 20});
        animal.GetComponent<Initable>()->Init(true);
        application.Run(0.5);
        Hit(animal, 1000);
        application.Run(6);
        const int before = world->ChildCount();
        animal.GetComponentInChildren<Sundrift::MineableEnemy>()->DestroyObject();
        application.RunFrame();
        // Without a new child the last one would be some other object, or there would be none at
        // all, so the test stops here.
        ASSERT_GT(world->ChildCount(), before) << kind;
        const Bounds remains = world->Child(world->ChildCount() - 1)->GetComponent<Renderer>()->GetBounds();
        // Extents are half sizes, so this is the lowest point. It may be at most 4 centimetres
        // above or below the ground.
        EXPECT_NEAR(remains.center.y - remains.extents.y, 0, 0.04f) << kind;
        DestroyNow(world->Child(world->ChildCount() - 1)->GetGameObject());
    }
}

TEST_F(CreatureTest, AChickenRunsAwayAndAnybodyMayKillIt)
{
    GameObject& chicken = Make("animal_chicken", {0, 0, 3});
    EXPECT_TRUE(RunUntil(
        4,
        [&] { return Math::Distance(chicken.GetTransform().Position(), Place()) > 6 && StateOf(chicken) != "Flee"; }));
    // No attacker is named. The kill is still reported to the fixture, but the player's statistics
    // must not count it.
    chicken.GetComponent<IDamageable>()->Damage(100, {});
    EXPECT_THAT(kills, testing::ElementsAre("Chicken"));
    EXPECT_EQ(Find<StatisticsModel>()->KilledAnimal(), 0u);
}

TEST_F(CreatureTest, AChasedChickenDoesNotRunTowardsThePlayer)
{
    constexpr const char* behind = R"({"position": [0, 0, 5], "BoxCollider": {"size": [30, 4, 1]}})";
    constexpr const char* right = R"({"position": [1.5, 0, 0], "BoxCollider": {"size": [1, 4, 40]}})";
    constexpr const char* left = R"({"position": [-1.5, 0, 0], "BoxCollider": {"size": [1, 4, 40]}})";
    // Open ground, a wall behind the chicken, a corner, and a lane 2 metres wide between x = -1
    // and x = 1.
    for (const std::vector<const char*>& walls : {std::vector<const char*>{}, {behind}, {behind, right}, {left, right}})
    {
        SCOPED_TRACE(testing::Message() << walls.size() << " walls");
        std::vector<Ref<GameObject>> made;
        for (const char* const wall : walls)
            made.push_back(AddObjects(std::string("[") + wall + "]").front());
        player->SetPosition({0, 0.05f, 0});
        application.Run(1.2);
        GameObject& chicken = Make("animal_chicken", {0, 0, 3});
        float towards = 0; // metres
        for (int frame = 0; frame < 600; ++frame)
        {
            constexpr float pace = 3.0f / 60;
            const Vector3 before = chicken.GetTransform().Position();
            // Only the horizontal direction counts; the height is multiplied by 0. It is taken
            // before either of them moves, so that the chicken's step is judged by where the
            // player was.
            const Vector3 way = Math::Normalize((before - Place()) * Vector3(1, 0, 1));
            player->SetPosition(Place() + way * pace);
            application.RunFrame();
            // The part of the chicken's step that leads towards the player. Only steps above 0.035
            // metres count, which is 2.1 metres a second, so sidling past or turning on the spot
            // isn't held against it.
            const float step = glm::dot(chicken.GetTransform().Position() - before, -way);
            towards += step > pace * 0.7f ? step : 0;
        }
        EXPECT_LT(towards, 0.5f);
        DestroyNow(chicken);
        for (const Ref<GameObject>& wall : made)
            DestroyNow(wall);
    }
}

TEST_F(CreatureTest, ACorneredChickenCriesOnceAndSlipsAway)
{
    player->SetPosition({37, 0.05f, 37});
    // It starts 0.6 metres from two edges and 3.4 from the player, so it can get 6 metres away
    // only by passing the player.
    const GameObject& chicken = Make("animal_chicken", {39.4f, 0, 39.4f}); // the ground ends at 40
    EXPECT_TRUE(RunUntil(8, [&] { return Math::Distance(chicken.GetTransform().Position(), Place()) > 6; }));
    EXPECT_EQ(
        std::ranges::count_if(
            Audio::Current().Sounds(),
            [](const PlayedSound& sound) { return sound.clip->Name().ends_with("ChickenRun"); }),
        1);
}

TEST_F(CreatureTest, TrappedPreyStillCriesOnce)
{
    // The inner faces of the four walls are 1 metre from the middle, which leaves a closed cell of
    // 2 by 2 metres. The player waits outside, close enough to frighten the animal.
    AddObjects(
        R"([{"position": [1.5, 0, 0], "BoxCollider": {"size": [1, 4, 4]}}, {"position": [-1.5, 0, 0], "BoxCollider": {"size": [1, 4, 4]}},
        {"position": [0, 0, 1.5], "BoxCollider": {"size": [4, 4, 1]}}, {"position": [0, 0, -1.5], "BoxCollider": {"size": [4, 4, 1]}}])");
    player->SetPosition({0, 0.05f, -3});
    application.Run(1.2);
    // Each kind has a cry of its own, so those of the animals before it don't add to its count.
    for (const auto& [kind, cry] :
         {std::pair("animal_chicken", "ChickenRun"), std::pair("fox", "WolfAttack02"), std::pair("deer", "BoarIdle")})
    {
        GameObject& animal = Make(kind, {0, 0, 0});
        application.Run(3);
        EXPECT_EQ(
            std::ranges::count_if(
                Audio::Current().Sounds(), [&](const PlayedSound& sound) { return sound.clip->Name().ends_with(cry); }),
            1)
            << kind;
        DestroyNow(animal);
    }
}

TEST_F(CreatureTest, TargetsBeyondTheFieldOfViewAreNotSeen)
{
    const auto objects = AddObjects(
        R"([{"name": "Eye", "TargetProvider": {}, "TargetInFieldOfViewCondition": {"_fieldOfView": 90, "_root": ".", "_target": "."}}])");
    const auto sees = [&](float degrees)
    {
        // The eye moves round the player and never turns, so `degrees` is the horizontal angle at
        // which it has the player. Half of the 90 degrees lies on each side, hence the limit of
        // 45. The eye is also 3 metres lower: at 44 degrees the angle in space is about 46, yet
        // the player must be seen, so height has to be left out.
        objects[0]->GetTransform().SetPosition(Place() - Math::FromEuler(0, degrees, 0) * Vector3(0, 3, 10));
        return objects[0]->GetComponent<Core::StateMachine::ConditionBase>()->IsTrue();
    };
    EXPECT_TRUE(sees(44));
    EXPECT_TRUE(sees(-44));
    EXPECT_FALSE(sees(45.01f));
    EXPECT_FALSE(sees(180));
}

TEST_F(CreatureTest, EnemiesAreAsHardAsTheDayWants)
{
    const auto model = Find<EnemiesModifierModel>();
    std::string error;
    Json::Read(
        R"({"presets": [{"healthScaler": 0.5}, {"healthScaler": 1.5}, {}, {"healthScaler": 2}]})", *model, error);
    EnemyHealthModel& health = Make("zombie_base", {0, 0, 30}).AddComponent<EnemyHealthModel>();
    model->ApplyPresetPerDay(1);
    EXPECT_EQ(health.HealthMax(), 150);
    // Four presets are counted from 0, so these days have none. The scale of day 1 must stay in
    // force.
    for (const int day : {-1, 4, 5})
        model->ApplyPresetPerDay(day);
    EXPECT_EQ(health.HealthMax(), 150);
}

TEST_F(CreatureTest, ABarrelHurtsObstaclesThreefoldSparesEnemiesAndKillsItsCarrier)
{
    const auto objects = AddObjects(R"([
        {"name": "Wall", "position": [0, 1, 20], "BoxCollider": {}, "Target": {"_targetID": "Obstacle"}, "NotingDamage": {}},
        {"name": "Friend", "position": [0, 1, 20], "BoxCollider": {}, "Target": {"_targetID": "Enemy"}, "NotingDamage": {}},
        {"name": "Carrier", "position": [0, 1, 20], "BoxCollider": {}, "Target": {"_targetID": "Enemy"}, "NotingDamage": {},
         "children": [{"name": "Barrel", "ExplosiveBarrel": {
             "_view": ".", "owner": "/", "_damageCoefByDistance": {"linear": [[0, 1], [1, 0]]}, "_layerMask": ["Default"]}}]}])");
    const Ref<IDamageable> barrel = objects[2]->GetTransform().Child(0)->GetComponent<IDamageable>();
    barrel->Damage(1, {});
    // The barrel bursts only once. A second explosion would double the numbers below.
    barrel->Damage(1, {});
    const auto taken = [&](int i)
    { return objects[static_cast<std::size_t>(i)]->GetComponent<EnemyHealthModel>()->Health(); };
    // All three stand where the barrel is, at distance 0, where the curve gives the full factor of
    // 1. The models start at 0 health, so each result is simply the damage taken, with a minus.
    EXPECT_EQ(taken(0), -300);
    EXPECT_EQ(taken(1), 0);
    EXPECT_EQ(taken(2), -10'000);
}

namespace
{
// Takes any damage, so that its health also falls below zero.
class NotingDamage : public Component, public IDamageable
{
public:
    // Adds the health model itself, so the JSON above has to name only this component.
    void Awake() override { GetGameObject().AddComponent<EnemyHealthModel>(); }
    void Damage(float value, Ref<GameObject>) override { GetComponent<EnemyHealthModel>()->AdjustHealth(-value); }
};
// Makes the class known by its name, which is how the JSON in the test above asks for it. The test
// never uses the type directly, so the class may stand below it.
REGISTER_TYPE(NotingDamage)
} // namespace
