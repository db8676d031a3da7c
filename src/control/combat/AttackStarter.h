#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/SceneEvent.h"

class Animator;
class IWeaponInteractor;
namespace Sundrift
{
class PlayerEventHandler;
}

// A tap makes the figure swing what it holds, or its bare hands, and who holds on swings on. Taps that come too early
// are dropped.
class AttackStarter : public Component
{
public:
    bool CanAttack() const;
    bool IsHunting() const; // he has just struck and goes on, as one does behind a rabbit
    void SetCooldown(float seconds) { cooldown = seconds; }

    void Awake() override;
    void Update() override;

private:
    float cooldown = 1;
    Ref<Animator> animator;
    Ref<IWeaponInteractor> weapon;
    Ref<Sundrift::PlayerEventHandler> _player;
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
