/*
 * Turns a call from the attack's clip into a sound, damage and events. The condition gates all of
 * it, and the target is read only after the sound, so a blow that meets nobody is still heard.
 * Aim() reads the same target source, while Damage() takes its amount from a provider or from the
 * component's own field.
 */
#include "creatures/states/Hit.h"

#include "control/combat/IDamageable.h"
#include "core/IHealth.h"
#include "engine/Application.h"
#include "engine/log/Log.h"
#include "engine/math/Random.h"
#include "ui/audio/AudioSystem.h"

namespace Game::StateMachine
{
REGISTER_TYPE(Hit)

void Hit::DoDamage()
{
    if (!_attackCondition->IsTrue())
        return;
    if (!_audioIDs.empty())
        AudioSystem::Instance()->PlayOnce(
            Application::Current().GetRandom().Element(_audioIDs), _mouth->GetTransform().Position());
    const Ref<Target> target = _targetDetection ? _targetDetection->Target() : nullptr;
    if (!target)
        return;
    const GameObject& object = target->GetGameObject();
    // Parents are searched too, so the target may sit on a child of the object that takes the
    // damage.
    if (const Ref<IDamageable> damageable = object.GetComponentInParent<IDamageable>())
    {
        damageable->Damage(Damage(), StrikerFor(*target, *this));
        OnTargetDamaged(target);
    }
    // Read after the damage, so that the blow that kills is the one that reports the kill.
    const Ref<IHealth> health = HealthOf(*target);
    if (health && health->IsDead())
        OnKillTarget(target);
}

std::optional<BlowAim> Hit::Aim()
{
    return AimAt(_targetDetection ? _targetDetection->Target() : nullptr, _reach);
}

float Hit::Damage() const
{
    const auto* const provider =
        useDamageValueProvider
            ? dynamic_cast<Core::Providers::IDamageValueProvider*>(_damageValueProviderScriptable.Get())
            : nullptr;
    // An empty reference or an object of another type gives a null cast, and then _damage counts.
    return provider ? provider->DamageValue() : _damage;
}

void Hit::Configurate(const Ref<AI::Behaviours::Kraken::KrakenConfig>& config)
{
    if (useDamageValueProvider)
        _damageValueProviderScriptable = config;
    else
        Log::Error("Can`t configure component. Check settings");
}

void Hit::Describe(Fields& fields)
{
    fields("useDamageValueProvider", useDamageValueProvider);
    fields("_damageValueProviderScriptable", _damageValueProviderScriptable);
    fields("_damage", _damage);
    fields("_reach", _reach);
    fields("_attackCondition", _attackCondition);
    fields("_targetDetection", _targetDetection);
    fields("_audioIDs", _audioIDs);
    fields("_mouth", _mouth);
}

void Hit::Methods(MethodList& list)
{
    Component::Methods(list);
    list("OnAnimationDamage", &Hit::DoDamage);
}
} // namespace Game::StateMachine
