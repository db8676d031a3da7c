#pragma once

#include "engine/scene/Component.h"

// Turns the figure to where the camera looks.
class CharacterAiming : public Component
{
public:
    void Update() override;
    void Describe(Fields& fields) override { fields("turnSpeed", turnSpeed); }

private:
    float turnSpeed = 15;
};
