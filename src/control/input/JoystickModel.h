/*
 * Holds the pull of the stick, so that the code that reads the finger and the code that moves knob
 * and player share one value.
 */
#pragma once

#include "engine/object/Event.h"
#include "engine/scene/Component.h"

namespace Game::Models
{
// Where the knob of the on-screen stick is pulled.
class JoystickModel : public Component
{
public:
    Vector2 Axes{0, 0}; // within the radius
    // With a radius of 50, a pull of (30, 40) gives (0.6, 0.8). The radius must not be zero.
    Vector2 AxesNormalized() const { return Axes / _radius; }
    void SetAxes(float x, float y) { Axes = {x, y}; }
    void SetDefaultAxes() { Axes = {0, 0}; }

    float Radius() const { return _radius; }
    float SmoothAxes() const { return _smoothAxes; }
    float SmoothJoystick() const { return _smoothJoystick; }

    void Interact() { OnInteract(); }
    Event<> OnInteract;

    void Describe(Fields& fields) override;

private:
    float _radius = 1;
    float _smoothAxes = 10;
    float _smoothJoystick = 0.5f;
};
} // namespace Game::Models
