/*
 * Picks a behaviour's sound and plays it once, through the creature's own thread if it has one,
 * otherwise through the common audio system.
 */
#include "creatures/behaviours/Voice.h"

#include "control/scenes/PlayerScenesModel.h"
#include "core/ids/AudioID.h"
#include "core/ModelsSystem.h"
#include "engine/Application.h"
#include "engine/math/Random.h"
#include "ui/audio/OnceAudioThread.h"

namespace Game::AI
{
void Voice::Speak() const
{
    // A filled list wins over the single id. If None is drawn from it, the creature stays silent
    // this time.
    const AudioID sound = _audioIDs.empty() ? _audioID : Application::Current().GetRandom().Element(_audioIDs);
    if (sound == AudioID::None)
        return;
    if (_onceAudioThread)
        _onceAudioThread->PlayOnce(sound);
    else
        AudioSystem::Instance()->PlayOnce(sound);
}

void Voice::SpeakUnlessLoading() const
{
    if (!Core::Model<Models::PlayerScenesModel>()->SceneLoading())
        Speak();
}

void Voice::Describe(Fields& fields)
{
    fields("_audioID", _audioID);
    fields("_audioIDs", _audioIDs);
    fields("_onceAudioThread", _onceAudioThread);
}
} // namespace Game::AI
