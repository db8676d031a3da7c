#pragma once

#include "engine/Application.h"
#include "engine/audio/AudioSource.h"

class AudioOutput;
struct Voice;

// A sound that was started.
struct PlayedSound
{
    Ref<AudioSource> source;
    Ref<AudioClip> clip;
    Vector3 position;       // where it was last heard
    bool isPlaying = true;  // also while it is paused
    bool isOneShot = false; // its object goes with it
    bool hasBegun = false;  // from its first frame on its time counts
};

// All that sounds: it keeps the time of the playing sources, and sends them to the sound card if there is one. A
// stepped application stays silent, unless it is recorded.
class Audio : public System
{
public:
    static constexpr int Order = 60;
    static Audio& Current() { return Application::Current().Get<Audio>(); }
    Audio();
    ~Audio() override;

    float volume = 1; // of the listener, 0..1
    bool isPaused = false;

    // A sound at this place that needs no source of its own.
    AudioSource& PlayAt(const Vector3& position, Ref<AudioClip> clip, float volume = 1);
    // The latest sounds in the order they were started, those that have ended too.
    const std::vector<PlayedSound>& Sounds() const { return _sounds; }
    Ref<AudioListener> Listener() const { return _listeners.empty() ? Ref<AudioListener>() : _listeners.back(); }

    // From now on what would sound goes into this WAV file, at the pace of the frames. Throws FileError.
    void Record(const std::filesystem::path& file);
    // For when no frames run, again and again until they do: all falls silent, and the next frame brings it back.
    void FadeOut();

    void BeforeFrame() override;
    void Draw() override;

private:
    friend class AudioListener;
    friend class AudioSource;
    // Plays on a source of its own, which goes when the sound has ended.
    static AudioSource& PlayOneShot(GameObject& object, const AudioSettings& settings);
    void Started(AudioSource& source);
    void Ended(const AudioSource& source);

    std::vector<PlayedSound> _sounds;
    std::vector<Ref<AudioListener>> _listeners;
    std::vector<Voice> _voices;
    std::unique_ptr<AudioOutput> _output; // none before there is something to hear
    bool _isLost = false;                 // and sought again every few seconds
    double _nextTry = 0;
};
