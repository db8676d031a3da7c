#include "engine/camera/Camera.h"
#include "engine/files/Files.h"
#include "engine/log/Log.h"
#include "engine/render/Drawing.h"
#include "engine/render/GroundCover.h"
#include "engine/scene/ObjectReader.h"
#include "ProjectFolder.h"

#include <gtest/gtest.h>
#include <unistd.h>

namespace
{
// Pictures of 2 x 2 dots. Heights from the upper left: 1, 0, 0, 0.2; colours: red, blue, blue, blue.
constexpr std::string_view heights =
    "89504e470d0a1a0a0000000d4948445200000002000000021000000000074d8ebb0000000f4944415478"
    "da63f8ff9f01048c8d01119202650042ac6b0000000049454e44ae426082";
constexpr std::string_view paint =
    "89504e470d0a1a0a0000000d4948445200000002000000020802000000fdd49a73000000104944415478da"
    "63f8cf0004ff21f83f0019f403fd337c19820000000049454e44ae426082";

std::string Bytes(std::string_view hexadecimal)
{
    std::string bytes;
    for (std::size_t i = 0; i + 1 < hexadecimal.size(); i += 2)
        bytes += static_cast<char>(std::stoi(std::string(hexadecimal.substr(i, 2)), nullptr, 16));
    return bytes;
}
} // namespace

TEST(TerrainMaps, AreReadWithNorthUpAndPaintedEdgesAreSoft)
{
    const std::filesystem::path data =
        std::filesystem::path(testing::TempDir()) / ("terrain " + std::to_string(getpid()));
    Files::MakeFolder(data);
    Files::Write(data / "h.png", Bytes(heights));
    Files::Write(data / "p.png", Bytes(paint));
    Files::Write(
        data / "Hills.json", R"({"type": "TerrainData", "size": [10, 50, 10], "heightMap": "h.png", "paint": "p.png",
                                 "surfaces": ["#ff1010", "#1010f0"]})");
    Files::Write(data / "Lost.json", R"({"type": "TerrainData", "heightMap": "nowhere.png"})");
    {
        Application application({.dataFolder = data, .isStepped = true});
        LogCapture log;
        const Ref<TerrainData> hills = Assets::Current().Find<TerrainData>("Hills");
        ASSERT_TRUE(log.Lines().empty()) << log.Lines().front().text;
        EXPECT_NEAR(hills->HeightAt(0, 10), 50, 0.01f) << "the north-west";
        EXPECT_NEAR(hills->HeightAt(10, 0), 10, 0.01f) << "the south-east";
        EXPECT_EQ(hills->HeightAt(0, 0), 0);
        EXPECT_GT(hills->SurfaceAt(0, 10, 0), 0.5f);
        EXPECT_GT(hills->SurfaceAt(0, 10, 1), 0);
        EXPECT_GT(hills->SurfaceAt(10, 0, 1), 0.9f);

        EXPECT_EQ(Assets::Current().Find<TerrainData>("Lost")->Resolution(), 0);
        ASSERT_EQ(log.Lines().size(), 1u);
        EXPECT_NE(log.Lines().front().text.find("nowhere.png"), std::string::npos);
    }
    std::filesystem::remove_all(data);
}

TEST(Ground, HasTheColourThatItsPlaceGivesIt)
{
    Application application({.isStepped = true});
    auto& data = Assets::Current().FindOrMake<TerrainData>("meadow");
    data.size = {10, 10, 10};
    data.SetHeights(2, {0.5f, 0.5f, 0.5f, 0.5f});
    GameObject::Make("camera").AddComponent<Camera>();
    const JsonDocument text(R"([{"name": "Ground", "Terrain": {"data": "meadow"}, "TerrainRenderer": {}}])");
    for (auto& object : ObjectReader("test").Read(text.Root()))
        SceneManager::Current().Add(std::move(object));
    const auto color = [] { return Drawing::Current().Look().world.instances.at(0).color; };
    EXPECT_EQ(color(), Color(1, 1, 1, 1));

    const JsonDocument light(R"([{"name": "Light", "SimpleLightModel": {
        "_terrainMultiplierColor": [0.5, 1, 0.25, 1], "_terrainAdditionColor": [0, 0, 0.5, 1]}}])");
    for (auto& object : ObjectReader("test").Read(light.Root()))
        SceneManager::Current().Add(std::move(object));
    EXPECT_EQ(color(), Color(0.5f, 1, 0.75f, 1));
}

