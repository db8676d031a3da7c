/*
 * Plays one clip at a time on its object. Play chooses the clip and resets the state; Advance then
 * moves the time, collects the events it passed, writes the pose and calls those events. Time is
 * counted in plays of the clip, not in seconds.
 */
#include "engine/animation/Animation.h"

#include "engine/log/Log.h"

REGISTER_TYPE(Animation)

void Animation::Describe(Fields& fields)
{
    AnimatedComponent::Describe(fields);
    fields("clips", _clips);
    fields("playsOnEnable", _playsOnEnable);
    fields("followsClock", _followsClock);
}

void Animation::Methods(MethodList& list)
{
    AnimatedComponent::Methods(list);
    list("Play", &Animation::PlayByName);
    list("Stop", &Animation::Stop);
}

void Animation::OnEnable()
{
    AnimatedComponent::OnEnable();
    if (_playsOnEnable && !_clips.empty())
        Play(_clips.front());
}

void Animation::Play(std::string_view name)
{
    // An empty name matches the first clip that is set.
    for (const Ref<AnimationClip>& clip : _clips)
        if (clip && (name.empty() || clip->Name() == name))
            return Play(clip);
    Log::Error("The animation on \"" + Name() + "\" has no clip \"" + std::string(name) + "\"");
}

void Animation::Play(Ref<AnimationClip> clip)
{
    _clip = clip;
    _time = 0;
    // Starts as if the clip had been playing since time zero: at 7 seconds, a clip of 2 seconds
    // begins at 3.5 plays.
    if (_followsClock && clip)
        _time = (GetClock() == AnimationClock::Unscaled ? Time::UnscaledNow() : Time::Now()) / clip->length;
    _isStart = true;
    _isPlaying = bool(clip);
    StartClock();
}

void Animation::SetNormalizedTime(float plays)
{
    _time = plays;
    _isStart = true;
}

void Animation::Advance(float seconds)
{
    if (!_isPlaying || !_clip)
        return;
    if (!_bound || _bound->Clip() != _clip)
        _bound = std::make_unique<BoundClip>(GetGameObject(), *_clip);
    const double from = _time;
    // Half a second at speed 1 adds 0.25 to a clip of 2 seconds. The lower bound avoids dividing
    // by a zero length.
    _time += static_cast<double>(seconds) * Speed() / std::max(_clip->length, 1e-3f);
    // An advance of zero seconds leaves _isStart set for the first real movement.
    if (from != _time)
    {
        _events.Add(*_clip, from, _time, _isStart);
        _isStart = false;
    }
    const bool isOver = Speed() < 0 ? _time <= 1e-6 : _time >= 1 - 1e-6;
    if (!_clip->isLooping && Speed() != 0 && isOver)
        _isPlaying = false;
    _bound->Write(_clip->MomentAt(_time));
    // Comes last, so a handler that calls Play can't change the clip or time while they are still
    // in use above.
    _events.Call(*this, GetGameObject());
}
