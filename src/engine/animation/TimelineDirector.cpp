/*
 * Drives the tracks of a timeline from one clock and reports the signals that the clock runs over.
 * Play makes the tracks' mixers; Advance then moves the time, collects what was passed, lets the
 * mixers process the new time, and tells the listeners last. A track or a listener may stop the
 * director in the midst of this, which takes the mixers away. So StopGraph raises _graphs, and
 * StartGraph, Process and Advance break off once it differs from the value they began with.
 */
#include "engine/animation/TimelineDirector.h"

#include "engine/animation/TimeTolerance.h"
#include "engine/log/Log.h"

REGISTER_TYPE(TimelineDirector)

namespace
{
constexpr int End = -1;
} // namespace

void TimelineDirector::Reference::Describe(Fields& fields)
{
    fields("name", name);
    fields("object", object);
}

void TimelineDirector::Reaction::Describe(Fields& fields)
{
    fields("signal", signal);
    fields("calls", calls);
}

void TimelineDirector::Describe(Fields& fields)
{
    AnimatedComponent::Describe(fields);
    fields("timeline", _timeline);
    fields("playsOnEnable", _playsOnEnable);
    fields("wrap", _wrap);
    fields("references", _references);
    fields("reactions", _reactions);
    fields("onEnd", OnEnd);
}

void TimelineDirector::Methods(MethodList& list)
{
    AnimatedComponent::Methods(list);
    list("Play", static_cast<void (TimelineDirector::*)()>(&TimelineDirector::Play));
    list("Pause", &TimelineDirector::Pause);
    list("Stop", &TimelineDirector::Stop);
}

void TimelineDirector::OnEnable()
{
    AnimatedComponent::OnEnable();
    if (_playsOnEnable && _timeline)
        Play();
}

void TimelineDirector::OnDisable()
{
    AnimatedComponent::OnDisable();
    Stop();
}

void TimelineDirector::SetTimeline(Ref<Timeline> timeline)
{
    // The mixers and the collected signal indices belong to the old timeline, so they are given up
    // before it is replaced.
    Stop();
    _timeline = timeline;
}

void TimelineDirector::Play(Ref<Timeline> timeline)
{
    SetTimeline(timeline);
    Play();
}

void TimelineDirector::Play()
{
    if (_state == State::Playing)
        return;
    if (!_timeline || !IsActiveAndEnabled())
    {
        Log::Warning(
            "The timeline director on \"" + Name() + "\" can't play: it " +
            (_timeline ? "isn't active and enabled" : "has no timeline"));
        return;
    }
    StartClock();
    _state = State::Playing;
    StartGraph();
    OnPlayed(*this);
}

void TimelineDirector::Pause()
{
    if (_state != State::Playing)
        return;
    _state = State::Paused;
    OnPaused(*this);
}

void TimelineDirector::Stop()
{
    const bool wasStopped = _state == State::Stopped;
    // Changes before anything is called, so a nested Stop from a track finds the director stopped
    // and OnStopped is reported once.
    _state = State::Stopped;
    _time = 0;
    _isStart = true;
    StopGraph();
    if (!wasStopped)
        OnStopped(*this);
}

void TimelineDirector::StartGraph()
{
    // Mixers left from a pause or from Evaluate go on as they are, until Stop removes them.
    if (!_mixers.empty())
        return;
    _duration = _timeline->Duration();
    for (const auto& track : _timeline->tracks)
        if (track)
        {
            auto& mixer = _mixers.emplace_back(track->MakeMixer());
            mixer->_director = this;
            mixer->_name = track->name;
        }
    const int graph = _graphs;
    for (std::size_t i = 0; i < _mixers.size() && graph == _graphs; ++i)
        SceneManager::Guard(*this, "A track's start", [&] { _mixers[i]->OnGraphStart(); });
}

void TimelineDirector::StopGraph()
{
    ++_graphs;
    // Empties _mixers before calling out, so a nested stop finds none to stop twice.
    for (auto& mixer : std::exchange(_mixers, {}))
    {
        SceneManager::Guard(*this, "A track's stop", [&] { mixer->OnGraphStop(); });
        Bury(std::move(mixer)); // the mixer may be what called this
    }
}

void TimelineDirector::Evaluate()
{
    if (!_timeline)
        return;
    StartGraph();
    Process();
}

void TimelineDirector::Process()
{
    const int graph = _graphs;
    for (std::size_t i = 0; i < _mixers.size() && graph == _graphs; ++i)
    {
        _mixers[i]->SetTime(_time, _duration);
        SceneManager::Guard(*this, "A track", [&] { _mixers[i]->ProcessFrame(); });
    }
}

