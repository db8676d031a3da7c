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

    // Shows a hint in the same way. Does nothing while the player can still read the same one.
    void Hint(const std::string& icon, const std::string& upperText, const std::string& bottomText = {});

private:
    std::string _hint; // both texts of the last one
    double _endOfReading = 0;
};
} // namespace Game::Models
