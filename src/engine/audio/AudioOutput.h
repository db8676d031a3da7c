#pragma once

#include "engine/math/Vectors.h"
#include "engine/object/Object.h"

#include <filesystem>
#include <map>
#include <memory>
#include <span>
#include <unordered_map>

class AudioClip;

// A playing sound as the listener hears it.
struct Voice
{
    std::pair<std::int32_t, int> id; // stays the same for as long as the sound plays on
    Ref<AudioClip> clip;
    float time = 0; // seconds into the clip at which a new voice begins
    float loudness = 0;
    float pitch = 1;
    bool loop = false;
    Vector3 direction; // as the listener hears it; forward is +z
};

// The sound card, or a file in its place. Without a card it stays silent.
class AudioOutput
{
public:
    // A recording is a WAV file; FILE.txt beside it lists when each sound began, and how loud. Throws FileError.
    explicit AudioOutput(const std::filesystem::path& recording = {});
    ~AudioOutput();

    // Sets the voices to be heard from now on; a voice that is missing fades out. A recording grows by `seconds`.
    void Play(std::span<const Voice> voices, float seconds);

    bool IsHeard() const { return _context != nullptr; }
    bool IsLost() const; // the sound server ended, or the card was unplugged: this output stays silent for good

private:
    struct Recording;
    struct Playing
    {
        unsigned source = 0;
        float length = 0; // seconds
    };
    unsigned BufferOf(const Ref<AudioClip>& clip);
    unsigned Start(const Voice& voice); // 0 if it can't be heard
    static bool IsEndingByItself(const Playing& playing);

    void* _device = nullptr;
    void* _context = nullptr;
    std::unique_ptr<Recording> _recording;
    std::map<std::pair<std::int32_t, int>, Playing> _playing;
    std::unordered_map<Ref<AudioClip>, unsigned, ByIdentity, ByIdentity> _buffers;
};
