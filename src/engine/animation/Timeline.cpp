/*
 * Works out how the clips of a track blend over time, and how long a timeline lasts. SetTiming
 * must come first: it widens the eases of overlapping clips and makes room for the weights, which
 * SetTime then refills for each new time.
 */
#include "engine/animation/Timeline.h"

#include "engine/math/Math.h"

REGISTER_TYPE(Timeline)
REGISTER_TYPE(TimelineTrack)

void TimelineClip::Describe(Fields& fields)
{
    fields("start", start);
    fields("duration", duration);
    fields("easeIn", easeIn);
    fields("easeOut", easeOut);
}

void TimelineMixer::SetTiming(std::vector<TimelineClip> timing)
{
    // Compares each pair in both orders, so clips needn't be sorted. Clips that merely touch, or
    // start together, get no ease from this.
    for (TimelineClip& clip : timing)
        for (TimelineClip& later : timing)
            if (later.start > clip.start && later.start < clip.End())
            {
                // Ends no later than the later clip itself, so that this one is fully in by its
                // own end. For clips at 0..4 and 3..8, both eases become 1, and at 3.5 both weigh
                // 0.5.
                const float overlap = std::min(clip.End(), later.End()) - later.start;
                clip.easeOut = std::max(clip.easeOut, clip.End() - later.start);
                later.easeIn = std::max(later.easeIn, overlap);
            }
    _timing = std::move(timing);
    // Same order and size as the clips, so one index serves both; all weigh 0 until SetTime.
    _weights.assign(_timing.size(), 0);
}

void TimelineMixer::SetTime(double time, double duration)
{
    _time = time;
    for (std::size_t i = 0; i < _timing.size(); ++i)
    {
        const TimelineClip& clip = _timing[i];
        const auto sinceStart = static_cast<float>(time - clip.start);
        const auto toEnd = static_cast<float>(clip.End() - time);
        // A clip that lasts until the timeline's end stays on there.
        const bool isOn = sinceStart >= 0 && (toEnd > 0 || (time >= duration && clip.End() >= duration));
        // The lower of the two eases counts, not their product.
        float weight = isOn ? 1 : 0;
        if (isOn && clip.easeIn > 0)
            weight = std::min(weight, sinceStart / clip.easeIn);
        if (isOn && clip.easeOut > 0)
            weight = std::min(weight, toEnd / clip.easeOut);
        _weights[i] = Math::Clamp01(weight);
    }
}

void TimelineTrack::Describe(Fields& fields)
{
    fields("name", name);
}

void TimelineSignal::Describe(Fields& fields)
{
    fields("time", time);
    fields("name", name);
}

float Timeline::Duration() const
{
    // A set duration wins even if clips or signals lie beyond it.
    if (duration > 0)
        return duration;
    float end = 0;
    for (const auto& track : tracks)
        if (track)
            end = std::max(end, track->End());
    for (const TimelineSignal& signal : signals)
        end = std::max(end, signal.time);
    return end;
}

void Timeline::Describe(Fields& fields)
{
    fields("duration", duration);
    fields("tracks", tracks);
    fields("signals", signals);
}
