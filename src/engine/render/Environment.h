#pragma once

#include "engine/render/Drawing.h"

// Sets the air and light of a scene when the scene begins. Code that changes them later, such as the cycle of day and
// night, sets Drawing::surroundings.
class Environment : public Component
{
public:
    Surroundings surroundings;

    void OnEnable() override { Drawing::Current().surroundings = surroundings; }
    void Describe(Fields& fields) override;
};
