/*
 * Switches a pitch parameter of the audio mixer between a configured value and 1, and sets it back
 * to 1 when a cinematic ends or all effects are to be removed. The model writes the parameter and
 * raises events; the controller listens and calls SlowMotion(false).
 */
#include "core/controllers/IController.h"
#include "core/Order.h"
#include "engine/audio/AudioMixer.h"
#include "engine/object/Injected.h"
#include "ui/audio/AudioEffectsModel.h"
#include "ui/cinematic/CinematicModel.h"

namespace Game::Models
{
REGISTER_TYPE(AudioEffectsModel, Order::Model)

void AudioEffectsModel::SlowMotion(bool activate)
{
    // 1 is the normal pitch. The write and the event also happen when nothing changes, so
    // listeners may get false twice in a row.
    _audioMixer->Set(_slowMotionParamName, activate ? _slowMotionPitch : 1);
    OnSlowMotion(activate);
}

void AudioEffectsModel::Describe(Fields& fields)
{
    fields("audioMixer", _audioMixer);
    fields("slowMotionPitch", _slowMotionPitch);
    fields("slowMotionParamName", _slowMotionParamName);
}

void AudioEffectsModel::Methods(MethodList& list)
{
    Component::Methods(list);
    list("SlowMotion", &AudioEffectsModel::SlowMotion);
    list("RemoeAllEffects", &AudioEffectsModel::RemoeAllEffects);
}
} // namespace Game::Models

namespace Game::Controllers
{
// Ends each effect with the cutscene that it belongs to.
class AudioEffectsController : public Core::Controllers::Controller
{
public:
    void Enable() override
    {
        // RemoeAllEffects only raises this event, so without this listener it would leave the
        // pitch as it is.
        Listen(_audioEffectsModel->OnRemoeAllEffects, &AudioEffectsController::EndSlowMotion);
        Listen(_cinematicModel->OnEndCinematic, &AudioEffectsController::EndSlowMotion);
    }

private:
    void EndSlowMotion() { _audioEffectsModel->SlowMotion(false); }

    Injected<Models::AudioEffectsModel> _audioEffectsModel;
    Injected<Models::CinematicModel> _cinematicModel;
};
REGISTER_TYPE(AudioEffectsController)
} // namespace Game::Controllers
