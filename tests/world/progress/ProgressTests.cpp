/*
 * Checks what a dungeon remembers while one run lasts and what it brings back for the next. A
 * small church scene, written as JSON, holds a stone spawner, a barrel spawner and an ambush with
 * two trigger boxes, and a resetter ties the three to the church's progress. The tests delete
 * spawned objects, leave and return through Visit, and look at the spawners again. References into
 * the scene are fetched anew after a visit, because the scene is loaded again.
 */
#include "control/WorldTest.h"
#include "core/ids/EnvironmentSceneID.h"
#include "core/ids/WorldObjectID.h"
#include "engine/physics/Collider.h"
#include "persistence/StorageModel.h"
#include "world/objects/WorldObjectsModel.h"
#include "world/progress/DungeonProgressModel.h"
#include "world/progress/ProgressSpawners.h"
#include "world/progress/TriggerSpawners.h"

using namespace Game;
using namespace Game::Models;

namespace
{
// Objects refer to each other by name, so renaming one means changing its references too, such as
// the resetter's list or the ambush's Door and Exit. The names Barrel and Ambush are also used by
// the tests.
constexpr const char* dungeon = R"([
    {"name": "Ground", "layer": "Terrain", "position": [0, -0.5, 0], "BoxCollider": {"size": [200, 1, 200]}},
    {"name": "Arrival", "PlayerRespawnPoints": {"_initPlayerPoint": "."}},
    {"name": "Mapper", "SceneInjectionMapper": {"objects": [{"object": "Arrival", "component": "PlayerRespawnPoints"}]}},
    {"name": "Resetter", "ProgressResetter": {"_sceneID": "Church", "progressables": ["Stones", "Barrel", "Ambush"]}},
    {"name": "Stones", "position": [30, 0, 0], "SavableProgressSpawner": {
        "_data": {"_uuid": "1a3b5d7f9b1d4f3b8d7f9b1d3f5b7d9f"}, "_worldObjectID": "pickup_stone"}},
    {"name": "Barrel", "position": [35, 0, 0], "NonSavableProgressSpawner": {
        "_data": {"_uuid": "1b3b5d7f9b1d4f3b8d7f9b1d3f5b7d9f"}, "_id": "crypt", "_worldObjectID": "loot_container_barrel"}},
    {"name": "Ambush", "position": [40, 0, 0], "WorldObjectTriggerSpawner": {
        "_data": {"_uuid": "1c3b5d7f9b1d4f3b8d7f9b1d3f5b7d9f"}, "_id": "ambush", "_worldObjectId": "loot_container_barrel",
        "_container": ".", "_activateCollider": "Door", "_deactivateCollider": "Exit"}},
    {"name": "Door", "layer": "Ignore Raycast", "position": [0, 1, 60], "BoxCollider": {"isTrigger": true, "size": [4, 4, 4]}, "ColliderTriggerModel": {}},
    {"name": "Exit", "layer": "Ignore Raycast", "position": [0, 1, 80], "BoxCollider": {"isTrigger": true, "size": [4, 4, 4]}, "ColliderTriggerModel": {}}
])";

class ProgressTest : public WorldTest
{
protected:
    ProgressTest()
    {
        // The source must be replaced before the first visit, or the church would be loaded from
        // elsewhere.
        application.Scenes().SetSource(
            std::make_unique<OwnScenes>(std::map<std::string, std::string>{{"Church", dungeon}}));
        Visit();
    }
    void Visit()
    {
        // Goes by way of the island, so the church is left and entered again even when the player
        // is already there.
        for (const auto place : {EnvironmentSceneID::MainIsland, EnvironmentSceneID::Church})
        {
            scenes->TransitionToEnvironment(place, false);
            WaitUntilLoaded();
        }
        // Gives the spawners a moment to act after loading.
        application.Run(0.2);
    }
    template <class T>
    Ref<T> Get(std::string_view name) const
    {
        return application.Scenes().FindByName(name)->GetComponent<T>();
    }
    static std::size_t Stones()
    {
        return Find<WorldObjectsModel>()->SaveableObjectModels[WorldObjectID::pickup_stone].size();
    }
    bool IsBarrelThere() const { return static_cast<bool>(Get<ProgressSpawner>("Barrel")->Instance()); }
    // Puts the player down at once, without crossing what lies between. Door is centred at z = 60
    // and is 4 deep, so it covers 58 to 62; Exit covers 78 to 82. The short run lets the triggers
    // notice the player.
    void WalkTo(float z)
    {
        player->SetPosition({0, 0.1f, z});
        application.Run(0.3);
    }
};
} // namespace

TEST_F(ProgressTest, ThingsTakenInADungeonComeBackInTheNextRun)
{
    const auto run = Find<DungeonsProgressModel>()->GetCurrentDungeonProgressModel();
    ASSERT_TRUE(run);
    EXPECT_TRUE(run->InProgress());
    EXPECT_EQ(Stones(), 1u);
    EXPECT_TRUE(IsBarrelThere());
    Visit();
    // The stone is a saved object and also has a spawner. A count of 2 would mean that both had
    // brought it back.
    EXPECT_EQ(Stones(), 1u) << "the registry brings it back";
    EXPECT_TRUE(IsBarrelThere());
    // Deleting the barrel, unlike leaving it, counts as taking it, so it stays away for the rest
    // of this run.
    Get<ProgressSpawner>("Barrel")->Instance()->Delete();
    Visit();
    EXPECT_FALSE(IsBarrelThere());

    // Passing the location raises the count of passes to 1; the reset then makes the taken things
    // available, which shows at the next visit.
    run->PassLocation();
    run->ResetProgress();
    Visit();
    EXPECT_EQ(run->PassesCount(), 1);
    EXPECT_TRUE(run->InProgress());
    EXPECT_TRUE(IsBarrelThere());
}

TEST_F(ProgressTest, AnAmbushWaitsForThePlayerAndIsGoneForThisRunOnceItWasBeaten)
{
    const auto ambush = [this] { return Get<ObjectsTriggerSpawner>("Ambush"); };
    // The instance may be missing or merely inactive, and neither counts as shown.
    const auto isShown = [&] { return ambush()->ObjectInstance() && ambush()->ObjectInstance()->IsActiveSelf(); };
    EXPECT_FALSE(isShown());
    WalkTo(60);
    EXPECT_TRUE(isShown());
    WalkTo(80);
    EXPECT_FALSE(isShown());
    // Leaves the church with the ambush still active, so the next visit must show it again.
    WalkTo(60);
    Visit();
    EXPECT_TRUE(isShown()) << "it was not beaten by leaving";
    ambush()->ObjectInstance()->GetComponent<WorldObjectModel>()->Delete();
    Visit(); // before anything was saved
    EXPECT_FALSE(ambush()->ObjectInstance());
    // The status has to be kept in memory as well, since no save has taken place when the scene is
    // loaded again.
    EXPECT_EQ(ambush()->ProgressStatus(), ProgressStatus::WaitForResetProgress);
}
