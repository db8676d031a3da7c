#pragma once

#include "engine/math/Math.h"
#include "engine/object/Fields.h"

namespace Sundrift
{
// How far the held object lags behind when the player looks around.
struct Sway
{
    Vector2 Value{0, 0};
    bool Enabled = true;
    Vector2 Magnitude{1, 1};
    float LerpSpeed = 5; // per second

    void CalculateSway(const Vector2& input, float deltaTime)
    {
        if (Enabled)
            Value = Math::Lerp(Value, input * Magnitude, LerpSpeed * deltaTime);
    }
    Sway GetClone() const { return *this; }
    void Describe(Fields& fields)
    {
        fields("Enabled", Enabled);
        fields("Magnitude", Magnitude);
        fields("LerpSpeed", LerpSpeed);
    }
};
} // namespace Sundrift
