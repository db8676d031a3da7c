#pragma once

#include "persistence/DataBase.h"

namespace Game
{
class SavableItem;

// The saved state of a treasure: what lies in it, what the player has done with it, and when there will be more.
class TreasureFilling : public Core::Storage::DataBase
{
public:
    using Item = std::shared_ptr<SavableItem>;

    std::vector<Item> LootItems;
    bool DoubleUsed = false;         // the player has had it doubled
    bool Spined = false;             // its wheels have run
    std::int64_t TimeSpawnTicks = 0; // UTC; from then on it can be opened again
    void Describe(Fields& fields) override;

    void SetDoubleUsed(bool isUsed);
    void SetSpined(bool isSpined);
    void SetTimeSpawnTicks(std::int64_t ticks);
    void AddLootItem(Item item);
    void RemoveLootItem(const Item& item);
    void ReplaceLootItem(std::size_t index, Item item); // nothing if there is none
    void ClearLootItems();
    // After it was read: finds the items' definitions, and lets go of what the game no longer knows.
    void OnLoad(float respawnSec);
    void LimitWait(float respawnSec); // it is never empty for longer than that
};
} // namespace Game
