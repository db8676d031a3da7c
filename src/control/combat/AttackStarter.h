#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/SceneEvent.h"

class Animator;
class IWeaponInteractor;

// Makes the figure swing its weapon, or its bare hands, at each press that counts as a blow, and again and again while
// the press is held. A press shortly before the end of a swing strikes as soon as that is over; earlier ones are
// dropped.
class AttackStarter : public Component
{
public:
    bool CanAttack() const;
    bool IsStriking() const;
    void SetCooldown(float seconds);

    void Awake() override;
    void OnEnable() override;
    void Update() override;

private:
    void Strike();
    void Swing();

    float cooldown = 1;
    Ref<Animator> animator;
    Ref<IWeaponInteractor> weapon;
    double nextUseTime = 0;
    int _latestPress = 0;    // that asked for a blow
    bool _isWaiting = false; // for the end of the swing, as the press came a little too early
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
