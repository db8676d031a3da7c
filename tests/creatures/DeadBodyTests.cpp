/*
 * Kills creatures by setting their health to zero and checks what becomes of the bodies: how long
 * they lie, when they sink and whether a pooled one stands up again. Results are judged mostly by
 * the bounds of the visible meshes after the simulated clock has been moved on. Bodies made from a
 * template are destroyed in the end, while those of a spawner go to a pool and can return as the
 * same object.
 */
#include "control/ControlTest.h"
#include "core/ids/EnemyID.h"
#include "core/pools/Cachepool.h"
#include "creatures/death/SkeletonDeathEffect.h"
#include "creatures/health/EnemyHealthModel.h"
#include "engine/math/Math.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Template.h"
#include "world/mineables/MineableObject.h"

using namespace Game;
using namespace Game::Models;

namespace
{
class DeadBodyTest : public ControlTest
{
protected:
    DeadBodyTest() : ControlTest(80) {}
    Ref<SkeletonDeathEffect> Bones() const { return application.Scenes().FindObjectOfType<SkeletonDeathEffect>(); }
    // The height of the highest visible part.
    static float Top(const GameObject& body)
    {
        // A body without visible renderers keeps -100, which counts as sunken and never as lying
        // in view.
        float top = -100;
        for (const auto& renderer : body.GetComponentsInChildren<MeshRenderer>())
            top = std::max(top, renderer->GetBounds().Max().y);
        return top;
    }
    // Adds a spawner of these creatures.
    static Ref<GameObject> Spawn(EnemyID kind, int respawnTime)
    {
        // The creature isn't there yet when this returns, so callers run a frame before they look
        // for it below the post.
        return AddObjects(
                   R"([{"name": "Post", "position": [0, 0, 30], "EnemySpawner": {"respawTime": )" +
                   std::to_string(respawnTime) + R"(, "enemyID": ")" + std::string(NameOf(kind)) + R"("}}])")
            .front();
    }
};
} // namespace

TEST_F(DeadBodyTest, ABodyLiesForAWhileAndSinksBeforeItVanishes)
{
    for (const auto& [kind, seconds] :
         {std::pair("animal_wolf", 10), std::pair("animal_boar", 10), std::pair("animal_chicken", 6),
          std::pair("animal_bear", 60), std::pair("enemy_zombie_base", 10), std::pair("BoarRemains", 60)})
    {
        SCOPED_TRACE(kind);
        const Ref<GameObject> body =
            Instantiate(Assets::Current().FindTemplate(kind), {0, 0, 30}, glm::identity<Quaternion>());
        // Whatever has no health model isn't killed here; its time counts from when it was made.
        if (const auto health = body->GetComponent<EnemyHealthModel>())
            health->SetHealth(0);
        // For the 10 seconds of a wolf the checks come at 8, 9.9 and 10.1: in view, in the ground,
        // gone.
        application.Run(seconds - 2);
        EXPECT_GT(Top(*body), 0.1f);
        application.Run(1.9);
        ASSERT_TRUE(body);
        EXPECT_LT(Top(*body), -0.1f) << "the ground may slope";
        application.Run(0.2);
        EXPECT_FALSE(body);
    }
}

TEST_F(DeadBodyTest, ABodyLiesAlongTheSlope)
{
    constexpr float steepness = 25;
    const auto hill =
        AddObjects(R"([{"name": "Hill", "position": [0, 0, 30], "BoxCollider": {"size": [9, 1, 9]}}])").front();
    hill->GetTransform().SetEulerAngles({steepness, 0, 0});
    // The box is 1 high, so 0.5 above its centre is the middle of its tilted top face.
    const Vector3 place = hill->GetTransform().TransformPoint({0, 0.5f, 0});
    for (const float heading : {0.0f, 90.0f, 180.0f})
    {
        const Ref<GameObject> body =
            Instantiate(Assets::Current().FindTemplate("animal_wolf"), place, Math::FromEuler(0, heading, 0));
        body->GetComponent<EnemyHealthModel>()->SetHealth(0);
        application.Run(2);
        // A body that stayed level would be off by the 25 degrees of the hill. The headings make
        // it lie along, across and against the slope.
        EXPECT_LT(Math::Angle(body->GetTransform().Find("Model")->Up(), hill->GetTransform().Up()), 3);
        DestroyNow(body);
    }
}

