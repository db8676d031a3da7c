#pragma once

#include "engine/animation/AnimatedComponent.h"
#include "engine/animation/Timeline.h"
#include "engine/scene/SceneEvent.h"

// What a director does at the end of its timeline.
NAMED_ENUM(TimelineWrap, Stop, Hold, Loop)

// Plays a timeline on objects of its scene, while it is enabled. Each frame processes every track once, in their order;
// then it reports the signals that were passed, each once and in order of time, however long the frame was. At the
// timeline's end OnEnd comes last, followed by OnStopped unless the timeline holds or loops.
class TimelineDirector : public AnimatedComponent
{
public:
    void Play(); // from the current time; resumes when paused; does nothing when already playing
    void Play(Ref<Timeline> timeline);
    void Pause();
    void Stop(); // back to the start, without OnEnd
    bool IsPlaying() const { return _state == State::Playing; }

    // Processes the tracks at the current time, even when it doesn't play. Reports no signals.
    void Evaluate();
    double GetTime() const { return _time; }
    void SetTime(double seconds) // jumps, without reporting the signals in between
    {
        _time = std::max(seconds, 0.0);
        _isStart = true;
    }
    float Duration() const { return _timeline ? _timeline->Duration() : 0; }
    void SetTimeline(Ref<Timeline> timeline);
    void SetWrap(TimelineWrap wrap) { _wrap = wrap; }
    void SetPlaysOnEnable(bool plays) { _playsOnEnable = plays; }

    Event<TimelineDirector&> OnPlayed;
    Event<TimelineDirector&> OnPaused;
    Event<TimelineDirector&> OnStopped;
    Event<std::string> OnSignal;
    SceneEvent OnEnd; // in each loop

    // Sets the object that a track of this name is bound to, or that clips refer to by this name.
    void SetReference(std::string_view name, Ref<Object> object);
    template <class T>
    Ref<T> Resolve(std::string_view name) const
    {
        const Ref<Object> object = Find(name);
        if (T* const found = dynamic_cast<T*>(object.Get()))
            return Ref<T>(found, object.Identity());
        const Ref<GameObject> owner = OwnerOf(object);
        if constexpr (std::is_same_v<T, GameObject>)
            return owner;
        else
            return owner ? owner->GetComponent<T>() : Ref<T>();
    }
    // The calls that the designer binds to a signal.
    SceneEvent& ReactionTo(std::string_view signal);

    void OnEnable() override;
    void OnDisable() override;
    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

protected:
    void Advance(float seconds) override;

private:
    enum class State
    {
        Stopped,
        Playing,
        Paused,
    };
    struct Reference
    {
        std::string name;
        Ref<Object> object;
        void Describe(Fields& fields);
    };
    struct Reaction
    {
        std::string signal;
        SceneEvent calls;
        void Describe(Fields& fields);
    };

    Ref<Object> Find(std::string_view name) const;
    static Ref<GameObject> OwnerOf(const Ref<Object>& object);
    void StartGraph();
    void StopGraph();
    void Process();
    // Collects the signals and clip events in a stretch of time.
    void Pass(double from, double to);
    void Tell(int signal);

    Ref<Timeline> _timeline;
    bool _playsOnEnable = true;
    TimelineWrap _wrap = TimelineWrap::Stop;
    std::vector<Reference> _references;
    std::vector<Reaction> _reactions;

    State _state = State::Stopped;
    double _time = 0;
    double _duration = 0; // of the timeline being played
    bool _isStart = true; // signals at exactly the current time are still to come
    int _graphs = 0;      // grows with each stop, so that a frame notices when a listener caused one
    std::vector<std::unique_ptr<TimelineMixer>> _mixers;
    std::vector<int> _passed; // indices of signals; -1 is the end
};

template <class T>
Ref<T> TimelineMixer::Binding() const
{
    return _director->Resolve<T>(_name);
}
