#pragma once

#include "core/ids/Ids.h"
#include "engine/object/Event.h"
#include "engine/scene/Component.h"
#include "items/definitions/ItemData.h"
#include "items/definitions/SavableItem.h"

#include <optional>

namespace Game
{
// What one repair of an item gives and costs: there is a row for its first, its second and so on.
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
    // In materials; empty if the item has no recipe.
    std::vector<RequiredItem> Price(const SavableItem& item) const;
};

// A repair that runs. Times are in seconds.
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
// The items that are being repaired, all at the same time. Each keeps the time that is left among its own values, and
// so in whatever save it lies; its repair goes on when that is read.
class RepairingItemsModel : public Component
{
public:
    const std::vector<RepairInfo>& Repairing() const { return _repairing; }
    const std::vector<RepairData>& Rows() const { return _repairData; }
    // None for an item that can't be repaired: it has no repairs left, or there is no row for them.
    const RepairData* FindRow(const SavableItem& item) const;

    void AddItem(const std::shared_ptr<SavableItem>& item);
    void Continue(const std::shared_ptr<SavableItem>& item); // if one was under way
    void Restore(SavableItem& item) const;                   // the end of every repair
    void SaveTimes() const;                                  // with what holds the items
    void RepairItemInstantly(const std::shared_ptr<SavableItem>& item);
    // Whether the player can have it repaired now.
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
