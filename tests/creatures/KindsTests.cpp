/*
 * Sets the kinds of creature loose near the player, on open ground or behind walls, and checks
 * that they attack, flee, wander, make themselves heard, heal and find home as their kind should.
 * Many tests go through the values of EnemyID with a spawner from Make and reach the creature
 * below it through HealthBelow; others instantiate templates by name. Waiting is done in short
 * runs that stop at the awaited event or at a limit. Each round ends by destroying what it made,
 * so that the next kind meets neither a rival nor a leftover.
 */
#include "control/cameras/CameraSettings.h"
#include "control/combat/IDamageable.h"
#include "control/ControlTest.h"
#include "control/scenes/PlayerScenesModel.h"
#include "core/ids/EnemyID.h"
#include "core/pools/Cachepool.h"
#include "creatures/enemies/EnemiesModel.h"
#include "creatures/health/EnemyHealthModel.h"
#include "creatures/spawning/EnemiesProvider.h"
#include "creatures/Target.h"
#include "engine/animation/Animator.h"
#include "engine/audio/Audio.h"
#include "engine/audio/AudioClip.h"
#include "engine/math/Math.h"
#include "engine/navigation/NavMeshAgent.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Template.h"
#include "items/containers/HotBarModel.h"
#include "items/definitions/ItemData.h"
#include "items/definitions/ItemsDB.h"
#include "story/tutorial/TutorialModel.h"
#include "vitals/consumption/PlayerBleedingDamagerModel.h"
#include "vitals/health/PlayerHealthModel.h"

using namespace Game;
using namespace Game::Models;

namespace
{
class Kinds : public ControlTest
{
protected:
    Kinds() : ControlTest(90) {}
    // The post is moved before the first frame runs, so the creature that the frame brings appears
    // at the given place.
    Ref<GameObject> Make(EnemyID kind, const Vector3& place)
    {
        const Ref<GameObject> post = AddObjects(
                                         R"([{"name": "Post", "EnemySpawner": {"respawTime": 60, "enemyID": ")" +
                                         std::string(NameOf(kind)) + R"("}}])")
                                         .front();
        post->GetTransform().SetPosition(place);
        application.RunFrame();
        return post;
    }
    // Null once no living or lying creature is left below the post, which the tests use as the
    // sign that it is gone.
    static Ref<EnemyHealthModel> HealthBelow(const Ref<GameObject>& post)
    {
        return post->GetComponentInChildren<EnemyHealthModel>();
    }
};
} // namespace

TEST_F(Kinds, EachHurtsThePlayerUnlessItIsPreyAndIsGoneAfterItsDeath)
{
    // Hides the fixture's member of the same name, which is why the player's object is reached
    // through this->player here.
    const auto player = Find<PlayerHealthModel>();
    log.Clear();
    for (const auto& [number, name] : NamesOf(EnemyID()))
    {
        const auto kind = static_cast<EnemyID>(number);
        if (kind == EnemyID::None)
            continue;
        SCOPED_TRACE(NameOf(kind));
        player->SetHealth(player->HealthMax());
        // Bleeding left by the last creature would lower the health by itself and make harmless
        // prey look dangerous.
        Find<PlayerBleedingDamagerModel>()->SetBleeding(false);
        this->player->SetPosition({0, 0.05f, 0});
        const Ref<GameObject> post = Make(kind, {0, 0, 3.5f});
        const Ref<EnemyHealthModel> health = HealthBelow(post);
        ASSERT_TRUE(health);
        const bool isPrey = kind == EnemyID::deer || kind == EnemyID::fox || kind == EnemyID::rabbit;
        // Up to 20 seconds, cut short by the first loss of health.
        for (int i = 0; i < 200 && player->Health() == player->HealthMax(); ++i)
            application.Run(0.1);
        EXPECT_EQ(player->Health() == player->HealthMax(), isPrey);
        // The creature may have died or vanished in its own attack by now, so both are checked
        // before it is struck.
        if (health && !health->IsDead())
            health->GetGameObject().GetComponentInChildren<IDamageable>()->Damage(5000, this->player->GetGameObject());
        // These leave a carcass that is still there after 8 seconds, when the others have gone,
        // and has vanished after 44. The respawn time of 60 seconds keeps a successor from
        // appearing in between.
        const bool isCutUp = kind == EnemyID::bear || kind == EnemyID::tiger || kind == EnemyID::boar;
        application.Run(8);
        EXPECT_EQ(static_cast<bool>(HealthBelow(post)), isCutUp);
        if (isCutUp)
            application.Run(36);
        EXPECT_FALSE(HealthBelow(post));
        DestroyNow(post);
    }
    EXPECT_FALSE(log.Contains("has no parameter")) << "a motion is missing";
}

