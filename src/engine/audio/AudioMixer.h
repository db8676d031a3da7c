#pragma once

#include "engine/scene/Asset.h"

class AudioMixer;

struct MixerParameter
{
    std::string name;
    float value = 1;
    void Describe(Fields& fields);
};

// A setting of a mixer that it can change over to. Parameters that a snapshot doesn't name have the mixer's own values.
class AudioMixerSnapshot : public Asset
{
public:
    Ref<AudioMixer> mixer;
    std::vector<MixerParameter> parameters;

    void Describe(Fields& fields) override;
};

// Named parameters that many sounds follow together: changing one makes a whole group quieter or slower.
class AudioMixer : public Asset
{
public:
    std::vector<MixerParameter> parameters; // all parameters, with their initial values

    // None if the mixer has no such parameter.
    std::optional<float> Get(std::string_view name) const;
    // Holds the parameter at this value, whatever the snapshots say, until it is released. False if there is none.
    bool Set(std::string_view name, float value);
    void Release(std::string_view name);

    // Changes over to the weighted mean of these snapshots, in real time. 0 seconds: at once.
    void TransitionTo(
        std::span<const Ref<AudioMixerSnapshot>> snapshots, std::span<const float> weights, float seconds);

    void Describe(Fields& fields) override;

private:
    std::size_t IndexOf(std::string_view name) const;
    float Blended(std::size_t index) const;

    std::map<std::size_t, float> _held;
    std::vector<float> _from; // one for each parameter; empty before the first transition
    std::vector<float> _to;
    double _startedAt = 0;
    float _seconds = 0;
};

// Where a source sends its sound: the mixer's parameters of these names set its volume and pitch.
class AudioMixerGroup : public Asset
{
public:
    Ref<AudioMixer> mixer;
    std::string volumeParameter;
    std::string pitchParameter;

    float Volume() const { return Value(volumeParameter); }
    float Pitch() const { return Value(pitchParameter); }
    void Describe(Fields& fields) override;

private:
    float Value(const std::string& parameter) const { return mixer ? mixer->Get(parameter).value_or(1.0f) : 1; }
};
