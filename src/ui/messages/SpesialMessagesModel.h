#pragma once

#include "core/ids/Ids.h"
#include "engine/object/Event.h"
#include "engine/scene/Component.h"
#include "ui/messages/MessageRecords.h"
#include "ui/messages/Refusal.h"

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

    // Tells in a few words why something that the player has just tried doesn't work, and what would help: "Needs a
    // shovel", "The workshop makes one". It is also shown above windows, in place of the last refusal. Does nothing
    // while the player can still read the same one.
    void Refuse(const std::string& icon, const std::string& why, const std::string& remedy = {});
    void Refuse(const std::string& icon, LocalizationKeyID why, LocalizationKeyID remedy = {});
    void Refuse(const Refusal& refusal) { Refuse(refusal.icon, refusal.why, refusal.remedy); }
    Event<const std::shared_ptr<RecivedItemMessageData>&> OnRefusal;

private:
    bool IsNew(const std::string& upperText, const std::string& bottomText, double readingTime);

    std::string _latest;      // both texts
    double _endOfReading = 0; // unscaled, as some windows stop time
};
} // namespace Game::Models
