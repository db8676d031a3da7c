#pragma once

#include "core/ids/Ids.h"
#include "engine/object/Event.h"
#include "engine/scene/Component.h"
#include "items/definitions/ItemData.h"
#include "items/definitions/SavableItem.h"

#include <optional>

namespace Game
{
// The effect and the price of one repair: the table has a row for an item's first repair, its second and so on.
struct RepairData
{
    float _durabilityPartRestores = 1; // share of the full durability
    float _resourcesPartRequires = 1;  // share of the recipe
    PurchaseID _repairPurchaseLow{};
    PurchaseID _repairPurchaseMid{};
    PurchaseID _repairPurchaseHigh{};
    bool _onlyGoldRepair = false;
    void Describe(Fields& fields);

    PurchaseID Purchase(const SavableItem& item) const; // by the item's quality
    // The price in materials; empty if the item has no recipe.
    std::vector<RequiredItem> Price(const SavableItem& item) const;
};

// A repair in progress. Times are in seconds.
struct RepairInfo
{
    std::shared_ptr<SavableItem> Item;
    float AllTime = 0;
    float RemainingTime = 0;
    bool IsEnd() const { return RemainingTime <= 0; }
};
} // namespace Game

namespace Game::Models
{
// The items that are being repaired, all at the same time. Each item keeps the time that is left among its own values,
// and so in the save that contains the item; its repair continues when that save is read.
class RepairingItemsModel : public Component
{
public:
    const std::vector<RepairInfo>& Repairing() const { return _repairing; }
    const std::vector<RepairData>& Rows() const { return _repairData; }
    // None for an item that can't be repaired, because it has no repairs left or there is no row for them.
    const RepairData* FindRow(const SavableItem& item) const;

    void AddItem(const std::shared_ptr<SavableItem>& item);
    void Continue(const std::shared_ptr<SavableItem>& item); // if a repair was in progress
    void Restore(SavableItem& item) const;                   // completes a repair
    void SaveTimes() const;                                  // in the saves that contain the items
    void RepairItemInstantly(const std::shared_ptr<SavableItem>& item);
    // Whether the player can start a repair of the item now.
    bool IsWaiting(const SavableItem& item) const
    {
        return item.IsBroken() && FindRow(item) && !TryFindRepairItemInfo(item);
    }
    std::optional<RepairInfo> TryFindRepairItemInfo(const SavableItem& item) const;
    void RepairProcess(float deltaTime);

    Event<> OnChangeCount;
    Event<> OnUpdateRepairing;
    Event<const std::shared_ptr<SavableItem>&> OnRepairedItem;

    void Describe(Fields& fields) override { fields("_repairData", _repairData); }

private:
    std::vector<RepairInfo> _repairing;
    std::vector<RepairData> _repairData;
};

// The item that the repair popup is about.
class RepairViewModel : public Component
{
public:
    const std::shared_ptr<SavableItem>& CurrentItem() const { return _currentItem; }
    void SetItem(std::shared_ptr<SavableItem> item) { _currentItem = std::move(item); }

private:
    std::shared_ptr<SavableItem> _currentItem;
};

// Asks for the repair popup.
class InventoryRepairingModel : public Component
{
public:
    void ShowRepairPopup() { OnShowRepairPopup(); }
    void HideRepairPopup() { OnHideRepairPopup(); }
    Event<> OnShowRepairPopup;
    Event<> OnHideRepairPopup;
};
} // namespace Game::Models
