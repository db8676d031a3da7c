#pragma once

#include "engine/math/Vectors.h"
#include "engine/scene/Component.h"

namespace Game
{
class AudioIdentifier;
class OnceAudioThread;

namespace AI
{
// Plays the sound of a step after every few metres, one of several.
class Footsteps
{
public:
    void Begin(const Vector3& position) { _last = position; }
    void Walk(const Vector3& position);
    void Describe(Fields& fields);
    void DescribeThread(Fields& fields); // for behaviours whose steps have a thread of their own

private:
    Ref<AudioIdentifier> _sounds; // none: silent
    Ref<OnceAudioThread> _thread; // none: the sounds of steps aren't cut off
    float _stepSize = 1;          // metres
    Vector3 _last;
};

// Makes its object's steps audible however it is moved.
class HeardWalking : public Component
{
public:
    void OnEnable() override;
    void Update() override;
    void Describe(Fields& fields) override { _footsteps.Describe(fields); }

private:
    Footsteps _footsteps;
};
} // namespace AI
} // namespace Game
