/*
 * Holds the state that a first-person object shares with its weapon classes: whether it is shown,
 * since when, and for which item. Drawing and holstering change that state first and then send a
 * message. The base weapon refuses both kinds of attack, so a derived class overrides those it
 * supports.
 */
#include "control/combat/first_person/FPObject.h"

#include "control/combat/HeldWeapon.h"
#include "creatures/Target.h"
#include "engine/time/Time.h"
#include "items/definitions/SavableItem.h"

namespace Sundrift
{
REGISTER_TYPE(FPObject)
REGISTER_TYPE(FPWeaponBase)
REGISTER_TYPE(FPAnimationEvents)

void FPObject::On_Draw(Ref<Game::SavableItem> correspondingItem)
{
    // Set before Draw is sent, so that its listeners already find the new item and the new time.
    _correspondingItem = std::move(correspondingItem);
    _isEnabled = true;
    _lastDrawTime = Time::Now();
    Draw.Send();
}

void FPObject::On_Holster()
{
    _isEnabled = false;
    // Listeners of Holster find no item any more; whoever needs it must take it before this call.
    _correspondingItem = nullptr;
    Holster.Send();
}

void FPObject::Describe(Fields& fields)
{
    fields("m_ObjectName", m_ObjectName);
    fields("m_TargetFOV", m_TargetFOV);
}

bool FPWeaponBase::TryAttackOnce(const Ref<Camera>&)
{
    return false;
}

bool FPWeaponBase::TryAttackContinuously(const Ref<Camera>&)
{
    return false;
}

void FPWeaponBase::WearItem(const Ref<Game::SavableItem>& item, AudioID broken)
{
    Game::WearItem(item, GetTransform().Position(), broken);
}

void FPWeaponBase::TellHit(const Vector3& point, const Vector3& direction) const
{
    // HitInfo is optional; without it the hit goes unreported.
    if (!HitInfo)
        return;
    HitInfo->SetHitPoint(point);
    HitInfo->SetHitDirection(direction);
    HitInfo->SetyKickback(_kickback);
}

void FPWeaponBase::Describe(Fields& fields)
{
    FPObject::Describe(fields);
    fields("IsCanBeUsed", IsCanBeUsed);
    fields("_kickback", _kickback);
}

void FPAnimationEvents::Methods(MethodList& list)
{
    Component::Methods(list);
    list("Hit", &FPAnimationEvents::SendHit);
    list("Woosh", &FPAnimationEvents::SendWoosh);
    list("Shell", &FPAnimationEvents::SendShell);
}
} // namespace Sundrift
