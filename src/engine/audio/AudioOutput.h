#pragma once

#include "engine/math/Vectors.h"
#include "engine/object/Object.h"

#include <map>
#include <span>
#include <unordered_map>

class AudioClip;

// A playing sound as the listener hears it.
struct Voice
{
    std::pair<std::int32_t, int> id; // keeps its number for as long as it plays on
    Ref<AudioClip> clip;
    float time = 0; // into the clip, where a new voice begins
    float loudness = 0;
    float pitch = 1;
    bool loop = false;
    Vector3 direction; // as the listener hears it; forward is +z
};

// The sound card. Without one it stays silent.
class AudioOutput
{
public:
    AudioOutput();
    ~AudioOutput();

    // What is to be heard from now on; a voice that is missing ends.
    void Play(std::span<const Voice> voices);

private:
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
    std::map<std::pair<std::int32_t, int>, Playing> _playing;
    std::unordered_map<Ref<AudioClip>, unsigned, ByIdentity, ByIdentity> _buffers;
};
