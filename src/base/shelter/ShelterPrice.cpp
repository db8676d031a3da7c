/*
 * Works out what the ship costs to buy or to raise and turns that into cells which set the
 * player's stock against the need. Items picks the list of costs that applies now, Materials
 * copies it into another type, and Cell handles a single entry. QuestItemCell doesn't touch the
 * list: it asks the quest and upgrade models.
 */
#include "base/shelter/ShelterPrice.h"

#include "base/shelter/SheltersModel.h"
#include "base/shelter/ShelterUpgradeModel.h"
#include "core/ModelsSystem.h"
#include "items/containers/HotBarModel.h"
#include "items/containers/InventoryModel.h"
#include "items/definitions/ItemData.h"
#include "items/definitions/ItemsDB.h"
#include "story/quests/QuestsModel.h"

namespace Game::ShelterPrice
{
const std::vector<ShelterCost>& Items()
{
    // Static because a reference to it is returned; a local list would be gone by then.
    static const std::vector<ShelterCost> none;
    const auto shelters = Core::Model<Models::SheltersModel>();
    const Ref<Models::ShelterModel> active = shelters->Find(shelters->ShelterActive());
    // With no active shelter, or a level below 0, the price is that of buying the ship.
    if (!active || active->Level() < 0) // the developers' tools can turn the ship into a wreck again
        return shelters->Find(ShelterModelID::Ship)->CostBuy().Costs;
    return active->IsMaxLevel() ? none : active->CostUpgradeCurrent().Costs;
}

std::vector<RequiredItem> Materials()
{
    std::vector<RequiredItem> materials;
    for (const ShelterCost& cost : Items())
        materials.push_back({cost.Name, cost.Count});
    return materials;
}

Views::ResourceCellData Cell(const ShelterCost& cost)
{
    const ItemData& item = Core::Model<Models::ItemsDB>()->GetItem(cost.Name);
    // The hot bar counts too: 3 in the inventory and 2 on the hot bar meet a cost of 5.
    const int count = Core::Model<Models::InventoryModel>()->ItemsContainer().GetItemsCount(item.Id) +
                      Core::Model<Models::HotBarModel>()->ItemsContainer().GetItemsCount(item.Id);
    return {
        .ItemId = 0,
        .CellId = 0,
        .Icon = item.Icon,
        .Message = Views::NeedText(count, cost.Count),
        .IsActive = count >= cost.Count,
        .ItemRarity = item.ItemRarity,
        .IsComponent = item.Category == "Components"};
}

Views::ResourceCellData QuestItemCell()
{
    // The answer stands in for a count, so the text is made from 1 of 1 or 0 of 1.
    const bool isThere = Core::Model<Models::ShelterUpgradeModel>()->CanBeUpgraded();
    const auto item = Core::Model<Models::QuestsModel>()->QuestItemData();
    return {
        .ItemId = 0,
        .CellId = 0,
        .Icon = item ? item->ItemIcon() : std::string(),
        .Message = Views::NeedText(isThere, 1),
        .IsActive = isThere};
}
} // namespace Game::ShelterPrice