TEST_F(Kinds, AllCryOutAtThePlayerAndAreHeardWalkingButRabbits)
{
    Find<PlayerScenesModel>()->EnvironmentLoaded(); // until then they are quiet
    // Keeps the player alive through all kinds, as each has up to 15 seconds with him.
    Find<PlayerHealthModel>()->CantRecieveDamage(true);
    for (const auto& [number, name] : NamesOf(EnemyID()))
    {
        const auto kind = static_cast<EnemyID>(number);
        if (kind == EnemyID::None)
            continue;
        const Ref<GameObject> post = Make(kind, {0, 0, 5});
        bool isHeard = false, cries = false;
        for (int i = 0; i < 150 && !(isHeard && cries); ++i)
        {
            application.Run(0.1);
            // Clips whose name contains "tep", which fits both "Step" and "step", count as walking
            // and the rest as cries. The conditional picks the flag that is then set.
            for (const PlayedSound& sound : Audio::Current().Sounds())
                if (sound.isPlaying)
                    (sound.clip->Name().find("tep") != std::string::npos ? isHeard : cries) = true;
        }
        EXPECT_EQ(isHeard, kind != EnemyID::rabbit) << name;
        EXPECT_TRUE(cries) << name;
        DestroyNow(post);
        // Gives sounds that are still playing time to end, or they would be credited to the next
        // kind.
        application.Run(1);
    }
}

TEST_F(Kinds, PlainHittingBeatsEarlyEnemiesButNoChief)
{
    const auto health = Find<PlayerHealthModel>();
    // Cells count from 0, so cell 1 is the one that the key 2 selects.
    Find<HotBarModel>()->ItemsContainer().SetCell(1, Find<ItemsDB>()->GetItem("tool_hatchet_stone").Id, 1);
    Press(Key::Digit2);
    application.Run(0.1);
    Release(Key::Digit2);
    for (const auto& [kind, isWon] :
         {std::pair(EnemyID::crab_normal, true), std::pair(EnemyID::zombie_base, true),
          std::pair(EnemyID::zuzado_boss, false)})
    {
        SCOPED_TRACE(NameOf(kind));
        Find<EnemiesModifierModel>()->ApplyPresetPerDay(isWon ? 0 : 3); // players only meet the chief on later days
        health->SetHealth(health->HealthMax());
        player->SetPosition({0, 0.05f, 0});
        const Ref<GameObject> post = Make(kind, {0, 0, 3});
        const Ref<EnemyHealthModel> foe = HealthBelow(post);
        // Up to 40 seconds of clicking on the spot, without dodging or healing, until one of the
        // two is beaten.
        for (int i = 0; i < 400 && !foe->IsDead() && health->Health() > 0; ++i)
        {
            Click();
            application.Run(0.1);
        }
        EXPECT_EQ(foe->IsDead(), isWon);
        // A win has to leave more than half of the health. Against the chief half or less must be
        // left, so a draw with a healthy player fails too.
        EXPECT_EQ(health->Health() > health->HealthMax() / 2, isWon);
        DestroyNow(post);
    }
}

