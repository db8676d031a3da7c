#pragma once

#include "engine/scene/Component.h"

namespace DebugRelated
{
// Flies the object that it is put on, through everything, steered like the player.
class FlyCamera : public Component
{
public:
    float speed = 1;      // units a frame
    float fastSpeed = 2;  // with Shift
    float mouseSpeed = 4; // degrees a frame

    void OnEnable() override;
    void Update() override;
    void Describe(Fields& fields) override;

private:
    Vector3 _angles{0, 0, 0};
};
} // namespace DebugRelated
