#pragma once

#include "engine/Application.h"

// Which time an animation runs by.
NAMED_ENUM(AnimationClock, Scaled, Unscaled, Physics)

// The base of what plays by itself while it is enabled: animators, single animations and timelines. All of them move
// once a frame after the updates and routines, in the order they were enabled; with the Physics clock, in each physics
// step. What starts during a frame gets no time of that frame.
class AnimatedComponent : public Component
{
public:
    void OnEnable() override;
    void OnDisable() override;

    AnimationClock GetClock() const { return _clock; }
    void SetClock(AnimationClock clock) { _clock = clock; }
    void SetUnscaled(bool isUnscaled) { _clock = isUnscaled ? AnimationClock::Unscaled : AnimationClock::Scaled; }
    // 1 is as made, 0 stands still but goes on showing the moment it is at.
    float Speed() const { return _speed; }
    void SetSpeed(float speed) { _speed = speed; }

    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

protected:
    // Time passes, with the speed not yet counted in.
    virtual void Advance(float seconds) = 0;
    // The time of the frame under way doesn't count.
    void StartClock();

private:
    friend class Animations;
    AnimationClock _clock = AnimationClock::Scaled;
    float _speed = 1;
    std::int64_t _startedIn = -1; // the frame
};

// Moves all animated components.
class Animations : public System
{
public:
    static constexpr int Order = 20;
    void StepPhysics(float seconds) override;
    void Animate() override;

private:
    friend class AnimatedComponent;
    template <class SecondsFor>
    void Run(SecondsFor secondsFor);

    std::vector<Ref<AnimatedComponent>> _enabled; // with gaps until the next run
};
