/*
 * Lets a thing that can't be used yet refuse the player, with its icon and two texts.
 */
#include "world/interactables/ClosedThing.h"

#include "core/ids/LocalizationKeyID.h"
#include "core/ModelsSystem.h"
#include "ui/messages/SpesialMessagesModel.h"

namespace Game
{
REGISTER_TYPE(ClosedThing)

void ClosedThing::TellWhy() const
{
    using enum LocalizationKeyID;
    const auto messages = Core::Model<Models::SpesialMessagesModel>();
    // Without _why, _help is ignored too, and both texts are the general ones about the story.
    _why == None ? messages->Refuse(_itemIcon, Why_Story, Why_Story_Help) : messages->Refuse(_itemIcon, _why, _help);
}

void ClosedThing::Describe(Fields& fields)
{
    fields("_itemIcon", _itemIcon);
    fields("_why", _why);
    fields("_help", _help);
}
} // namespace Game
