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

    // Shows a hint in the same way, until it is over. Does nothing while the player can still read the same one.
    void Hint(
        const std::string& icon, const std::string& upperText, const std::string& bottomText = {},
        std::function<bool()> isOver = {});

    // Tells in a few words why something that the player has just tried doesn't work, and what would help: "Needs a
    // shovel", "The workshop makes one". It is also shown above windows, in place of the last refusal. Does nothing
    // while the player can still read the same one; only in windows does each press get its own answer.
    void Refuse(const std::string& icon, const std::string& why, const std::string& remedy = {});
    void Refuse(const std::string& icon, LocalizationKeyID why, LocalizationKeyID remedy = {});
    // The same about a thing or a creature, by its name, until the player succeeds with something. None for what has
    // no name.
    void RefuseAbout(
        LocalizationKeyID name, const std::string& icon, LocalizationKeyID why, LocalizationKeyID remedy = {});
    void RefuseAbout(
        LocalizationKeyID name, const std::string& icon, const std::string& why, const std::string& remedy = {});
    void Refuse(const Refusal& refusal) { Refuse(refusal.icon, refusal.why, refusal.remedy); }
    Event<const std::shared_ptr<RecivedItemMessageData>&> OnRefusal;
    void NoteSuccess(); // a blow has hit, or a thing was used
    void Forget() { _endOfReading = 0; } // the last message is no longer shown

private:
    void Refuse(const std::shared_ptr<RecivedItemMessageData>& refusal);
    bool IsNew(const std::string& upperText, const std::string& bottomText);

    std::string _hint;        // both texts of the last one
    double _endOfReading = 0; // unscaled, as some windows stop time
    double _succeededAt = 0;  // the same
    bool _endsWithSuccess = false;
};
} // namespace Game::Models
