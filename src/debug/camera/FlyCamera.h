#pragma once

#include "engine/scene/Component.h"

namespace DebugRelated
{
// Flies the player through everything, steered like walking, wherever the view leads. Put it on the player's object.
class FlyCamera : public Component
{
public:
    float speed = 1;     // units a frame
    float fastSpeed = 2; // with Shift

    // Where the flight began, for those who end it where there is no ground.
    const Vector3& Start() const { return _start; }

    void OnEnable() override;
    void Update() override;
    void Describe(Fields& fields) override;

private:
    Vector3 _start{0, 0, 0};
};
} // namespace DebugRelated
