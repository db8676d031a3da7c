#include "control/combat/AttackStarter.h"

#include "control/combat/IWeaponInteractor.h"
#include "control/input/PressDispatcher.h"
#include "core/ModelsSystem.h"
#include "engine/animation/Animator.h"
#include "engine/time/Time.h"

REGISTER_TYPE(AttackStarter)
REGISTER_TYPE(AttackAnimationCallbacks)

void AttackStarter::Awake()
{
    animator = GetComponent<Animator>();
    weapon = GetGameObject().GetComponentInChildren<IWeaponInteractor>(true);
}

void AttackStarter::OnEnable()
{
    Listen(Core::Model<Game::Models::PressDispatcher>()->OnBlow, &AttackStarter::Strike);
}

bool AttackStarter::CanAttack() const
{
    return Time::Now() >= nextUseTime && !weapon->RangedWeaponEquiped();
}

int AttackStarter::PressOfBlow() const
{
    return Time::Now() < nextUseTime ? _press : 0;
}

void AttackStarter::Strike()
{
    if (!CanAttack())
        return;
    _press = Core::Model<Game::Models::PressDispatcher>()->PressCount();
    nextUseTime = Time::Now() + cooldown;
    animator->SetTrigger("MeleeAttack");
}

void AttackAnimationCallbacks::Describe(Fields& fields)
{
    fields("onMeleeAttackStart", onMeleeAttackStart);
    fields("onMeleeAttack", onMeleeAttack);
    fields("onMeleeAttackEnd", onMeleeAttackEnd);
}

void AttackAnimationCallbacks::Methods(MethodList& list)
{
    Component::Methods(list);
    list("MeleeAttackStart", &AttackAnimationCallbacks::MeleeAttackStart);
    list("MeleeAttack", &AttackAnimationCallbacks::MeleeAttack);
    list("MeleeAttackEnd", &AttackAnimationCallbacks::MeleeAttackEnd);
}
