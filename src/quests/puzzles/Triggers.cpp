/*
 * Provides the switches that mechanisms listen to: a base that holds the on/off state, a plate
 * that is on while bodies rest in its zone, and a button that flips when hit. Events from the zone
 * or from damage end in UseTrigger, which picks the new state and hands it to SetIsActive. That
 * stores it, moves the visible part and tells the listeners.
 */
#include "quests/puzzles/Triggers.h"

#include "control/combat/AttackStarter.h"
#include "control/combat/IDamageable.h"
#include "control/input/PressDispatcher.h"
#include "core/ModelsSystem.h"
#include "engine/physics/Collider.h"
#include "engine/tween/Tween.h"
#include "world/activators/ColliderTriggerModel.h"

namespace Game::Puzzles
{
REGISTER_TYPE(TriggerBase)

void TriggerBase::UseTrigger()
{
    SetIsActive(!isActive);
}

void TriggerBase::SetIsActive(bool value)
{
    // With useOnce, the first call fixes the state for good, even if it sets the value that was
    // there already.
    if (useOnce && isUsed)
        return;
    isUsed = true;
    // Stored before the events, since mechanisms read the state again when they are told. There is
    // no test for an unchanged value: a second body on a plate raises both events again with the
    // state still on.
    isActive = value;
    UpdateTriggerView();
    OnIsActiveChanged();
    OnUse();
}

void TriggerBase::Describe(Fields& fields)
{
    fields("isActive", isActive);
    fields("useOnce", useOnce);
    fields("OnUse", OnUse);
}

void TriggerBase::Methods(MethodList& list)
{
    Component::Methods(list);
    // The call is virtual, so a scene event bound to this name runs the derived version, such as
    // the recount in ColliderTrigger.
    list("UseTrigger", &TriggerBase::UseTrigger);
}

// The part of a trigger that is pressed in.
class Button
{
public:
    void Show(bool isActive) const
    {
        // Stops the earlier move first, so that quick presses don't leave two tweens working on
        // one transform.
        Tween::KillAll(*buttonTransform);
        Tween::LocalMove(*buttonTransform, isActive ? buttonActivePosition : buttonInactivePosition, animationTime);
    }
    void Describe(Fields& fields)
    {
        fields("buttonTransform", buttonTransform);
        fields("buttonActivePosition", buttonActivePosition);
        fields("buttonInactivePosition", buttonInactivePosition);
        fields("animationTime", animationTime);
    }

private:
    Ref<Transform> buttonTransform;
    Vector3 buttonActivePosition, buttonInactivePosition;
    float animationTime = 0.5f;
};

// A trigger that is on while there is something in its zone.
class ColliderTrigger : public TriggerBase
{
public:
    // Doesn't flip like the base, but derives the state from the bodies. If one of two crates
    // leaves, the list isn't empty and the trigger stays on.
    void UseTrigger() override { SetIsActive(!_bodies.empty()); }

    void OnEnable() override
    {
        TriggerBase::OnEnable();
        Listen(colliderTriggerModel->OnEnteredTrigger, &ColliderTrigger::Add);
        Listen(colliderTriggerModel->OnStayingTrigger, &ColliderTrigger::Add); // for things that were there before
        Listen(colliderTriggerModel->OnExitedTrigger, &ColliderTrigger::Remove);
    }
    void OnDisable() override { _bodies.clear(); }
    void Update() override
    {
        // Drops bodies that were destroyed or switched off inside the zone, without relying on an
        // exit event for them.
        if (std::erase_if(_bodies, [](const auto& body) { return !body || !body->IsActiveAndEnabled(); }) > 0)
            UseTrigger();
    }
    void Describe(Fields& fields) override
    {
        TriggerBase::Describe(fields);
        fields("colliderTriggerModel", colliderTriggerModel);
    }

private:
    void Add(Collider& body)
    {
        // The staying event can report a body that is already listed. Without this test, such a
        // report would raise the trigger's events again.
        if (std::ranges::count(_bodies, Ref(body)) > 0)
            return;
        _bodies.emplace_back(body);
        UseTrigger();
    }
    void Remove(Collider& body)
    {
        if (std::erase(_bodies, Ref(body)) > 0)
            UseTrigger();
    }

    Ref<ColliderTriggerModel> colliderTriggerModel;
    std::vector<Ref<Collider>> _bodies;
};

// A plate that sinks under weight.
class ColliderButtonTrigger : public ColliderTrigger
{
public:
    void Describe(Fields& fields) override
    {
        ColliderTrigger::Describe(fields);
        _button.Describe(fields);
    }

protected:
    void UpdateTriggerView() override { _button.Show(IsActive()); }

private:
    Button _button;
};
REGISTER_TYPE(ColliderButtonTrigger)

// A trigger that switches at each hit. While the player holds the button, he strikes on and on, but switches it once.
class DamageableTrigger : public TriggerBase, public IDamageable
{
public:
    void Damage(float, Ref<GameObject> from) override
    {
        const auto striker = from ? from->GetComponent<AttackStarter>() : nullptr;
        const int press = Core::Model<Models::PressDispatcher>()->PressCount();
        // If press 7 lands two hits, the first changes _press from -1 to 7 and switches; the
        // second finds 7 and is ignored, until press 8. Damage from anything that isn't striking
        // skips the exchange, so it switches at each call and leaves _press alone.
        if (striker && striker->IsStriking() && std::exchange(_press, press) == press)
            return;
        UseTrigger();
    }

private:
    int _press = -1; // the latest that switched it
};

class DamageableButtonTrigger : public DamageableTrigger
{
public:
    void Describe(Fields& fields) override
    {
        DamageableTrigger::Describe(fields);
        _button.Describe(fields);
    }

protected:
    void UpdateTriggerView() override { _button.Show(IsActive()); }

private:
    Button _button;
};
REGISTER_TYPE(DamageableButtonTrigger)
} // namespace Game::Puzzles
