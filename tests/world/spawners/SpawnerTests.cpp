/*
 * Tests things that return after a time: barrels, loot, water catchers, zombies and the animals of
 * a nest. The fixture serves the same scene text for the church and the island, and CloseFor
 * closes the game for a chosen time by saving, restarting and moving the device's clock. Waiting
 * times are thus made up of seconds played and seconds away, and the tests stop shortly before and
 * after the moment of return.
 */
#include "control/combat/IDamageable.h"
#include "control/WorldTest.h"
#include "core/ids/EnvironmentSceneID.h"
#include "core/ids/WorldObjectID.h"
#include "core/IHealth.h"
#include "creatures/spawning/SpawnedCreature.h"
#include "engine/device/Device.h"
#include "items/world/ItemPickup.h"
#include "items/world/ItemPickUpTimeDelay.h"
#include "persistence/StorageModel.h"
#include "world/objects/WorldObjectCreator.h"
#include "world/objects/WorldObjectsModel.h"

using namespace Game;
using namespace Game::Models;

namespace
{
// Both places of this test have a barrel and a find that come back after ten minutes.
constexpr const char* coast = R"([
    {"name": "Ground", "layer": "Terrain", "position": [0, -0.5, 0], "BoxCollider": {"size": [200, 1, 200]}},
    {"name": "Arrival", "PlayerRespawnPoints": {"_initPlayerPoint": "."}},
    {"name": "Mapper", "SceneInjectionMapper": {"objects": [{"object": "Arrival", "component": "PlayerRespawnPoints"}]}},
    {"name": "Barrel", "position": [30, 0, 0], "AutoRespawner": {
        "_data": {"_uuid": "1f3b5d7f9b1d4f3b8d7f9b1d3f5b7d9f"}, "_id": "test", "_durationRespawn": 600, "_worldObjectID": "loot_container_barrel"}},
    {"name": "Find", "position": [40, 0, 0], "components": [
        {"type": "AutoRespawner", "_data": {"_uuid": "2f3b5d7f9b1d4f3b8d7f9b1d3f5b7d9f"}, "_id": "find", "_durationRespawn": 600, "_alternativeWordlObjectCreator": "."},
        {"type": "LootCreator", "_itemName": "tool_shovel"}]}
)";
// Over the barrel's place.
constexpr const char* floorText = R"({"name": "Floor", "position": [30.5, 0.3, 0], "Target": {"_targetID": "Obstacle"},
    "BoxCollider": {"size": [3, 0.2, 3]}})";

class SpawnerTest : public WorldTest
{
protected:
    SpawnerTest() { Begin(); }
    void Begin()
    {
        // The text of the coast leaves its list open, so that the floor can be added before the
        // closing bracket.
        const std::string places = std::string(coast) + (hasFloor ? std::string(", ") + floorText : "") + "]";
        application.Scenes().SetSource(std::make_unique<OwnScenes>(
            std::map<std::string, std::string>{{"Church", places}, {"MainIsland", places}}));
        GoTo(EnvironmentSceneID::Church);
    }
    void GoTo(EnvironmentSceneID id)
    {
        scenes->TransitionToEnvironment(id, false);
        WaitUntilLoaded();
    }
    // The barrel, or nothing until it comes back.
    Ref<IHealth> Barrel() const
    {
        const auto place = application.Scenes().FindByName("Barrel");
        return place->GetComponentInChildren<IHealth>();
    }
    bool hasFloor = false; // from the next start on
    // The new time is worked out before the restart and set before loading ends, so the spawners
    // already see it when they read their records. A negative value turns the clock back.
    void CloseFor(float seconds)
    {
        Find<Core::Storage::StorageModel>()->SaveChanged();
        const DateTime then = Device::Current().UtcNow() + TimeSpan::FromSeconds(seconds);
        Restart();
        Device::Current().SetUtcNow(then);
        WaitUntilLoaded();
        Begin();
    }
};
} // namespace

TEST_F(SpawnerTest, ABarrelIsBackTenMinutesAfterItWasSmashedWhereverThePlayerIs)
{
    ASSERT_TRUE(Barrel());
    // Harms the barrel without breaking it; the later -20 is enough to break it.
    Barrel()->AdjustHealth(-5);
    GoTo(EnvironmentSceneID::MainIsland);
    GoTo(EnvironmentSceneID::Church);
    EXPECT_EQ(Barrel()->Health(), Barrel()->HealthMax()) << "each visit finds it fresh";

    Barrel()->AdjustHealth(-20);
    application.Run(100, 1);
    EXPECT_FALSE(Barrel());
    // 100 seconds played and 450 away make 550 of the 600 needed. The 60 that follow make 610, so
    // the barrel is back.
    CloseFor(450);
    EXPECT_FALSE(Barrel());
    application.Run(60, 1);
    EXPECT_TRUE(Barrel());

    Barrel()->AdjustHealth(-20);
    // The saved time of return now lies far in the future, yet the barrel may take no more than
    // another full wait: 300 and 301 seconds make 601.
    CloseFor(-1e7f); // as when a wrong clock is corrected
    application.Run(300, 1);
    CloseFor(0);
    application.Run(301, 1);
    EXPECT_TRUE(Barrel());
}

TEST_F(SpawnerTest, NoBarrelComesBackThroughAFloor)
{
    Barrel()->AdjustHealth(-20);
    // The floor reaches from x = 29 to 32 at a height of 0.2 to 0.4, and so covers the barrel's
    // place at x = 30. After 650 seconds the wait is over, but the place is blocked.
    AddObjects("[" + std::string(floorText) + "]");
    application.Run(650, 1);
    EXPECT_FALSE(Barrel());

    // The floor from AddObjects was not part of the scene text. From here on Begin adds it, so the
    // barrel is blocked right from loading.
    hasFloor = true;
    CloseFor(0);
    application.RunFrame();
    EXPECT_FALSE(Barrel());
    DestroyNow(application.Scenes().FindByName("Floor"));
    // A blocked spawner has to try again by itself; 61 seconds are enough for the next try, with
    // no new wait of 600.
    application.Run(61, 1);
    EXPECT_TRUE(Barrel());
}

