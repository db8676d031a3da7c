#pragma once

#include "engine/object/Event.h"
#include "engine/scene/Component.h"
#include "items/definitions/ItemProperty.h"

#include <map>
#include <variant>

namespace Game
{
class ItemData;
struct RequiredItem;
class SavableItem;
} // namespace Game

namespace Game::Models
{
enum class AddedItemDestinationPriority
{
    Inventory, // first, then the hot bar
    HotBar,    // first, then the inventory
};

// How items are to be added.
struct AddItemConfig
{
    std::optional<ItemProperty::Values> values; // those of an item that was there before, in place of its kind's
    // Current values for properties of the new items; the number's type must be the property's.
    std::map<std::string, std::variant<int, float>, std::less<>> modifiedProperties;
    AddedItemDestinationPriority priority = AddedItemDestinationPriority::Inventory;
    bool belongsToPlayer = false; // it was the player's before, so it isn't reported as collected
    bool displayAsExtraItem = false;
};

// The one way to give items to the player, take them, count and equip them:
//     _inventoryOperationsModel->AddItemToPlayer("Wood", 5);
// Inventory and hot bar count as one. Coins and blueprints go to their balances. An unknown name throws. A controller
// answers; while it is disabled nothing happens, and the player has nothing and no room.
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
    static Items InfosOf(const std::vector<std::shared_ptr<SavableItem>>& items); // without their values

    struct AddItemsResult
    {
        bool allAdded = true;
        std::vector<std::shared_ptr<SavableItem>> notAddedItems; // whole stacks
    };

    // What doesn't fit is dropped at the place, or before the player if there is none.
    void AddItemToPlayer(
        const std::string& name, int count, const Ref<Transform>& dropPosition = {},
        const ItemConfig& config = {}) const;
    void AddItemsToPlayer(
        const Items& items, const Ref<Transform>& dropPosition = {}, const ItemConfig& config = {}) const;
    // What doesn't fit is given back.
    AddItemsResult TryAddItemsToPlayer(const Items& items, const ItemConfig& config = {}) const;

    // Takes what is there.
    void RemoveItemFromPlayer(const ItemData& item, int count) const { OnRemoveItemFromPlayer(item, count); }
    void RemoveItemFromPlayer(std::string_view name, int count) const;
    void RemoveItemsFromPlayer(const Items& items) const;
    bool TryRemoveItem(std::string_view name) const; // one of it
    bool TryRemoveItem(const ItemData& item) const { return OnTryRemoveItemFromPlayer(item).value_or(false); }

    bool PlayerHasItem(int id) const { return PlayerHasItems(id, 1); }
    bool PlayerHasItem(std::string_view name) const;
    bool PlayerHasItems(int id, int count) const { return OnPlayerHasItems(id, count, false).value_or(false); }
    // The message names the first that is missing.
    bool PlayerHasItems(const Items& items, bool showMessage) const;
    int GetItemCount(int id) const { return OnGetItemCount(id).value_or(0); }
    int GetItemCount(std::string_view name) const;
    int GetEmptyCellsCount() const { return OnGetEmptyCellsCount().value_or(0); }
    bool CanAddItemToPlayer(const ItemData& item, int count) const
    {
        return OnCanAddItemToPlayer(item, count).value_or(false);
    }
    // Puts it into the hot bar if need be. Nothing happens if the player hasn't got it.
    void TryEquipItem(const std::string& name) const { OnTryEquipItem(name); }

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
