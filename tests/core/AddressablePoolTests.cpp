/*
 * Checks how the pool serves several copies from one load of an asset, and when it lets that asset
 * go. A copy is requested with an asset reference, a parent and a callback, and it arrives only
 * after frames have run, so the tests step the application by hand. The loader's use count shows
 * the result: it covers the shared load and, on top of it, each living copy.
 */
#include "core/pools/AddressablePool.h"
#include "engine/log/Log.h"
#include "engine/scene/Asset.h"

#include <gtest/gtest.h>

using Core::Pools::AddressablePool;

namespace
{
class AddressablePoolTest : public testing::Test
{
protected:
    AddressablePoolTest() { Assets::Current().AddTemplate("Spear", GameObject::MakeDetached("Spear")); }

    void Take() // the copy arrives in `taken` one or two frames later
    {
        pool.InstantiateAsync(spear, hand, [this](const Ref<GameObject>& made) { taken.push_back(made); });
    }
    int Uses() const { return AssetLoader::Current().UseCount("Spear"); }

    // Declared first, so it exists before the members below are built and is destroyed after them,
    // the pool included.
    Application application{{.isStepped = true}};
    AssetReference spear{"Spear"};
    Ref<Transform> hand = GameObject::Make("hand").GetTransform();
    AddressablePool pool;
    std::vector<Ref<GameObject>> taken;
};
} // namespace

TEST_F(AddressablePoolTest, OneLoadServesAllAndGoesWithTheLastCopy)
{
    Take();
    Take();
    EXPECT_EQ(Uses(), 1); // both share one load
    EXPECT_TRUE(taken.empty());
    application.RunFrame();
    application.RunFrame();
    ASSERT_EQ(taken.size(), 2u);
    EXPECT_FALSE(taken[0] == taken[1]);
    EXPECT_EQ(hand->ChildCount(), 2);
    // One use for the load and one for each of the two copies. Unloading while copies are out
    // changes nothing; the load's own use ends with the last copy, hence 3, then 2, then 0.
    EXPECT_EQ(Uses(), 3);

    pool.UnloadAsset(spear);
    EXPECT_EQ(Uses(), 3);
    pool.ReleaseInstance(taken[0]);
    EXPECT_EQ(Uses(), 2);
    EXPECT_TRUE(pool.ContainsInstance(taken[1]));
    pool.ReleaseInstance(taken[1]);
    EXPECT_EQ(Uses(), 0);
    application.RunFrame();
    EXPECT_EQ(hand->ChildCount(), 0);

    LogCapture log;
    pool.ReleaseInstance(hand->GetGameObject());
    EXPECT_TRUE(log.Contains("Cant remove instance. Its not in pool"));
    EXPECT_TRUE(hand);
}

TEST_F(AddressablePoolTest, ACopyDestroyedElsewhereHoldsItsAssetUntilARefresh)
{
    Take();
    application.RunFrame();
    application.RunFrame();
    // This ends the copy's own use, but the pool still lists the copy, so the unload is held back
    // until Refresh drops the dead entry.
    DestroyNow(taken.at(0));
    pool.UnloadAsset(spear);
    EXPECT_EQ(Uses(), 1);
    pool.Refresh();
    pool.UnloadAsset(spear);
    EXPECT_EQ(Uses(), 0);
}

TEST_F(AddressablePoolTest, AMissingAssetIsReportedAndHarmsNothingElse)
{
    LogCapture log;
    AssetReference nothing{"Nothing"};
    int answers = 0;
    // An empty answer adds 1 and a real copy 100, so a total of 1 means exactly one call, with an
    // empty reference.
    pool.InstantiateAsync(nothing, hand, [&](const Ref<GameObject>& made) { answers += made ? 100 : 1; });
    Take();
    application.RunFrame();
    DestroyNow(hand->GetGameObject()); // before the copy has arrived
    application.RunFrame();
    EXPECT_EQ(answers, 1);
    EXPECT_TRUE(log.Contains("Can't load \"Nothing\""));
    ASSERT_EQ(taken.size(), 1u);
    EXPECT_FALSE(taken[0]);
    pool.UnloadAsset(spear);
    EXPECT_EQ(Uses(), 0);
}

TEST_F(AddressablePoolTest, ACopyThatIsStillBeingMadeKeepsItsAsset)
{
    pool.LoadAsset(spear, {});
    application.RunFrame();
    Take();
    // The copy is only requested so far, yet it already has to hold the asset as a finished one
    // would.
    pool.UnloadAsset(spear);
    application.RunFrame();
    ASSERT_TRUE(pool.ContainsInstance(taken.at(0)));
    pool.ReleaseInstance(taken[0]);
    EXPECT_EQ(Uses(), 0);
}

TEST_F(AddressablePoolTest, AThrowingActionLeavesNothingQueued)
{
    Core::Pools::ActionsPerAssetQueue queue;
    queue.QueueActionOnAssetLoaded(spear, [] { throw std::runtime_error("no"); });
    EXPECT_THROW(queue.ExecuteAllActionsForAssetAndClearQueue(spear), std::runtime_error);
    EXPECT_FALSE(queue.ActionsAreQueuedForAset(spear));
}
