/*
 * Kills the game at chosen changes on disk and checks that what the player owns is neither lost
 * nor doubled. A test gives ExpectAlwaysTheSame a sum that must not change and an action that
 * moves things from one part of the sum to another. The game plays on, acting and saving at
 * random, until it is killed; then it is started again and the sum is compared. The last test
 * kills nothing: it saves through the settings view and restarts.
 */
#include "control/WorldTest.h"
#include "core/ids/ViewConfigID.h"
#include "engine/files/KilledAt.h"
#include "engine/math/Math.h"
#include "items/definitions/ItemsDB.h"
#include "items/service/Currencies.h"
#include "items/service/InventoryOperationsModel.h"
#include "items/world/CoinObjectsModel.h"
#include "items/world/DropModels.h"
#include "items/world/ItemPickup.h"
#include "persistence/StorageModel.h"
#include "ui/views/ViewsSystem.h"
#include "world/mineables/MinebleFractureObject.h"

#include <random>

using namespace Game;
using namespace Game::Models;

namespace
{
constexpr int pieces = 12;

// Something that holds coins or blueprints until it is broken.
class Barrel : public Core::Storage::DataBase
{
public:
    int content = 0;
    void Describe(Fields& fields) override
    {
        DataBase::Describe(fields);
        fields("content", content);
    }
};
REGISTER_TYPE_AS("Test.Barrel", Barrel)

class KilledGame : public WorldTest
{
protected:
    // Acts in one frame of eight, and saves now and then, until the game is killed. Does this again and again; each
    // time the next start must find the same sum. To kill more games, run it by hand with KILLS=1000 in the
    // environment.
    void ExpectAlwaysTheSame(const std::function<int()>& sum, const std::function<void()>& act)
    {
        // Puts the starting state on disk, so that a kill before the first save of the play has
        // something complete to fall back on. The sum is taken after it because it may read saved
        // records.
        Find<Core::Storage::StorageModel>()->SaveChanged();
        const int before = sum();
        const char* const wanted = std::getenv("KILLS");
        const int kills = wanted ? std::stoi(wanted) : 6;
        // Without KILLS the generator starts from 1, so the six rounds use the same numbers in
        // each run. With KILLS they differ from run to run.
        std::mt19937 random(wanted ? std::random_device()() : 1);
        for (int i = 0; i < kills && !HasFailure(); ++i)
        {
            // Picks a change from 1 to 600 and a seed for the play. Both go into the trace, as
            // they are what is needed to repeat a failing round.
            const unsigned n = 1 + random() % 600, seed = random();
            SCOPED_TRACE("killed at " + std::to_string(n) + ", seed " + std::to_string(seed));
            const auto play = [&](const auto& watch)
            {
                watch();
                // Has no end of its own, so only the kill can stop it. About 4 frames in 100 save,
                // and one in four of these saves writes everything instead of just the changes.
                for (std::minstd_rand chance(seed);; application.RunFrame())
                {
                    if (chance() % 8 == 0)
                        act();
                    const auto storage = Find<Core::Storage::StorageModel>();
                    if (chance() % 25 == 0)
                        chance() % 4 == 0 ? storage->SaveAll() : storage->SaveChanged();
                }
            };
            ASSERT_TRUE(KilledAt(static_cast<int>(n), DiskChange::Any, play));
            Restart();
            WaitUntilLoaded();
            // Rounds build on each other: the next one starts from what this kill left on disk,
            // yet the sum is still compared with the one from before the first round.
            EXPECT_EQ(sum(), before);
        }
    }
    static int InBag() { return Find<InventoryOperationsModel>()->GetItemCount("Wood"); }
    int OnGround() const
    {
        int count = 0;
        for (const auto& pickup : application.Scenes().FindObjectsOfType<ItemPickup>())
            if (pickup->IsHasItem() && pickup->ItemToAdd()->Name() == "Wood")
                count += pickup->ItemToAdd()->Count();
        return count;
    }
};
} // namespace

