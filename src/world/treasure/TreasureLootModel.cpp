/*
 * Binds the members of the treasure tables and the model's settings to the names under which their
 * values are described. These names have to agree with the data, so a member can be renamed freely
 * but its string can't.
 */
#include "world/treasure/TreasureLootModel.h"

#include "core/Order.h"

namespace Game
{
REGISTER_TYPE(TreasureConfigProvider)
REGISTER_TYPE(TreasureLootGroupProvider)
REGISTER_TYPE(EventLootProvider)

void ItemConfig::Describe(Fields& fields)
{
    fields("name", name);
    fields("countMin", countMin);
    fields("countMax", countMax);
    fields("dropPriority", dropPriority);
}

void LootGroupPriority::Describe(Fields& fields)
{
    fields("id", id);
    fields("dropPriority", dropPriority);
}

// Both lists are described whatever spwanType says; the controller then draws from
// lootGroupPriorities for Groups and from items for Items.
void CellConfig::Describe(Fields& fields)
{
    fields("spwanType", spwanType);
    fields("isSpecial", isSpecial);
    fields("lootGroupPriorities", lootGroupPriorities);
    fields("items", items);
    fields("canBeEvent", canBeEvent);
    fields("eventLootID", eventLootID);
}

void TreasureChestConfig::Describe(Fields& fields)
{
    // These are purchase IDs, not prices; the popup asks the purchases model for the cost.
    fields("X2Watch", X2Watch);
    fields("X2Gold", X2Gold);
    fields("Respin", Respin);
    fields("cells", cells);
}
} // namespace Game

namespace Game::Models
{
REGISTER_TYPE(TreasureLootModel, Order::Model)

void TreasureLootModel::Describe(Fields& fields)
{
    fields("_treasureConfigProvider", _treasureConfigProvider);
    fields("_treasureLootGroupProvider", _treasureLootGroupProvider);
    fields("_eventLootProvider", _eventLootProvider);
    fields("_spinItemsCount", _spinItemsCount);
}
} // namespace Game::Models
