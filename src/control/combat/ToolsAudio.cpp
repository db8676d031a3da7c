#include "core/ids/AudioID.h"
#include "core/ModelsSystem.h"
#include "items/containers/HotBarModel.h"
#include "ui/audio/AudioSystem.h"

namespace Game
{
// On the model of a tool or weapon: plays a sound when the player takes it in hand.
class ToolsAudio : public Component
{
public:
    void Start() override // by then the hot bar knows whether the player has chosen it
    {
        if (Core::Model<Models::HotBarModel>()->IsCanPlayAudio())
            AudioSystem::Instance()->PlayOnce(_audioID);
    }
    void Describe(Fields& fields) override { fields("AudioID", _audioID); }

private:
    enum AudioID _audioID = AudioID::None;
};
REGISTER_TYPE(ToolsAudio)
} // namespace Game
