#pragma once

#include "engine/scene/Asset.h"
#include "items/definitions/ItemData.h"

namespace Game
{
// A named group of definitions, in its own file.
class ItemCategory : public Asset
{
public:
    void Describe(Fields& fields) override;

    std::string Name;
    std::vector<std::shared_ptr<ItemData>> Items;
};

// Every item of the game. docs/items.md tells how to add one. The data is checked when it is loaded, and the log names
// every mistake.
class ItemDatabase : public Asset
{
public:
    void Describe(Fields& fields) override;
    void OnEnable() override;

    // None if there is no such item. If several have the same id or name, the first one in the data.
    Ref<const ItemData> Find(int id) const;
    Ref<const ItemData> Find(std::string_view name) const;
    std::vector<std::string> FindMistakes() const;
    // For developers: logs the names of all items with a certain property.
    void DebugItemToConsoleByPropName() const;

    std::vector<Ref<ItemCategory>> Categories;

private:
    std::vector<ItemProperty::Definition> _properties;
    std::string _searchName = ItemProperty::Name::IsEpic;
    std::unordered_map<int, Ref<const ItemData>> _byId;
    std::map<std::string, Ref<const ItemData>, std::less<>> _byName;
};
} // namespace Game
