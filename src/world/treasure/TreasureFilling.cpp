/*
 * Changes the saved record of a treasure, with the setters and list methods making their changes
 * inside WriteData. An item can also change while it is in the list, so ChangeData is attached to
 * its StackChanged on entry and detached when it leaves. OnLoad must run after a load, because
 * items read from a save have no listener yet.
 */
#include "world/treasure/TreasureFilling.h"

#include "core/ModelsSystem.h"
#include "items/definitions/ItemData.h"
#include "items/definitions/SavableItem.h"
#include "items/definitions/SavedItem.h"
#include "persistence/StorageModel.h"
#include "world/time/GameTimeModel.h"

namespace Game
{
void TreasureFilling::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("LootItems", LootItems);
    fields("DoubleUsed", DoubleUsed);
    fields("Spined", Spined);
    fields("TimeSpawnTicks", TimeSpawnTicks);
    // Must follow the LootItems field, to see the list just read; other methods dereference the
    // items unchecked.
    std::erase(LootItems, nullptr); // gaps in a damaged save
}

void TreasureFilling::SetDoubleUsed(bool isUsed)
{
    WriteData([&] { DoubleUsed = isUsed; });
}

void TreasureFilling::SetSpined(bool isSpined)
{
    WriteData([&] { Spined = isSpined; });
}

void TreasureFilling::SetTimeSpawnTicks(std::int64_t ticks)
{
    WriteData([&] { TimeSpawnTicks = ticks; });
}

void TreasureFilling::AddLootItem(Item item)
{
    // Attached before the move below, which leaves item null.
    item->StackChanged.Add(this, &TreasureFilling::ChangeData);
    WriteData([&] { LootItems.push_back(std::move(item)); });
}

void TreasureFilling::RemoveLootItem(const Item& item)
{
    const auto found = std::ranges::find(LootItems, item);
    if (found == LootItems.end())
        return;
    // Detached before the erase, since item may be a reference into LootItems itself.
    item->StackChanged.Remove(this, &TreasureFilling::ChangeData);
    WriteData([&] { LootItems.erase(found); });
}

void TreasureFilling::ReplaceLootItem(std::size_t index, Item item)
{
    if (index >= LootItems.size())
        return;
    LootItems[index]->StackChanged.Remove(this, &TreasureFilling::ChangeData);
    item->StackChanged.Add(this, &TreasureFilling::ChangeData);
    WriteData([&] { LootItems[index] = std::move(item); });
}

void TreasureFilling::ClearLootItems()
{
    for (const Item& item : LootItems)
        item->StackChanged.Remove(this, &TreasureFilling::ChangeData);
    WriteData([this] { LootItems.clear(); });
}

void TreasureFilling::LimitWait(float respawnSec)
{
    const std::int64_t end = Core::Model<Models::GameTimeModel>()->LimitWait(TimeSpawnTicks, respawnSec);
    // Writes only a changed time, because TreasureLootObject calls this on each reading of the
    // time.
    if (end != TimeSpawnTicks)
        SetTimeSpawnTicks(end);
}

void TreasureFilling::OnLoad(float respawnSec)
{
    LimitWait(respawnSec);
    // The list is emptied and rebuilt in its old order from the items whose definition is found.
    for (const Item& item : std::exchange(LootItems, {}))
    {
        if (FindKind(*item))
        {
            item->StackChanged.Add(this, &TreasureFilling::ChangeData);
            LootItems.push_back(item);
        }
        else
            Core::Model<Core::Storage::StorageModel>()->KeepCopy(
                *this, "an item that no longer exists: " + std::to_string(item->Id));
    }
}
} // namespace Game
