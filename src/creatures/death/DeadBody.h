#pragma once

#include "engine/scene/Component.h"

class Collider;
class Transform;

namespace Game
{
// Lets a dead creature sink into the ground, so that players don't see it vanish. When its object is switched off, as
// in a pool, the body is put back onto the ground.
class DeadBody : public Component
{
public:
    // For an object that will be destroyed or pooled in so many seconds. After several calls, the earliest end counts.
    // Does nothing to an object without this component.
    static void SinkWithin(const Ref<GameObject>& object, float seconds);

    void OnEnable() override;
    void OnDisable() override;
    void Describe(Fields& fields) override;

private:
    Routine Sink(float seconds);
    float Depth() const;

    Ref<Transform> _body;
    Vector3 _place; // of the body, while alive
    double _goneAt = 0;
    std::vector<Ref<Collider>> _colliders; // switched off while it sinks
};
} // namespace Game
