/*
 * Finds item definitions by id or by name in a single ItemDatabase. The GetItem overloads go
 * through TryGetItem and turn an empty result into std::out_of_range, so both kinds of lookup find
 * the same items.
 */
#include "items/definitions/ItemsDB.h"

#include "core/ModelsSystem.h"
#include "core/Order.h"
#include "items/definitions/ItemDatabase.h"

#include <stdexcept>

namespace Game::Models
{
REGISTER_TYPE(ItemsDB, Order::Model)

ItemsDB& ItemsDB::Instance()
{
    return *Core::Model<ItemsDB>();
}

void ItemsDB::Describe(Fields& fields)
{
    fields("_itemDatabase", _itemDatabase);
}

const ItemData& ItemsDB::GetItem(int id) const
{
    if (const Ref<const ItemData> item = TryGetItem(id))
        return *item;
    throw std::out_of_range("there is no item with the id " + std::to_string(id));
}

const ItemData& ItemsDB::GetItem(std::string_view name) const
{
    if (const Ref<const ItemData> item = TryGetItem(name))
        return *item;
    throw std::out_of_range("there is no item \"" + std::string(name) + "\"");
}

Ref<const ItemData> ItemsDB::TryGetItem(int id) const
{
    // Needs _itemDatabase, which is named in Describe, to be set before the first lookup.
    return _itemDatabase->Find(id);
}

Ref<const ItemData> ItemsDB::TryGetItem(std::string_view name) const
{
    return _itemDatabase->Find(name);
}
} // namespace Game::Models