TEST(GroundCover, GrowsOnItsSurfaceNearTheCameraAndAlwaysAtTheSamePlaces)
{
    Application application({.dataFolder = PROJECT_FOLDER "/data", .isStepped = true});
    auto& data = Assets::Current().FindOrMake<TerrainData>("meadow");
    data.size = {120, 10, 120};
    data.SetHeights(2, {0.5f, 0.5f, 0.5f, 0.5f});
    data.alphamapResolution = 2; // a meadow in the west, sand in the east
    data.alphamapLayers = 2;
    data.alphamaps = {1, 0, 0, 1, 1, 0, 0, 1};
    GameObject& camera = GameObject::Make("camera");
    camera.AddComponent<Camera>();
    const JsonDocument text(R"([{"name": "Ground", "position": [0, -5, 0], "Terrain": {"data": "meadow"},
        "GroundCover": {"plants": [{"mesh": "Nature/Grass", "surfaces": [0], "density": 0.5, "distance": 20}]}}])");
    for (auto& object : ObjectReader("test").Read(text.Root()))
        SceneManager::Current().Add(std::move(object));

    const auto tuftsSeenFrom = [&](const Vector3& eye)
    {
        camera.GetTransform().SetPosition(eye);
        std::vector<Vector3> places;
        for (const Render::Instance& tuft : Drawing::Current().Look().world.instances)
            places.emplace_back(tuft.matrix[3]);
        return places;
    };
    const std::vector<Vector3> west = tuftsSeenFrom({30, 1, 30});
    EXPECT_GT(west.size(), 200u);
    for (const Vector3& place : west)
    {
        EXPECT_LT(glm::distance(place, {30, 1, 30}), 20);
        EXPECT_NEAR(place.y, 0, 1e-4f);
    }
    EXPECT_TRUE(tuftsSeenFrom({95, 1, 30}).empty());
    EXPECT_EQ(tuftsSeenFrom({30, 1, 30}), west);

    // Nothing grows through a floor, even if the floor was added after the plants.
    const Vector3 place(30, 0, 36);
    const auto tuftsThere = [&]
    {
        return std::ranges::count_if(
            tuftsSeenFrom({30, 1, 30}), [&](const Vector3& tuft) { return glm::distance(tuft, place) < 2; });
    };
    EXPECT_GT(tuftsThere(), 0);
    const JsonDocument gap(R"([{"name": "Floor", "GroundCoverGap": {"size": [4, 4]}}])");
    for (auto& object : ObjectReader("test").Read(gap.Root()))
        SceneManager::Current().Add(std::move(object)).GetTransform().SetPosition(place);
    application.RunFrame();
    EXPECT_EQ(tuftsThere(), 0);
    SceneManager::Current().FindByName("Floor")->GetTransform().SetPosition({80, 0, 80});
    application.RunFrame();
    EXPECT_EQ(tuftsSeenFrom({30, 1, 30}), west);
}

TEST(GroundCover, LedgesStickOutOfSteepGroundOnly)
{
    for (const float rise : {20.0f, 200.0f})
    {
        Application application({.dataFolder = PROJECT_FOLDER "/data", .isStepped = true});
        auto& data = Assets::Current().FindOrMake<TerrainData>("slope");
        data.size = {120, rise, 120};
        data.SetHeights(2, {0, 1, 0, 1});
        data.alphamapResolution = 2;
        data.alphamapLayers = 1;
        data.alphamaps = {1, 1, 1, 1};
        GameObject& camera = GameObject::Make("camera");
        camera.AddComponent<Camera>();
        camera.GetTransform().SetPosition({60, rise / 2, 60});
        const JsonDocument text(R"([{"name": "Ground", "Terrain": {"data": "slope"}, "GroundCover": {"plants": [
            {"mesh": "Nature/Crags", "surfaces": [0], "density": 0.5, "distance": 40, "minSlope": 48}]}}])");
        for (auto& object : ObjectReader("test").Read(text.Root()))
            SceneManager::Current().Add(std::move(object));
        EXPECT_EQ(Drawing::Current().Look().world.instances.empty(), rise < 100);
    }
}
