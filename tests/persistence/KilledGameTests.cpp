#include "control/WorldTest.h"
#include "engine/files/KilledAt.h"
#include "items/definitions/ItemsDB.h"
#include "items/service/InventoryOperationsModel.h"
#include "items/world/DropModels.h"
#include "items/world/ItemPickup.h"
#include "persistence/StorageModel.h"

#include <random>

using namespace Game;
using namespace Game::Models;

namespace
{
constexpr int pieces = 12;

class KilledGame : public WorldTest
{
protected:
    // The player throws wood away, which flies back, while the game is saved now and then.
    [[noreturn]] void Play(unsigned seed)
    {
        std::minstd_rand random(seed);
        for (;;)
        {
            if (random() % 8 == 0 && Find<InventoryOperationsModel>()->TryRemoveItem("Wood"))
            {
                const auto wood = Share<SavableItem>(ItemsDB::Instance().GetItem("Wood"), 1);
                Find<DropItemModel>()->DropItemFloating(wood, Place() + Vector3(1, 0.5f, 0), true, true);
            }
            if (random() % 25 == 0)
                Find<Core::Storage::StorageModel>()->SaveChanged();
            application.RunFrame();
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

// To kill more games, run it by hand with KILLS=1000 in the environment.
TEST_F(KilledGame, NoWoodIsLostOrDoubled)
{
    const int others = InBag() + OnGround(); // are there from the start
    Find<InventoryOperationsModel>()->AddItemToPlayer("Wood", pieces);
    Find<Core::Storage::StorageModel>()->SaveChanged();
    const char* const wanted = std::getenv("KILLS");
    const int kills = wanted ? std::stoi(wanted) : 6;
    std::mt19937 random(wanted ? std::random_device()() : 1);
    for (int i = 0; i < kills && !HasFailure(); ++i)
    {
        const unsigned n = 1 + random() % 600, seed = random();
        SCOPED_TRACE("killed at " + std::to_string(n) + ", seed " + std::to_string(seed));
        const auto play = [&](const auto& watch)
        {
            watch();
            Play(seed);
        };
        ASSERT_TRUE(KilledAt(static_cast<int>(n), DiskChange::Any, play));
        Restart();
        WaitUntilLoaded();
        EXPECT_EQ(InBag() + OnGround(), pieces + others) << InBag();
    }
}
