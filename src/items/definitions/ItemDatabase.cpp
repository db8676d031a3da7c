/*
 * Indexes the item definitions of all categories by id and by name, and checks them for mistakes.
 * OnEnable fills both maps, so Find returns nothing before it has run. It fills them completely
 * before it calls FindMistakes, because the checks look up the items that recipes and station
 * results name, wherever those stand in the data. A mistake is only logged: the item stays in the
 * maps and can still be found.
 */
#include "items/definitions/ItemDatabase.h"

#include "core/ids/LocalizationKeyID.h"
#include "engine/log/Log.h"

#include <set>

namespace Game
{
REGISTER_TYPE(ItemCategory)
REGISTER_TYPE(ItemDatabase)

void ItemCategory::Describe(Fields& fields)
{
    fields("Name", Name);
    fields("Items", Items);
}

void ItemDatabase::Describe(Fields& fields)
{
    fields("Categories", Categories);
    fields("Properties", _properties);
    fields("SearchName", _searchName);
}

void ItemDatabase::OnEnable()
{
    for (const Ref<ItemCategory>& category : Categories)
        for (const auto& item : category->Items)
        {
            // This must come before the checks, which compare Category with "Construction" and
            // "Currency".
            if (item->Category.empty())
                item->Category = category->Name;
            // emplace keeps an existing entry. If two items have the id 7, Find(7) returns the
            // first, while the second can still be found by its own name.
            _byId.emplace(item->Id, item);
            _byName.emplace(item->Name, item);
        }
    for (const std::string& mistake : FindMistakes())
        Log::Error(Name() + ": " + mistake);
}

Ref<const ItemData> ItemDatabase::Find(int id) const
{
    const auto found = _byId.find(id);
    return found == _byId.end() ? nullptr : found->second;
}

Ref<const ItemData> ItemDatabase::Find(std::string_view name) const
{
    // The map's std::less<> compares its keys with the string_view directly, so a lookup builds no
    // std::string.
    const auto found = _byName.find(name);
    return found == _byName.end() ? nullptr : found->second;
}

void ItemDatabase::DebugItemToConsoleByPropName() const
{
    std::string names;
    for (const Ref<ItemCategory>& category : Categories)
        for (const auto& item : category->Items)
            if (item->IsHasProperty(_searchName))
                names += item->Name + "\n";
    Log::Info(names);
}

namespace
{
using ItemProperty::Value;

// Collects the mistakes of one item after another.
class Checker
{
public:
    // The keys of _types are views of the names in `properties`, so that vector must outlive the
    // checker and stay unchanged. If a name is defined twice, the type of the first counts.
    Checker(const ItemDatabase& database, const std::vector<ItemProperty::Definition>& properties) : _database(database)
    {
        for (const ItemProperty::Definition& property : properties)
            _types.emplace(property.Name, property.Type);
    }

    // Use one checker for all items, and pass each item once: _ids and _names grow from call to
    // call, which is how duplicates are found. Of two items with the same id, the later one is
    // reported.
    void Check(const ItemData& item)
    {
        // Expect and the other helpers read _item, so it is set before the first check.
        _item = &item;
        Expect(item.Id > 0, "Id must be above 0");
        Expect(!item.Name.empty(), "it has no Name");
        Expect(_ids.insert(item.Id).second, "another item has this Id");
        Expect(_names.insert(item.Name).second, "another item has this Name");
        Expect(
            item.DisplayNameKeyID != LocalizationKeyID::None || item.Category == "Construction",
            "it has no DisplayNameKeyID");
        Expect(!item.Icon.empty(), "it has no Icon");
        Expect(item.StackSize >= 1, "StackSize must be at least 1");
        CheckCosts(item.Recipe.RequiredItems, "Recipe");
        CheckCosts(item.UnlockablesItems, "UnlockablesItems");
        if (item.IsCraftable)
        {
            Expect(item.HasRecipe(), "it is craftable without a Recipe");
            Expect(item.Recipe.CraftCount >= 1 && item.Recipe.Duration >= 0, "its Recipe makes none or takes no time");
        }
        Expect(!item.IsUnlockable || !item.UnlockablesItems.empty(), "it is unlockable without a price");
        CheckProperties();
        CheckRules();
    }

    std::vector<std::string> mistakes;

private:
    // Records a mistake and goes on, so one item can have several. A message looks like this:
    // "axe" (7): it has no Icon.
    void Expect(bool isRight, const std::string& mistake)
    {
        if (!isRight)
            mistakes.push_back("\"" + _item->Name + "\" (" + std::to_string(_item->Id) + "): " + mistake);
    }

    void CheckCosts(const std::vector<RequiredItem>& costs, const std::string& where)
    {
        // An empty list passes here. Check itself reports a craftable item without a recipe and an
        // unlockable one without a price.
        for (const RequiredItem& cost : costs)
        {
            Expect(_database.Find(cost.Name) != nullptr, where + " names the unknown item \"" + cost.Name + "\"");
            Expect(cost.Amount > 0, where + " asks for no \"" + cost.Name + "\"");
        }
    }