TEST_F(Kinds, HeavyCreaturesChaseAShooterAndHealOnceHeIsGone)
{
    for (const EnemyID kind :
         {EnemyID::crab_boss, EnemyID::bear, EnemyID::zuzado_boss, EnemyID::troll, EnemyID::stone_giant,
          EnemyID::stone_giant_appear})
    {
        SCOPED_TRACE(NameOf(kind));
        // Fifty metres from the creature, which therefore has to be drawn near by the shots alone.
        player->SetPosition({0, 0.05f, -40});
        const Ref<GameObject> post = Make(kind, {0, 0, 10});
        const Ref<EnemyHealthModel> health = HealthBelow(post);
        const Transform& body = health->GetTransform();
        const auto distance = [&] { return glm::distance(body.Position(), player->GetTransform().Position()); };
        float wounds = 0;
        // At most 60 shots in 30 seconds. The loop ends early once the creature is within 5
        // metres, and the check after it fails if it never came.
        for (int shot = 0; shot < 60 && distance() > 5; ++shot)
        {
            health->GetGameObject().GetComponent<IDamageable>()->Damage(1, player->GetGameObject());
            wounds += 1;
            application.Run(0.5);
        }
        EXPECT_LE(distance(), 5);
        // Equality shows that the wounds were neither changed by modifiers nor healed during the
        // chase.
        EXPECT_FLOAT_EQ(health->Health(), health->HealthMax() - wounds);
        const auto own = Find<PlayerHealthModel>();
        int blows = 0;
        for (int i = 0; i < 120; ++i)
        {
            own->SetHealth(own->HealthMax());
            // A hit of 0 still reports an attacker ten times a second but takes no health, so the
            // creature's pace can be watched under constant fire.
            health->GetGameObject().GetComponent<IDamageable>()->Damage(0, player->GetGameObject());
            application.Run(0.1);
            // With the health refilled before each step, a loss of more than 5 within it is one
            // blow and smaller losses are ignored. Three to five blows in 12 seconds are expected.
            blows += own->HealthMax() - own->Health() > 5;
        }
        EXPECT_GT(blows, 2);
        EXPECT_LT(blows, 6) << "hits don't make it faster";

        // Out of reach on the far side; within a minute the creature must give up and be whole
        // again.
        player->SetPosition({0, 0.05f, 44});
        application.Run(60);
        EXPECT_EQ(health->Health(), health->HealthMax());
        DestroyNow(post);
    }
}

// They stroll, chase, strike, and lose a player who outruns them.
TEST_F(Kinds, TheLegsOfWhoeverStandsDoSoToo)
{
    Find<PlayerHealthModel>()->CantRecieveDamage(true);
    std::vector<std::string> kinds{"animal_wolf", "animal_boar", "animal_bear", "animal_chicken", "SailorBesieger"};
    for (const auto& [number, name] : NamesOf(EnemyID()))
        if (number != 0)
            kinds.emplace_back(name);
    for (const std::string& kind : kinds)
    {
        player->SetPosition({0, 0.05f, 0});
        GameObject& creature = Instantiate(Assets::Current().FindTemplate(kind), {0, 0, 7}, Math::FromEuler(0, 180, 0));
        const auto legs = creature.GetComponentInChildren<Animator>();
        constexpr double frame = 1.0 / 20;
        Vector3 place = creature.GetTransform().Position();
        float stood = 0, gallop = 0, slid = 0, ran = 0;
        for (double time = 0; time < 14; time += frame)
        {
            // Adding up fractions of a second is inexact, so the time is compared within half a
            // frame. That makes the jump happen in exactly one frame.
            if (std::abs(time - 8) < frame / 2)
                player->SetPosition({-30, 0.05f, -38});
            application.RunFrame(frame);
            // std::exchange stores the new position and returns the old one, which leaves the way
            // covered in this frame: 0.1 metres in 1/20 second is a speed of 2.
            const Vector3 way =
                creature.GetTransform().Position() - std::exchange(place, creature.GetTransform().Position());
            const float speed = glm::length(way) / static_cast<float>(frame), shown = legs->GetFloat("Speed");
            // Both timers count unbroken seconds and fall back to 0 as soon as their condition
            // ends, so a short pause between two strides doesn't build up.
            stood = speed < 0.05f ? stood + static_cast<float>(frame) : 0;
            ran = speed > 1 && legs->IsActiveAndEnabled() ? ran + static_cast<float>(frame) : 0;
            // The first 0.4 seconds after a halt or a start are forgiven, as the legs need a
            // moment to follow. After that gallop keeps the highest pace shown while standing, and
            // slid the longest run with legs at rest.
            gallop = std::max(gallop, stood > 0.4f ? shown : 0);
            slid = std::max(slid, ran > 0.4f && shown < 0.1f ? ran : 0);
        }
        EXPECT_LT(gallop, 0.05f) << kind << " moves its legs on the spot";
        EXPECT_EQ(slid, 0) << kind << " slides";
        DestroyNow(creature);
    }
}

