#pragma once

#include "core/state_machine/State.h"

namespace Core::StateMachine
{
// Runs a state machine while it is enabled, each time from its first state.
class StateProcessor : public Component
{
public:
    const Ref<class State>& First() const { return _firstState; }
    const Ref<class State>& State() const { return _state; } // the current one

    // For other components, as after a hit.
    void TransitionTo(const Ref<class State>& state);
    // Returns to a state that was left: its behaviour goes on instead of beginning anew.
    void RestoreState(const Ref<class State>& state);

    void OnEnable() override;
    void Update() override;
    void OnDisable() override;
    void Describe(Fields& fields) override;

private:
    void BeginState(const Ref<class State>& state);
    void Attach(const char* logPrefix);
    void EndBehaviourEarly();
    bool TakeOneOf(const InterruptList& interrupts, bool endsBehaviour);
    void OnBehaviourEnd(Ref<BehaviourBase> behaviour);
    void LogBehaviour(const char* prefix) const;

    bool _isLogging = false;
    Ref<class State> _firstState;
    Ref<class State> _state;
    std::vector<const Interrupt*> _open; // the open interrupts of the highest priority so far
};
} // namespace Core::StateMachine
