/*
 * Joins the lists of a group into one sequence of names and counts and puts it into a container,
 * looking up the id for each name in the item database.
 */
#include "items/containers/ItemsGroup.h"

#include "engine/log/Log.h"
#include "items/containers/ItemsContainer.h"
#include "items/definitions/ItemData.h"
#include "items/definitions/ItemsDB.h"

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

void ItemsGroup::AddTo(ItemsContainer& container) const
{
    // An unknown name is logged and skipped, so the items after it still arrive. The number that
    // AddItems couldn't fit is dropped, so with little room earlier entries win.
    for (const ItemMeta& item : Items())
        if (const Ref<const ItemData> data = Models::ItemsDB::Instance().TryGetItem(item.Name))
            container.AddItems(data->Id, item.Count);
        else
            Log::Error(Name() + " names the unknown item \"" + item.Name + "\"");
}
} // namespace Game
