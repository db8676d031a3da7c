/*
 * Checks how a rock or tree that breaks into pieces gives its units, shows its damage, and grows
 * back once its time is up and nothing is in the way. The fixture lays out a small scene and sums
 * the floating drops of one blow, so a test can compare a blow with a number. Tests then let game
 * time pass, move the player, or close and reopen the game. Closing builds the scene anew and
 * refills rock and look; a reference a test took before that belongs to the old scene and must be
 * looked up again.
 */
#include "control/player/PlayerEventHandler.h"
#include "control/scenes/PlayerScenesModel.h"
#include "core/CoreScene.h"
#include "core/ids/WorldObjectID.h"
#include "engine/device/Device.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "items/containers/HotBarModel.h"
#include "items/definitions/ItemsDB.h"
#include "items/definitions/SavableItem.h"
#include "items/world/DropModels.h"
#include "persistence/StorageModel.h"
#include "world/mineables/fracture/Decal.h"
#include "world/mineables/fracture/FracturedStructureBehaviour.h"
#include "world/mineables/MinebleFractureObject.h"
#include "world/objects/WorldObjectCreator.h"
#include "world/objects/WorldObjectsModel.h"

using namespace Game;
using namespace Game::Models;
using enum FracturedStructureBehaviour::DisplayMode;

namespace
{
// A rock of 8 pieces and 10 units, 4 m before the player, and a tree behind it.
class FractureTest : public CoreScene, public Object
{
public:
    Ref<GameObject> OnDrop(DropItemModel::Item item, const Vector3&, bool, bool)
    {
        _dropped += item->Count();
        return {};
    }

protected:
    FractureTest() { Place(); }
    void Place()
    {
        AddObjects(R"([
            {"name": "Ground", "layer": "Terrain", "position": [0, -0.5, 0], "BoxCollider": {"size": [100, 1, 100]}},
            {"name": "Resources", "MinebleFractureObjectSever": {"data": {"_uuid": "4a6c8e0b2d4f46a8b0c2d4e6f8a0b2c4"}}, "children": [
                {"template": "Rock2", "name": "Rock", "position": [0, 0, 4], "MinebleFractureObject": {
                    "_completeGatherBonus": 4, "_durationRespawn": 600, "_spawnObjectID": "pickup_stone",
                    "_offsetObjectDestroyed": [0, 1, 0]}},
                {"template": "Pine", "name": "Pine", "position": [0, 0, 8]}]}])");
        // The slab reaches from 0.2 to 0.4 m above the ground, right over the rock's place. The
        // flag is read only here, so a test must set it before CloseFor.
        if (hasFloor)
            AddObjects(R"([{"name": "Floor", "position": [0, 0.3, 4], "Target": {"_targetID": "Obstacle"},
                "BoxCollider": {"size": [3, 0.2, 3]}}])");
        rock = Resource("Rock");
        look = rock->GetComponent<FracturedStructureBehaviour>();
        Find<DropItemModel>()->OnItemDropFloating.Add(this, &FractureTest::OnDrop);
        Find<PlayerScenesModel>()->EnvironmentLoaded(); // all built things are loaded
        WalkTo(0);
    }
    Ref<MinebleFractureObject> Resource(std::string_view name) const
    {
        return application.Scenes().FindByName(name)->GetComponent<MinebleFractureObject>();
    }
    void WalkTo(float z)
    {
        Find<Sundrift::PlayerEventHandler>()->GetTransform().SetPosition({0, 0, z});
        application.Run(3.1); // distant things are only checked now and then
    }
    // Hits the rock, and returns how many units that gave.
    int Hit(const Ref<MinebleFractureObject>& resource, float rate)
    {
        _dropped = 0;
        const Ray ray{{0, 0.4f, 0}, {0, 0, 1}};
        // Both purposes get the same rate, so one helper serves rocks and trees. Only the fitting
        // one counts: a rate of 3 gives 3 units, not 6. The resource is called directly, so the
        // ray need not reach it.
        resource->OnToolHit(
            ray, {}, {{Sundrift::ToolPurpose::CutWood, rate}, {Sundrift::ToolPurpose::BreakRocks, rate}});
        application.RunFrame();
        return _dropped;
    }
    // Saving must come before the restart, and the new time is worked out from the old clock. It
    // is set before Place, so the resources find the time already gone when they are built.
    // Negative seconds turn the clock back.
    void CloseFor(float seconds)
    {
        Find<Core::Storage::StorageModel>()->SaveChanged();
        const DateTime then = Device::Current().UtcNow() + TimeSpan::FromSeconds(seconds);
        Restart();
        Device::Current().SetUtcNow(then);
        Place();
    }
    static std::size_t SpawnedStones()
    {
        return Find<WorldObjectsModel>()->SaveableObjectModels[WorldObjectID::pickup_stone].size();
    }
    static std::vector<Ref<Decal>> Marks() { return SceneManager::Current().FindObjectsOfType<Decal>(); }

    bool hasFloor = false; // over the rock, from the next start on
    Ref<MinebleFractureObject> rock;
    Ref<FracturedStructureBehaviour> look;

