#pragma once

#include "engine/math/Vectors.h"
#include "engine/scene/Component.h"

// Values that a creature's behaviours, conditions and effects share. Each is a component of its own.
namespace Core::States::Parametrs
{
class ParametrBase : public Component
{
};

class BoolParametr : public ParametrBase
{
public:
    bool Bool = false;
    void SetValue(bool value) { Bool = value; }
};

class FloatParametr : public ParametrBase
{
public:
    float Float = 0;
    void SetValue(float value) { Float = value; }
};

class PositionParametr : public ParametrBase
{
public:
    Vector3 Position;
};

// A timer that only advances when another component ticks it.
class TimerBase : public ParametrBase
{
public:
    float Passed = 0; // seconds
    void ResetTimer() { Passed = 0; }
    void Tick(float time) { Passed += time; }
};
} // namespace Core::States::Parametrs
