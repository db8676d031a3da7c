#include "items/containers/ItemsGroup.h"

namespace Game
{
REGISTER_TYPE(ItemsList)
REGISTER_TYPE(ItemsGroup)

void ItemMeta::Describe(Fields& fields)
{
    fields("Name", Name);
    fields("Count", Count);
}

void ItemsList::Describe(Fields& fields)
{
    fields("Items", Items);
}

void ItemsGroup::Describe(Fields& fields)
{
    fields("ItemsLists", ItemsLists);
}

std::vector<ItemMeta> ItemsGroup::Items() const
{
    std::vector<ItemMeta> all;
    for (const Ref<ItemsList>& list : ItemsLists)
        all.insert(all.end(), list->Items.begin(), list->Items.end());
    return all;
}
} // namespace Game
