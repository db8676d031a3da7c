#include "control/combat/AttackStarter.h"

#include "control/combat/IWeaponInteractor.h"
#include "control/input/PlayerInput.h"
#include "control/player/PlayerEventHandler.h"
#include "core/Order.h"
#include "creatures/enemies/Dangers.h"
#include "engine/animation/Animator.h"
#include "engine/time/Time.h"

REGISTER_TYPE(AttackStarter, Order::AttackStarter)
REGISTER_TYPE(AttackAnimationCallbacks)

void AttackStarter::Awake()
{
    animator = GetComponent<Animator>();
    weapon = GetGameObject().GetComponentInChildren<IWeaponInteractor>(true);
    _player = GetGameObject().GetComponentInParent<Sundrift::PlayerEventHandler>();
}

bool AttackStarter::CanAttack() const
{
    // Who looks at a chest wants to open it, but not in a fight.
    return Time::Now() >= nextUseTime && !weapon->RangedWeaponEquiped() &&
           (_player->CanUseWeapon || Game::IsAnEnemyNear(GetTransform().Position()));
}

bool AttackStarter::IsHunting() const
{
    constexpr double habit = 1; // seconds after a swing
    return Time::Now() < nextUseTime + habit && PlayerInput::Instance()->MoveInput() != Vector2(0, 0);
}

void AttackStarter::Update()
{
    const Ref<PlayerInput> input = PlayerInput::Instance();
    const bool isHeld = input->AttackHeld();
    if (!(isHeld || input->NewTap()) || !CanAttack())
        return;
    if (isHeld)
        input->SpendPress();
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
