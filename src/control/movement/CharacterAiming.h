#pragma once

#include "engine/scene/Component.h"

class AttackStarter;
class ThirdPersonMeleeDamager;

// Turns the figure to where the camera looks, and to a foe at its side while it strikes at him.
class CharacterAiming : public Component
{
public:
    void Awake() override;
    void Update() override;
    void Describe(Fields& fields) override { fields("turnSpeed", turnSpeed); }

private:
    Vector3 Ahead() const;

    float turnSpeed = 15;
    Ref<AttackStarter> _attack;
    Ref<ThirdPersonMeleeDamager> _blow;
};
