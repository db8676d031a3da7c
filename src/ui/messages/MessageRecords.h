#pragma once

#include "items/definitions/SavableItem.h"
#include "ui/views/IView.h"

// What is told through ActionsLogModel and SpesialMessagesModel beside the news that the HUD shows.
namespace Game
{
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
    ActionInventoryChanged(const SavableItem& item, ChangeType type, bool exaggerate)
        : ActionInventoryChanged(item.ItemData, item.Count(), type, exaggerate)
    {
    }

    int value;
    Ref<const ItemData> itemData;
    bool exaggerateIndication;
    ChangeType changeType;
};

// The player got something notable.
struct RecivedItemMessageData : Views::IDataViewController
{
    RecivedItemMessageData(std::string icon, std::string upperText, std::string bottomText)
        : Icon(std::move(icon)),
          UpperText(std::move(upperText)),
          BottomText(std::move(bottomText))
    {
    }

    std::string Icon, UpperText, BottomText;
};
} // namespace Game