private:
    int _dropped = 0;
};
} // namespace

TEST_F(FractureTest, ABlowThatLeavesLittleBringsTheRestAndBreaksItAll)
{
    ASSERT_EQ(look->totalPieces(), 8);
    EXPECT_EQ(Hit(rock, 0.3f), 0);
    EXPECT_EQ(look->displayMode(), FOVSolid);
    // 0.3 was too little for a whole unit but is kept: 0.3 + 2.7 gives 3.
    EXPECT_EQ(Hit(rock, 2.7f), 3);
    EXPECT_EQ(look->displayMode(), Fractured);
    EXPECT_EQ(look->totalBrokenPieces(), 1);
    // Taking 3 of the remaining 7 would leave 4, which _completeGatherBonus covers, so the blow
    // gives 3 + 4 = 7.
    EXPECT_EQ(Hit(rock, 3), 7);
    EXPECT_TRUE(look->isCompletelyBroken());
    EXPECT_FALSE(rock->GetComponent<Collider>()->IsEnabled());
    EXPECT_EQ(SpawnedStones(), 1u);
    EXPECT_EQ(Hit(rock, 3), 0);

    application.Run(9); // the pieces are gone
    EXPECT_EQ(look->displayMode(), Depleted);
    EXPECT_FALSE(look->fracturePack());
    application.Run(600, 1);
    EXPECT_EQ(rock->ResourceValue(), 10);
    EXPECT_EQ(look->displayMode(), FOVSolid);
    EXPECT_TRUE(rock->GetComponent<Collider>()->IsEnabled());
}

TEST_F(FractureTest, MetalToolsBringExtraResourcesInTheEnd)
{
    // The slot is equipped before the blows because the extra depends on the tool in hand, not on
    // the rates, which are the same for all tools here. Ten units plus an extra 3 make 13.
    const auto units = [this](const char* tool, const char* resource)
    {
        Find<HotBarModel>()->ItemsContainer().SetItem(0, Share<SavableItem>(Find<ItemsDB>()->GetItem(tool), 1));
        Find<HotBarModel>()->Equp(0);
        const Ref<MinebleFractureObject> found = Resource(resource);
        return Hit(found, 1) + Hit(found, 1000);
    };
    EXPECT_EQ(units("tool_pickaxe", "Rock"), 13);
    EXPECT_EQ(units("tool_hatchet", "Pine"), 13);
    CloseFor(3600);
    EXPECT_EQ(units("tool_pickaxe_stone", "Rock"), 10);
    EXPECT_EQ(units("tool_pickaxe", "Pine"), 10); // the wrong tool
}

TEST_F(FractureTest, FromAfarItLooksAsBrokenAsItIs)
{
    // The look from afar is read before the player returns, as coming near brings the single
    // pieces back. At z = -30 the rock is 34 m away.
    const auto pieces = [&](int broken)
    {
        look->UpdateDisaplayModeAtStart(broken);
        application.Run(0.1);
        EXPECT_EQ(look->displayMode(), Fractured);
        WalkTo(-30);
        const auto seen = look->displayMode();
        WalkTo(0);
        return seen;
    };
    EXPECT_EQ(pieces(1), FOVSolid);
    EXPECT_EQ(pieces(3), FOVBroken);
    EXPECT_EQ(pieces(7), Depleted);
    EXPECT_EQ(look->displayMode(), Fractured) << "one piece still stands";
}

TEST_F(FractureTest, ItStaysCutAndGrowsBackWhileTheGameIsClosed)
{
    // Six of ten leaves 4, which the bonus adds, so the rock is empty; the tree keeps 5.
    Hit(rock, 6);
    Hit(Resource("Pine"), 5);
    CloseFor(500);
    EXPECT_EQ(rock->ResourceValue(), 0);
    EXPECT_EQ(look->displayMode(), Depleted);
    EXPECT_EQ(SpawnedStones(), 0u) << "its stones are saved elsewhere";
    EXPECT_EQ(Resource("Pine")->ResourceValue(), 5);
    EXPECT_GT(Resource("Pine")->GetComponent<FracturedStructureBehaviour>()->totalBrokenPieces(), 0);
    // 500 and 97 seconds closed, and 3.1 run by Place after each start, make about 603, just over
    // 600.
    CloseFor(97);
    EXPECT_EQ(rock->ResourceValue(), 10);

    Hit(rock, 6);
    CloseFor(-1e6f); // as when a wrong clock is corrected
    EXPECT_EQ(rock->ResourceValue(), 0);
    // The wait may begin anew after the clock jumped back, but it must not last the million
    // seconds until the old time is reached.
    application.Run(601, 1);
    EXPECT_EQ(rock->ResourceValue(), 10);
}

