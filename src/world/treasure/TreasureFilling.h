#pragma once

#include "persistence/DataBase.h"

namespace Game
{
class SavableItem;

// The saved state of a treasure: its items, what the player has done with them, and when it is filled again.
class TreasureFilling : public Core::Storage::DataBase
{
public:
    using Item = std::shared_ptr<SavableItem>;

    std::vector<Item> LootItems;
    bool DoubleUsed = false;         // the player has had the items doubled
    bool Spined = false;             // its wheels have run
    std::int64_t TimeSpawnTicks = 0; // UTC; from then on it can be opened again
    void Describe(Fields& fields) override;

    void SetDoubleUsed(bool isUsed);
    void SetSpined(bool isSpined);
    void SetTimeSpawnTicks(std::int64_t ticks);
    void AddLootItem(Item item);
    void RemoveLootItem(const Item& item);
    void ReplaceLootItem(std::size_t index, Item item); // does nothing if there is no such item
    void ClearLootItems();
    // Called after loading: finds the items' definitions, and drops items that the game doesn't know.
    void OnLoad(float respawnSec);
    void LimitWait(float respawnSec); // a treasure is never empty for longer than respawnSec
};
} // namespace Game
