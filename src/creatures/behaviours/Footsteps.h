#pragma once

#include "engine/math/Vectors.h"
#include "engine/scene/Component.h"

namespace Game
{
class AudioIdentifier;
class OnceAudioThread;

namespace AI
{
// A step is heard after every few metres: one sound of several.
class Footsteps
{
public:
    void Begin(const Vector3& position) { _last = position; }
    void Walk(const Vector3& position);
    void Describe(Fields& fields);
    void DescribeThread(Fields& fields); // for who keeps its steps apart from its voice

private:
    Ref<AudioIdentifier> _sounds; // or none: silent
    Ref<OnceAudioThread> _thread; // or none: then each step sounds to its end
    float _stepSize = 1;          // metres
    Vector3 _last;
};

// Lets its object be heard wherever and however it walks.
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
