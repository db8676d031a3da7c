#pragma once

#include "engine/scene/Component.h"

namespace Game
{
// Points of a scene for general use, such as the places where enemies appear.
class ScenePoints : public Component
{
public:
    const std::vector<Ref<Transform>>& Points() const { return _points; }
    void Describe(Fields& fields) override { fields("_points", _points); }

private:
    std::vector<Ref<Transform>> _points;
};
} // namespace Game
