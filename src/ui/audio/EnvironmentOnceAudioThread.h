#pragma once

#include "ui/audio/AudioSystem.h"

namespace Game
{
// Plays the ambient sound around the player: a new sound fades in while the last one fades out. For sounds that loop.
class EnvironmentOnceAudioThread : public Component
{
public:
    void PlayOnce(AudioID audioID);
    void StopAudio();

    bool IsHasAudio() const { return Audio != nullptr; }
    AudioSystem::Audio Audio; // the present sound, not one that fades out

    void Update() override;
    void OnDisable() override; // silences all sounds at once
    void Describe(Fields& fields) override;

private:
    // The fade of one source.
    struct Fade
    {
        AudioSystem::Audio audio;
        float from, to;  // volumes
        float remaining; // fades out, and is released at the end
        bool isLeaving;  // and is given back at the end
    };
    AudioSystem::Audio CreateAudio(AudioID audioID) const;
    void FadeTo(const AudioSystem::Audio& audio, float from, float to, bool isLeaving);
    static void GiveBack(const AudioSystem::Audio& audio);

    float _durationFade = 1;        // seconds
    Ref<Transform> _containerAudio; // the component's own object if none is set
    std::vector<Fade> _fades;
};
} // namespace Game
