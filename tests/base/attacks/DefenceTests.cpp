/*
 * Sets towers, traps, fences and a barrier against damage in a small scene and checks what they do
 * to an enemy and what it costs them. Enemies are made with 1000 health and without movement or
 * healing, so the harm done is 1000 minus what is left. Objects come from JSON templates or from
 * WorldObjectCreator, and time passes only when a test runs the application. A defence that is
 * worn out may be destroyed, so tests hold it by a Ref, which is then empty.
 */
#include "base/building/BuildingHealthModel.h"
#include "control/combat/IDamageable.h"
#include "control/combat/ranged/ShaftedProjectile.h"
#include "core/CoreScene.h"
#include "core/ids/WorldObjectID.h"
#include "creatures/health/EnemyHealthModel.h"
#include "engine/audio/Audio.h"
#include "engine/audio/AudioClip.h"
#include "engine/math/Math.h"
#include "engine/navigation/NavMeshAgent.h"
#include "engine/text/Format.h"
#include "items/definitions/ItemData.h"
#include "items/definitions/ItemsDB.h"
#include "world/objects/WorldObjectCreator.h"

using namespace Game;
using namespace Game::Models;

class Defences : public CoreScene
{
protected:
    Defences() { application.Run(0.2); }
    // An enemy that stands still, and is hard to kill.
    static Ref<EnemyHealthModel> Enemy(const Vector3& place)
    {
        // Doubled braces are literal ones for Text::Format, and {0} to {2} take the position.
        // Behaviour, agent and healing are switched off, so that the enemy stays where it is put
        // and lost health stays lost.
        const auto added = AddObjects(Text::Format(
            R"([{{"template": "SmallBesieger", "position": [{0}, {1}, {2}], "BehaviourTree": {{"enabled": false}},
                "NavMeshAgent": {{"enabled": false}}, "EnemyRegenHP": {{"enabled": false}}}}])",
            place.x, place.y, place.z));
        const auto health = added.front()->GetComponent<EnemyHealthModel>();
        health->SetHealth(1000);
        return health;
    }
    // Counts the projectiles that exist at this moment, not the shots fired so far.
    static std::size_t Arrows()
    {
        return SceneManager::Current().FindObjectsOfType<Sundrift::ShaftedProjectile>().size();
    }
    // Stands where the tests of traps put their enemy, near x = 0, y = 100, z = 0.
    static WorldObjectModel& Place(WorldObjectID kind)
    {
        return Find<WorldObjectCreator>()->Create(kind, Vector3(0, 100, 0), glm::identity<Quaternion>());
    }
};

TEST_F(Defences, ATowerShootsEnemiesBeyondItsFoot)
{
    AddObjects(R"([{"template": "TowerArcher", "position": [0, 105, 0]}])");
    application.Run(6);
    // The archer stands 5 higher, and the limit is measured along the ground: at 5 units nothing
    // happens for a second, at 5.1 the arrow is out within 0.1 seconds. The straight distance
    // would be about 7.1 in both cases.
    const auto enemy = Enemy({5, 100, 0});
    application.Run(1);
    EXPECT_EQ(Arrows(), 0u);
    enemy->GetTransform().SetPosition({5.1f, 100, 0});
    application.Run(0.1);
    EXPECT_EQ(Arrows(), 1u);
    EXPECT_EQ(Audio::Current().Sounds().back().clip->Name(), "BowRelease");
    // The arrow needs this time to fly, so harm is checked later than the shot.
    application.Run(1);
    EXPECT_LT(enemy->Health(), 1000);
}

TEST_F(Defences, AnArcherDrawsHisBowAgainAfterEachShot)
{
    const auto archer = AddObjects(R"([{"template": "TowerArcher", "position": [0, 105, 0]}])").front();
    const Transform& elbow = *archer->GetTransform().Find("Figure/Hips/Torso/RightArm/Forearm");
    // The angle between the forearm's own rotation and none at all: small when the arm hangs
    // loose, above 130 degrees when the bow is drawn.
    const auto bend = [&] { return Math::Angle(elbow.LocalRotation(), glm::identity<Quaternion>()); };
    application.Run(6);
    EXPECT_LT(bend(), 90) << "he only watches";
    const auto enemy = Enemy({20, 100, 0});
    application.Run(1);
    EXPECT_EQ(Arrows(), 1u);
    EXPECT_LT(bend(), 90);
    application.Run(1);
    EXPECT_GT(bend(), 130);
}

