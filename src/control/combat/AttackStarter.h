#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/SceneEvent.h"

class Animator;
class IWeaponInteractor;

// Each press that is meant as a blow makes the figure swing what it holds, or its bare hands, and again as long as it
// is held. Presses that come too early are dropped.
class AttackStarter : public Component
{
public:
    bool CanAttack() const;
    void SetCooldown(float seconds) { cooldown = seconds; }

    void Awake() override;
    void OnEnable() override;

private:
    void Strike();

    float cooldown = 1;
    Ref<Animator> animator;
    Ref<IWeaponInteractor> weapon;
    double nextUseTime = 0;
};

// What the clips of a swing call at its start, at the moment of the blow, and at its end.
class AttackAnimationCallbacks : public Component
{
public:
    void MeleeAttackStart(int) { onMeleeAttackStart(); }
    void MeleeAttack() { onMeleeAttack(); }
    void MeleeAttackEnd() { onMeleeAttackEnd(); }

    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

private:
    SceneEvent onMeleeAttackStart, onMeleeAttack, onMeleeAttackEnd;
};
