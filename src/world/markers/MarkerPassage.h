#pragma once

#include "engine/scene/Component.h"

class Transform;

namespace Game
{
// In the middle of an area that lies apart from the rest of its scene, as a cellar far below. From the one side,
// markers on the other side lead to the passage between them.
class MarkerPassage : public Component
{
public:
    // Where a marker of the place points for somebody who looks from the eye.
    Vector3 Lead(const Vector3& place, const Vector3& eye) const;

    void OnEnable() override;
    void OnDisable() override;
    void Describe(Fields& fields) override;

private:
    bool IsInside(const Vector3& place) const;

    Vector3 _size{100, 100, 100}; // of the area
    Ref<Transform> _wayIn;        // outside
    Ref<Transform> _wayOut;       // inside
};
} // namespace Game
