/*
 * Finds the definition by id before calling FollowDefinition, which dereferences it; an item with
 * an unknown id keeps its saved values.
 */
#include "items/definitions/SavedItem.h"

#include "items/definitions/ItemData.h"
#include "items/definitions/ItemsDB.h"
#include "items/definitions/SavableItem.h"

namespace Game
{
bool FindKind(SavableItem& item)
{
    item.ItemData = Models::ItemsDB::Instance().TryGetItem(item.Id);
    if (!item.ItemData)
        return false;
    item.FollowDefinition();
    return true;
}
} // namespace Game