TEST_F(DeadBodyTest, CrabsLieOnTheirShellNotOnWhatIsOnIt)
{
    const auto shellOf = [this](const char* kind)
    {
        const Ref<GameObject> crab =
            Instantiate(Assets::Current().FindTemplate(kind), {0, 0, 30}, glm::identity<Quaternion>());
        application.Run(0.1);
        crab->GetComponent<EnemyHealthModel>()->SetHealth(0);
        application.Run(2);
        const auto shell = crab->GetTransform().Find("Model/Figure/Shell");
        const Bounds bounds = shell->GetGameObject().GetComponentInChildren<MeshRenderer>()->GetBounds();
        // Dividing by the scale gives crabs of different size one measure: a top at 0.6 with a
        // scale of 2 gives 0.3.
        return std::pair(bounds.Min().y / shell->LossyScale().y, bounds.Max().y / shell->LossyScale().y);
    };
    EXPECT_LT(shellOf("crab_boss").second, 0.34f) << "its spines are in the ground";
    EXPECT_GT(shellOf("crab_normal_chestbody").first, -0.15f) << "its chest isn't";
}

TEST_F(DeadBodyTest, ABodyFromThePoolStandsOnTheGround)
{
    for (const auto& [kind, seconds] :
         {std::pair(EnemyID::zombie_base, 4), std::pair(EnemyID::crab_normal, 4), std::pair(EnemyID::boar, 40)})
    {
        SCOPED_TRACE(NameOf(kind));
        // The next life begins a second after the body has gone. With 4 seconds the checks come at
        // 2 and 3.9 after the death, and at 5.1 the creature is back.
        const Ref<GameObject> post = Spawn(kind, seconds + 1);
        application.RunFrame();
        const Ref<EnemyHealthModel> health = post->GetComponentInChildren<EnemyHealthModel>();
        const float height = Top(health->GetGameObject());
        // Null for kinds that have no such component, and the two checks on it below then pass.
        const auto carcass = health->GetGameObject().GetComponentInChildren<Sundrift::MineableEnemy>(true);
        for (int life = 0; life < 2; ++life)
        {
            EXPECT_NEAR(Top(health->GetGameObject()), height, 0.2f);
            health->SetHealth(0);
            application.Run(seconds - 2);
            EXPECT_GT(Top(health->GetGameObject()), 0.1f);
            EXPECT_TRUE(!carcass || carcass->GetComponent<Collider>()->IsEnabled());
            application.Run(1.9);
            EXPECT_LT(Top(health->GetGameObject()), -0.1f);
            EXPECT_FALSE(carcass && carcass->GetComponent<Collider>()->IsEnabled())
                << "the loot would lie in the ground";
            application.Run(1.2);
            // The same component must return, or the next round would kill an object that is no
            // longer in play.
            ASSERT_EQ(post->GetComponentInChildren<EnemyHealthModel>(), health);
        }
        DestroyNow(post);
    }
}

TEST_F(DeadBodyTest, ASkeletonThatIsPooledAtOnceLeavesItsBones)
{
    const Ref<GameObject> post = Spawn(EnemyID::skeleton_warrior, 60);
    application.RunFrame();
    const Ref<EnemyHealthModel> health = post->GetComponentInChildren<EnemyHealthModel>();
    application.Run(3); // it has risen
    const float height = Top(health->GetGameObject());
    health->SetHealth(0);
    application.RunFrame();
    // The creature itself is switched off after one frame. The bones are a separate effect that
    // starts as high as the standing skeleton and is below ground a second later.
    EXPECT_FALSE(health->GetGameObject().IsActiveInHierarchy());
    ASSERT_TRUE(Bones());
    EXPECT_NEAR(Top(Bones()->GetGameObject()), height, 0.2f);
    application.Run(1);
    EXPECT_LT(Top(Bones()->GetGameObject()), 0);
    application.Run(0.5);
    EXPECT_FALSE(Bones());
}

TEST_F(DeadBodyTest, ADeathInAPlaceThatIsSwitchedOffLeavesNothing)
{
    for (const EnemyID kind : {EnemyID::zombie_base, EnemyID::skeleton_lite})
    {
        SCOPED_TRACE(NameOf(kind));
        const Ref<GameObject> post = Spawn(kind, 60);
        application.RunFrame();
        const Ref<EnemyHealthModel> health = post->GetComponentInChildren<EnemyHealthModel>();
        // This makes the creature inactive in the hierarchy before it dies. It must still reach
        // its pool, checked just after the 4 seconds that a zombie's body lies.
        post->SetActive(false);
        health->SetHealth(0);
        EXPECT_FALSE(Bones());
        application.Run(4.1);
        EXPECT_TRUE(health->GetComponent<Core::Pools::PoolObject>()->isPooled);
    }
}
