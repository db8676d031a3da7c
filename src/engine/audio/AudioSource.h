#pragma once

#include "engine/scene/GameObject.h"

class AudioClip;
class AudioMixerGroup;

NAMED_ENUM(AudioRolloff, Logarithmic, Linear)

// How a source sounds. Copied as a whole from one source to another.
struct AudioSettings
{
    Ref<AudioClip> clip;
    Ref<AudioMixerGroup> output;
    bool playOnEnable = false;
    bool loop = false;
    bool mute = false;
    float volume = 1;        // 0..1
    float pitch = 1;         // also the speed; 0 stands still
    float stereoPan = 0;     // -1 left, 1 right; for sounds without a place
    float spatialBlend = 0;  // 0: the same everywhere, 1: from the source's place
    float minDistance = 1;   // full volume up to here
    float maxDistance = 500; // grows no quieter beyond
    AudioRolloff rolloff = AudioRolloff::Logarithmic;
    int priority = 128; // 0 matters most
    bool ignoreListenerPause = false;
    bool ignoreListenerVolume = false;

    // Kept for whoever asks; this engine's sound has no such effects.
    bool bypassEffects = false;
    bool bypassListenerEffects = false;
    bool bypassReverbZones = false;
    float dopplerLevel = 1;
    float reverbZoneMix = 1;
    bool spatialize = false;
    bool spatializePostEffects = false;
    float spread = 0;
    int velocityUpdateMode = 0;

    void Describe(Fields& fields);
};

// Plays one clip at a time, from the place of its object. It plays in real time, whether there is a sound card or not.
class AudioSource : public Component
{
public:
    AudioSettings settings; // changes are heard at once; another clip ends the one that plays

    void Play(); // from the start, or on from where it was paused
    void Stop(); // back to the start
    void Pause();
    void Resume(); // only what was paused
    // Another clip beside the one that plays, with the present settings, at a part of the volume.
    void PlayOneShot(const Ref<AudioClip>& clip, float volumeScale = 1);
    bool IsPlaying() const;
    float PlaybackTime() const { return _time; } // seconds into the clip

    // How loud it reaches the listener, 0..1.
    float Loudness() const;

    void OnEnable() override;
    void OnDisable() override;
    void Describe(Fields& fields) override { settings.Describe(fields); }
    static void Methods(MethodList& list);

private:
    friend class Audio;
    enum class State : char
    {
        Stopped,
        Playing,
        Paused,
    };
    void Advance(float seconds);
    float DistanceVolume() const;

    State _state = State::Stopped;
    Ref<AudioClip> _played;
    float _time = 0;
    int _start = 0; // the sound output begins anew when it changes
};

// The ears: usually on the main camera. The one enabled last hears.
class AudioListener : public Component
{
public:
    void OnEnable() override;
    void OnDisable() override;
};
