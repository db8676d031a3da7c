#pragma once

#include "engine/log/Log.h"
#include "items/definitions/ItemData.h"
#include "items/definitions/ItemsDB.h"

namespace Game
{
// For an unknown id it writes a line to the log and returns none, because a failed report must not disturb the game.
inline Ref<const ItemData> FindReportedItem(int id)
{
    const Ref<const ItemData> item = Models::ItemsDB::Instance().TryGetItem(id);
    if (!item)
        Log::Warning("Not reported: there is no item " + std::to_string(id));
    return item;
}
} // namespace Game
