#pragma once

#include "engine/scene/Asset.h"

namespace Game
{
class ItemsContainer;

struct ItemMeta
{
    std::string Name;
    int Count = 1;
    void Describe(Fields& fields);
};

class ItemsList : public Asset
{
public:
    void Describe(Fields& fields) override;
    std::vector<ItemMeta> Items;
};

// The items of a new player.
class ItemsGroup : public Asset
{
public:
    void Describe(Fields& fields) override;
    std::vector<ItemMeta> Items() const;         // of all lists, in order
    void AddTo(ItemsContainer& container) const; // as many as fit

    std::vector<Ref<ItemsList>> ItemsLists;
};
} // namespace Game
