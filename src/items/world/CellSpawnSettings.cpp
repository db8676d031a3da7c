/*
 * Turns a stored description of a random item into one stack. Choose settles which item it is and
 * which count rule applies, Count::Of turns that rule into a number, and GenerateItem builds the
 * stack from both. All drawing uses the application's random generator, and the names in excepts
 * are removed before the draw, so an excluded item never costs a second try.
 */
#include "items/world/CellSpawnSettings.h"

#include "engine/Application.h"
#include "items/definitions/ItemData.h"
#include "items/definitions/ItemDatabase.h"
#include "items/definitions/SavableItem.h"

namespace Game
{
namespace
{
bool Contains(const CellSpawnSettings::Items& items, std::string_view name)
{
    return std::ranges::any_of(items, [&](const Ref<const ItemData>& item) { return item->Name == name; });
}

template <class T>
const T* Any(const std::vector<T>& list)
{
    return list.empty() ? nullptr : &Application::Current().GetRandom().Element(list);
}
} // namespace

// A percentage is cut down to a whole number, but gives at least 1: 0.5 of a stack of 5 gives 2,
// and 0.01 of a stack of 20 gives 1 rather than 0. CountID::None and CountID::One both end in the
// default branch.
int CellSpawnSettings::Count::Of(const ItemData& item) const
{
    switch (type)
    {
    case CountID::Count:
        return count;
    case CountID::RandomFromRange:
        return Application::Current().GetRandom().RangeInclusive(min, max);
    case CountID::PercentOfMaxStack:
        return std::max(static_cast<int>(percent * static_cast<float>(item.StackSize)), 1);
    default:
        return 1;
    }
}

bool CellSpawnSettings::IsFrom(std::string_view category) const
{
    switch (_generatorType)
    {
    case GenerateID::RandomFromAll:
        return true;
    case GenerateID::RandomFromCategory:
        return category == _categoryName;
    case GenerateID::RandomFromCategories:
        // The names stand together in one text, so a category matches when its name occurs
        // anywhere in it.
        return _categoryName.find(category) != std::string::npos;
    default:
        return false;
    }
}

CellSpawnSettings::Choice CellSpawnSettings::Choose(const ItemDatabase& itemDatabase, const Items& excepts) const
{
    if (_generatorType == GenerateID::ConcreteItem)
        return {Contains(excepts, _itemName) ? nullptr : itemDatabase.Find(_itemName), _count};
    if (_generatorType == GenerateID::RandomFromItems)
    {
        std::vector<ItemSettings> left = _itemSettings;
        std::erase_if(left, [&](const ItemSettings& settings) { return Contains(excepts, settings.item); });
        // The pointer leads into the local copy, which must live until the result has been built.
        const ItemSettings* const chosen = Any(left);
        if (!chosen)
            return {};
        // None means that the entry has no rule of its own and takes the common _count. One is a
        // different value, so an entry can insist on a single item.
        return {itemDatabase.Find(chosen->item), chosen->count.type == CountID::None ? _count : chosen->count};
    }
    // EmptyItem matches no category, so the list stays empty and no item is chosen.
    Items items;
    for (const Ref<ItemCategory>& category : itemDatabase.Categories)
        if (IsFrom(category->Name))
            for (const std::shared_ptr<ItemData>& item : category->Items)
                if (!Contains(excepts, item->Name))
                    items.emplace_back(item);
    const Ref<const ItemData>* const chosen = Any(items);
    return {chosen ? *chosen : nullptr, _count};
}

std::shared_ptr<SavableItem> CellSpawnSettings::GenerateItem(
    const ItemDatabase& itemDatabase, const Items& excepts) const
{
    const Choice choice = Choose(itemDatabase, excepts);
    if (!choice.item)
        return nullptr;
    auto item = Share<SavableItem>(*choice.item, 1);
    // A draw of 47 for an item with a stack size of 40 gives 40.
    item->SetCount(std::min(choice.count.Of(*choice.item), choice.item->StackSize));
    return item;
}

bool CellSpawnSettings::TryGenerateItem(
    const ItemDatabase& itemDatabase, std::shared_ptr<SavableItem>& item, const Items& excepts) const
{
    // The caller's pointer is replaced even when nothing was generated.
    item = GenerateItem(itemDatabase, excepts);
    return item != nullptr;
}

void CellSpawnSettings::ItemSettings::Describe(Fields& fields)
{
    fields("item", item);
    fields("countId", count.type);
    fields("count", count.count);
    fields("countMin", count.min);
    fields("countMax", count.max);
    fields("countPercent", count.percent);
}

void CellSpawnSettings::Describe(Fields& fields)
{
    fields("_generatorType", _generatorType);
    fields("_itemSettings", _itemSettings);
    fields("_itemName", _itemName);
    fields("_categoryName", _categoryName);
    fields("_countType", _count.type);
    fields("_count", _count.count);
    fields("_countMin", _count.min);
    fields("_countMax", _count.max);
    fields("_countPercent", _count.percent);
}
} // namespace Game