TEST_F(Defences, ATowerFindsItsEnemyAmongHouses)
{
    AddObjects(R"([{"template": "TowerArcher", "position": [0, 105, 0]}])");
    // i % 10 - 5 runs from -5 to 4, so three houses share each of ten spots. They crowd the
    // surroundings of the tower with colliders before the enemy comes, but stand 6 units beside
    // the line of fire at z = 0.
    for (int i = 0; i < 30; ++i)
        AddObjects(
            Text::Format(R"([{{"name": "House", "position": [{0}, 98, -6], "BoxCollider": {{}}}}])", i % 10 - 5));
    const auto enemy = Enemy({8, 100, 0});
    application.Run(6);
    EXPECT_LT(enemy->Health(), 1000);
}

TEST_F(Defences, AnArrowIsAheadOfARunner)
{
    AddObjects(R"([{"template": "TowerArcher", "position": [0, 105, 0]}])");
    application.Run(6);
    const auto enemy = Enemy({-4, 100, 11});
    const auto agent = enemy->GetComponent<NavMeshAgent>();
    for (int frame = 0; frame < 60; ++frame)
    {
        // The agent is disabled, so the test moves the enemy itself and only reports the matching
        // speed: 0.1 a frame is 6 a second at 60 frames a second. An arrow aimed at the place
        // where the runner is now would come down behind him.
        agent->SetVelocity({6, 0, 0});
        enemy->GetTransform().SetPosition(enemy->GetTransform().Position() + Vector3(0.1f, 0, 0));
        application.RunFrame();
    }
    EXPECT_LT(enemy->Health(), 1000);
}

TEST_F(Defences, ATrapWearsItselfOut)
{
    WorldObjectModel& trap = Place(WorldObjectID::trap_bear);
    const auto health = trap.GetComponent<BuildingHealthModel>();
    application.Run(1);
    // The child "Open" is shown while the trap is set and hidden once it has snapped shut.
    EXPECT_TRUE(trap.GetTransform().Find("Open")->GetGameObject().IsActiveSelf());
    const auto enemy = Enemy({0.3f, 100, 0});
    application.Run(0.5);
    EXPECT_EQ(enemy->Health(), 950);
    EXPECT_FALSE(trap.GetTransform().Find("Open")->GetGameObject().IsActiveSelf());
    application.Run(10.2);
    EXPECT_EQ(health->Health(), 65);
    const Ref<BuildingHealthModel> later = health;
    // The first bite took 50 health. At the end 150 are gone, which makes three bites of that
    // size, and then the trap is dead or already destroyed.
    application.Run(21);
    EXPECT_EQ(enemy->Health(), 850);
    EXPECT_TRUE(!later || later->IsDead());
}

TEST_F(Defences, SpikesHurtNowAndThenUntilTheyAreWornOut)
{
    WorldObjectModel& spikes = Place(WorldObjectID::trap_thorns);
    const Ref<BuildingHealthModel> left = spikes.GetComponent<BuildingHealthModel>();
    const float whole = left->Health();
    // The health comes from the item's definition, so a change of ObjectHealth there also changes
    // what this test expects below.
    EXPECT_EQ(whole, ItemsDB::Instance().GetItem("trap_thorns").GetProperty("ObjectHealth")->Int.Default);
    application.Run(10);
    EXPECT_EQ(left->Health(), whole) << "nobody has come";
    const auto enemy = Enemy({0, 100, 0});
    application.Run(6.1);
    const float harm = 1000 - enemy->Health();
    EXPECT_GE(harm, 10);
    EXPECT_LE(harm, 15);
    EXPECT_LT(left->Health(), whole);
    // The second argument is the length of a step; coarse steps of 0.1 seconds keep five minutes
    // of game time short.
    application.Run(300, 0.1);
    EXPECT_FALSE(left && !left->IsDead());
    // Altogether the spikes do about as much harm as they had health, within 20. This needs an
    // enemy with more health than that.
    EXPECT_NEAR(enemy->Health(), 1000 - whole, 20);
}

