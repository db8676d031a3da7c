#include "control/combat/first_person/FPObject.h"

#include "core/EditorGameSettings.h"
#include "creatures/Target.h"
#include "engine/time/Time.h"
#include "items/definitions/SavableItem.h"
#include "ui/audio/AudioSystem.h"

namespace Sundrift
{
REGISTER_TYPE(FPObject)
REGISTER_TYPE(FPWeaponBase)
REGISTER_TYPE(FPAnimationEvents)

void FPObject::On_Draw(Ref<Game::SavableItem> correspondingItem)
{
    _correspondingItem = std::move(correspondingItem);
    _isEnabled = true;
    _lastDrawTime = Time::Now();
    Draw.Send();
}

void FPObject::On_Holster()
{
    _isEnabled = false;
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
    Game::ItemProperty::Value* const durability =
        item ? item->GetProperty(Game::ItemProperty::Name::Durability) : nullptr;
    if (!durability)
        return;
    float& current = durability->Float.Current;
    current = EditorGameSettings::Instance()->BreakWeaponImmediately() ? 0 : current - 1;
    if (current <= 0)
        Game::AudioSystem::Instance()->PlayOnce(broken, GetTransform().Position());
    item->SetProperty(*durability);
}

void FPWeaponBase::TellHit(const Vector3& point, const Vector3& direction) const
{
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
