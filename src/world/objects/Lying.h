#pragma once

#include "engine/scene/Component.h"

namespace Game
{
// Leans a figure that falls on the slope below it, so that its body neither lies in the ground nor above it.
class Lying : public Component
{
public:
    void LieDown();
    void GetUp(); // also where it was put meanwhile

    void OnDisable() override;
    void Describe(Fields& fields) override;

private:
    Routine Lean(bool isDown);
    Quaternion Slope() const; // in the object's own space

    Ref<Transform> _figure;
    bool _isUnscaled = false; // leans while time stands still, too
};
} // namespace Game
