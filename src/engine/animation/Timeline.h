#pragma once

#include "engine/scene/Asset.h"

class TimelineDirector;

// Where a clip lies on its track, in seconds. Clips of a track that overlap blend into each other. A track's own clips
// derive from it and add their data.
struct TimelineClip
{
    float start = 0;
    float duration = 1;
    float easeIn = 0; // how long its weight takes from 0 to 1
    float easeOut = 0;

    float End() const { return start + duration; }
    void Describe(Fields& fields);
};

// What a track does while a director plays it. There is a new one, with its own copies of the clips, for each time that
// a timeline starts; it goes when the timeline stops.
class TimelineMixer : public Object
{
public:
    virtual void OnGraphStart() {}
    // Once for each frame that is evaluated.
    virtual void ProcessFrame() = 0;
    virtual void OnGraphStop() {}
    // A stretch of time that was played, not jumped over; one or more before the frame is processed. The moment `from`
    // belongs to it only at a start.
    virtual void Pass(double /*from*/, double /*to*/, bool /*isStart*/) {}

protected:
    TimelineDirector& Director() const { return *_director; }
    // What the director binds to this track, or none: an object, or a component of it.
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
    std::string name; // by which directors bind an object to it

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

// A moment that directors react to by calls of their own.
struct TimelineSignal
{
    float time = 0; // later than the end means at the end
    std::string name;

    void Describe(Fields& fields);
};

// A sequence of happenings, such as a cutscene. Which objects it works on is up to the directors that play it.
class Timeline : public Asset
{
public:
    float duration = 0; // 0: until its last clip or signal
    std::vector<std::unique_ptr<TimelineTrack>> tracks;
    std::vector<TimelineSignal> signals;

    float Duration() const;
    void Describe(Fields& fields) override;
};
