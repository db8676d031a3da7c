#include "engine/Application.h"
#include "engine/math/Math.h"
#include "engine/math/Shapes.h"
#include "engine/render/ShapeMesh.h"
#include "ProjectFolder.h"

#include <gtest/gtest.h>

namespace
{
struct Sight
{
    float away = 1000;
    Color color{0, 0, 0, 0};
};

// The nearest triangle that shows its front.
Sight Look(const Render::MeshData& mesh, const Ray& ray)
{
    Sight nearest;
    for (std::size_t i = 0; i < mesh.indices.size(); i += 3)
    {
        const Vector3 a = mesh.positions[mesh.indices[i]], b = mesh.positions[mesh.indices[i + 1]] - a,
                      c = mesh.positions[mesh.indices[i + 2]] - a, from = ray.origin - a, front = glm::cross(b, c);
        const float facing = -glm::dot(ray.direction, front);
        if (facing <= 0)
            continue;
        const Vector3 side = glm::cross(from, ray.direction);
        const float u = glm::dot(c, side), v = -glm::dot(b, side), away = glm::dot(from, front) / facing;
        if (std::min(u, v) >= 0 && u + v <= facing && away > 0 && away < nearest.away)
            nearest = {away, mesh.colors[mesh.indices[i]]};
    }
    return nearest;
}

// The share of looks from all around that meet something else in the second mesh.
float Difference(const Render::MeshData& fine, const Render::MeshData& coarse)
{
    constexpr int looks = 1500;
    Random random(1);
    int others = 0;
    for (int i = 0; i < looks; ++i)
    {
        const Vector3 way(random.Range(-1.0f, 1.0f), random.Range(-1.0f, 1.0f), random.Range(-1.0f, 1.0f));
        const Vector3 place(random.Range(-1.5f, 1.5f), random.Range(0.0f, 2.5f), random.Range(-1.5f, 1.5f));
        const Ray ray{place - Math::Normalize(way) * 50.0f, Math::Normalize(way)};
        const Sight before = Look(fine, ray), after = Look(coarse, ray);
        others += std::abs(before.away - after.away) > 0.1f || std::abs(before.color.r - after.color.r) > 0.2f;
    }
    return static_cast<float>(others) / looks;
}

TEST(ShapeMeshTest, PartsOfHousesTakeLessFromAfarAndLookTheSame)
{
    const Application application({.dataFolder = PROJECT_FOLDER "/data", .isStepped = true});
    for (const char* const name :
         {"FoundationSquare", "FoundationTriangle", "WallSolid", "WallWindow", "RoofSolid", "RoofCorner",
          "StairsCorner"})
    {
        const Ref<ShapeMesh> mesh = Assets::Current().Find<ShapeMesh>(std::string("Construction/") + name);
        ASSERT_TRUE(mesh) << name;
        const Render::MeshData &fine = mesh->Data(), &far = mesh->far->Data(), &farther = mesh->far->far->Data();
        EXPECT_LT(far.indices.size(), fine.indices.size()) << name;
        EXPECT_LT(farther.indices.size(), far.indices.size()) << name;
        EXPECT_LT(Difference(fine, far), 0.02f) << name;
        EXPECT_LT(Difference(fine, farther), 0.04f) << name;
    }
}

TEST(ShapeMeshTest, FromAfarOnlyBoxesThatFillABoxTogetherAndLookAlikeBecomeOne)
{
    const auto countOf = [](const ShapeMesh::Part& next)
    {
        ShapeMesh mesh;
        mesh.SetParts({{.size = {1, 1, 0.1f}, .color = {0.5f, 0.4f, 0.3f, 1}}, next});
        return mesh.far->far->Data().positions.size() / 24;
    };
    const Color wood{0.6f, 0.5f, 0.4f, 1};
    EXPECT_EQ(countOf({.position = {1, 0.01f, 0}, .size = {1, 1, 0.1f}, .color = wood}), 1u);
    EXPECT_EQ(countOf({.position = {1, 0.5f, 0}, .size = {1, 2, 0.1f}, .color = wood}), 2u);      // higher
    EXPECT_EQ(countOf({.position = {1.2f, 0, 0}, .size = {1, 1, 0.1f}, .color = wood}), 2u);      // with a gap
    EXPECT_EQ(countOf({.position = {1, 0, 0}, .size = {1, 1, 0.1f}, .color = {0, 0, 0, 1}}), 2u); // a dark window
    EXPECT_EQ(countOf({.position = {1, 0, 0}, .rotation = {0, 0, 45}, .size = {1, 1, 0.1f}, .color = wood}), 2u);
}
} // namespace
