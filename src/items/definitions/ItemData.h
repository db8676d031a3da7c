#pragma once

#include "core/ids/Ids.h"
#include "items/definitions/ItemProperty.h"

namespace Game
{
// The name and the number of an item, for prices and rewards.
struct RequiredItem
{
    std::string Name;
    int Amount = 0;
    void Describe(Fields& fields);
};

struct Recipe
{
    int Duration = 1; // seconds
    std::vector<RequiredItem> RequiredItems;
    int CategoryID = 0; // category in the craft window
    int CraftCount = 1; // how many items one craft yields
    void Describe(Fields& fields);
};

// The definition that all items of one kind share. It doesn't change while the game runs: each stack, a SavableItem,
// has its own values.
class ItemData : public Object
{
public:
    ItemData();
    void Describe(Fields& fields);

    bool IsHasProperty(std::string_view name) const { return GetProperty(name) != nullptr; }
    // The first property of this name, or none.
    const ItemProperty::Value* GetProperty(std::string_view name) const { return Find(PropertyValues, name); }
    // Coins, blueprints and items that events wait for are never in a cell: InventoryOperationsModel gives them.
    bool IsNeverCarried() const { return Category == "Currency" || Category == "Event"; }
    // A tool or weapon, which the player gets into his hot bar while that has room.
    bool IsForHand() const { return IsHasProperty(ItemProperty::Name::PlayerWeaponID); }
    bool HasRecipe() const { return !Recipe.RequiredItems.empty(); }

    std::string Name; // used by recipes, rewards and code
    LocalizationKeyID DisplayNameKeyID{};
    LocalizationKeyID DescriptionKeyID{};
    ::WorldObjectID WorldObjectID; // the object in the world when the item is dropped
    int Id = 0;                    // used by save files
    std::string Category;          // the category of its group, unless the data gives another
    std::string Icon;
    int StackSize = 1; // the largest number in one cell
    ItemProperty::Values PropertyValues;
    bool IsBuildable = false;
    bool IsCraftable = false;
    Game::Recipe Recipe;
    bool IsUnlockable = false; // must be unlocked before it can be crafted
    std::vector<RequiredItem> UnlockablesItems;
    ::ItemRarity ItemRarity{};
};
} // namespace Game
