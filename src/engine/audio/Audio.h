#pragma once

#include "engine/Application.h"
#include "engine/audio/AudioSource.h"
#include "engine/math/Random.h"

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
    bool hasBegun = false;  // its time counts from its first frame on
};

// Everything that sounds: it advances the playing sources, and sends them to the sound card if there is one. A stepped
// application stays silent, unless it is recorded.
class Audio : public System
{
public:
    static constexpr int Order = 60;
    static Audio& Current() { return Application::Current().Get<Audio>(); }
    Audio();
    ~Audio() override;

    float volume = 1; // of the listener, 0..1
    bool isPaused = false;

    // Plays a sound at this place without a source in the scene.
    AudioSource& PlayAt(const Vector3& position, Ref<AudioClip> clip, float volume = 1);
    // The latest sounds in the order they were started, including those that have ended.
    const std::vector<PlayedSound>& Sounds() const { return _sounds; }
    Ref<AudioListener> Listener() const { return _listeners.empty() ? Ref<AudioListener>() : _listeners.back(); }

    // From now on writes all sound to this WAV file, at the pace of the frames. Throws FileError.
    void Record(const std::filesystem::path& file);
    // Call it again and again while no frames run: all sounds fade out, and the next frame brings them back.
    void FadeOut();

    void BeforeFrame() override;
    void Draw() override;

private:
    friend class AudioListener;
    friend class AudioSource;
    // Plays on a new source, whose object is destroyed when the sound has ended.
    static AudioSource& PlayOneShot(GameObject& object, const AudioSettings& settings);
    void Started(AudioSource& source);
    void Ended(const AudioSource& source);

    std::vector<PlayedSound> _sounds;
    std::vector<Ref<AudioListener>> _listeners;
    std::vector<Voice> _voices;
    Random _random;                       // separate, so that sounds don't change the random numbers of the game
    std::unique_ptr<AudioOutput> _output; // none before there is something to hear
    bool _isLost = false;                 // the output broke; a new one is tried every few seconds
    double _nextTry = 0;
};
