#pragma once

#include "engine/scene/Component.h"

class AttackStarter;
class Collider;
class ThirdPersonMeleeDamager;

// Turns the figure to where the camera looks, and to what stands at its side while it strikes at that.
class CharacterAiming : public Component
{
public:
    void Awake() override;
    void Update() override;
    void Describe(Fields& fields) override { fields("turnSpeed", turnSpeed); }

private:
    Vector3 Ahead() const;
    Ref<Collider> Goal() const;

    float turnSpeed = 15;
    Ref<AttackStarter> _attack;
    Ref<ThirdPersonMeleeDamager> _blow;
};
