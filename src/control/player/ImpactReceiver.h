#pragma once

#include "engine/scene/Component.h"

class CharacterController;

// Pushes its character away, with a force that fades.
class ImpactReceiver : public Component
{
public:
    // Never downwards.
    void AddImpact(const Vector3& direction, float force);
    void Reset() { _impact = {}; }

    void Start() override;
    void Update() override;
    void Describe(Fields& fields) override { fields("mass", _mass); }

private:
    float _mass = 3;
    Vector3 _impact;
    Ref<CharacterController> _character;
};
