#pragma once

#include "core/state_machine/State.h"

namespace Core::States::Parametrs
{
class TimerBase;
}

// Timers that run while conditions are met, and then apply effects.
namespace Game::StateMachine
{
class TimerProcessUpdate : public Component
{
public:
    void Update() override;
    void Describe(Fields& fields) override;

protected:
    void DescribeRest(Fields& fields);

    float _durationToApply = 0;      // seconds
    bool _isResetAfterApply = false; // otherwise the effect is applied in each frame until the timer is reset

private:
    Ref<Core::States::Parametrs::TimerBase> _targetOutTimer;
    Core::StateMachine::ConditionList _conditionUpdate;
    Core::StateMachine::ConditionList _conditionReset;
    Ref<Core::StateMachine::EffectBase> _activateEffect;
};

// Applies its effect when the target has been out of range for too long.
class TargetOutOfRange : public TimerProcessUpdate
{
public:
    TargetOutOfRange() { _isResetAfterApply = true; }
    void Describe(Fields& fields) override;
};
} // namespace Game::StateMachine
