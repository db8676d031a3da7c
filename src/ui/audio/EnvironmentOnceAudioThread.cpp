/*
 * Plays one ambient sound at a time and crossfades to the next. PlayOnce sends the current sound
 * into a fade to 0 and starts the new one from 0; Update moves the fades on and gives sounds that
 * have faded out back to AudioSystem. OnDisable gives back everything at once.
 */
#include "ui/audio/EnvironmentOnceAudioThread.h"

#include "engine/audio/AudioSource.h"
#include "engine/math/Math.h"

namespace Game
{
REGISTER_TYPE(EnvironmentOnceAudioThread)

void EnvironmentOnceAudioThread::PlayOnce(AudioID audioID)
{
    StopAudio();
    Audio = CreateAudio(audioID);
    // The target is the volume that the template set, read before FadeTo overwrites it with 0.
    FadeTo(Audio, 0, Audio->AudioSource->settings.volume, false);
}

void EnvironmentOnceAudioThread::StopAudio()
{
    if (const AudioSystem::Audio audio = std::exchange(Audio, nullptr); audio && audio->AudioSource)
        FadeTo(audio, audio->AudioSource->settings.volume, 0, true);
}

AudioSystem::Audio EnvironmentOnceAudioThread::CreateAudio(AudioID audioID) const
{
    const AudioSystem::Audio audio = AudioSystem::Instance()->CreateAudio(audioID);
    audio->AudioSource->Play();
    audio->AudioSource->GetTransform().SetParent(_containerAudio ? _containerAudio : Ref<Transform>(GetTransform()));
    audio->AudioSource->GetTransform().SetLocalPosition({});
    return audio;
}

void EnvironmentOnceAudioThread::FadeTo(const AudioSystem::Audio& audio, float from, float to, bool isLeaving)
{
    // A sound has one fade at most. If it is stopped while still coming in, it falls from the
    // volume it has reached.
    std::erase_if(_fades, [&](const Fade& fade) { return fade.audio == audio; });
    audio->AudioSource->settings.volume = from;
    _fades.push_back({audio, from, to, _durationFade, isLeaving});
}

void EnvironmentOnceAudioThread::Update()
{
    for (Fade& fade : _fades)
    {
        fade.remaining -= Time::DeltaTime();
        // The share of the fade still to come. With a duration of 2 and 0.5 left it is 0.25, so a
        // fade from 0 to 0.8 stands at 0.6. A duration of 0 jumps to the target.
        const float left = _durationFade > 0 ? Math::Clamp01(fade.remaining / _durationFade) : 0;
        fade.audio->AudioSource->settings.volume = Math::Lerp(fade.to, fade.from, left);
        if (left == 0 && fade.isLeaving)
            GiveBack(fade.audio);
    }
    std::erase_if(_fades, [](const Fade& fade) { return fade.remaining <= 0; });
}

void EnvironmentOnceAudioThread::OnDisable()
{
    // Moves the current sound into _fades, so that the loop gives it back too.
    StopAudio();
    for (const Fade& fade : std::exchange(_fades, {}))
        GiveBack(fade.audio);
}

void EnvironmentOnceAudioThread::GiveBack(const AudioSystem::Audio& audio)
{
    // Release leaves a source playing, so it is stopped first.
    if (audio->AudioSource)
        audio->AudioSource->Stop();
    if (const Ref<AudioSystem> system = AudioSystem::Instance())
        system->Release(audio);
}

void EnvironmentOnceAudioThread::Describe(Fields& fields)
{
    fields("_durationFade", _durationFade);
    fields("_containerAudio", _containerAudio);
}
} // namespace Game
