/*
 * Answers the hooks of TreasureLootModel by drawing items from the treasure tables. A treasure is
 * a list of cells, and a cell ID is an index into it. For a cell, an event item is tried first;
 * otherwise one is picked by weight from the cell's own items or from a weighted group, and gets a
 * random count. The list for a rolling wheel is gathered from the same tables, but without
 * weights.
 */
#include "core/controllers/IController.h"
#include "items/definitions/ItemsDB.h"
#include "items/definitions/SavableItem.h"
#include "story/EventLootModel.h"
#include "world/treasure/TreasureLootModel.h"

namespace Game::Controllers
{
using namespace Models;

// Draws the items of treasures.
class TreasureLootController : public Core::Controllers::Controller
{
public:
    void Enable() override
    {
        Listen(_treasureLootModel->OnGetLootItems, &TreasureLootController::GetLootItems);
        Listen(_treasureLootModel->OnGetCellRespinLootItem, &TreasureLootController::GetCellRespinLootItem);
        Listen(_treasureLootModel->OnGetSpinItemsList, &TreasureLootController::GetSpinItemsList);
        Listen(_treasureLootModel->OnIsCellSpecial, &TreasureLootController::IsCellSpecial);
    }

private:
    using Item = TreasureLootModel::Item;
    using Items = TreasureLootModel::Items;
    using Names = std::vector<std::string>;

    Items GetLootItems(TreasureID treasureID);
    Item GetCellRespinLootItem(TreasureID treasureID, int cellID, const Names& exceptItemNames);
    Items GetSpinItemsList(TreasureID treasureID, int cellID, const Item& targetItem);
    bool IsCellSpecial(TreasureID treasureID, int cellID);

    std::vector<CellConfig> CellsOf(TreasureID treasureID) const;
    std::optional<CellConfig> FindCell(TreasureID treasureID, int cellID) const;
    Item FindCellItem(const CellConfig& cell, const Names& exceptItemNames) const;
    std::optional<ItemConfig> TryGetEventItemConfig(const CellConfig& cell) const;
    std::optional<ItemConfig> GetSpawnedItemConfig(const CellConfig& cell, const Names& exceptItemNames) const;
    // Both overloads return copies, so callers may change the list without touching the tables.
    std::vector<ItemConfig> ItemsOf(LootGroupID group) const
    {
        return (*_treasureLootModel->TreasureLootGroupProvider())[group].items;
    }
    std::vector<ItemConfig> ItemsOf(EventLootID event) const
    {
        return (*_treasureLootModel->EventLootProvider())[event].items;
    }
    Item MakeItem(const ItemConfig& config) const; // none if there is no such item

