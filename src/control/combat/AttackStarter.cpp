/*
 * Turns presses into swings that are at least a cooldown apart. Strike swings at once if it can,
 * or else may leave the press waiting for Update to take up when the time has come. Both ways end
 * in Swing, which sets the next time and triggers the animation.
 */
#include "control/combat/AttackStarter.h"

#include "control/combat/IWeaponInteractor.h"
#include "control/input/PlayerInput.h"
#include "control/input/PressDispatcher.h"
#include "core/ModelsSystem.h"
#include "engine/animation/Animator.h"
#include "engine/time/Time.h"

using namespace Game::Models;

REGISTER_TYPE(AttackStarter)
REGISTER_TYPE(AttackAnimationCallbacks)

void AttackStarter::Awake()
{
    animator = GetComponent<Animator>();
    weapon = GetGameObject().GetComponentInChildren<IWeaponInteractor>(true);
}

void AttackStarter::OnEnable()
{
    Listen(Core::Model<PressDispatcher>()->OnBlow, &AttackStarter::Strike);
}

void AttackStarter::Update()
{
    // The exchange comes after the time check, or the press would be lost while the swing still
    // runs. It comes before the last two checks, so a press that fails them is dropped.
    if (_isWaiting && Time::Now() >= nextUseTime && std::exchange(_isWaiting, false) && CanAttack() &&
        PlayerInput::Instance()->IsFree())
        Swing();
}

void AttackStarter::SetCooldown(float seconds)
{
    // Counts from the next swing on, as nextUseTime stays unchanged.
    cooldown = seconds;
    _isWaiting = false; // it was meant for the weapon that he held
}

bool AttackStarter::CanAttack() const
{
    return !IsStriking() && !weapon->RangedWeaponEquiped();
}

bool AttackStarter::IsStriking() const
{
    return Time::Now() < nextUseTime;
}

void AttackStarter::Strike()
{
    constexpr double early = 0.4; // seconds; hands that click in time with the swings are that much too early at times
    const int press = Core::Model<PressDispatcher>()->PressCount();
    // Noted even when a swing follows, so that holding the same press isn't taken for a new one
    // later.
    const bool isNew = std::exchange(_latestPress, press) != press;
    // With a swing at 10.0 and a cooldown of 1, a new press at 10.7 waits, while one at 10.5 is
    // dropped.
    if (CanAttack())
        Swing();
    else
        _isWaiting |= isNew && nextUseTime - Time::Now() <= early;
}

void AttackStarter::Swing()
{
    _isWaiting = false;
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
    // Called by its full name, as this function hides the base class's one.
    Component::Methods(list);
    list("MeleeAttackStart", &AttackAnimationCallbacks::MeleeAttackStart);
    list("MeleeAttack", &AttackAnimationCallbacks::MeleeAttack);
    list("MeleeAttackEnd", &AttackAnimationCallbacks::MeleeAttackEnd);
}
