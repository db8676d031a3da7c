#pragma once

#include "engine/scene/Component.h"

namespace DebugRelated
{
// Flies the player through everything in the direction of the view, with the walking controls. Add it to the player.
class FlyCamera : public Component
{
public:
    float speed = 1;     // units a frame
    float fastSpeed = 2; // with Shift

    // Where the flight began, so that a player without ground below can be put back there.
    const Vector3& Start() const { return _start; }

    void OnEnable() override;
    void Update() override;
    void Describe(Fields& fields) override;

private:
    Vector3 _start{0, 0, 0};
};
} // namespace DebugRelated