TEST_F(SpawnerTest, ALootCreatorPutsABagWithItsItemThere)
{
    // The find has no _worldObjectID; the LootCreator on the same object is named as its creator
    // and supplies the bag.
    const auto bag = application.Scenes().FindByName("Find")->GetComponentInChildren<ItemPickup>();
    ASSERT_TRUE(bag);
    EXPECT_EQ(bag->ItemToAdd()->Name(), "tool_shovel");
    EXPECT_TRUE(Find<WorldObjectsModel>()->SaveableObjectModels.empty()) << "nothing of it fills the saved lists";
    bag->PickUp();
    application.Run(1);
    EXPECT_FALSE(application.Scenes().FindByName("Find")->GetComponentInChildren<ItemPickup>());
}

TEST_F(SpawnerTest, EachWaterCatcherFillsByItself)
{
    // Looks the catcher up by its place in the list on each call, because the objects from before
    // a restart are gone.
    const auto catcher = [](int number)
    {
        const auto& all = Find<WorldObjectsModel>()->SaveableObjectModels[WorldObjectID::items_water_catcher];
        return (*std::next(all.begin(), number))->GetGameObject().GetComponent<ItemPickUpTimeDelayModel>();
    };
    for (const float x : {10.0f, 14.0f})
        Find<WorldObjectCreator>()->Create(WorldObjectID::items_water_catcher, {x, 0, 10}, {1, 0, 0, 0});
    EXPECT_TRUE(catcher(0)->IsHasItem());
    // Starts the second catcher alone. With 100 seconds played and 1000 away, about 200 are left,
    // so a full wait is about 1300 seconds; 202 more finish it.
    catcher(1)->StartSpawn();
    application.Run(100, 0.1);
    CloseFor(1000);
    EXPECT_TRUE(catcher(0)->IsHasItem());
    EXPECT_NEAR(catcher(1)->RemainingTime(), 200, 2);
    application.Run(202, 0.1);
    EXPECT_TRUE(catcher(1)->IsHasItem());
}

TEST_F(SpawnerTest, AnotherZombieComesToThePostOfADeadOne)
{
    const Ref<GameObject> post = AddObjects(R"([{"name": "Post", "position": [40, 0, 40], "WorldEnemyObjectSpawner": {
        "_data": {"_uuid": "4f3b5d7f9b1d4f3b8d7f9b1d3f5b7d9f"}, "_id": "post", "_durationRespawn": 60, "_worldObjectID": "enemy_zombie_base"}}])")
                                     .front();
    const auto zombie = [&] { return post->GetComponentInChildren<IHealth>(); };
    application.Run(1);
    ASSERT_TRUE(zombie());
    post->GetComponentInChildren<IDamageable>()->Damage(1000, nullptr);
    // The body still has an IHealth, so finding one does not mean that the zombie lives. It is
    // there after 9 seconds and gone after 29; at 64, past the 60 of the spawner, IsDead tells the
    // new one from a body.
    application.Run(9);
    EXPECT_TRUE(zombie()) << "its body";
    application.Run(20);
    EXPECT_FALSE(zombie());
    application.Run(35);
    ASSERT_TRUE(zombie());
    EXPECT_FALSE(zombie()->IsDead());
}

namespace
{
// The least that can serve as a spawner: the interface's OnSpawned is called by hand, and nothing
// is really spawned.
class TestNest : public Component, public ISpawner
{
};
REGISTER_TYPE(TestNest)
} // namespace

TEST_F(SpawnerTest, ANestIsEmptyForGoodAfterItsLastLife)
{
    // Each call builds a further nest with the same record id, so a later one shows what was saved
    // about the deaths under the earlier one.
    const auto nest = []
    {
        return AddObjects(R"([
            {"name": "Nest", "TestNest": {}, "children": [
                {"name": "Boar 1", "BuildingHealthModel": {"_data": {"Health": 1, "_uuid": "a1"}, "_deleteDataAdterDeath": false}},
                {"name": "Boar 2", "BuildingHealthModel": {"_data": {"Health": 1, "_uuid": "a2"}, "_deleteDataAdterDeath": false}}]},
            {"name": "Limit", "LimitedLifesSpawner": {
                "_data": {"_uuid": "3f3b5d7f9b1d4f3b8d7f9b1d3f5b7d9f"}, "maxDeathCount": 2, "_spawner": "Nest"}}])")
            .front();
    };
    const Ref<GameObject> first = nest();
    const auto boars = first->GetComponentsInChildren<IHealth>();
    first->GetComponent<ISpawner>()->OnSpawned();
    boars[0]->AdjustHealth(-1);
    // A boar that is already dead must not use up a second life. If it did, the limit of 2 would
    // be reached here and the next nest would be inactive.
    boars[0]->AdjustHealth(-1); // this one is dead already
    Find<Core::Storage::StorageModel>()->SaveChanged();
    EXPECT_TRUE(nest()->IsActiveSelf());
    // Announces a new spawn before the second boar dies, which brings the count to 2 and closes
    // the nest.
    first->GetComponent<ISpawner>()->OnSpawned();
    boars[1]->AdjustHealth(-1);
    Find<Core::Storage::StorageModel>()->SaveChanged();
    EXPECT_FALSE(nest()->IsActiveSelf());
}
