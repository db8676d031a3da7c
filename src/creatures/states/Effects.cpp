/*
 * Changes a creature or the game when a state machine passes from one state to another. Describe
 * fills in the objects concerned and the values to set, and Apply acts on them. Effects with a
 * fixed value can be repeated without further change, while the two whose names begin with Change
 * flip what they find, so a second Apply undoes the first. DestroyRootAfterDelayEffect needs its
 * own component to stay active after Apply has returned, because its routine runs there.
 */
#include "core/ids/PurchaseID.h"
#include "core/ModelsSystem.h"
#include "core/state_machine/StateProcessor.h"
#include "creatures/death/DeadBody.h"
#include "creatures/states/Targets.h"
#include "engine/physics/Collider.h"
#include "services/purchases/PurchasesModel.h"

// Effects of a creature's transitions from one state to another.
namespace Game::StateMachine::Effects
{
using Core::StateMachine::EffectBase;
using Core::StateMachine::State;
using Core::StateMachine::StateProcessor;
using Core::States::Parametrs::BoolParametr;

// Its parameter can be read by IsTrueBoolParametrCondition, which lets a transition influence
// later ones.
class SetBoolEffect : public EffectBase
{
public:
    void Apply() override { _boolParametr->SetValue(_value); }
    void Describe(Fields& fields) override
    {
        fields("_boolParametr", _boolParametr);
        fields("_value", _value);
    }

private:
    Ref<BoolParametr> _boolParametr;
    bool _value = false;
};
REGISTER_TYPE(SetBoolEffect)

// Makes the creature turn to a certain target, or to none if none is set.
class SetTargetEffect : public EffectBase
{
public:
    // The target is looked up once, at the transition: if _target finds another one later, the
    // creature isn't told. Nothing found has the same result as no _target, as null is passed on
    // in both cases.
    void Apply() override { _targetDetection->SetTarget(_target ? _target->Target() : nullptr); }
    void Describe(Fields& fields) override
    {
        fields("_target", _target);
        fields("_targetDetection", _targetDetection);
    }

private:
    Ref<TargetBase> _target;
    Ref<TargetDetection> _targetDetection;
};
REGISTER_TYPE(SetTargetEffect)

class TransitionToStateEffect : public EffectBase
{
public:
    // Names the next state directly, so no condition is asked here. The processor may belong to
    // another state machine than the one that applies the effect.
    void Apply() override { _stateProcessor->TransitionTo(_state); }
    void Describe(Fields& fields) override
    {
        fields("_stateProcessor", _stateProcessor);
        fields("_state", _state);
    }

private:
    Ref<StateProcessor> _stateProcessor;
    Ref<State> _state;
};
REGISTER_TYPE(TransitionToStateEffect)

class SetActivationBehaviorEffect : public EffectBase
{
public:
    void Apply() override
    {
        for (const Ref<Component>& behaviour : _behaviours)
            behaviour->SetEnabled(_isActive);
    }
    void Describe(Fields& fields) override
    {
        fields("_isActive", _isActive);
        fields("_behaviours", _behaviours);
    }

private:
    bool _isActive = false;
    std::vector<Ref<Component>> _behaviours;
};
REGISTER_TYPE(SetActivationBehaviorEffect)

class ChangeActivationBehaviorEffect : public EffectBase
{
public:
    void Apply() override
    {
        for (const Ref<Component>& behaviour : _behaviours)
            behaviour->SetEnabled(!behaviour->IsEnabled());
    }
    void Describe(Fields& fields) override { fields("_behaviours", _behaviours); }

private:
    std::vector<Ref<Component>> _behaviours;
};
REGISTER_TYPE(ChangeActivationBehaviorEffect)

class SetColliderEffect : public EffectBase
{
public:
    void Apply() override
    {
        for (const Ref<Collider>& collider : _colliders)
            collider->SetEnabled(_setActive);
    }
    void Describe(Fields& fields) override
    {
        fields("_setActive", _setActive);
        fields("_colliders", _colliders);
    }

private:
    bool _setActive = false;
    std::vector<Ref<Collider>> _colliders;
};
REGISTER_TYPE(SetColliderEffect)

class ChangeVisibleObjectsEffect : public EffectBase
{
public:
    void Apply() override
    {
        for (const Ref<GameObject>& object : _objects)
            object->SetActive(!object->IsActiveSelf());
    }
    void Describe(Fields& fields) override { fields("_objects", _objects); }

private:
    std::vector<Ref<GameObject>> _objects;
};
REGISTER_TYPE(ChangeVisibleObjectsEffect)

class DestroyObjectEffect : public EffectBase
{
public:
    void Apply() override
    {
        // Both calls get the same time, so the body is sinking while the destruction is pending.
        // With 10, the object is gone ten seconds after the transition, even if this effect is
        // deactivated meanwhile.
        DeadBody::SinkWithin(_object, _time);
        Destroy(_object, _time);
    }
    void Describe(Fields& fields) override
    {
        fields("_object", _object);
        fields("_time", _time);
    }

private:
    Ref<GameObject> _object;
    float _time = 0; // seconds
};
REGISTER_TYPE(DestroyObjectEffect)

// The same, unless the effect's own object is deactivated first.
class DestroyRootAfterDelayEffect : public EffectBase
{
public:
    void Apply() override { StartRoutine(DestroyRoot()); }
    void Describe(Fields& fields) override
    {
        fields("_duration", _duration);
        fields("_root", _root);
    }

private:
    // The wait belongs to this component and ends with it, so a root that is deactivated before
    // the time is up, along with this effect below it, isn't destroyed. Sinking starts before the
    // wait, as it has to fill the same time.
    Routine DestroyRoot()
    {
        DeadBody::SinkWithin(_root, _duration);
        co_await Seconds(_duration);
        Destroy(_root);
    }

    float _duration = 0; // seconds
    Ref<GameObject> _root;
};
REGISTER_TYPE(DestroyRootAfterDelayEffect)

class PurchaseEffect : public EffectBase
{
public:
    // The ID is handed over as it is, at each transition, even if it is None; what follows is up
    // to the model.
    void Apply() override { Core::Model<Models::PurchasesModel>()->Purchase(_purchaseID); }
    void Describe(Fields& fields) override { fields("_purchaseID", _purchaseID); }

private:
    PurchaseID _purchaseID = PurchaseID::None;
};
REGISTER_TYPE(PurchaseEffect)
} // namespace Game::StateMachine::Effects
