#pragma once

#include "engine/object/Event.h"
#include "engine/scene/Component.h"
#include "items/definitions/ItemProperty.h"

#include <map>
#include <variant>

namespace Game
{
class ItemData;
class ItemsContainer;
struct RequiredItem;
class SavableItem;
} // namespace Game

namespace Game::Models
{
enum class AddedItemDestinationPriority
{
    Inventory, // the inventory first, then the hot bar
    HotBar,    // the hot bar first, then the inventory
};

// How items are to be added.
struct AddItemConfig
{
    std::optional<ItemProperty::Values> values; // of an existing item, instead of the definition's
    // Current values for properties of the new items; the number's type must be the property's.
    std::map<std::string, std::variant<int, float>, std::less<>> modifiedProperties;
    AddedItemDestinationPriority priority = AddedItemDestinationPriority::Inventory;
    bool belongsToPlayer = false; // the item was the player's before, so it isn't reported as collected
    bool displayAsExtraItem = false;
};

// The one way to give items to the player, take them, count and equip them:
//     _inventoryOperationsModel->AddItemToPlayer("Wood", 5);
// Inventory and hot bar count as one. Coins and blueprints go to their balances. Unknown names throw. A controller
// answers; while it is disabled, nothing happens, and the player has neither items nor room.
class InventoryOperationsModel : public Component
{
public:
    using AddedItemDestinationPriority = Models::AddedItemDestinationPriority;
    using ItemConfig = AddItemConfig;

    struct ItemInfo
    {
        std::string name;
        int count;
    };
    using Items = std::vector<ItemInfo>;
    static Items InfosOf(const std::vector<RequiredItem>& items);

    struct AddItemsResult
    {
        bool allAdded = true;
        std::vector<std::shared_ptr<SavableItem>> notAddedItems; // in whole stacks
    };

    // Drops what doesn't fit at the place, or in front of the player if no place is given.
    void AddItemToPlayer(
        const std::string& name, int count, const Ref<Transform>& dropPosition = {},
        const ItemConfig& config = {}) const;
    void AddItemsToPlayer(
        const Items& items, const Ref<Transform>& dropPosition = {}, const ItemConfig& config = {}) const;
    // Returns what doesn't fit.
    AddItemsResult TryAddItemsToPlayer(const Items& items, const ItemConfig& config = {}) const;

    // If there are too few items, these take all of them.
    void RemoveItemFromPlayer(const ItemData& item, int count) const { OnRemoveItemFromPlayer(item, count); }
    void RemoveItemFromPlayer(std::string_view name, int count) const;
    void RemoveItemsFromPlayer(const Items& items) const;
    bool TryRemoveItem(std::string_view name) const; // removes a single item
    bool TryRemoveItem(const ItemData& item) const { return OnTryRemoveItemFromPlayer(item).value_or(false); }

    bool PlayerHasItem(int id) const { return PlayerHasItems(id, 1); }
    bool PlayerHasItem(std::string_view name) const;
    bool PlayerHasItems(int id, int count) const { return OnPlayerHasItems(id, count, false).value_or(false); }
    // The message names the first item that is missing.
    bool PlayerHasItems(const Items& items, bool showMessage) const;
    int GetItemCount(int id) const { return OnGetItemCount(id).value_or(0); }
    int GetItemCount(std::string_view name) const;
    int GetEmptyCellsCount() const { return OnGetEmptyCellsCount().value_or(0); }
    bool CanAddItemToPlayer(const ItemData& item, int count) const
    {
        return OnCanAddItemToPlayer(item, count).value_or(false);
    }
    // Moves the item into the hot bar if necessary. Does nothing if the player doesn't have it.
    void TryEquipItem(const std::string& name) const { OnTryEquipItem(name); }
    // Where an item looks for room with the player: tools and weapons first in the hot bar, all else in the bag.
    static std::array<Ref<ItemsContainer>, 2> PlacesFor(const ItemData& item, bool isHotBarFirst = false);

    // For the controller that answers.
    Event<const std::string&, int, const Ref<Transform>&, const ItemConfig&> OnAddItemToPlayer;
    Hook<AddItemsResult(const Items&, const ItemConfig&)> OnTryAddItemsToPlayer;
    Event<const ItemData&, int> OnRemoveItemFromPlayer;
    Hook<bool(const ItemData&)> OnTryRemoveItemFromPlayer;
    Hook<bool(int, int, bool)> OnPlayerHasItems;
    Hook<int(int)> OnGetItemCount;
    Hook<int()> OnGetEmptyCellsCount;
    Hook<bool(const ItemData&, int)> OnCanAddItemToPlayer;
    Event<const std::string&> OnTryEquipItem;
};
} // namespace Game::Models