// The player throws wood away, which flies back.
TEST_F(KilledGame, NoWoodIsLostOrDoubled)
{
    Find<InventoryOperationsModel>()->AddItemToPlayer("Wood", pieces);
    ExpectAlwaysTheSame(
        [this] { return InBag() + OnGround(); },
        [this]
        {
            // When no wood is left in the bag because it all lies or flies outside, there is
            // nothing to throw. Making a piece anyway would raise the sum.
            if (!Find<InventoryOperationsModel>()->TryRemoveItem("Wood"))
                return;
            const auto wood = Share<SavableItem>(ItemsDB::Instance().GetItem("Wood"), 1);
            Find<DropItemModel>()->DropItemFloating(wood, Place() + Vector3(1, 0.5f, 0), true, true);
        });
}

// The player empties a barrel.
TEST_F(KilledGame, NoCoinIsLostOrDoubled)
{
    const auto coins = [] { return Find<CoinsModel>()->Coins(); };
    const auto blueprints = [] { return Find<BluePrintsModel>()->BluePrints(); };
    // Three ways of giving the player 3 of something, each with the balance in which it shows up.
    const struct
    {
        const char* what;
        std::function<int()> owned;
        std::function<void()> give; // three of them
    } ways[] = {
        {"coins that fall out and fly to him", coins,
         [this] { Find<CoinObjectsModel>()->SpawnAtPosition(3, Place(), Place() + Math::Up, 1, "Barrel"); }},
        {"coins", coins, [] { Find<InventoryOperationsModel>()->AddItemToPlayer("coins", 3); }},
        {"blueprints", blueprints, [] { Find<InventoryOperationsModel>()->AddItemToPlayer("blueprints", 3); }},
    };
    std::shared_ptr<Barrel> barrel;
    // Makes a new object under the same id and fills it from its record, so that after a restart
    // the content is the saved one and not what was left in memory.
    const auto load = [&]
    {
        barrel = Share<Barrel>();
        barrel->SetUUID("barrel");
        Core::Storage::LoadRecord(barrel);
        return barrel->content;
    };
    for (const auto& way : ways)
    {
        SCOPED_TRACE(way.what);
        load();
        // Starts each way with a full barrel. An action takes 3 out and gives 3 to the player in
        // the same frame: 5000 becomes 4997, the balance rises by 3, and the sum stays. A save
        // that held only one of the two would show up as a difference of 3.
        barrel->WriteData([&] { barrel->content = 5000; });
        ExpectAlwaysTheSame(
            [&] { return load() + way.owned(); },
            [&]
            {
                barrel->WriteData([&] { barrel->content -= 3; });
                way.give();
            });
    }
}

TEST_F(KilledGame, ATreeThatWasFelledBeforeSavingInTheSettingsStaysFelled)
{
    // Searches anew at each call, since the objects from before the restart are gone afterwards.
    // The test counts on the first tree being the same one both times.
    const auto trees = [this]
    {
        auto all = application.Scenes().FindObjectsOfType<MinebleFractureObject>();
        std::erase_if(all, [](const auto& resource) { return resource->GetGameObject().Tag() != "Tree"; });
        return all;
    };
    const Transform& tree = trees().front()->GetTransform();
    player->SetPosition(tree.Position() + Vector3(2, 0.5f, 0));
    const int before = InBag();
    trees().front()->OnToolHit({}, {}, {{Sundrift::ToolPurpose::CutWood, 100}});
    application.Run(5); // the wood flies to the player
    const int wood = InBag();
    // Makes sure that wood did arrive; otherwise the comparison after the restart would say
    // little.
    EXPECT_GT(wood, before);

    const Ref<Views::IView> settings = Views::ViewsSystem::Instance()->Show(ViewConfigID::Settings);
    application.Run(0.5);
    Click(Ref<Component>(&dynamic_cast<Component&>(*settings)), "Panel/Content/Buttons/Save");
    Restart();
    WaitUntilLoaded();
    // Both halves have to be saved together. Wood without the felled tree could be gathered twice,
    // and a felled tree without the wood would be a loss.
    EXPECT_EQ(InBag(), wood);
    EXPECT_EQ(trees().front()->ResourceValue(), 0);
}
