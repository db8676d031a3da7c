#pragma once

#include "engine/object/Event.h"
#include "engine/scene/Component.h"
#include "ui/messages/MessageRecords.h"

namespace Game::Models
{
// Reports that the player has got or done something notable. Each kind is shown by its own message.
class SpesialMessagesModel : public Component
{
public:
    void RecivedItem(const std::shared_ptr<RecivedItemMessageData>& data) { OnRecivedItem(data); }
    Event<const std::shared_ptr<RecivedItemMessageData>&> OnRecivedItem;
};
} // namespace Game::Models
