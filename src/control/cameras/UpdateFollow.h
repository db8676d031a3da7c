#pragma once

#include "engine/scene/GameObject.h"

namespace Vantor3D
{
// Keeps its object at the place of another one.
class UpdateFollow : public Component
{
public:
    Ref<Transform> toFollow;

    void LateUpdate() override { GetTransform().SetPositionAndRotation(toFollow->Position(), toFollow->Rotation()); }
    void Describe(Fields& fields) override { fields("toFollow", toFollow); }
};
} // namespace Vantor3D