TEST_F(Kinds, AWolfRoamsAboutItsPost)
{
    player->SetPosition({40, 0.05f, 40});
    const Ref<GameObject> post =
        AddObjects(
            R"([{"template": "AnimalPost", "position": [0, 0, 0], "AnimalPointSpawner": {"_animalID": "Wolf"}}])")
            .front();
    application.RunFrame();
    const Transform& wolf = HealthBelow(post)->GetTransform();
    float farthest = 0;
    for (int i = 0; i < 60; ++i)
    {
        application.Run(1);
        // The post is at the origin, so the length of the position is the distance from it. The
        // wolf must leave its post by more than 4 metres yet stay within 13.
        farthest = std::max(farthest, glm::length(wolf.Position()));
    }
    EXPECT_GT(farthest, 4);
    EXPECT_LT(farthest, 13);
}

TEST_F(Kinds, StrollersGoOnThoughSomebodyStandsWhereverTheyWantToGo)
{
    // With its Target off, the player is no longer something to hunt or flee from, and what is
    // left is plain strolling.
    player->GetComponent<Target>()->SetEnabled(false);
    for (const char* const kind : {"deer", "boar", "animal_wolf", "animal_chicken"})
    {
        const Ref<GameObject> creature = Instantiate(Assets::Current().FindTemplate(kind), {}, Quaternion(1, 0, 0, 0));
        const Ref<GameObject> stander =
            AddObjects(R"([{"position": [9, 0, 0], "CapsuleCollider": {"radius": 0.35}, "NavMeshAgent": {}}])").front();
        const auto agent = creature->GetComponent<NavMeshAgent>();
        std::vector<Vector3> goals{agent->Destination()};
        for (int i = 0; i < 120; ++i)
        {
            application.Run(0.5, 1.0 / 20);
            // A goal counts when it is new and more than 2 metres off. The stander is then put on
            // it while the creature is still on its way, so the spot is taken before it arrives.
            if (const Vector3 goal = agent->Destination(); goal != goals.back() && agent->RemainingDistance() > 2)
            {
                goals.push_back(goal);
                stander->GetTransform().SetPosition(goal);
            }
        }
        // The first entry was there from the start, so at least three further goals have to be
        // chosen within the minute.
        EXPECT_GT(goals.size(), 3u) << kind;
        DestroyNow(creature);
        DestroyNow(stander);
    }
}

// Each was led astray, round three walls that bar the straight way back.
TEST_F(Kinds, WhoeverBelongsToAPlaceFindsHomeAndStays)
{
    // The long wall runs from z -35 to 35 at x 0, and the short ones reach from its ends to x 16.
    // Together they form a pocket that is open only towards positive x, away from the posts at x
    // -22.
    AddObjects(R"([{"name": "Wall", "position": [0, 1, 0], "BoxCollider": {"size": [1, 3, 70]}},
        {"name": "Wall", "position": [8, 1, 35], "BoxCollider": {"size": [16, 3, 1]}},
        {"name": "Wall", "position": [8, 1, -35], "BoxCollider": {"size": [16, 3, 1]}}])");
    player->GetComponent<Target>()->SetEnabled(false);
    std::vector<Ref<GameObject>> posts;
    // The number of posts so far sets the position: these four stand at z 0, 14, 28 and 42, the
    // three after them at -12, -24 and -36.
    for (const std::string kind : {"Wolf", "Boar", "Bear", "Chicken"})
        posts.push_back(AddObjects(
                            R"([{"template": "AnimalPost", "AnimalPointSpawner": {"_animalID": ")" + kind +
                            R"("}, "position": [-22, 0, )" + std::to_string(posts.size() * 14) + "]}]")
                            .front());
    for (const EnemyID kind : {EnemyID::zombie_base, EnemyID::boar, EnemyID::zuzado_warrior})
        posts.push_back(Make(kind, {-22, 0, -12.0f * static_cast<float>(posts.size() - 3)}));
    application.Run(1);
    // Half the z of the post, so from -18 to 21, puts each creature well inside the pocket at x 4.
    // Its first steps home have to lead away from home.
    for (const Ref<GameObject>& post : posts)
        HealthBelow(post)->GetTransform().SetPosition({4, 0, post->GetTransform().Position().z / 2});
    application.Run(150, 1.0 / 15);
    // The first look comes after 150 seconds, the others 30 seconds apart. Being near the post
    // once isn't enough; the creature has to stay there.
    for (int minute = 0; minute < 4; ++minute, application.Run(30, 1.0 / 15))
        for (const Ref<GameObject>& post : posts)
        {
            const Transform& creature = HealthBelow(post)->GetTransform();
            EXPECT_LT(glm::distance(creature.Position(), post->GetTransform().Position()), 17)
                << creature.Name() << " is lost";
        }
}

