/*
 * Applies two kinds of tracks to the objects they are bound to: one switches its object on and
 * off, the other plays animation clips on it. For animations, the director's Pass first collects
 * the events of the time gone by, and ProcessFrame writes the fields and then calls them.
 */
#include "engine/animation/TimelineTracks.h"

REGISTER_TYPE(ActivationTrack)
REGISTER_TYPE(AnimationTrack)

void ActivationMixer::ProcessFrame()
{
    bool isActive = false;
    for (std::size_t i = 0; i < Clips().size(); ++i)
        isActive = isActive || Weight(i) > 0;
    if (const Ref<GameObject> object = Binding<GameObject>(); object && object->IsActiveSelf() != isActive)
        object->SetActive(isActive);
}

void AnimationTrackClip::Describe(Fields& fields)
{
    TimelineClip::Describe(fields);
    fields("clip", clip);
    fields("clipIn", clipIn);
    fields("speed", speed);
}

namespace
{
double PlaysAt(const AnimationTrackClip& clip, double time)
{
    // Measured in lengths of the animation: with clipIn 0.5, speed 2 and length 5, one second
    // after the start gives (0.5 + 2) / 5 = 0.5. The clip must be set.
    return (clip.clipIn + (time - clip.start) * clip.speed) / std::max(clip.clip->length, 1e-3f);
}
} // namespace

void AnimationMixer::Pass(double from, double to, bool isStart)
{
    for (const AnimationTrackClip& clip : Clips())
        if (clip.clip && to > clip.start && from < clip.End())
            _events.Add(
                *clip.clip, PlaysAt(clip, std::max<double>(from, clip.start)),
                PlaysAt(clip, std::min<double>(to, clip.End())), isStart || from <= clip.start);
}

void AnimationMixer::ProcessFrame()
{
    const Ref<GameObject> object = Binding<GameObject>();
    if (!object)
        return;
    _bound.resize(Clips().size());
    float sum = 0; // each clip moves the fields part of the way from what the clips before it wrote
    for (std::size_t i = 0; i < Clips().size(); ++i)
    {
        const AnimationTrackClip& clip = Clips()[i];
        if (!clip.clip || Weight(i) <= 0)
            continue;
        if (!_bound[i])
            _bound[i] = std::make_unique<BoundClip>(*object, *clip.clip);
        sum += Weight(i);
        // Two clips of weight 1 get the shares 1 and 1/2, so both count half in the end. Weights
        // that sum to less than 1 aren't scaled up.
        _bound[i]->Write(clip.clip->MomentAt(PlaysAt(clip, Time())), Weight(i) / std::max(sum, 1.0f));
    }
    _events.Call(Director(), *object);
}
