/*
 * Carries one change of the player's items, with its kind and amount, as a plain value.
 */
#pragma once

#include "items/definitions/SavableItem.h"

namespace Game
{
// Reported through ActionsLogModel besides the messages that the HUD shows.
struct ActionInventoryChanged
{
    NAMED_ENUM_IN_CLASS(ChangeType, None, Gathered, Crafted, Dropped)

    ActionInventoryChanged(Ref<const ItemData> item, int count, ChangeType type, bool exaggerate)
        : value(count),
          itemData(std::move(item)),
          exaggerateIndication(exaggerate),
          changeType(type)
    {
    }
    // Takes the amount from the stack at this moment; later changes to the stack don't alter the
    // report.
    ActionInventoryChanged(const SavableItem& item, ChangeType type, bool exaggerate)
        : ActionInventoryChanged(item.ItemData, item.Count(), type, exaggerate)
    {
    }

    int value;
    Ref<const ItemData> itemData;
    bool exaggerateIndication;
    ChangeType changeType;
};
} // namespace Game
