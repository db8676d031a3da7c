#pragma once

#include "ui/audio/AudioSystem.h"

namespace Game
{
// The sound around the player, one at a time: a new one fades in while the one before fades out. For sounds that loop.
class EnvironmentOnceAudioThread : public Component
{
public:
    void PlayOnce(AudioID audioID);
    void StopAudio();

    bool IsHasAudio() const { return Audio != nullptr; }
    AudioSystem::Audio Audio; // the present one, not one that fades out

    void Update() override;
    void OnDisable() override; // silent at once
    void Describe(Fields& fields) override;

private:
    // Each source is faded by one of these.
    struct Fade
    {
        AudioSystem::Audio audio;
        float from, to;  // volumes
        float remaining; // seconds
        bool isLeaving;  // and is given back at the end
    };
    AudioSystem::Audio CreateAudio(AudioID audioID) const;
    void FadeTo(const AudioSystem::Audio& audio, float from, float to, bool isLeaving);
    static void GiveBack(const AudioSystem::Audio& audio);

    float _durationFade = 1;        // seconds
    Ref<Transform> _containerAudio; // its own object if none is set
    std::vector<Fade> _fades;
};
} // namespace Game