    void CheckProperties()
    {
        std::set<std::string_view> seen;
        for (const auto& value : _item->PropertyValues)
        {
            const auto known = _types.find(value->Name);
            // The type is compared only for a known name, as there is no expected type for others.
            if (known == _types.end())
                Expect(false, "there is no property \"" + value->Name + "\"");
            else
                Expect(
                    value->Type == known->second,
                    "\"" + value->Name + "\" must be of the type " + std::string(NameOf(known->second)));
            // GetProperty returns the first value of a name, so a second one would have no effect
            // on code that looks it up.
            Expect(seen.insert(value->Name).second, "it has two values \"" + value->Name + "\"");
            // GetValue returns nothing for these two types, so their text is empty even when the
            // data is right.
            const bool isMarker = value->Type == ItemProperty::Type::None || value->Type == ItemProperty::Type::Sound;
            const std::string text = value->ToString();
            // A missing prefab gives an empty text, and an enum value that is called None gives
            // "None"; both count as naming nothing.
            Expect(
                isMarker || (!text.empty() && text != "None" && text != "none"),
                "\"" + value->Name + "\" names nothing");
        }
    }

    // Checks what other features rely on: ratios need a divisor, effects a duration, stations a result.
    void CheckRules()
    {
        // Default is checked because Ratio() divides by it: 30 of 60 gives 0.5, but a Default of 0
        // gives no usable ratio.
        for (const char* const name :
             {ItemProperty::Name::Durability, ItemProperty::Name::RepairTime, ItemProperty::Name::IsFuel,
              ItemProperty::Name::FuelMultiplier})
            ExpectAboveZero(name, [](const Value& value) { return value.Float.Default; });
        // Here Current is checked, so a time with a Default of 5 and a Current of 0 is reported.
        for (const char* const name :
             {ItemProperty::Name::ConsumeTime, ItemProperty::Name::PoisonTime, ItemProperty::Name::CookingTime,
              ItemProperty::Name::MeltingTime, ItemProperty::Name::WeavingTime})
            ExpectAboveZero(name, [](const Value& value) { return value.Float.Current; });
        // These are whole numbers, held in Int; their Float member would stay 0.
        for (const char* const name : {ItemProperty::Name::RepairCount, ItemProperty::Name::Sips})
            ExpectAboveZero(name, [](const Value& value) { return static_cast<float>(value.Int.Default); });
        for (const char* const name :
             {ItemProperty::Name::HealthChange, ItemProperty::Name::HungerChange, ItemProperty::Name::ThirstChange})
            ExpectWith(name, ItemProperty::Name::ConsumeTime);
        ExpectWith(ItemProperty::Name::PoisonDamage, ItemProperty::Name::PoisonTime);
        ExpectWith(
            ItemProperty::Name::EquipmentCategory,
            ItemProperty::Name::Durability); // only pieces that aren't broken give a bonus
        ExpectWith(ItemProperty::Name::Durability, ItemProperty::Name::RepairCount); // a worn-out one must disappear
        // Together with the line above, this requires that an item has both of these properties or
        // neither.
        ExpectWith(ItemProperty::Name::RepairCount, ItemProperty::Name::Durability);
        ExpectWith(ItemProperty::Name::RepairCount, ItemProperty::Name::RepairTime);
        Expect(
            !Has(ItemProperty::Name::RepairCount) || _item->HasRecipe(),
            "it can be repaired, but no Recipe tells from what");
        // A stack has one set of values for all its items, so pieces in it couldn't wear out
        // separately.
        Expect(
            _item->StackSize == 1 || (!Has(ItemProperty::Name::Durability) && !Has(ItemProperty::Name::Sips)),
            "it is used up bit by bit, so it can't be stacked");
        Expect(
            _item->Category != "Currency" || _item->Name == "coins" || _item->Name == "blueprints",
            "there is no balance for this currency");
        // The property names are put together from the station: "Cooking" and " time" give
        // "Cooking time". They must stay the same as the constants in ItemProperty::Name. The
        // demands form a chain: a time needs a result, and a result needs a count above 0.
        for (const std::string station : {"Cooking", "Melting", "Weaving"})
        {
            ExpectWith(station + " time", station + " result");
            ExpectWith(station + " result", station + " result count");
            ExpectAboveZero(
                station + " result count", [](const Value& value) { return static_cast<float>(value.Int.Current); });
            if (const Value* const result = _item->GetProperty(station + " result"))
                Expect(
                    _database.Find(result->String) != nullptr,
                    "\"" + result->Name + "\" names the unknown item \"" + result->String + "\"");
        }
    }

    bool Has(std::string_view name) const { return _item->IsHasProperty(name); }
    // This works in one direction only: `other` without `name` passes.
    void ExpectWith(const std::string& name, const std::string& other)
    {
        Expect(!Has(name) || Has(other), "\"" + name + "\" needs \"" + other + "\"");
    }
    // An item without the property passes. `get` picks the member to compare, so it must fit the
    // type of the property.
    template <class Get>
    void ExpectAboveZero(const std::string& name, Get get)
    {
        const Value* const value = _item->GetProperty(name);
        Expect(!value || get(*value) > 0, "\"" + name + "\" must be above 0");
    }

    const ItemDatabase& _database;
    std::map<std::string_view, ItemProperty::Type> _types;
    std::set<int> _ids;
    // These are views of the items' own names, so no item may be renamed or freed while the
    // checker is in use.
    std::set<std::string_view> _names;
    const ItemData* _item = nullptr;
};
} // namespace

std::vector<std::string> ItemDatabase::FindMistakes() const
{
    Checker checker(*this, _properties);
    for (const Ref<ItemCategory>& category : Categories)
        for (const auto& item : category->Items)
            checker.Check(*item);
    // A member isn't moved implicitly on return; without std::move the whole list would be copied.
    return std::move(checker.mistakes);
}
} // namespace Game
