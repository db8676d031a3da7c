#pragma once

#include "engine/Application.h"

// The clock that an animation follows.
NAMED_ENUM(AnimationClock, Scaled, Unscaled, Physics)

// The base of components that play by themselves while they are enabled: animators, single animations and timelines.
// All of them move once a frame after the updates and routines, in the order they were enabled; with the Physics clock,
// in each physics step. An animation that starts during a frame gets none of that frame's time.
class AnimatedComponent : public Component
{
public:
    void OnEnable() override;
    void OnDisable() override;

    AnimationClock GetClock() const { return _clock; }
    void SetClock(AnimationClock clock) { _clock = clock; }
    void SetUnscaled(bool isUnscaled) { _clock = isUnscaled ? AnimationClock::Unscaled : AnimationClock::Scaled; }
    // 1 plays as recorded; 0 stands still but goes on showing its current moment.
    float Speed() const { return _speed; }
    void SetSpeed(float speed) { _speed = speed; }

    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

protected:
    // Moves on by this much time; Speed() isn't applied yet.
    virtual void Advance(float seconds) = 0;
    // Starts counting time with the next frame; the current one doesn't count.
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