void TimelineDirector::Pass(double from, double to)
{
    // Keeps a signal on the border of two frames from being told twice: with frames 0 to 1 and 1
    // to 2, a signal at 1 belongs to the first. At a start the border itself still counts, so a
    // signal at 0 is told.
    const double low = _isStart ? from - timeTolerance : from + timeTolerance;
    const auto first = static_cast<std::ptrdiff_t>(_passed.size());
    for (std::size_t i = 0; i < _timeline->signals.size(); ++i)
    {
        // A signal beyond the end counts as one at the end: at 12 in a timeline of 10 seconds, it
        // is passed at 10.
        const double time = std::clamp<double>(_timeline->signals[i].time, 0, _duration);
        if (time > low && time <= to + timeTolerance)
            _passed.push_back(static_cast<int>(i));
    }
    // Sorts just what this call added, since the entries of an earlier loop and its End must stay
    // in front. Signals of equal time keep their order in the timeline.
    std::stable_sort(
        _passed.begin() + first, _passed.end(),
        [this](int a, int b)
        {
            return _timeline->signals[static_cast<std::size_t>(a)].time <
                   _timeline->signals[static_cast<std::size_t>(b)].time;
        });
    for (const auto& mixer : _mixers)
        mixer->Pass(from, to, _isStart);
    _isStart = false;
}

void TimelineDirector::Advance(float seconds)
{
    if (_state != State::Playing || !_timeline)
        return;
    double to = _time + static_cast<double>(seconds) * std::max(Speed(), 0.0f);
    const bool isMoving = to > _time;
    // Through _isStart, a timeline of length 0 or a jump right to the end still reports its end
    // once.
    bool isOver = _time >= _duration && !_isStart; // it holds its last moment
    // Takes one turn for each end within the frame. Looping over 2 seconds, a step from 1.9 to 2.2
    // passes 1.9 to 2, notes End, and leaves 0 to 0.2 for the call below. A duration under the
    // tolerance ends even a loop, or this would never finish.
    while (isMoving && !isOver && to >= _duration - timeTolerance)
    {
        Pass(_time, _duration);
        _passed.push_back(End);
        isOver = _wrap != TimelineWrap::Loop || _duration < timeTolerance;
        if (!isOver)
        {
            to = std::max(to - _duration, 0.0);
            _time = 0;
            _isStart = true;
        }
    }
    if (isOver)
        to = _duration;
    else if (isMoving)
        Pass(_time, to);
    _time = to;

    const int graph = _graphs;
    Process();
    for (std::size_t i = 0; i < _passed.size() && graph == _graphs; ++i)
        Tell(_passed[i]);
    const bool hasEnded = !_passed.empty() && _passed.back() == End;
    _passed.clear();
    // Stops just in the frame that reached the end, and not when a listener has already stopped or
    // restarted the director.
    if (graph == _graphs && isOver && hasEnded && _wrap != TimelineWrap::Hold)
        Stop();
}

void TimelineDirector::Tell(int signal)
{
    if (signal == End)
        return SceneManager::Guard(*this, "OnEnd", [this] { OnEnd(); });
    // A copy, since a reaction may replace the timeline before OnSignal gets the name.
    const std::string name = _timeline->signals[static_cast<std::size_t>(signal)].name;
    for (std::size_t i = 0; i < _reactions.size(); ++i)
        if (_reactions[i].signal == name)
            SceneManager::Guard(*this, "A signal's reaction", [&] { _reactions[i].calls(); });
    SceneManager::Guard(*this, "OnSignal", [&] { OnSignal(name); });
}

void TimelineDirector::SetReference(std::string_view name, Ref<Object> object)
{
    for (Reference& reference : _references)
        if (reference.name == name)
        {
            reference.object = object;
            return;
        }
    _references.push_back({std::string(name), object});
}

Ref<Object> TimelineDirector::Find(std::string_view name) const
{
    for (const Reference& reference : _references)
        if (reference.name == name)
            return reference.object;
    return {};
}

Ref<GameObject> TimelineDirector::OwnerOf(const Ref<Object>& object)
{
    if (auto* const component = dynamic_cast<Component*>(object.Get()))
        return component->GetGameObject();
    return dynamic_cast<GameObject*>(object.Get());
}

SceneEvent& TimelineDirector::ReactionTo(std::string_view signal)
{
    for (Reaction& reaction : _reactions)
        if (reaction.signal == signal)
            return reaction.calls;
    return _reactions.emplace_back(Reaction{std::string(signal), {}}).calls;
}
