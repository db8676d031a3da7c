#include "core/ids/LocalizationKeyID.h"
#include "core/ModelsSystem.h"
#include "engine/time/Time.h"
#include "quests/puzzles/Mechanisms.h"
#include "ui/localization/LocalizationModel.h"
#include "ui/messages/SpesialMessagesModel.h"

namespace Game::Puzzles
{
// An inscription on a closed door that tells how to open it. It is shown each time the player comes near.
class Inscription : public Component
{
public:
    void Read()
    {
        if (_door->Activated() || Time::Now() < _endOfReading)
            return;
        constexpr double readingTime = 5; // as long as the message is shown
        _endOfReading = Time::Now() + readingTime;
        const auto texts = Core::Model<Models::LocalizationModel>();
        Core::Model<Models::SpesialMessagesModel>()->RecivedItem(Share<RecivedItemMessageData>(
            "skull", texts->GetString(LocalizationKeyID::Puzzle_Inscription), texts->GetString(_text)));
    }
    void Describe(Fields& fields) override
    {
        fields("_door", _door);
        fields("_text", _text);
    }
    static void Methods(MethodList& list)
    {
        Component::Methods(list);
        list("Read", &Inscription::Read);
    }

private:
    Ref<TriggeredDoorWithChest> _door;
    LocalizationKeyID _text{};
    double _endOfReading = 0;
};
REGISTER_TYPE(Inscription)
} // namespace Game::Puzzles
