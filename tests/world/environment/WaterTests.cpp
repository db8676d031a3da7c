/*
 * Checks the sea as it is drawn at each graphics level, how it carries a dropped item, and how
 * trees painted on a terrain become objects. Look sets a level, runs one frame so that it takes
 * effect and hands back the world as drawn. The drop is judged by its height over many seconds,
 * the trees by their exact place and scale.
 */
#include "core/CoreScene.h"
#include "engine/math/Random.h"
#include "engine/physics/Rigidbody.h"
#include "engine/render/Drawing.h"
#include "items/definitions/ItemData.h"
#include "items/definitions/ItemsDB.h"
#include "items/definitions/SavableItem.h"
#include "items/world/DropModels.h"
#include "ui/quality/QualityModel.h"
#include "world/environment/CoreEnvironmentModel.h"
#include "world/environment/TerrainProcessor.h"
#include "world/environment/Water.h"

using namespace Game::Models;

class Sea : public CoreScene
{
protected:
    const Render::World& Look(QualityID level)
    {
        Find<QualityModel>()->SetQuality(level);
        application.RunFrame();
        return Drawing::Current().Look().world;
    }
};

TEST_F(Sea, MirrorsTheWorldAsTheGraphicsAllow)
{
    application.Run(0.5);
    EXPECT_EQ(Look(QualityID::High).water.reflection.size, 512);
    EXPECT_TRUE(Look(QualityID::High).camera.seesDepth);
    // Both this and the reflection are references to what is drawn now, so they have to be read
    // before the next call of Look.
    const Render::World& world = Look(QualityID::Medium);
    const Render::Reflection& reflection = world.water.reflection;
    EXPECT_EQ(reflection.size, 256);

    // The reflection of a point above the water is drawn where its mirror image would be.
    const auto seen = [](const Matrix4& matrix, const Vector3& point)
    {
        const Vector4 place = matrix * Vector4(point, 1);
        // Dividing by w gives the place on the screen, which is what the two cameras must agree
        // on.
        return Vector3(place) / place.w;
    };
    // The second point is the first one mirrored at height 0, the level of the water.
    const Vector3 top(3, 4, 30), image(3, -4, 30);
    const Vector3 mirrored = seen(reflection.projection * reflection.view, top),
                  direct = seen(world.camera.projection * world.camera.view, image);
    EXPECT_NEAR(mirrored.x, direct.x, 1e-3f);
    EXPECT_NEAR(mirrored.y, direct.y, 1e-3f);
    // A depth of -1 is the near plane. The point above the water lies behind it and is drawn, its
    // image under the water lies before it and is cut.
    EXPECT_GT(mirrored.z, -1);
    EXPECT_LT(seen(reflection.projection * reflection.view, image).z, -1) << "things under the water are cut off";

    EXPECT_EQ(Look(QualityID::Low).water.reflection.size, 0);
    EXPECT_FALSE(Look(QualityID::Low).camera.seesDepth);
    // Back to the level at which the water was just seen to mirror, so that its absence below
    // comes from switching it off.
    Look(QualityID::High);
    Find<CoreEnvironmentModel>()->SetWaterActive(false);
    for (const Render::Instance& instance : Look(QualityID::High).instances)
        EXPECT_NE(instance.surface, Render::Surface::Water);
}

TEST_F(Sea, CarriesDroppedItems)
{
    application.Run(0.5);
    GameObject& boat = GameObject::Make("boat");
    boat.GetTransform().SetPosition({0, 1, 300});
    const auto* const wood = &Game::Models::ItemsDB::Instance().GetItem("Wood");
    const Ref<GameObject> bag =
        Find<DropItemModel>()->DropItem(Share<Game::SavableItem>(*wood, 1), boat.GetTransform());
    // Start values beyond the expected heights, so the first measured second replaces both.
    float lowest = 9, highest = -9;
    for (int second = 0; second < 40; ++second)
    {
        application.Run(1);
        const float height = bag->GetTransform().Position().y;
        // The bag gets 20 seconds to fall and settle. The range is then taken from the remaining
        // 20 samples, one a second.
        if (second < 20)
            continue;
        lowest = std::min(lowest, height);
        highest = std::max(highest, height);
    }
    EXPECT_GT(lowest, -0.35f);
    EXPECT_LT(highest, 0.1f);
    EXPECT_NEAR(highest - lowest, 0.1f, 0.03f) << "it bobs";
    // The body is kinematic, so the bobbing does not come from physical forces on it.
    EXPECT_TRUE(bag->GetComponent<Rigidbody>()->IsKinematic());
}

TEST(PaintedTrees, BecomeObjectsWhereTheGroundIs)
{
    Application application({.isStepped = true});
    // Registered under this name so that the terrain in the text below finds it.
    auto& data = Assets::Current().FindOrMake<TerrainData>("meadow");
    data.size = {100, 10, 100};
    // Two by two heights of 0.5 make flat ground at 0.5 * 10 = 5.
    data.SetHeights(2, {0.5f, 0.5f, 0.5f, 0.5f});
    data.trees = {{{0.1f, 0, 0.2f}, 3}, {{0.5f, 0, 0.5f}, 7}};
    // Equal smallest and largest scales leave nothing to chance, so the size can be compared
    // exactly. Only prototype 3 has an entry, which is why the tree with 7 must stay in the data.
    const JsonDocument text(R"([{"name": "Oak"}, {"name": "Woods"}, {"name": "Ground", "position": [-50, 0, -50],
        "Terrain": {"data": "meadow"}, "TerrainProcessor": {"_data": [
            {"_id": 3, "_prefab": "Oak", "_container": "Woods", "_scaleMin": 2, "_scaleMax": 2}]}}])");
    for (auto& object : ObjectReader("test").Read(text.Root()))
        SceneManager::Current().Add(std::move(object));
    SceneManager::Current().FindObjectOfType<Game::TerrainProcessor>()->ReplaseObjects();
    ASSERT_EQ(data.trees.size(), 1u);
    EXPECT_EQ(data.trees[0].prototype, 7);
    const Ref<Transform> oak = SceneManager::Current().FindByName("Woods")->GetTransform().Child(0);
    // From the corner at -50, x is -50 + 0.1 * 100 = -40 and z is -50 + 0.2 * 100 = -30. The
    // painted height is 0, so the 5 comes from the ground.
    EXPECT_EQ(oak->Position(), Vector3(-40, 5, -30));
    EXPECT_EQ(oak->LocalScale(), Vector3(2, 2, 2));
}
