#include "world/interactables/ClosedThing.h"

#include "core/ModelsSystem.h"
#include "ui/messages/SpesialMessagesModel.h"

namespace Game
{
REGISTER_TYPE(ClosedThing)

void ClosedThing::TellWhy() const
{
    Core::Model<Models::SpesialMessagesModel>()->Refuse(_itemIcon, _why, _help);
}

void ClosedThing::Describe(Fields& fields)
{
    fields("_itemIcon", _itemIcon);
    fields("_why", _why);
    fields("_help", _help);
}
} // namespace Game
