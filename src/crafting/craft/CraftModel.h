#pragma once

#include "crafting/craft/CraftViewModel.h"
#include "items/definitions/ItemData.h"
#include "items/definitions/SavableItem.h"

namespace Game::Models
{
// Everything that the player is crafting: some crafts run at once, each in a slot, and others wait in a queue. It also
// knows which recipes were studied. CraftController advances the crafts and delivers the results. Callers that add a
// craft take its price from the player.
class CraftModel : public Component
{
public:
    struct CraftInfo
    {
        std::shared_ptr<Game::ItemData> ItemData = Share<Game::ItemData>(); // a copy, since saves contain all of it
        float AllTime = 0;                                                  // seconds
        float RemainingTime = 0;
        void Describe(Fields& fields);
    };

    class Data : public Core::Storage::DataBase
    {
    public:
        int UpgradeLevel = 0;
        float BoostRemainingTime = 0;
        std::vector<std::shared_ptr<ItemData>> Queue; // the oldest first
        std::vector<CraftInfo> Craft;
        std::vector<std::shared_ptr<SavableItem>> CraftCompleted;
        void Describe(Fields& fields) override;
    };
    class DataImmortal : public Core::Storage::DataBase, public Core::Storage::IImmortal
    {
    public:
        std::vector<int> Unlocked;
        void Describe(Fields& fields) override;
    };

    void Init(); // loads the records at the first call
    void OnEnable() override { Init(); }
    void Describe(Fields& fields) override;

    bool HasRoom() const { return CountCells() < std::max(CountCraftCellsAtLevel(), CountAllQueueCells()); }
    // Puts the item into a free slot or else into the queue. Returns false if there is no room.
    bool TryAddItem(const ItemData& item);
    void RemoveItemFromCraft(int index);
    void RemoveItemFromQueue(int index);
    void CraftProcess(float deltaTime);

    const std::vector<CraftInfo>& Craft() const { return _data->Craft; } // running now, in the order of their slots
    const std::vector<std::shared_ptr<ItemData>>& Queue() const { return _data->Queue; }
    int CountCells() const { return static_cast<int>(Craft().size() + Queue().size()); }

    // Each upgrade opens one more slot; the last one also makes the queue longer.
    void Upgrade();
    int UpgradeLevel() const { return _data->UpgradeLevel; }
    bool IsMaxLevelUpgrade() const { return UpgradeLevel() >= _levelUpgradeMax; }
    int CountCraftCellsAtLevel() const { return _countCraftCellsStart + UpgradeLevel(); }
    int CountCraftCellsMax() const { return _countCraftCellsMax; } // planned by designers; nothing enforces it
    int CountAllQueueCells() const { return IsMaxLevelUpgrade() ? _countQueueCellsMax : _countQueueCellsStart; }

    void Boost(); // restarts a running boost
    bool IsBoostNow() const { return BoostRemainingTime() > 0; }
    float BoostRemainingTime() const { return _data->BoostRemainingTime; }
    float BoostTime() const { return _boostTime; }

    bool IsUnlocked(int itemId) const;
    bool IsUnlocked(const ItemData& item) const { return !item.IsUnlockable || IsUnlocked(item.Id); }
    void UnlockItem(int itemId);
    // Everything that can be crafted, in the order of the window. None means every category.
    std::vector<Ref<const ItemData>> GetItemsByCategory(CraftViewModel::CategoryID category) const;

    // Finished items that had no room.
    const std::vector<std::shared_ptr<SavableItem>>& CraftCompleted() const { return _data->CraftCompleted; }
    void PushCraftCompleted(std::shared_ptr<SavableItem> item);
    std::shared_ptr<SavableItem> PopCraftCompleted(); // the newest; there must be one

    Event<> OnUpgrade;
    Event<> OnChangeCount;
    Event<> OnStartBoost;
    Event<> OnUpdateBoostRemainingTime;
    Event<> OnEndBoost;
    Event<int> OnUnlockedItem;     // these events pass the item's id
    Event<int> OnCraftItemStarted; // or queued
    Event<int> OnCraftedItem;

private:
    static CraftInfo BeginningOf(const ItemData& wanted);
    void Tell(const ItemData& item) const;
    void ProcessBoost(float deltaTime);

    std::shared_ptr<Data> _data = Share<Data>();
    std::shared_ptr<DataImmortal> _dataImmortal = Share<DataImmortal>();
    bool _isInited = false;

    int _countCraftCellsStart = 0;
    int _countCraftCellsMax = 5;
    int _countQueueCellsStart = 0; // slots included
    int _countQueueCellsMax = 0;
    int _levelUpgradeMax = 0;
    float _boostTime = 0; // seconds
    float _boostMultiplier = 1;
};
} // namespace Game::Models
