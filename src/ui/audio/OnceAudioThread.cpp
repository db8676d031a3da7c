/*
 * Creates a sound for each request, starts it, and hands its source back to the AudioSystem when
 * its time is up. PlayOnce moves a sound still in Audio to the fading list before it starts the
 * next, so several may fade together. The Play and Fade routines and OnDisable share Audio and
 * _fading, and a sound is taken out of them on its way to being released.
 */
#include "ui/audio/OnceAudioThread.h"

#include "engine/audio/AudioClip.h"
#include "engine/audio/AudioSource.h"
#include "engine/math/Random.h"
#include "engine/scene/GameObject.h"
#include "engine/time/Time.h"

namespace Game
{
REGISTER_TYPE(OnceAudioThread)

void OnceAudioThread::Describe(Fields& fields)
{
    fields("_durationFade", _durationFade);
    fields("_containerAudio", _containerAudio);
    fields("_voiceSpread", _voiceSpread);
}

void OnceAudioThread::OnEnable()
{
    static Random chance; // separate, so that voices don't change the random numbers of the game
    // With a spread of 0.1 the factor lies between 0.9 and 1.1; with 0 it is 1. It is drawn again
    // at each enabling.
    _voice = 1 + chance.Range(-_voiceSpread, _voiceSpread);
}

void OnceAudioThread::PlayOnce(AudioID audioID)
{
    if (!IsActiveAndEnabled())
        return;
    if (const AudioSystem::Audio before = std::exchange(Audio, nullptr))
    {
        // The old Play routine must end here, or it would later clear Audio, which by then holds
        // the new sound, and release a source that Fade releases too.
        StopRoutine(AudioPlayOnceProcess);
        _fading.push_back(before);
        StartRoutine(Fade(before));
    }
    Audio = AudioSystem::Instance()->CreateAudio(audioID);
    Audio->AudioSource->settings.pitch *= _voice;
    AudioSystem::Instance()->Vary(Audio);
    AudioPlayOnceProcess = StartRoutine(Play(Audio));
}

Routine OnceAudioThread::Play(AudioSystem::Audio audio)
{
    AudioSource& source = *audio->AudioSource;
    source.Play();
    source.GetTransform().SetParent(_containerAudio ? _containerAudio : Ref<Transform>(GetTransform()));
    source.GetTransform().SetLocalPosition({});
    // A higher pitch shortens the sound: a clip of 2 s at pitch 1.25 is over after 1.6 s.
    const float length = source.settings.clip->Length() / source.settings.pitch;
    co_await Seconds(length);
    Audio = nullptr;
    AudioSystem::Instance()->Release(audio);
}

Routine OnceAudioThread::Fade(AudioSystem::Audio audio)
{
    const Ref<AudioSource> source = audio->AudioSource;
    if (source)
    {
        const float volume = source->settings.volume;
        // The fade can't outlast the clip: with 0.1 s left and a fade time of 0.3 s, it takes 0.1
        // s. At zero or less the loop is skipped, and so is the division by duration.
        const float duration = std::min(source->settings.clip->Length() - source->PlaybackTime(), _durationFade);
        for (float remaining = duration; remaining > 0;)
        {
            co_await NextFrame();
            // The source may have been destroyed during the wait.
            if (!source)
                break;
            remaining -= Time::DeltaTime();
            source->settings.volume = volume * std::max(remaining, 0.0f) / duration;
        }
    }
    std::erase(_fading, audio);
    GiveBack(audio);
}

void OnceAudioThread::OnDisable()
{
    // Stopped first, so that no routine goes on to release a sound that is given back below.
    StopAllRoutines();
    if (const AudioSystem::Audio audio = std::exchange(Audio, nullptr))
        GiveBack(audio);
    for (const AudioSystem::Audio& audio : std::exchange(_fading, {}))
        GiveBack(audio);
}

void OnceAudioThread::GiveBack(const AudioSystem::Audio& audio)
{
    if (audio->AudioSource)
        audio->AudioSource->Stop();
    if (const Ref<AudioSystem> system = AudioSystem::Instance())
        system->Release(audio);
}
} // namespace Game
