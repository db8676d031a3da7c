/*
 * Puts plants, stumps and sticks on the ground, sets floors over them and checks that whatever
 * lies underneath loses both its picture and its collider until the floor is gone or moved. The
 * game is run for a moment before each look, as the change is not expected at once. Outlines must
 * not come back with the plant, and placeable prefabs must keep grass away.
 */
#include "base/building/ConstructionTest.h"
#include "control/look/OutlineManager.h"
#include "core/ids/ResourceIDs.h"
#include "core/ids/WorldObjectID.h"
#include "core/providers/ResourceProviders.h"
#include "engine/render/GroundCover.h"
#include "engine/render/Outline.h"
#include "engine/render/Renderer.h"
#include "persistence/StorageModel.h"

TEST_F(ConstructionTest, PlantsUnderAFloorAreGoneWhileItStands)
{
    // The first four things lie within 1.4 of the foundation's middle at (0, 0, 4) along x and z.
    // The other bush, 4 to the side, is the control that has to stay visible.
    const auto grow = []
    {
        AddObjects(R"([
            {"template": "Bush", "name": "Bush", "position": [1.4, 0, 4]},
            {"template": "Mushrooms", "name": "Mushrooms", "position": [-0.5, 0, 4]},
            {"template": "TreeRest", "name": "Stump", "position": [0, 0, 3.2]},
            {"template": "DiggingPlace", "name": "Digging place", "position": [0.5, 0, 4.5]},
            {"template": "Bush", "name": "Other bush", "position": [4, 0, 4]}
        ])");
    };
    // Gives the names of the visible plants in a fixed order, each followed by a comma, so that
    // one string comparison covers all five.
    const auto seen = [&]
    {
        application.Run(0.1);
        std::string names;
        for (const char* const name : {"Bush", "Mushrooms", "Stump", "Digging place", "Other bush"})
        {
            const Ref<GameObject> plant = SceneManager::Current().FindByName(name);
            const Ref<Collider> collider = plant->GetComponent<Collider>();
            const bool isSeen = plant->GetComponentInChildren<Renderer>(true)->IsActiveAndEnabled();
            // A plant may have no collider, but if it has one it must go and come together with
            // the picture. Otherwise the player would bump into something unseen.
            EXPECT_TRUE(!collider || collider->IsActiveAndEnabled() == isSeen) << name;
            names += isSeen ? std::string(name) + ", " : "";
        }
        return names;
    };
    const std::string all = "Bush, Mushrooms, Stump, Digging place, Other bush, ";
    grow();
    EXPECT_EQ(seen(), all);
    Stand("foundation_square", {0, 0, 4});
    EXPECT_EQ(seen(), "Other bush, ");

    Find<Core::Storage::StorageModel>()->SaveChanged();
    Restart();
    SetUpGround();
    grow();
    // After the restart the plants show until a floor stands there again: being hidden comes from
    // the floor in the world, not from the plant.
    EXPECT_EQ(seen(), all);
    const auto kind = (*Find<Game::WorldObjectsProvider>())[WorldObjectID::construction_wood_foundation_square];
    const auto creator = Find<Game::WorldObjectCreator>();
    // Made directly by the creator instead of being built by the player, and it must hide the
    // plants all the same.
    const Game::WorldObjectModel& floor = creator->Create(1, kind, creator->Transform());
    EXPECT_EQ(seen(), "Other bush, ");
    // The floor is moved while inactive and then switched on, so the plants have to be judged by
    // its new place. The first move uncovers them and the second covers them again.
    floor.GetGameObject().SetActive(false);
    floor.GetTransform().SetPosition({60, 0, 4});
    floor.GetGameObject().SetActive(true);
    EXPECT_EQ(seen(), all);
    floor.GetGameObject().SetActive(false);
    floor.GetTransform().SetPosition({0, 0, 4});
    floor.GetGameObject().SetActive(true);
    EXPECT_EQ(seen(), "Other bush, ");
    Destroy(floor.GetGameObject());
    EXPECT_EQ(seen(), all);
}

TEST_F(ConstructionTest, AFloorGoesOverStumpsAndPlants)
{
    Tap(Key::B);
    application.Run(0.2);
    const Vector3 place = Preview();
    for (const char* const kind : {"Stump", "SugarCane", "CottonBush", "BananaPlant", "AppleBush"})
    {
        const Ref<GameObject> plant = AddObjects(R"([{"template": ")" + std::string(kind) + R"("}])").front();
        // Slightly off the middle of the previewed place, so it lies under the floor that is built
        // there.
        plant->GetTransform().SetPosition({place.x + 0.3f, 0, place.z});
        const auto isSeen = [&]
        {
            application.Run(0.1);
            return plant->GetComponent<Renderer>()->IsEnabled() && plant->GetComponent<Collider>()->IsEnabled();
        };
        EXPECT_TRUE(isSeen()) << kind;
        // A plant that is still visible must not forbid building on it.
        EXPECT_TRUE(Builder()->AllowPlacement()) << kind;
        const Part floor = Stand("foundation_square", place);
        EXPECT_FALSE(isSeen()) << kind;
        DestroyNow(floor->GetGameObject());
        EXPECT_TRUE(isSeen()) << kind;
        const Ref<GameObject> box =
            AddObjects(R"([{"Target": {"_targetID": "Obstacle"}, "BoxCollider": {"size": [1, 1, 1]}}])").front();
        // The box covers x from 1 to 2 beside the place and the plant is at 0.3. Unlike the floor,
        // an obstacle nearby must leave the plant alone.
        box->GetTransform().SetPosition({place.x + 1.5f, 0.5f, place.z});
        EXPECT_TRUE(isSeen()) << kind << " stands beside a box";
        DestroyNow(box);
        DestroyNow(plant);
    }
}

TEST_F(ConstructionTest, SticksThatWereLookedAtUnderAFloorDoNotShineAfterwards)
{
    const Ref<GameObject> sticks = AddObjects(R"([{"template": "Sticks", "position": [0, 0, 4]}])").front();
    application.Run(0.1);
    OutlineManager& manager = GameObject::Make("Manager").AddComponent<OutlineManager>();
    const Ref<IOutlineTarget> target = sticks->GetComponent<IOutlineTarget>();
    manager.SetOutline(target);
    const Ref<Outline> outline = sticks->GetComponent<Outline>();
    // An assertion, since the lines below use the outline and could not go on without one.
    ASSERT_TRUE(outline && outline->IsEnabled());
    const Part floor = Stand("foundation_square", {0, 0, 4});
    application.Run(0.1);
    EXPECT_FALSE(outline->IsEnabled());
    // The player looks away while the sticks are hidden. When the floor goes, the picture has to
    // return but the outline must stay off, as nobody looks at them any more.
    manager.SetOutline({});
    Destroy(floor->GetGameObject());
    application.Run(0.1);
    EXPECT_TRUE(sticks->GetComponent<Renderer>()->IsEnabled());
    EXPECT_FALSE(outline->IsEnabled());
}

TEST_F(ConstructionTest, NoGrassGrowsThroughWhatIsPutDown)
{
    // Goes through the named prefab ids, so a newly added id is checked too. An id that is not put
    // down on the ground has to be excepted here.
    for (const auto& [number, name] : NamesOf(PrefabID()))
    {
        const auto id = static_cast<PrefabID>(number);
        if (id == PrefabID::None || id == PrefabID::TombCamera)
            continue;
        EXPECT_TRUE(Find<Game::Providers::PrefabsProvider>()->Item(id)->GetComponent<GroundCoverGap>()) << name;
    }
}
