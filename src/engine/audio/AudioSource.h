#pragma once

#include "engine/scene/GameObject.h"

class AudioClip;
class AudioMixerGroup;

NAMED_ENUM(AudioRolloff, Logarithmic, Linear)

// How a source sounds. These settings are copied as a whole from one source to another.
struct AudioSettings
{
    Ref<AudioClip> clip;
    Ref<AudioMixerGroup> output;
    bool playOnEnable = false;
    bool loop = false;
    bool mute = false;
    float volume = 1;        // 0..1
    float pitch = 1;         // also the speed; 0 stands still
    float pitchSpread = 0;   // 0.05: each start is up to 5 % higher or lower, so that no two sound the same
    float stereoPan = 0;     // -1 left, 1 right; for sounds without a place
    float spatialBlend = 0;  // 0: the same everywhere, 1: from the source's place
    float minDistance = 1;   // full volume up to this distance
    float maxDistance = 500; // no quieter beyond this distance
    AudioRolloff rolloff = AudioRolloff::Logarithmic;
    int priority = 128; // 0 matters most
    bool ignoreListenerPause = false;
    bool ignoreListenerVolume = false;

    // Stored so that data can set them; this engine's sound has no such effects.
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

// Plays one clip at a time, from the place of its object. It advances in real time, even if there is no sound card.
class AudioSource : public Component
{
public:
    AudioSettings settings; // changes are heard at once; setting another clip ends the one that plays

    void Play(); // from the start, or from where it was paused
    void Stop(); // back to the start
    void Pause();
    void Resume(); // does nothing unless paused
    // Plays another clip beside the current one, with the present settings at a part of the volume.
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
    float Pitch() const;

    float _time = 0;
    float _change = 1; // of the pitch, since the latest start
    int _start = 0;    // changes with each start, so that the sound output begins anew
};

// The listener's ears, usually on the main camera. The one enabled last is used.
class AudioListener : public Component
{
public:
    void OnEnable() override;
    void OnDisable() override;
};