// Each stands close to a wall that hides its post from it.
TEST_F(Kinds, NobodyStandsStillForLongBehindAWall)
{
    player->GetComponent<Target>()->SetEnabled(false);
    AddObjects(R"([{"name": "Wall", "position": [0, 1, 0], "BoxCollider": {"size": [60, 3, 1]}}])");
    std::vector<Ref<GameObject>> creatures;
    for (const char* const kind : {"animal_wolf", "animal_boar", "animal_bear", "animal_chicken", "zombie_base"})
        creatures.emplace_back(Instantiate(
            Assets::Current().FindTemplate(kind), {static_cast<float>(creatures.size()) * 8 - 16, 0, 4},
            Quaternion(1, 0, 0, 0)));
    // They spend this second at z 4, on the side of the wall to which they are expected to return.
    application.Run(1);
    // The product keeps x and clears the rest, so each lands at z -1.2, on the other side and 0.7
    // metres from the face of the wall. The way back leads round an end at x -30 or 30.
    for (const Ref<GameObject>& creature : creatures)
        creature->GetTransform().SetPosition(
            creature->GetTransform().Position() * Vector3(1, 0, 0) - Vector3(0, 0, 1.2f));
    application.Run(120, 1.0 / 15); // the wall is long, and some rest on the way
    for (const Ref<GameObject>& creature : creatures)
        EXPECT_GT(creature->GetTransform().Position().z, 0) << creature->Name() << " doesn't go home";
}

TEST_F(Kinds, SkeletonsRiseOutOfTheGroundAndHurtNobodyMeanwhile)
{
    const auto health = Find<PlayerHealthModel>();
    for (int life = 0; life < 2; ++life) // the second ones come back from their pools
        for (const EnemyID kind :
             {EnemyID::skeleton_archer, EnemyID::skeleton_kamikadze, EnemyID::skeleton_super_lite,
              EnemyID::skeleton_lite, EnemyID::skeleton_warrior})
        {
            SCOPED_TRACE(NameOf(kind));
            health->SetHealth(health->HealthMax());
            player->SetPosition({0, 0.05f, 0});
            const Ref<GameObject> post = Make(kind, {0, 0, 2});
            const Transform& body = HealthBelow(post)->GetTransform();
            const Ref<Transform> hips = body.Find("Model/Figure/Hips");
            const Vector3 place = body.Position();
            // The hips tell how far it has risen: more than a metre down at first, still in the
            // ground after one second, at standing height after 2.1.
            EXPECT_LT(hips->Position().y, -1);
            application.Run(1);
            EXPECT_LT(hips->Position().y, 0);
            application.Run(1.1);
            EXPECT_GT(hips->Position().y, 0.6f);
            // Until it stands it may neither walk nor strike, although the player is only 2 metres
            // away.
            EXPECT_LT(glm::distance(body.Position(), place), 0.05f);
            EXPECT_EQ(health->Health(), health->HealthMax());
            for (int i = 0; i < 100 && health->Health() == health->HealthMax(); ++i)
                application.Run(0.1);
            EXPECT_LT(health->Health(), health->HealthMax());
            // Handed back by hand, so that it is waiting in the pool for the second round. This
            // has to come before the post is destroyed, as the creature hangs below it.
            Core::Pools::Cachepool::Instance()->ReturnObjectToPool(
                body.GetGameObject().GetComponentInParent<Core::Pools::PoolObject>()->GetGameObject());
            DestroyNow(post);
        }
}

TEST_F(Kinds, TheWalkingDeadSleepWhileTheFirstLessonsLast)
{
    const auto health = Find<PlayerHealthModel>();
    const auto lessons = Find<TutorialModel>();
    lessons->SetIsStart(true);
    lessons->SetIsComplete(false);
    player->SetPosition({0, 0.05f, 0});
    const Ref<GameObject> post = Make(EnemyID::zombie_base, {0, 0, 2});
    // The same 12 seconds are granted before and after the lessons end, so the calm of the first
    // can't be put down to too short a wait.
    application.Run(12);
    EXPECT_EQ(health->Health(), health->HealthMax());
    lessons->SetIsComplete(true);
    application.Run(12);
    EXPECT_LT(health->Health(), health->HealthMax());
}

