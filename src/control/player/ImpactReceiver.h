#pragma once

#include "engine/input/WindowEvents.h"
#include "engine/scene/Component.h"

class CharacterController;

// Pushes its character away, with a force that fades.
class ImpactReceiver : public Component
{
public:
    // Never downwards.
    void AddImpact(const Vector3& direction, float force);
    void AddImpact() { AddImpact(dir, force); } // with the values that designers have set
    void Reset() { _impact = {}; }

    void Start() override;
    void Update() override;
    void Describe(Fields& fields) override;

private:
    bool useDebugButton = false; // a key tries it out
    Key debugButton = Key::I;
    Vector3 dir{-1, 0, 0};
    float force = 1;
    float _mass = 3;
    Vector3 _impact;
    Ref<CharacterController> _character;
};
