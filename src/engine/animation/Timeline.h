#pragma once

#include "engine/scene/Asset.h"

class TimelineDirector;

// Where a clip lies on its track, in seconds. Clips of a track that overlap blend into each other. Each kind of track
// derives its clips from this and adds their data.
struct TimelineClip
{
    float start = 0;
    float duration = 1;
    float easeIn = 0; // how long its weight takes from 0 to 1
    float easeOut = 0;

    float End() const { return start + duration; }
    void Describe(Fields& fields);
};

// What a track does while a director plays it. Each start of a timeline makes a new mixer with its own copies of the
// clips; it is destroyed when the timeline stops.
class TimelineMixer : public Object
{
public:
    virtual void OnGraphStart() {}
    // Once for each frame that is evaluated.
    virtual void ProcessFrame() = 0;
    virtual void OnGraphStop() {}
    // Reports a stretch of time that was played, not jumped over; called one or more times before the frame is
    // processed. The moment `from` is included only at a start.
    virtual void Pass(double /*from*/, double /*to*/, bool /*isStart*/) {}

protected:
    TimelineDirector& Director() const { return *_director; }
    // The object that the director binds to this track, or a component of it; none if it binds nothing.
    template <class T>
    Ref<T> Binding() const;                           // defined in TimelineDirector.h
    void SetTiming(std::vector<TimelineClip> timing); // works out how clips blend
    float Weight(std::size_t clip) const { return _weights[clip]; }
    double Time() const { return _time; }

private:
    friend class TimelineDirector;
    void SetTime(double time, double duration);

    Ref<TimelineDirector> _director;
    std::string _name;
    double _time = 0;
    std::vector<TimelineClip> _timing;
    std::vector<float> _weights;
};

// A mixer for clips of one kind:
//     class LightMixer : public MixerOf<LightClip>
//     {
//         void ProcessFrame() override
//         {
//             for (std::size_t i = 0; i < Clips().size(); ++i)
//                 … Clips()[i].color, Weight(i) …
//         }
//     };
//     class LightTrack : public TrackOf<LightMixer> {};   REGISTER_TYPE(LightTrack)
template <class ClipType>
class MixerOf : public TimelineMixer
{
public:
    using Clip = ClipType;
    void SetClips(const std::vector<Clip>& clips)
    {
        _clips = clips;
        SetTiming({clips.begin(), clips.end()});
    }

protected:
    std::vector<Clip>& Clips() { return _clips; }

private:
    std::vector<Clip> _clips;
};

// A row of clips that does one kind of thing to one object.
class TimelineTrack : public Object
{
public:
    std::string name; // directors bind an object to the track by this name

    virtual std::unique_ptr<TimelineMixer> MakeMixer() const = 0;
    virtual float End() const = 0; // of its last clip
    virtual void Describe(Fields& fields);
};

template <class Mixer>
class TrackOf : public TimelineTrack
{
public:
    std::vector<typename Mixer::Clip> clips;

    std::unique_ptr<TimelineMixer> MakeMixer() const override
    {
        auto mixer = std::make_unique<Mixer>();
        mixer->SetClips(clips);
        return mixer;
    }
    float End() const override
    {
        float end = 0;
        for (const TimelineClip& clip : clips)
            end = std::max(end, clip.End());
        return end;
    }
    void Describe(Fields& fields) override
    {
        TimelineTrack::Describe(fields);
        fields("clips", clips);
    }
};

// A moment at which directors make the calls that are set for it.
struct TimelineSignal
{
    float time = 0; // seconds; times beyond the timeline's end count as its end
    std::string name;

    void Describe(Fields& fields);
};

// A sequence of events, such as a cutscene. The directors that play it decide which objects it works on.
class Timeline : public Asset
{
public:
    float duration = 0; // 0: until its last clip or signal
    std::vector<std::unique_ptr<TimelineTrack>> tracks;
    std::vector<TimelineSignal> signals;

    float Duration() const;
    void Describe(Fields& fields) override;
};