TEST_F(Kinds, ABomberShotInItsBarrelBlowsUp)
{
    // Far enough away that the bomber doesn't go off by its own attack before the shot.
    player->SetPosition({0, 0.05f, -40});
    const Ref<GameObject> post = Make(EnemyID::skeleton_kamikadze, {0, 0, 0});
    application.Run(2.5); // until it has risen out of the ground
    const Ref<EnemyHealthModel> health = HealthBelow(post);
    const Transform& carrier = health->GetTransform();
    RaycastHit hit;
    // The ray starts 3 metres behind the carrier at a height of 1.3 and runs forward for 5, so it
    // meets what is on its back before the body.
    ASSERT_TRUE(Physics::Raycast(
        {carrier.TransformPoint({0, 1.3f, -3}), carrier.Forward()}, hit, 5, Layers::Visible, Triggers::Ignore));
    EXPECT_EQ(hit.collider->Name(), "Barrel");
    // The collider belongs to a part, so whatever takes the damage is looked for on it and its
    // parents. One point has to be enough.
    const Ref<IDamageable> barrel = hit.collider->GetGameObject().GetComponentInParent<IDamageable>();
    barrel->Damage(1, player->GetGameObject());
    // The reference may already be empty, which means the bomber is gone and counts as well as a
    // death.
    EXPECT_TRUE(!health || health->IsDead());
}

TEST_F(Kinds, PreyGetsAwayFromWhoeverOnlyWalks)
{
    const auto camera = Find<Vantor3D::CameraSettings>();
    // A chicken stops for a moment after each leg.
    for (const auto& [kind, gain] :
         {std::pair("deer", 3.0f), {"fox", 3.0f}, {"rabbit", 3.0f}, {"animal_chicken", 0.0f}})
    {
        player->SetPosition({0, 0.05f, -36});
        const auto prey = AddObjects(R"([{"template": ")" + std::string(kind) + R"("}])").front();
        // Five metres ahead of the player, who then walks after it for six seconds.
        prey->GetTransform().SetPosition({0, 0, -31});
        Press(Key::W);
        float lead = 0; // one second after it began to run
        const auto away = [&] { return Math::Distance(prey->GetTransform().Position(), Place()); };
        for (int i = 0; i < 60; ++i)
        {
            // Turned towards the prey before each step, with the difference in height dropped so
            // that the view stays level. The camera is aligned with it, or W would lead past the
            // prey.
            player->SetRotation(Math::LookRotation((prey->GetTransform().Position() - Place()) * Vector3(1, 0, 1)));
            camera->LookAhead();
            application.Run(0.1);
            if (i == 10)
                lead = away();
        }
        // From the second second on the distance must have grown by more than 3 metres, or for the
        // chicken by anything at all.
        EXPECT_GT(away(), lead + gain) << kind;
        Release(Key::W);
        DestroyNow(prey);
        application.Run(0.5);
    }
}

TEST_F(Kinds, TheRabbitOfTheLessonsTires)
{
    player->SetPosition({0, 0.05f, -36});
    const auto rabbit = AddObjects(R"([{
        "template": "rabbit", "BehaviourTree": {"tree": "Kinds/slow_rabbit_tree"}, "EnemyContext": {"config": "Kinds/slow_rabbit"}
    }])")
                            .front();
    rabbit->GetTransform().SetPosition({0, 0, -33});
    // One second of flight, measured as the straight distance between its start and its end. The
    // player is put 3 metres behind after each tenth, so the rabbit has no reason to rest.
    const auto run = [&]
    {
        const Vector3 from = rabbit->GetTransform().Position();
        for (int i = 0; i < 10; ++i)
        {
            application.Run(0.1);
            player->SetPosition(rabbit->GetTransform().Position() - Vector3(0, -0.05f, 3)); // never farther behind
        }
        return glm::distance(from, rabbit->GetTransform().Position());
    };
    // The first second includes the start from rest and isn't measured.
    run();
    EXPECT_GT(run(), 3.8f);
    // Four more seconds at full stretch, so the last run is the seventh: it must fall below 3.2
    // metres, where the second was above 3.8.
    for (int i = 0; i < 4; ++i)
        run();
    EXPECT_LT(run(), 3.2f);
}
