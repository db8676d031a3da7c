#pragma once

#include "core/ids/Ids.h"
#include "core/providers/Provider.h"
#include "engine/object/Event.h"

NAMED_ENUM(TreasureID, None, CoastLoot, BlueBarrel, RedBarrel, DeadManChest, TreasureChest)
NAMED_ENUM(LootGroupID, None, EazyResources, MidResources, MidWeaponTools, RareResources, RareWeaponTools)
NAMED_ENUM(EventLootID, None, TreasureHunt)

namespace Game
{
class SavableItem;

// An item that a treasure may hold.
struct ItemConfig
{
    std::string name;
    int countMin = 1;
    int countMax = 1;
    float dropPriority = 0; // its weight among the others
    void Describe(Fields& fields);
};

struct ItemConfigs
{
    std::vector<ItemConfig> items;
    void Describe(Fields& fields) { fields("items", items); }
};

struct LootGroupPriority
{
    LootGroupID id = LootGroupID::None;
    float dropPriority = 0;
    void Describe(Fields& fields);
};

// How one place of a treasure is filled.
struct CellConfig
{
    NAMED_ENUM_IN_CLASS(SpawnType, Groups, Items)

    SpawnType spwanType = SpawnType::Groups;
    bool isSpecial = false;
    std::vector<LootGroupPriority> lootGroupPriorities;
    std::vector<ItemConfig> items;
    bool canBeEvent = false; // an item of a running event may take its place
    EventLootID eventLootID = EventLootID::None;
    void Describe(Fields& fields);
};

struct TreasureChestConfig
{
    PurchaseID X2Watch{};
    PurchaseID X2Gold{};
    PurchaseID Respin{};
    std::vector<CellConfig> cells;
    void Describe(Fields& fields);
};

class TreasureConfigProvider : public Core::Providers::ProviderScriptable<TreasureID, TreasureChestConfig>
{
};
class TreasureLootGroupProvider : public Core::Providers::ProviderScriptable<LootGroupID, ItemConfigs>
{
};
class EventLootProvider : public Core::Providers::ProviderScriptable<EventLootID, ItemConfigs>
{
};
} // namespace Game

namespace Game::Models
{
// Returns the items of treasures. A controller provides them; without it every treasure is empty.
class TreasureLootModel : public Component
{
public:
    using Item = std::shared_ptr<SavableItem>;
    using Items = std::vector<Item>;

    Items GetLootItems(TreasureID treasureID) const { return OnGetLootItems(treasureID).value_or(Items()); }
    // Draws a new item for one place of the treasure, or none.
    Item GetCellRespinLootItem(TreasureID treasureID, int cellId, const std::vector<std::string>& exceptItemNames) const
    {
        return OnGetCellRespinLootItem(treasureID, cellId, exceptItemNames).value_or(nullptr);
    }
    // The items that the wheel of one place rolls through, including the target.
    Items GetSpinItemsList(TreasureID treasureID, int cellID, const Item& targetItem) const
    {
        return OnGetSpinItemsList(treasureID, cellID, targetItem).value_or(Items());
    }
    bool IsCellSpecial(TreasureID treasureID, int cellID) const
    {
        return OnIsCellSpecial(treasureID, cellID).value_or(false);
    }

    Hook<Items(TreasureID)> OnGetLootItems;
    Hook<Item(TreasureID, int, const std::vector<std::string>&)> OnGetCellRespinLootItem;
    Hook<Items(TreasureID, int, const Item&)> OnGetSpinItemsList;
    Hook<bool(TreasureID, int)> OnIsCellSpecial;

    const Ref<Game::TreasureConfigProvider>& TreasureConfigProvider() const { return _treasureConfigProvider; }
    const Ref<Game::TreasureLootGroupProvider>& TreasureLootGroupProvider() const { return _treasureLootGroupProvider; }
    const Ref<Game::EventLootProvider>& EventLootProvider() const { return _eventLootProvider; }
    int SpinItemsCount() const { return _spinItemsCount; }
    void Describe(Fields& fields) override;

private:
    Ref<Game::TreasureConfigProvider> _treasureConfigProvider;
    Ref<Game::TreasureLootGroupProvider> _treasureLootGroupProvider;
    Ref<Game::EventLootProvider> _eventLootProvider;
    int _spinItemsCount = 6;
};
} // namespace Game::Models