    Injected<TreasureLootModel> _treasureLootModel;
    Injected<ItemsDB> _itemsDB;
    Injected<EventLootModel> _eventLootModel;
};
REGISTER_TYPE(TreasureLootController)

namespace
{
Random& Chance()
{
    return Application::Current().GetRandom();
}

// Picks a random entry by weight.
template <class Entry>
std::optional<Entry> Pick(const std::vector<Entry>& entries)
{
    // A list can be empty because the excluded names have used it up; there is no index to draw
    // then.
    if (entries.empty())
        return {};
    std::vector<float> weights;
    for (const Entry& entry : entries)
        weights.push_back(entry.dropPriority);
    // Weights are relative and needn't add up to 1: with 1 and 3, the second entry comes up about
    // three times in four.
    return entries[Chance().Weighted(weights)];
}

// Works on its own copy of the items. Each name removes the first entry that carries it, and a
// name that isn't listed changes nothing.
std::vector<ItemConfig> GetItemsExcept(std::vector<ItemConfig> items, const std::vector<std::string>& names)
{
    for (const std::string& name : names)
        if (const auto found = std::ranges::find(items, name, &ItemConfig::name); found != items.end())
            items.erase(found);
    return items;
}
} // namespace

std::vector<CellConfig> TreasureLootController::CellsOf(TreasureID treasureID) const
{
    return (*_treasureLootModel->TreasureConfigProvider())[treasureID].cells;
}

std::optional<CellConfig> TreasureLootController::FindCell(TreasureID treasureID, int cellID) const
{
    const std::vector<CellConfig> cells = CellsOf(treasureID);
    const auto place = static_cast<std::size_t>(cellID);
    // With three cells, the IDs 0 to 2 are found, while -1 and 3 give none.
    return cellID >= 0 && place < cells.size() ? std::optional(cells[place]) : std::nullopt;
}

TreasureLootController::Items TreasureLootController::GetLootItems(TreasureID treasureID)
{
    Items items;
    Names names; // so that no item is drawn twice
    // Earlier cells have the first choice: if the first one draws wood, the ordinary draw of the
    // next loses its wood entry.
    for (const CellConfig& cell : CellsOf(treasureID))
        if (const Item item = FindCellItem(cell, names))
        {
            names.push_back(item->Name());
            items.push_back(item);
        }
    return items;
}

TreasureLootController::Item TreasureLootController::GetCellRespinLootItem(
    TreasureID treasureID, int cellID, const Names& exceptItemNames)
{
    const auto cell = FindCell(treasureID, cellID);
    return cell ? FindCellItem(*cell, exceptItemNames) : nullptr;
}

bool TreasureLootController::IsCellSpecial(TreasureID treasureID, int cellID)
{
    const auto cell = FindCell(treasureID, cellID);
    return cell && cell->isSpecial;
}

TreasureLootController::Item TreasureLootController::FindCellItem(
    const CellConfig& cell, const Names& exceptItemNames) const
{
    // An event item takes precedence; the ordinary draw runs only if there is none.
    auto config = TryGetEventItemConfig(cell);
    if (!config)
        config = GetSpawnedItemConfig(cell, exceptItemNames);
    return config ? MakeItem(*config) : nullptr;
}

std::optional<ItemConfig> TreasureLootController::TryGetEventItemConfig(const CellConfig& cell) const
{
    static constexpr int weightOfOrdinaryItems = 400;
    std::string name;
    // canBeEvent is tested first, so a cell without events never asks the event model.
    if (!cell.canBeEvent || !_eventLootModel->GetLootFromCustom("item", weightOfOrdinaryItems, name))
        return {};
    const std::vector<ItemConfig> items = ItemsOf(cell.eventLootID);
    // The name drawn by the event must also be in this cell's event table, which supplies the
    // counts. If it isn't, the cell falls back to an ordinary item.
    const auto found = std::ranges::find(items, name, &ItemConfig::name);
    return found == items.end() ? std::nullopt : std::optional(*found);
}

std::optional<ItemConfig> TreasureLootController::GetSpawnedItemConfig(
    const CellConfig& cell, const Names& exceptItemNames) const
{
    if (cell.spwanType == CellConfig::SpawnType::Items)
        return Pick(GetItemsExcept(cell.items, exceptItemNames));
    // The group is picked before the names are excluded, so an exhausted group gives none even if
    // another still has items. The chances multiply: a group with a quarter of the weight and an
    // item with half of its group's weight make one in eight.
    const auto group = Pick(cell.lootGroupPriorities);
    return group ? Pick(GetItemsExcept(ItemsOf(group->id), exceptItemNames)) : std::nullopt;
}

TreasureLootController::Item TreasureLootController::MakeItem(const ItemConfig& config) const
{
    const auto item = _itemsDB->TryGetItem(config.name);
    // Both limits can come up: 2 and 4 give 2, 3 or 4 pieces.
    return item ? Share<SavableItem>(*item, Chance().RangeInclusive(config.countMin, config.countMax)) : nullptr;
}

// Gathers what the cell could hold, draws some of it at random and mixes in the target. The target
// must not be null, as its name is compared with the drawn ones.
TreasureLootController::Items TreasureLootController::GetSpinItemsList(
    TreasureID treasureID, int cellID, const Item& targetItem)
{
    const auto cell = FindCell(treasureID, cellID);
    if (!cell)
        return {};
    std::vector<ItemConfig> candidates;
    const auto add = [&](const std::vector<ItemConfig>& items)
    { std::ranges::copy(items, std::back_inserter(candidates)); };
    // Every group of the cell contributes here, whatever its weight, and an item listed in two
    // groups is a candidate twice.
    if (cell->spwanType == CellConfig::SpawnType::Items)
        add(cell->items);
    else
        for (const LootGroupPriority& group : cell->lootGroupPriorities)
            add(ItemsOf(group.id));
    // Event items join only while the event model has them as custom loot.
    if (cell->canBeEvent)
        for (const ItemConfig& item : ItemsOf(cell->eventLootID))
            if (_eventLootModel->HasCustomLoot(item.name))
                add({item});

    Items strip;
    // One place is kept for the target: with a count of 6 there are at most five draws.
    for (int i = 0; i < _treasureLootModel->SpinItemsCount() - 1 && i < static_cast<int>(candidates.size()); ++i)
    {
        const auto drawn = candidates.begin() + Chance().Range(0, static_cast<int>(candidates.size()));
        // A drawn entry with the target's name is used up but not added, so the target appears
        // once and the strip gets shorter.
        if (drawn->name != targetItem->Name())
            if (const Item item = MakeItem(*drawn))
                strip.push_back(item);
        // Erased last, because drawn points into candidates and is still read above.
        candidates.erase(drawn);
    }
    // The target goes in as the same shared object, not as a copy, so the caller can hand the same
    // pointer to the wheel as its goal.
    strip.insert(strip.begin() + Chance().Range(0, static_cast<int>(strip.size())), targetItem);
    return strip;
}
} // namespace Game::Controllers
