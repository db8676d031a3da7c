#pragma once

#include "engine/object/Enumeration.h"
#include "engine/object/Fields.h"

namespace Game
{
class ItemData;
class ItemDatabase;
class SavableItem;

// The rules for one random item: for a cell of a chest, the loot of a creature, a place to dig.
class CellSpawnSettings
{
public:
    NAMED_ENUM_IN_CLASS(
        GenerateID, EmptyItem, RandomFromAll, RandomFromCategory, RandomFromItems, ConcreteItem, RandomFromCategories)
    NAMED_ENUM_IN_CLASS(CountID, None = -1, One = 0, Count, RandomFromRange, PercentOfMaxStack)

    struct Count
    {
        CountID type = CountID::None; // none: one item
        int count = 0;
        int min = 0;
        int max = 0;
        float percent = 0; // 0.5: half a stack
        int Of(const ItemData& item) const;
    };
    // One of several possible items, perhaps with its own count.
    struct ItemSettings
    {
        std::string item;
        Count count;
        void Describe(Fields& fields);
    };
    using Items = std::vector<Ref<const ItemData>>;

    // Returns none if there is nothing to choose from. Never more than a stack; the count may be 0.
    std::shared_ptr<SavableItem> GenerateItem(const ItemDatabase& itemDatabase, const Items& excepts = {}) const;
    bool TryGenerateItem(
        const ItemDatabase& itemDatabase, std::shared_ptr<SavableItem>& item, const Items& excepts = {}) const;
    void Describe(Fields& fields);

private:
    struct Choice
    {
        Ref<const ItemData> item;
        Count count;
    };
    Choice Choose(const ItemDatabase& itemDatabase, const Items& excepts) const;
    bool IsFrom(std::string_view category) const;

    GenerateID _generatorType{};
    std::vector<ItemSettings> _itemSettings;
    std::string _itemName;
    std::string _categoryName; // may contain several names
    Count _count;
};
} // namespace Game
