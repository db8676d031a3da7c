/*
 * Turns contacts and hits into activations. TriggerActivator hears the enter event of a trigger
 * model, checks that the collider belongs to the wanted kind of target and runs its activator, on
 * every such entry. DamageActivator receives hits through the damage interface and raises its
 * bound event once, then ignores hits until it is reset.
 */
#include "control/combat/IDamageable.h"
#include "control/player/PlayerEventHandler.h"
#include "core/ModelsSystem.h"
#include "creatures/Target.h"
#include "engine/physics/Collider.h"
#include "engine/scene/SceneEvent.h"
#include "ui/audio/AudioIdentifier.h"
#include "ui/audio/AudioSystem.h"
#include "world/activators/ColliderTriggerModel.h"
#include "world/activators/ObjectsActivator.h"

namespace Game
{
REGISTER_TYPE(ColliderTriggerModel)

// Sets off an activator when a target of one kind walks into a zone.
class TriggerActivator : public Component
{
public:
    const Ref<ColliderTriggerModel>& ActivateCollider() const { return _activateCollider; }
    TargetID ActivatingTargetId() const { return _activatingTargetId; }

    void OnEnable() override { Listen(_activateCollider->OnEnteredTrigger, &TriggerActivator::OnEntered); }
    void Describe(Fields& fields) override
    {
        fields("_activateCollider", _activateCollider);
        fields("_activatingTargetId", _activatingTargetId);
        fields("_activator", _activator);
    }

private:
    void OnEntered(Collider& collider)
    {
        // Colliders without a target component, such as scenery, are ignored.
        if (const auto target = collider.GetComponent<Target>(); target && target->ID() == _activatingTargetId)
            _activator->Activate(false);
    }

    Ref<ColliderTriggerModel> _activateCollider;
    TargetID _activatingTargetId = TargetID::None;
    Ref<ObjectsActivator> _activator;
};
REGISTER_TYPE(TriggerActivator)

// Calls the methods that designers bind to it at the first hit it takes.
class DamageActivator : public Component, public IDamageable
{
public:
    // Neither the amount nor the source of the damage matters; a hit of 0 counts too.
    void Damage(float, Ref<GameObject>) override
    {
        const auto player = Core::Model<Sundrift::PlayerEventHandler>();
        // A hit dropped because of the range weapon setting doesn't set _triggered, so a later hit
        // can still set it off.
        if (_triggered || (_ignoreRangeWeapon && player->PlayerShootSomething))
            return;
        // Only the first of the identifier's sounds is used. Without an identifier, or with an
        // empty list, the hit is silent but still counts.
        if (_audioIdentifier && !_audioIdentifier->AudioID().empty())
            AudioSystem::Instance()->PlayOnce(_audioIdentifier->AudioID().front());
        _onDamaged();
        _triggered = true;
    }
    void Reset() { _triggered = false; } // the next hit counts again

    // Looked up once, so the identifier has to be on this object by the time it wakes.
    void Awake() override { _audioIdentifier = GetComponent<AudioIdentifier>(); }
    void Describe(Fields& fields) override
    {
        fields("_onDamaged", _onDamaged);
        fields("_ignoreRangeWeapon", _ignoreRangeWeapon);
    }
    static void Methods(MethodList& list)
    {
        Component::Methods(list);
        // Registered by name so that a scene can call it to arm the object again.
        list("Reset", &DamageActivator::Reset);
    }

private:
    SceneEvent _onDamaged;
    bool _ignoreRangeWeapon = false;
    bool _triggered = false;
    Ref<AudioIdentifier> _audioIdentifier; // may be none
};
REGISTER_TYPE(DamageActivator)
} // namespace Game
