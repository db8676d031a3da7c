/*
 * Hands the icon and the text key from the scene data to SpesialMessagesModel as a refusal, and
 * keeps nothing else.
 */
#include "world/interactables/Remark.h"

#include "core/ids/LocalizationKeyID.h"
#include "core/ModelsSystem.h"
#include "ui/messages/SpesialMessagesModel.h"

namespace Game
{
REGISTER_TYPE(Remark)

void Remark::Tell() const
{
    Core::Model<Models::SpesialMessagesModel>()->Refuse(_icon, _why);
}

void Remark::Describe(Fields& fields)
{
    fields("_icon", _icon);
    fields("_why", _why);
}
} // namespace Game
