/*
 * Computes the current value of named parameters, which can be held by hand or blended between
 * snapshots. Get prefers a value from Set; otherwise Blended works out how far the last transition
 * has come. Held and blended values go by index, so the parameters must keep their order while
 * these are in use.
 */
#include "engine/audio/AudioMixer.h"

#include "engine/math/Math.h"

REGISTER_TYPE(AudioMixer)
REGISTER_TYPE(AudioMixerGroup)
REGISTER_TYPE(AudioMixerSnapshot)

void MixerParameter::Describe(Fields& fields)
{
    fields("name", name);
    fields("value", value);
}

void AudioMixerSnapshot::Describe(Fields& fields)
{
    fields("mixer", mixer);
    fields("parameters", parameters);
}

void AudioMixerGroup::Describe(Fields& fields)
{
    fields("mixer", mixer);
    fields("volumeParameter", volumeParameter);
    fields("pitchParameter", pitchParameter);
}

void AudioMixer::Describe(Fields& fields)
{
    fields("parameters", parameters);
}

std::size_t AudioMixer::IndexOf(std::string_view name) const
{
    const auto found = std::find_if(
        parameters.begin(), parameters.end(), [&](const MixerParameter& parameter) { return parameter.name == name; });
    // An unknown name gives parameters.size(), which Get and Set check for. Release needs no
    // check, as nothing is ever held under that index.
    return static_cast<std::size_t>(found - parameters.begin());
}

float AudioMixer::Blended(std::size_t index) const
{
    // No transition has covered this parameter yet, so it has its initial value.
    if (index >= _to.size())
        return parameters[index].value;
    const double passed = Time::UnscaledNow() - _startedAt;
    // From 1 to 0 in 2 seconds gives 0.75 after half a second. With 0 seconds the first case
    // applies, so nothing is divided by zero.
    return passed >= _seconds ? _to[index]
                              : Math::Lerp(_from[index], _to[index], static_cast<float>(passed) / _seconds);
}

std::optional<float> AudioMixer::Get(std::string_view name) const
{
    const std::size_t index = IndexOf(name);
    if (index == parameters.size())
        return {};
    const auto held = _held.find(index);
    return held != _held.end() ? held->second : Blended(index);
}

bool AudioMixer::Set(std::string_view name, float value)
{
    const std::size_t index = IndexOf(name);
    if (index == parameters.size())
        return false;
    // A transition goes on beneath the held value, and Release uncovers where it has got to.
    _held[index] = value;
    return true;
}

void AudioMixer::Release(std::string_view name)
{
    _held.erase(IndexOf(name));
}

void AudioMixer::TransitionTo(
    std::span<const Ref<AudioMixerSnapshot>> snapshots, std::span<const float> weights, float seconds)
{
    if (snapshots.size() != weights.size())
        throw std::invalid_argument("each snapshot of a mixer needs a weight");
    float sum = 0;
    for (const float weight : weights)
        sum += weight;
    if (sum <= 0)
        return;

    std::vector<float> from(parameters.size()), to(parameters.size());
    for (std::size_t i = 0; i < parameters.size(); ++i)
    {
        // Begins at the present blend, so a transition that interrupts another doesn't jump.
        // Blended still reads the old _from and _to, which is why the new ones are built apart.
        from[i] = Blended(i);
        for (std::size_t s = 0; s < snapshots.size(); ++s)
        {
            float value = parameters[i].value;
            for (const MixerParameter& parameter : snapshots[s]->parameters)
                if (parameter.name == parameters[i].name)
                    value = parameter.value;
            // Weights 1 and 3 with values 0 and 1 give 0.75.
            to[i] += value * weights[s] / sum;
        }
    }
    _from = std::move(from);
    _to = std::move(to);
    _startedAt = Time::UnscaledNow();
    _seconds = seconds;
}
