#pragma once

#include "engine/animation/AnimationClip.h"
#include "engine/animation/TimelineDirector.h"

// Switches an object on while a clip lasts and off between clips. The object stays as it is when the timeline stops.
class ActivationMixer : public MixerOf<TimelineClip>
{
public:
    void ProcessFrame() override;
};
class ActivationTrack : public TrackOf<ActivationMixer>
{
};

struct AnimationTrackClip : TimelineClip
{
    Ref<AnimationClip> clip;
    float clipIn = 0; // seconds of the clip that are left out at its start
    float speed = 1;

    void Describe(Fields& fields);
};

// Plays animation clips on an object, with their events.
class AnimationMixer : public MixerOf<AnimationTrackClip>
{
public:
    void ProcessFrame() override;
    void Pass(double from, double to, bool isStart) override;

private:
    std::vector<std::unique_ptr<BoundClip>> _bound; // one for each of Clips()
    PassedEvents _events;
};
class AnimationTrack : public TrackOf<AnimationMixer>
{
};