TEST_F(FractureTest, NothingGrowsBackThroughAFloor)
{
    Hit(rock, 10);
    hasFloor = true;
    CloseFor(500);
    // 500 + 200 is well over 600, so only the floor holds the rock back.
    application.Run(200, 1);
    EXPECT_EQ(rock->ResourceValue(), 0);
    CloseFor(100);
    EXPECT_EQ(rock->ResourceValue(), 0) << "the time was up before the start";
    Destroy(*application.Scenes().FindByName("Floor"));
    // A rock that was held back is tried again within a minute or so; it doesn't wait another 600
    // seconds.
    application.Run(61, 1);
    EXPECT_EQ(rock->ResourceValue(), 10);
}

TEST_F(FractureTest, NothingGrowsBackOnAPlotThatWasStakedOut)
{
    const auto tree = Resource("Pine");
    Hit(rock, 10);
    Hit(tree, 10);
    GameObject& plot = Find<WorldObjectCreator>()
                           ->Create(WorldObjectID::construction_building_house, {0, 0, 6}, glm::identity<Quaternion>())
                           .GetGameObject();
    application.Run(2000, 1);
    EXPECT_EQ(rock->ResourceValue(), 0);
    EXPECT_EQ(tree->ResourceValue(), 0);
    DestroyNow(plot);
    application.Run(61, 1);
    EXPECT_EQ(rock->ResourceValue(), 10);
    EXPECT_EQ(tree->ResourceValue(), 10);
}

TEST_F(FractureTest, NothingGrowsBackAroundThePlayer)
{
    // The wall stands on the rock's place for the whole test, so the growth at the end also shows
    // that a collider on this layer doesn't hinder it.
    AddObjects(R"([{"name": "Invisible wall", "layer": "Ignore Raycast", "position": [0, 1, 4], "BoxCollider": {}}])");
    Hit(rock, 10);
    WalkTo(4);
    application.Run(700, 1);
    EXPECT_EQ(rock->ResourceValue(), 0);
    WalkTo(0);
    application.Run(61, 1);
    EXPECT_EQ(rock->ResourceValue(), 10);
}

TEST_F(FractureTest, NoTreeGrowsBackIntoAHouseBesideItsStump)
{
    const std::vector<const char*> kinds{"Leafy1", "Leafy2", "Leafy3", "Birch", "Pine", "Pine2"};
    // Plants one tree of each kind in a row along x, 12 m apart, and cuts it at once. A tree that
    // kept units would not show whether it grows back, hence the check for 0.
    const auto plant = [&](float z)
    {
        std::vector<Ref<MinebleFractureObject>> trees;
        for (std::size_t i = 0; i < kinds.size(); ++i)
        {
            const Vector3 place(12 * float(i + 1), 0, z);
            const auto tree = AddObjects(R"([{"template": ")" + std::string(kinds[i]) + "\"}]").front();
            tree->GetTransform().SetPosition(place);
            trees.push_back(tree->GetComponent<MinebleFractureObject>());
            Hit(trees.back(), 10);
            EXPECT_EQ(trees.back()->ResourceValue(), 0);
        }
        return trees;
    };
    const auto build = [&](const Vector3& beside, const std::string& size)
    {
        for (std::size_t i = 0; i < kinds.size(); ++i)
            AddObjects(
                R"([{"name": "Built", "Target": {"_targetID": "Obstacle"}, "BoxCollider": {"size": )" + size + "}}]")
                .front()
                ->GetTransform()
                .SetPosition(Vector3(12 * float(i + 1), 0, 0) + beside);
    };
    const auto besideHouses = plant(20), besideBoxes = plant(40);
    build({2, 1.6f, 20}, "[3, 3.2, 3]"); // the walls are half a metre away
    // These reach from 0.8 to 1.8 m beside the trunk and are only 0.6 m high, which must not stop
    // a tree.
    build({1.3f, 0.3f, 40}, "[1, 0.6, 0.7]");
    application.Run(1202, 1);
    for (std::size_t i = 0; i < kinds.size(); ++i)
    {
        EXPECT_EQ(besideHouses[i]->ResourceValue(), 0) << kinds[i];
        EXPECT_EQ(besideBoxes[i]->ResourceValue(), 10) << kinds[i];
    }
    // DestroyNow takes each box away at once; one that lingered would be found by name again and
    // the loop would not end.
    while (const Ref<GameObject> built = application.Scenes().FindByName("Built"))
        DestroyNow(built);
    application.Run(61, 1);
    EXPECT_EQ(besideHouses[0]->ResourceValue(), 10);
}

