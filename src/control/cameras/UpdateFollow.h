#pragma once

#include "engine/scene/GameObject.h"

namespace Vantor3D
{
// Keeps its object where another one is.
class UpdateFollow : public Component
{
public:
    Ref<Transform> toFollow;

    void LateUpdate() override { GetTransform().SetPositionAndRotation(toFollow->Position(), toFollow->Rotation()); }
    void Describe(Fields& fields) override { fields("toFollow", toFollow); }
};
} // namespace Vantor3D
