/*
 * Passes requests about the player's items on to the events and hooks that a controller answers;
 * the class keeps no items itself. Removals, checks and counts by name first look the item up in
 * ItemsDB, then go on with its definition or id, so a call by name and one by id end at the same
 * hook. Lists are worked through entry by entry, except in TryAddItemsToPlayer, which hands over
 * the whole list.
 */
#include "items/service/InventoryOperationsModel.h"

#include "core/ModelsSystem.h"
#include "core/Order.h"
#include "items/containers/HotBarModel.h"
#include "items/containers/InventoryModel.h"
#include "items/containers/ItemsContainer.h"
#include "items/definitions/ItemData.h"
#include "items/definitions/ItemsDB.h"

namespace Game::Models
{
REGISTER_TYPE(InventoryOperationsModel, Order::Model)

InventoryOperationsModel::Items InventoryOperationsModel::InfosOf(const std::vector<RequiredItem>& items)
{
    Items infos;
    for (const RequiredItem& item : items)
        infos.push_back({item.Name, item.Amount});
    return infos;
}

void InventoryOperationsModel::AddItemToPlayer(
    const std::string& name, int count, const Ref<Transform>& dropPosition, const ItemConfig& config) const
{
    OnAddItemToPlayer(name, count, dropPosition, config);
}

void InventoryOperationsModel::AddItemsToPlayer(
    const Items& items, const Ref<Transform>& dropPosition, const ItemConfig& config) const
{
    for (const ItemInfo& item : items)
        OnAddItemToPlayer(item.name, item.count, dropPosition, config);
}

InventoryOperationsModel::AddItemsResult InventoryOperationsModel::TryAddItemsToPlayer(
    const Items& items, const ItemConfig& config) const
{
    // With no answer the result is a failure with an empty list, so callers must go by allAdded
    // and not take an empty notAddedItems for success.
    return OnTryAddItemsToPlayer(items, config).value_or(AddItemsResult{.allAdded = false, .notAddedItems = {}});
}

void InventoryOperationsModel::RemoveItemFromPlayer(std::string_view name, int count) const
{
    RemoveItemFromPlayer(ItemsDB::Instance().GetItem(name), count);
}

// Takes entry after entry without a check beforehand, so a list can be taken in part. Ask
// PlayerHasItems first if it must be all or nothing.
void InventoryOperationsModel::RemoveItemsFromPlayer(const Items& items) const
{
    for (const ItemInfo& item : items)
        RemoveItemFromPlayer(item.name, item.count);
}

bool InventoryOperationsModel::TryRemoveItem(std::string_view name) const
{
    return TryRemoveItem(ItemsDB::Instance().GetItem(name));
}

bool InventoryOperationsModel::PlayerHasItem(std::string_view name) const
{
    return PlayerHasItem(ItemsDB::Instance().GetItem(name).Id);
}

bool InventoryOperationsModel::PlayerHasItems(const Items& items, bool showMessage) const
{
    // all_of stops at the first entry that fails, so at most one entry leads to a message. An
    // empty list counts as present. Entries are checked separately: two entries of 3 for one name
    // ask twice for 3, not once for 6.
    return std::ranges::all_of(
        items,
        [&](const ItemInfo& item)
        {
            const int id = ItemsDB::Instance().GetItem(item.name).Id;
            return OnPlayerHasItems(id, item.count, showMessage).value_or(false);
        });
}

int InventoryOperationsModel::GetItemCount(std::string_view name) const
{
    return GetItemCount(ItemsDB::Instance().GetItem(name).Id);
}

std::array<Ref<ItemsContainer>, 2> InventoryOperationsModel::PlacesFor(const ItemData& item, bool isHotBarFirst)
{
    std::array<Ref<ItemsContainer>, 2> places{
        Core::Model<InventoryModel>()->ItemsContainer(), Core::Model<HotBarModel>()->ItemsContainer()};
    // Either condition leads to the same single swap, so an item for the hand stays first in the
    // hot bar when isHotBarFirst is set too.
    if (isHotBarFirst || item.IsForHand())
        std::swap(places[0], places[1]);
    return places;
}
} // namespace Game::Models
