#include "engine/camera/Camera.h"
#include "engine/render/Drawing.h"
#include "engine/render/LODGroup.h"
#include "engine/render/Outline.h"
#include "engine/render/ParticleSystem.h"
#include "engine/render/ShapeMesh.h"
#include "engine/render/SpriteRenderer.h"
#include "ProjectFolder.h"

#include <gtest/gtest.h>

namespace
{
class DrawingTest : public testing::Test
{
protected:
    DrawingTest() { GameObject::Make("Camera").AddComponent<Camera>(); }
    MeshRenderer& Put(const Vector3& position)
    {
        GameObject& object = GameObject::Make();
        object.GetTransform().SetPosition(position);
        return object.AddComponent<MeshRenderer>();
    }
    const Render::World& Look() { return Drawing::Current().Look().world; }

    Application application{{.dataFolder = PROJECT_FOLDER "/data", .isStepped = true}};
};

TEST_F(DrawingTest, APictureHoldsOnlyEnabledRenderers)
{
    MeshRenderer& far = Put({0, 0, 9});
    far.SetColor({1, 0.5f, 1, 1});
    MeshRenderer& hidden = Put({1, 0, 5});
    MeshRenderer& outlined = Put({2, 0, 5});
    outlined.GetGameObject().AddComponent<Outline>().color = 1;
    hidden.SetEnabled(false);
    ASSERT_EQ(Look().instances.size(), 2u);
    DestroyNow(far.GetGameObject());
    ASSERT_EQ(Look().instances.size(), 1u);
    EXPECT_EQ(Look().instances[0].matrix[3].x, 2);
    EXPECT_EQ(Look().instances[0].outline, Drawing::Current().outlineColors[1]);
    hidden.SetEnabled(true);
    EXPECT_EQ(Look().instances.size(), 2u);
}

TEST_F(DrawingTest, ATintIsOneRenderersOwnAndTheSavedMaterialsComeBack)
{
    Material wood;
    wood.color = {0.5f, 0.4f, 0.3f, 1};
    MeshRenderer& piece = Put({});
    MeshRenderer& other = Put({});
    piece.SetSharedMaterials({wood, wood});
    other.SetSharedMaterials({wood, wood});
    EXPECT_EQ(piece.SharedMaterials(), other.SharedMaterials());
    const Renderer::Materials saved = piece.SharedMaterials();

    for (const Ref<Material>& material : piece.OwnMaterials())
        material->color = {0, 1, 0, 0.5f};
    const Ref<Material> tinted = piece.SharedMaterial();
    EXPECT_EQ(piece.OwnMaterials().front(), tinted); // no new copy
    EXPECT_EQ(Look().instances[0].color, (Color{0, 1, 0, 0.5f}));
    EXPECT_EQ(Look().instances[1].color, wood.color);

    piece.SetSharedMaterials(saved);
    EXPECT_EQ(piece.SharedMaterials(), other.SharedMaterials());
    EXPECT_EQ(Look().instances[0].color, wood.color);
    EXPECT_EQ(tinted->color.g, 1); // the tinted material itself keeps its colour
}

TEST_F(DrawingTest, AMeshIsShownOnceItHasChangedAndForgottenWithItsAsset)
{
    auto mesh = std::make_unique<ShapeMesh>();
    mesh->SetParts({{.shape = ShapeKind::Box, .position = {0, 3, 0}, .size = {1, 2, 1}}});
    MeshRenderer& shown = Put({});
    shown.SetMesh(mesh);
    EXPECT_EQ(shown.GetBounds().Max().y, 4);
    const auto id =
        static_cast<std::uint32_t>(Look().instances.at(0).mesh) - static_cast<std::uint32_t>(Render::MeshId::FirstOwn);
    const auto& entry = Drawing::Current().Meshes().Entries().at(id);
    const std::uint32_t revision = entry.revision;
    mesh->SetParts({{.shape = ShapeKind::Box}});
    Look();
    EXPECT_GT(entry.revision, revision);
    EXPECT_EQ(shown.GetBounds().Max().y, 0.5f);
    mesh.reset();
    Look();
    EXPECT_FALSE(entry.used);
}

TEST_F(DrawingTest, TheSameIconIsOneMeshHoweverOftenItIsSeen)
{
    const auto put = [](const char* icon)
    {
        SpriteRenderer& shown = GameObject::Make().AddComponent<SpriteRenderer>();
        shown.SetSprite(icon);
        return Ref(&shown);
    };
    put("component_nails");
    const Ref<SpriteRenderer> second = put("component_nails");
    put("component_gear");
    ASSERT_EQ(Look().instances.size(), 3u);
    EXPECT_EQ(Look().instances[0].mesh, Look().instances[1].mesh);
    EXPECT_NE(Look().instances[0].mesh, Look().instances[2].mesh);
    second->SetSprite("component_gear");
    EXPECT_EQ(Look().instances[1].mesh, Look().instances[2].mesh);
}

TEST_F(DrawingTest, OnlyTheLevelOfDetailForTheDistanceIsSeen)
{
    MeshRenderer& fine = Put({0, 0, 10});
    MeshRenderer& coarse = Put({0, 0, 10});
    coarse.SetShape(MeshRenderer::Shape::Quad);
    LODGroup& group = fine.GetGameObject().AddComponent<LODGroup>();
    group.levels = {{20, {fine}}, {40, {coarse}}};
    const auto seen = [&] { return Look().instances.empty() ? -1 : static_cast<int>(Look().instances[0].mesh); };
    EXPECT_EQ(Look().instances.size(), 1u);
    EXPECT_EQ(seen(), 0);
    fine.GetTransform().SetPosition({0, 0, 30});
    EXPECT_EQ(seen(), static_cast<int>(Render::MeshId::Quad));
    fine.GetTransform().SetPosition({0, 0, 50});
    EXPECT_EQ(seen(), -1);
    group.SetEnabled(false);
    EXPECT_EQ(Look().instances.size(), 2u);
}

TEST_F(DrawingTest, ParticlesLiveOnAfterTheirSystemStops)
{
    ParticleSystem& smoke = GameObject::Make("Fire").AddComponent<ParticleSystem>();
    ParticleSystem& sparks = GameObject::Make("Sparks", smoke.GetTransform()).AddComponent<ParticleSystem>();
    smoke.rate = 20;
    application.Run(3);
    EXPECT_NEAR(smoke.ParticleCount(), 20, 1);
    smoke.Stop();
    EXPECT_FALSE(sparks.IsPlaying());
    application.Run(0.5);
    EXPECT_NEAR(smoke.ParticleCount(), 10, 1);
    application.Run(0.6);
    EXPECT_EQ(smoke.ParticleCount(), 0);

    smoke.Play(false);
    application.Run(1);
    smoke.SetEmission(false);
    smoke.Clear();
    EXPECT_EQ(smoke.ParticleCount(), 0);
    EXPECT_TRUE(smoke.IsPlaying());
    smoke.SetEmission(true);
    application.Run(0.5);
    EXPECT_NEAR(smoke.ParticleCount(), 10, 1);
    EXPECT_FALSE(sparks.IsPlaying());
}

TEST_F(DrawingTest, AHiddenFireBurnsOnButOneThatIsGoneMustBeLitAgain)
{
    ParticleSystem& fire = GameObject::Make("Fire").AddComponent<ParticleSystem>();
    fire.playOnAwake = false;
    fire.SetEnabled(false);
    application.Run(1);
    fire.SetEnabled(true);
    EXPECT_GT(fire.ParticleCount(), 0);
    fire.GetGameObject().SetActive(false);
    fire.GetGameObject().SetActive(true);
    EXPECT_FALSE(fire.IsPlaying());
    EXPECT_EQ(fire.ParticleCount(), 0);
}

TEST_F(DrawingTest, ChipsOfABrokenWallAreSolidAndShrinkAway)
{
    ParticleSystem& splinters = GameObject::Make("Splinters").AddComponent<ParticleSystem>();
    splinters.GetTransform().SetPosition({0, 0, 10});
    splinters.isLooping = false;
    splinters.rate = 0;
    splinters.burst = 5;
    splinters.chip = {0.5f, 0.1f, 0.1f};
    splinters.Restart();
    const auto length = [&] { return glm::length(Vector3(Look().instances.at(0).matrix[0])); };
    const float whole = length();
    EXPECT_GE(whole, 0.25f);
    EXPECT_EQ(Look().instances.size(), 5u);
    EXPECT_EQ(Look().particles.size(), 0u);
    application.Run(0.95);
    EXPECT_LT(length(), whole / 3);
}

TEST_F(DrawingTest, AnExplosionIsOverThoughTimeStandsStill)
{
    ParticleSystem& flash = GameObject::Make("Flash").AddComponent<ParticleSystem>();
    flash.usesRealTime = true;
    flash.isLooping = false;
    flash.burst = 5;
    flash.duration = 0.1f;
    flash.Restart();
    EXPECT_EQ(flash.ParticleCount(), 5);
    Time::SetTimeScale(0);
    application.Run(2);
    EXPECT_FALSE(flash.IsPlaying());
    EXPECT_EQ(flash.ParticleCount(), 0);
}
} // namespace
