#include "base/shelter/ShelterPrice.h"

#include "base/shelter/SheltersModel.h"
#include "base/shelter/ShelterUpgradeModel.h"
#include "core/ModelsSystem.h"
#include "crafting/craft/CraftModel.h"
#include "items/containers/HotBarModel.h"
#include "items/containers/InventoryModel.h"
#include "items/definitions/ItemData.h"
#include "items/definitions/ItemsDB.h"
#include "items/info/Sources.h"
#include "items/service/InventoryOperationsModel.h"
#include "story/quests/QuestsModel.h"
#include "story/tutorial/TutorialModel.h"

namespace Game::ShelterPrice
{
const std::vector<ShelterCost>& Items()
{
    static const std::vector<ShelterCost> none;
    const auto shelters = Core::Model<Models::SheltersModel>();
    const Ref<Models::ShelterModel> active = shelters->Find(shelters->ShelterActive());
    if (!active || active->Level() < 0) // the developers' tools can turn the ship into a wreck again
        return shelters->Find(ShelterModelID::Ship)->CostBuy().Costs;
    return active->IsMaxLevel() ? none : active->CostUpgradeCurrent().Costs;
}

const ItemData* FindThingToCraft()
{
    if (!Core::Model<Models::TutorialModel>()->IsComplete() ||
        !Core::Model<Models::SheltersModel>()->IsBuyed(ShelterModelID::Ship) ||
        !Core::Model<Models::QuestsModel>()->UpgradeStage())
        return nullptr;
    const ItemData* first = nullptr;
    for (const ShelterCost& cost : Items())
    {
        const ItemData& item = Core::Model<Models::ItemsDB>()->GetItem(cost.Name);
        if (!item.IsCraftable || !Core::Model<Models::CraftModel>()->IsUnlocked(item) ||
            Core::Model<Models::InventoryOperationsModel>()->GetItemCount(item.Id) >= cost.Count)
            continue;
        if (!FirstMissing(item.Recipe.RequiredItems))
            return &item;
        if (!first)
            first = &item;
    }
    return first;
}

Views::ResourceCellData Cell(const ShelterCost& cost)
{
    const ItemData& item = Core::Model<Models::ItemsDB>()->GetItem(cost.Name);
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
