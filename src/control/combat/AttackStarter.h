#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/SceneEvent.h"

class Animator;
class IWeaponInteractor;

// Makes the figure swing its weapon, or its bare hands, at each press that counts as a blow, and again and again while
// the press is held. Presses that come too early are dropped.
class AttackStarter : public Component
{
public:
    bool CanAttack() const;
    int PressOfBlow()
        const; // the press by which the figure strikes now, as PressDispatcher counts them; 0 if it doesn't
    void SetCooldown(float seconds) { cooldown = seconds; }

    void Awake() override;
    void OnEnable() override;

private:
    void Strike();

    float cooldown = 1;
    Ref<Animator> animator;
    Ref<IWeaponInteractor> weapon;
    double nextUseTime = 0;
    int _press = 0;
};

// The animation clips of a swing call these at its start, at the moment of the blow, and at its end.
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
