#pragma once

#include "engine/scene/Asset.h"

struct AudioSamples
{
    int frequency = 0; // per second and channel
    int channels = 0;
    std::vector<std::int16_t> values; // the channels alternate
};

// A sound: a WAV file of the data folder, or silence of a given length. The file is read on first use.
class AudioClip : public Asset
{
public:
    explicit AudioClip(float length = 0, std::string file = {}) : _file(std::move(file)), _length(length) {}

    float Length() const;                // seconds
    const AudioSamples& Samples() const; // empty for silence
    void Describe(Fields& fields) override;

private:
    std::string _file;
    float _length; // of silence, and of a file that can't be read
    mutable std::optional<AudioSamples> _samples;
};