TEST_F(FractureTest, AGraveIsNotClosedInByWhatGrowsBackOverItNorABoxThatHovers)
{
    std::vector<std::pair<Ref<MinebleFractureObject>, Ref<GameObject>>> things;
    for (const char* const kind : {"Boulder", "OreRock", "Rock1", "Rock3", "Leafy1"})
        for (const WorldObjectID thing : {WorldObjectID::Tomb, WorldObjectID::drop_container})
        {
            const Vector3 place(12 * float(things.size() + 1), 0, 20);
            const auto resource = AddObjects(R"([{"template": ")" + std::string(kind) + "\"}]").front();
            resource->GetTransform().SetPosition(place);
            Hit(resource->GetComponent<MinebleFractureObject>(), 100);
            things.emplace_back(
                resource->GetComponent<MinebleFractureObject>(),
                Find<WorldObjectCreator>()->Create(thing, place, glm::identity<Quaternion>()).GetGameObject());
        }
    application.Run(10, 1);
    const auto foot = [](const GameObject& thing)
    {
        const Bounds body = thing.GetComponent<Collider>()->GetBounds();
        return body.center - Vector3(0, body.extents.y, 0);
    };
    for (const auto& [resource, thing] : things)
        EXPECT_LT(glm::distance(foot(*thing), resource->GetTransform().Position()), 0.5f) << resource->Name();
    application.Run(1800, 1);
    for (const auto& [resource, thing] : things)
    {
        EXPECT_GT(resource->ResourceValue(), 0) << resource->Name();
        // 0.4 m above the foot lies within the thing itself, so exactly one collider is expected
        // there; a second would be the grown resource closing it in.
        const Vector3 middle = foot(*thing) + Vector3(0, 0.4f, 0);
        EXPECT_EQ(Physics::OverlapSphere(middle, 0.2f, Layers::Visible, Triggers::Ignore).size(), 1u)
            << thing->Name() << " at " << resource->Name();
        EXPECT_LT(glm::distance(middle, resource->GetTransform().Position()), 6) << resource->Name();
    }
}

TEST_F(FractureTest, ATreeFallsAwayFromThePlayerAndTheStumpIsLeft)
{
    const auto tree = Resource("Pine");
    const auto pieces = tree->GetComponent<FracturedStructureBehaviour>();
    WalkTo(6);
    EXPECT_EQ(Hit(tree, 9), 9);
    // The pieces exist only while the tree is broken up, so crown is taken after the first blow
    // and no longer read once they are gone.
    const Transform& crown = pieces->fracturePack()->Pieces().back()->GetTransform();
    EXPECT_EQ(Hit(tree, 9), 1);
    application.Run(1.5);
    // The player stands at z = 6, before the tree at 8, so the fall goes towards +z. 0.98 means
    // that the crown lies within about 12 degrees of level.
    EXPECT_GT(crown.Up().z, 0.98f);
    application.Run(8);
    EXPECT_EQ(pieces->displayMode(), Depleted);
    EXPECT_TRUE(tree->GetTransform().Find("ThinTreeRest")->GetGameObject().IsActiveInHierarchy());
}

TEST_F(FractureTest, MarksFadeAndNeverComeBackWithAPieceThatIsUsedAgain)
{
    Hit(rock, 1);
    ASSERT_EQ(Marks().size(), 1u);
    EXPECT_NEAR(Marks().front()->alpha(), 0.7f, 0.001f);
    application.Run(5.9);
    EXPECT_EQ(Marks().size(), 1u);
    application.Run(0.2);
    EXPECT_TRUE(Marks().empty());

    Hit(rock, 1);
    EXPECT_EQ(Marks().size(), 1u);
    look->Reset(); // its pieces go back to their pool, with the mark
    EXPECT_TRUE(Marks().empty());
    // The piece may come from the pool again; a second mark here would be the old one come back.
    Hit(rock, 1);
    EXPECT_EQ(Marks().size(), 1u);
    Destroy(rock->GetGameObject());
    application.Run(0.1);
    EXPECT_TRUE(Marks().empty());
    EXPECT_FALSE(log.Contains("empty reference"));
}
