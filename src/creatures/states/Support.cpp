/*
 * Small helpers that work independently of each other. One eases a sphere collider towards the
 * radius and centre of the present stance, a little in each frame. The others wait for events that
 * they subscribe to when enabled: one follows the player from death to revival, the other looks at
 * a body's loot when it is closed.
 */
#include "core/ModelsSystem.h"
#include "core/Order.h"
#include "core/state_machine/StateProcessor.h"
#include "creatures/states/Targets.h"
#include "engine/math/Math.h"
#include "engine/physics/Collider.h"
#include "engine/time/Time.h"
#include "items/world/LootObject.h"
#include "vitals/death/PlayerDeathModel.h"
#include "vitals/health/PlayerHealthModel.h"

// Components that some creatures have beside their states.
namespace Game::StateMachine
{

// The collider of a creature that can stand up on two legs.
class ChangeCollider : public Component
{
public:
    float TargetSize() const { return _is2Legs->IsTrue() ? _size2Legs : _size4Legs; }
    float TargetZPos() const { return _is2Legs->IsTrue() ? _zPos2Legs : _zPos4Legs; }

    void Update() override
    {
        // One step limits both changes: with _changeSpeed 2 and a frame of 0.02 seconds, radius
        // and centre each move by at most 0.04. Either may arrive first.
        const float step = _changeSpeed * Time::DeltaTime();
        const float radius = Math::MoveTowards(_sphereCollider->Radius(), TargetSize(), step);
        // Once the wanted radius is reached the values are equal, and the collider isn't written
        // to any more. The centre is treated likewise below.
        if (radius != _sphereCollider->Radius())
            _sphereCollider->SetRadius(radius);
        Vector3 center = _sphereCollider->Center();
        center.z = Math::MoveTowards(center.z, TargetZPos(), step);
        if (center != _sphereCollider->Center())
            _sphereCollider->SetCenter(center);
    }
    void Describe(Fields& fields) override
    {
        fields("_is2Legs", _is2Legs);
        fields("_sphereCollider", _sphereCollider);
        fields("_size2Legs", _size2Legs);
        fields("_zPos2Legs", _zPos2Legs);
        fields("_size4Legs", _size4Legs);
        fields("_zPos4Legs", _zPos4Legs);
        fields("_changeSpeed", _changeSpeed);
    }

private:
    Ref<Core::StateMachine::ConditionBase> _is2Legs;
    Ref<SphereCollider> _sphereCollider;
    float _size2Legs = 0, _zPos2Legs = 0, _size4Legs = 0, _zPos4Legs = 0;
    float _changeSpeed = 0; // metres a second
};
REGISTER_TYPE(ChangeCollider, Order::GameUpdate)

// Applies an effect when the player comes back to life after the creature has killed him.
class TargetIsDie : public Component
{
public:
    const Ref<IHealth>& Health() const { return _health; }
    // Switches off the whole object that holds the state processor, not just the processor.
    void FreezeAI() { _stateProcessor->GetGameObject().SetActive(false); }
    void UnfreezeAI() { _stateProcessor->GetGameObject().SetActive(true); }

    void OnEnable() override { Watch(); }
    void Describe(Fields& fields) override
    {
        fields("_targetDetection", _targetDetection);
        fields("_stateNext", _stateNext);
        fields("_dieTargeteffct", _dieTargeteffct);
        fields("_stateProcessor", _stateProcessor);
    }
    static void Methods(MethodList& list)
    {
        Component::Methods(list);
        list("FreezeAI", &TargetIsDie::FreezeAI);
        list("UnfreezeAI", &TargetIsDie::UnfreezeAI);
    }

private:
    bool IsPlayer() const
    {
        // The detection returns nothing for a target that is switched off, so a player who is
        // switched off doesn't count here.
        const Ref<Target> target = _targetDetection->Target();
        return target && target->ID() == TargetID::Player;
    }
    void Watch()
    {
        // This method runs again at each change of target. Dropping the old subscriptions first
        // keeps the handlers from piling up, and ends the watch on the player's health when the
        // new target is somebody else.
        StopListening();
        Listen(_targetDetection->OnChangeTarget, &TargetIsDie::Watch);
        if (!IsPlayer())
            return;
        _health = Core::Model<Models::PlayerHealthModel>();
        Listen(_health->OnDeath, &TargetIsDie::OnDeath);
    }
    void OnDeath()
    {
        // This drops the subscription to target changes as well. If the creature loses or changes
        // its target while the player is dead, the wait for the revival goes on.
        StopListening();
        const Ref<Models::PlayerDeathModel> death = Core::Model<Models::PlayerDeathModel>();
        Listen(death->OnRevival, &TargetIsDie::OnRevival);
        // Whichever event comes first leads to Watch(), which drops both subscriptions, so one
        // death gives one effect.
        Listen(death->OnRevivalPrelim, &TargetIsDie::OnRevival);
    }
    void OnRevival()
    {
        // Comes before the effect, so that a target set by the effect is already noticed.
        Watch();
        _dieTargeteffct->Apply();
    }

    Ref<TargetDetection> _targetDetection;
    Ref<Core::StateMachine::State> _stateNext;
    Ref<Core::StateMachine::EffectBase> _dieTargeteffct;
    Ref<Core::StateMachine::StateProcessor> _stateProcessor;
    Ref<IHealth> _health; // of the watched target
};
REGISTER_TYPE(TargetIsDie)

// Prevents an empty body from being searched again.
class DisableLootContainerWhenEmpty : public Component
{
public:
    void OnEnable() override { Listen(_lootObject->OnClose, &DisableLootContainerWhenEmpty::OnClose); }
    void Describe(Fields& fields) override
    {
        fields("_lootContainerObject", _lootContainerObject);
        fields("_lootObject", _lootObject);
    }

private:
    void OnClose()
    {
        // Looked at only on closing, so a body with something left in it can be opened again.
        if (_lootObject->IsEmpty())
            _lootContainerObject->SetActive(false);
    }

    Ref<GameObject> _lootContainerObject;
    Ref<LootObject> _lootObject;
};
REGISTER_TYPE(DisableLootContainerWhenEmpty)
} // namespace Game::StateMachine
