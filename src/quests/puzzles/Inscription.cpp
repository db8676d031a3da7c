#include "core/ids/LocalizationKeyID.h"
#include "core/ModelsSystem.h"
#include "engine/time/Time.h"
#include "quests/puzzles/Mechanisms.h"
#include "ui/localization/LocalizationModel.h"
#include "ui/messages/SpesialMessagesModel.h"

namespace Game::Puzzles
{
// An inscription on a closed door that tells how to open it. It is shown when the player comes near, but not again
// while he goes to and fro before the door to try what it says.
class Inscription : public Component
{
public:
    void Read()
    {
        constexpr double pause = 60; // seconds
        const bool isTrying = Time::Now() - std::exchange(_cameAt, Time::Now()) < pause;
        if (isTrying || _door->Activated())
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
    double _cameAt = -1e9;
};
REGISTER_TYPE(Inscription)
} // namespace Game::Puzzles
