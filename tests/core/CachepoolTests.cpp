/*
 * Exercises two kinds of object pool inside a loaded core scene. The first reads named entries
 * from JSON and hands out copies by name: each is placed, reset and put under the caller's parent,
 * and goes back under the pool when returned. The second belongs to a manager and tells its copies
 * when they are spawned and despawned. Requests that can't be met show up in the captured log, not
 * as exceptions.
 */
#include "core/CoreScene.h"

#include "core/pools/Cachepool.h"
#include "core/pools/PoolManager.h"
#include "engine/device/Device.h"

using namespace Core::Pools;

namespace
{
class Resettable : public Component, public IResettable
{
public:
    // Noting the position at the moment of the reset shows whether the pool had already moved the
    // copy to its new place.
    void ResetObject() override { resetAt.push_back(GetTransform().Position()); }
    std::vector<Vector3> resetAt;
};
REGISTER_TYPE(Resettable)

class CachepoolTest : public CoreScene
{
protected:
    CachepoolTest()
    {
        Device::Current().isDevelopmentBuild = true;
        auto skeleton = GameObject::MakeDetached("skeleton");
        skeleton->AddComponent<ObjectResetter>();
        skeleton->AddComponent<Resettable>();
        Assets::Current().AddTemplate("skeleton", std::move(skeleton));
        // Entries 1 and 2, counted from 0, share a name on purpose. The later one wins: "fixed"
        // yields two copies and then nothing, not nine. The first entry has no prefab and must not
        // keep the others from working.
        pool = AddObjects(R"([{"components": [{"type": "Cachepool", "poolInfo": [
            {"poolName": "forgotten", "poolSize": 1},
            {"poolName": "fixed", "prefab": "skeleton", "poolSize": 9},
            {"poolName": "fixed", "prefab": "skeleton", "poolSize": 2, "fixedSize": true},
            {"poolName": "growing", "prefab": "skeleton", "poolSize": 1}]}]}])")
                   .front()
                   ->GetComponent<Cachepool>();
        application.RunFrame();
    }
    Ref<GameObject> Take(const char* name, const Vector3& position = {})
    {
        return Cachepool::Instance()->GetObjectFromPool(
            name, position, glm::identity<Quaternion>(), home.GetTransform());
    }
    Ref<Cachepool> pool;
    GameObject& home = GameObject::Make("home");
};
} // namespace

TEST_F(CachepoolTest, TheLastReturnedCopyComesOutFirstAsNewAndInItsPlace)
{
    EXPECT_TRUE(log.Contains("Pool 1 & 2 have the same name. Assign different names."));
    const Ref<GameObject> a = Take("fixed"), b = Take("fixed");
    EXPECT_FALSE(Take("fixed"));
    EXPECT_TRUE(log.Contains("No object available in pool. Consider setting fixedSize to false.: fixed"));

    pool->ReturnObjectToPool(*a);
    pool->ReturnObjectToPool(*b);
    // The second return of the same copy must be refused. Were it stored twice, the takes below
    // would yield b twice instead of b, a and then nothing.
    pool->ReturnObjectToPool(*b);
    EXPECT_TRUE(log.Contains("skeleton is already in pool."));
    EXPECT_FALSE(b->IsActiveInHierarchy());
    EXPECT_EQ(b->GetTransform().Parent(), Ref<Transform>(pool->GetTransform()));

    EXPECT_EQ(Take("fixed", {1, 2, 3}), b);
    EXPECT_EQ(b->GetComponent<Resettable>()->resetAt.back(), Vector3(1, 2, 3));
    EXPECT_EQ(b->GetTransform().Parent(), Ref<Transform>(home.GetTransform()));
    EXPECT_EQ(Take("fixed"), a);
    EXPECT_FALSE(Take("fixed"));

    // A destroyed copy no longer counts towards the fixed size of 2. With only b left outside, one
    // more may be made, and the take after that finds the pool exhausted again.
    DestroyNow(a);
    EXPECT_TRUE(Take("fixed")) << "a copy that went with its scene is replaced";
    EXPECT_FALSE(Take("fixed"));
}

TEST_F(CachepoolTest, APoolThatIsNotFixedMakesMore)
{
    // Uses up the only prepared copy, so the next request has to make one and the size grows from
    // 1 to 2.
    Take("growing");
    const Ref<GameObject> made = Take("growing", {4, 5, 6});
    EXPECT_EQ(pool->PoolSize("growing"), 2);
    // Comparing the whole list proves that a newly made copy is reset exactly once, and only after
    // it was placed.
    EXPECT_EQ(made->GetComponent<Resettable>()->resetAt, std::vector<Vector3>{Vector3(4, 5, 6)});
    EXPECT_FALSE(Take("unknown"));
    EXPECT_TRUE(log.Contains("Invalid pool name specified: unknown"));
}

namespace
{
class Spark : public Sundrift::PoolableObject
{
public:
    void OnSpawn() override { ++spawned; }
    void OnDespawn() override { ++despawned; }
    int spawned = 0, despawned = 0;
};
REGISTER_TYPE(Spark)
} // namespace

TEST_F(CachepoolTest, SimplePoolsHandOutTheLastFreeCopyUntilNoneIsLeft)
{
    auto spark = GameObject::MakeDetached("spark");
    spark->AddComponent<Spark>();
    Assets::Current().AddTemplate("spark", std::move(spark));
    const Ref<Sundrift::PoolManager> manager = AddObjects(R"([{"components": [{"type": "PoolManager", "_pools": [
        {"m_PoolName": "Sparks", "m_Prefab": "spark", "m_Amount": 2}]}]}])")
                                                   .front()
                                                   ->GetComponent<Sundrift::PoolManager>();
    Sundrift::Pool& pool = *manager->GetPool("Sparks");
    // The pool hands out from the back of its list, so this copy is the one that the first Spawn
    // must pick.
    const Ref<Spark> last = pool.PooledObjects().back()->GetComponent<Spark>();

    pool.Spawn({1, 2, 3}, glm::identity<Quaternion>());
    EXPECT_EQ(last->spawned, 1);
    EXPECT_EQ(last->GetTransform().Position(), Vector3(1, 2, 3));
    pool.Spawn({}, glm::identity<Quaternion>());
    // Both copies are out by now, so this third request only leaves a message in the log.
    pool.Spawn({}, glm::identity<Quaternion>());
    EXPECT_TRUE(log.Contains("There are no available inactive objects to get from the Sparks pool"));
    // Despawn isn't told which copy to take. With both out, it retires the one that was spawned
    // first.
    pool.Despawn();
    EXPECT_EQ(last->despawned, 1);
    EXPECT_FALSE(last->GetGameObject().IsActiveInHierarchy());
    EXPECT_FALSE(manager->GetPool("Smoke"));
}
