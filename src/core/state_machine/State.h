#pragma once

#include "engine/object/Event.h"
#include "engine/scene/Component.h"

// The actions of creatures, which designers put together from components: a StateProcessor is always in one State,
// which has a behaviour, and interrupts that lead to other states.
namespace Core::StateMachine
{
class State;

// What a creature does while it is in a state.
class BehaviourBase : public Component
{
public:
    Event<Ref<BehaviourBase>> OnEnd; // the behaviour has finished by itself
    virtual void Begin() = 0;
    virtual void ForceEnd() = 0; // stops the behaviour now
    virtual void Refresh() = 0;  // called in each frame

protected:
    void End() { OnEnd(this); }
};

// A condition that interrupts check in each frame.
class ConditionBase : public Component
{
public:
    virtual bool IsTrue() const = 0;
};

// Something that happens on the transition from one state to another.
class EffectBase : public Component
{
public:
    virtual void Apply() = 0;
};

using ConditionList = std::vector<Ref<ConditionBase>>;
using EffectList = std::vector<Ref<EffectBase>>;

namespace ConditionExtensions
{
bool IsTrue(const ConditionList& conditions); // all of them; true if there is none
}
namespace EffectExtensions
{
void Apply(const EffectList& effects);
}

// A way out of a state, open while all its conditions hold. The highest priority wins, and chance among equals.
struct Interrupt
{
    ConditionList Conditions;
    Ref<class State> State;
    std::uint16_t Priority = 0;
    EffectList Effects;
    void Describe(Fields& fields);
};
using InterruptList = std::vector<Interrupt>;

class State : public Component
{
public:
    // If true, hits and the like must not end the state.
    bool IsLockInterruptTransition() const { return _isLockInterruptTransition; }
    const Ref<BehaviourBase>& Behaviour() const { return _behaviour; } // or none
    const InterruptList& Interrupts() const { return _interrupts; }    // checked at any time
    // Checked when the behaviour has ended, or at once if there is none.
    const InterruptList& Next() const { return _next; }
    void SetNext(InterruptList next) { _next = std::move(next); }

    void Describe(Fields& fields) override;

private:
    bool _isLockInterruptTransition = false;
    Ref<BehaviourBase> _behaviour;
    InterruptList _interrupts;
    InterruptList _next;
};
} // namespace Core::StateMachine
