#pragma once

#include "ui/audio/AudioSystem.h"

namespace Game
{
// Plays one sound at a time, as a creature's voice does: a new sound fades out the one before it. Sounds follow the
// container. When it is disabled it falls silent and gives all its sources back.
class OnceAudioThread : public Component
{
public:
    // Does nothing while the component is disabled.
    void PlayOnce(AudioID audioID);

    float DurationFade() const { return _durationFade; } // seconds
    Ref<Transform> ContainerAudio() const { return _containerAudio; }

    AudioSystem::Audio Audio; // the sound that is playing, or none
    RoutineId AudioPlayOnceProcess = 0;

    void OnEnable() override;
    void OnDisable() override;
    void Describe(Fields& fields) override;

private:
    Routine Play(AudioSystem::Audio audio);
    Routine Fade(AudioSystem::Audio audio);
    static void GiveBack(const AudioSystem::Audio& audio);

    std::vector<AudioSystem::Audio> _fading;
    float _durationFade = 0.3f;
    float _voiceSpread = 0;         // 0.1: up to 10 % higher or lower than others of its kind
    float _voice = 1;               // the pitch of this one
    Ref<Transform> _containerAudio; // the component's own object if none is set
};
} // namespace Game
