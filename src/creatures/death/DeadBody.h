#pragma once

#include "engine/scene/Component.h"

class Collider;
class Transform;

namespace Game
{
// Lets a dead creature sink into the ground, as it would vanish before one's eyes. Once its object is switched off, as
// in a pool, the body stands on the ground again.
class DeadBody : public Component
{
public:
    // For an object that will be gone in so many seconds. Of several calls the earliest end counts; an object without
    // this component stays where it is.
    static void SinkWithin(const Ref<GameObject>& object, float seconds);

    void OnEnable() override;
    void OnDisable() override;
    void Describe(Fields& fields) override;

private:
    Routine Sink(float seconds);
    float Depth() const;

    Ref<Transform> _body;
    Vector3 _place; // of the body, in life
    double _goneAt = 0;
    std::vector<Ref<Collider>> _colliders; // switched off while it sinks
};
} // namespace Game
