#pragma once

#include "engine/log/Log.h"
#include "items/definitions/ItemData.h"
#include "items/definitions/ItemsDB.h"

namespace Game
{
// None, and a line in the log, for an unknown id: a report that can't be made must not disturb play.
inline Ref<const ItemData> FindReportedItem(int id)
{
    const Ref<const ItemData> item = Models::ItemsDB::Instance().TryGetItem(id);
    if (!item)
        Log::Warning("Not reported: there is no item " + std::to_string(id));
    return item;
}
} // namespace Game
