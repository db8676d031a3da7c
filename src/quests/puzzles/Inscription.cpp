#include "core/ids/LocalizationKeyID.h"
#include "core/ModelsSystem.h"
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
        if (_door->Activated())
            return;
        const auto texts = Core::Model<Models::LocalizationModel>();
        Core::Model<Models::SpesialMessagesModel>()->Hint(
            "skull", texts->GetString(LocalizationKeyID::Puzzle_Inscription), texts->GetString(_text));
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
};
REGISTER_TYPE(Inscription)
} // namespace Game::Puzzles