// How much a tower shoots off an enemy in a minute, and how much a wall bears.
TEST_F(Defences, EachLevelDefendsMuchBetterThanTheOneBefore)
{
    for (const char* const kind : {"WatchTower", "VillageFence", "VillageGate"})
    {
        // Starts from 0 for each kind, so level 1 only has to be worth something. If it is worth
        // 100, level 2 needs more than 130.
        float before = 0;
        for (int level = 1; level <= 3; ++level)
        {
            // Each level gets ids of its own, such as "WatchTower2" and "health WatchTower2", so
            // that it doesn't take over the data of the level before.
            const auto house =
                AddObjects(
                    Text::Format(
                        R"([{{"template": "{0}", "position": [0, 100, 0], "HouseBuilding": {{"data": {{"_uuid": "{0}{1}", "level": {1}}}}},
                    "BuildingHealthModel": {{"_data": {{"_uuid": "health {0}{1}"}}}}}}])",
                        kind, level))
                    .front();
            float worth = house->GetComponent<BuildingHealthModel>()->HealthMax();
            if (kind == std::string_view("WatchTower"))
            {
                const auto enemy = Enemy({0, 100, 12});
                application.Run(60, 1 / 30.0);
                worth = 1000 - enemy->Health();
                // The next tower needs a fresh enemy with its full 1000 health, and the old house
                // must go as well, or two would defend at once.
                DestroyNow(enemy->GetGameObject());
            }
            EXPECT_GT(worth, before * 1.3f) << kind << ", level " << level;
            before = worth;
            DestroyNow(house);
        }
    }
}

TEST_F(Defences, ABarrierBreaksOnceAndStaysBroken)
{
    constexpr auto barrier = R"([{"name": "Barrier", "children": [{"name": "Body",
        "BarrierHealthModel": {"_data": {"_uuid": "barrier", "Health": 10}, "_healthMax": 10},
        "BarrierDamageReceiver": {"_initRenderer": "Barrier/Body/Whole", "_brokenRenderer": "Barrier/Body/Broken"},
        "children": [{"name": "Whole"}, {"name": "Broken", "active": false, "DestroyAfterLifeTimeController": {"_lifeTime": 2}}]}]}])";
    const Ref<GameObject> body = AddObjects(barrier).front()->GetTransform().Find("Body")->GetGameObject();
    // Health isn't stopped at zero: 10 - 15 gives -5, and the later blow of 5 gives the -10
    // expected below. That second blow falls when the broken look has already been destroyed after
    // its 2 seconds.
    body->GetComponent<IDamageable>()->Damage(15, {});
    const Ref<GameObject> broken = SceneManager::Current().FindByName("Broken");
    ASSERT_TRUE(broken);
    EXPECT_TRUE(broken->IsActiveInHierarchy());
    application.Run(2.5);
    EXPECT_FALSE(broken);
    body->GetComponent<IDamageable>()->Damage(5, {});
    EXPECT_EQ(body->GetComponent<IHealth>()->Health(), -10);

    // The JSON is the same and still says 10 health, but the data kept under the id "barrier"
    // wins. The barrier therefore comes back without its whole look, and the broken one isn't
    // shown a second time.
    Restart();
    application.Run(0.1);
    const Ref<GameObject> again = AddObjects(barrier).front()->GetTransform().Find("Body")->GetGameObject();
    application.RunFrame();
    EXPECT_FALSE(again->GetTransform().Find("Whole")->GetGameObject().IsActiveSelf());
    EXPECT_FALSE(again->GetTransform().Find("Broken")->GetGameObject().IsActiveSelf());
}
