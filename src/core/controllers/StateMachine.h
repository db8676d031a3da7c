#pragma once

#include "engine/object/Object.h"

namespace Core
{
class IState
{
public:
    virtual ~IState() = default;
    virtual void Enter() = 0;
    virtual void Exit() = 0;
};

// Holds one state at a time. Setting the current one again does nothing.
template <class State>
class StateMachineBase : public Object
{
public:
    const Ref<State>& CurrentState() const { return _currentState; }
    virtual void SetState(Ref<State> newState)
    {
        if (newState == _currentState)
            return;
        if (_currentState)
            _currentState->Exit();
        _currentState = newState;
        if (newState)
            newState->Enter();
    }

private:
    Ref<State> _currentState;
};
} // namespace Core
