#pragma once

#include "engine/object/Event.h"
#include "engine/scene/Component.h"
#include "ui/messages/MessageRecords.h"

namespace Game::Models
{
// The player got something notable, or did something notable. Each is shown by a message of its own.
class SpesialMessagesModel : public Component
{
public:
    void RecivedItem(const std::shared_ptr<RecivedItemMessageData>& data) { OnRecivedItem(data); }
    Event<const std::shared_ptr<RecivedItemMessageData>&> OnRecivedItem;
};
} // namespace Game::Models
