/*
 * Works out how many cells of a loot container are open, and whether the active one accepts an
 * item in a given cell.
 */
#include "items/windows/LootCells.h"

#include "core/ModelsSystem.h"
#include "items/containers/ContainersModel.h"
#include "items/containers/ExpandsModel.h"
#include "items/world/LootObject.h"

namespace Game
{
int CountOpenCells(const LootObject& loot)
{
    const Ref<Models::ExpandsModel> expands = Core::Model<Models::ExpandsModel>();
    return loot.CountOpenStart() + expands->Get(loot.ExpandGroup())->ExpandLevel();
}

bool CanPutIntoLoot(int cellId)
{
    const Ref<IContainerOwner>& active = Core::Model<Models::LootGroupModel>()->ActiveLoot;
    const auto* const loot = dynamic_cast<const LootObject*>(active.Get());
    // With 4 cells open from the start and expand level 2, ids up to 5 pass.
    return loot && loot->IsStorage() && cellId < CountOpenCells(*loot);
}
} // namespace Game
