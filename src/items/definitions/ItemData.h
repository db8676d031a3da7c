#pragma once

#include "core/ids/Ids.h"
#include "items/definitions/ItemProperty.h"

namespace Game
{
// An item's name and how many of it: costs, rewards.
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
    int CategoryID = 0; // of the craft window
    int CraftCount = 1; // how many items one craft yields
    void Describe(Fields& fields);
};

// What all items of one kind share. Nothing changes it while the game runs: a stack, SavableItem, has values of its
// own.
class ItemData : public Object
{
public:
    ItemData();
    void Describe(Fields& fields);

    bool IsHasProperty(std::string_view name) const { return GetProperty(name) != nullptr; }
    // The first of this name, or none.
    const ItemProperty::Value* GetProperty(std::string_view name) const { return Find(PropertyValues, name); }
    // Coins, blueprints and what an event waits for never lie in a cell: InventoryOperationsModel gives them.
    bool IsNeverCarried() const { return Category == "Currency" || Category == "Event"; }
    bool HasRecipe() const { return !Recipe.RequiredItems.empty(); }

    std::string Name; // by which recipes, rewards and code know it
    LocalizationKeyID DisplayNameKeyID{};
    LocalizationKeyID DescriptionKeyID{};
    ::WorldObjectID WorldObjectID; // what lies in the world when it is dropped
    int Id = 0;                    // by which save files know it
    std::string Category;          // that of its group unless it says another
    std::string Icon;
    int StackSize = 1; // the most that one cell holds
    ItemProperty::Values PropertyValues;
    bool IsBuildable = false;
    bool IsCraftable = false;
    Game::Recipe Recipe;
    bool IsUnlockable = false; // must be unlocked before it can be crafted
    std::vector<RequiredItem> UnlockablesItems;
    ::ItemRarity ItemRarity{};
};
} // namespace Game
