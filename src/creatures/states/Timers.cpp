#include "core/Order.h"
#include "core/state_machine/Parametrs.h"
#include "core/state_machine/State.h"
#include "engine/time/Time.h"

// Timers that run while conditions are met, and then apply effects.
namespace Game::StateMachine
{
using Core::StateMachine::ConditionList;
using Core::StateMachine::EffectBase;
using Core::StateMachine::EffectList;
using Core::StateMachine::ConditionExtensions::IsTrue;
using Core::StateMachine::EffectExtensions::Apply;
using Core::States::Parametrs::TimerBase;

class TimerProcessUpdate : public Component
{
public:
    void Update() override
    {
        if (IsTrue(_conditionReset))
            _targetOutTimer->ResetTimer();
        if (IsTrue(_conditionUpdate))
            _targetOutTimer->Tick(Time::DeltaTime());
        if (_targetOutTimer->Passed < _durationToApply)
            return;
        if (_isResetAfterApply)
            _targetOutTimer->ResetTimer();
        _activateEffect->Apply();
    }
    void Describe(Fields& fields) override
    {
        fields("_durationToApply", _durationToApply);
        fields("_isResetAfterApply", _isResetAfterApply);
        DescribeRest(fields);
    }

protected:
    void DescribeRest(Fields& fields)
    {
        fields("_targetOutTimer", _targetOutTimer);
        fields("_conditionUpdate", _conditionUpdate);
        fields("_conditionReset", _conditionReset);
        fields("_activateEffect", _activateEffect);
    }

    float _durationToApply = 0;      // seconds
    bool _isResetAfterApply = false; // otherwise the effect is applied in each frame until the timer is reset

private:
    Ref<TimerBase> _targetOutTimer;
    ConditionList _conditionUpdate;
    ConditionList _conditionReset;
    Ref<EffectBase> _activateEffect;
};
REGISTER_TYPE(TimerProcessUpdate, Order::GameUpdate)

// Applies its effect when the target has been out of range for too long.
class TargetOutOfRange : public TimerProcessUpdate
{
public:
    TargetOutOfRange() { _isResetAfterApply = true; }
    void Describe(Fields& fields) override
    {
        fields("_outTime", _durationToApply);
        DescribeRest(fields);
    }
};
REGISTER_TYPE(TargetOutOfRange, Order::GameUpdate)

// Has separate effects for its start, its interruption and its end.
class TimerProcessEvent : public Component
{
public:
    bool IsRunTimer() const { return _isRunTimer; }

    void Update() override
    {
        if (_isRunTimer && IsTrue(_conditionEnd))
            Stop(_endEffects);
        else if (!_isRunTimer && IsTrue(_conditionBegin))
        {
            _isRunTimer = true;
            Apply(_beginEffects);
        }
        if (_isRunTimer)
            _timer->Tick(Time::DeltaTime());
        if (_timer->Passed >= _durationToApply)
            Stop(_activateEffects);
    }
    void Describe(Fields& fields) override
    {
        fields("_durationToApply", _durationToApply);
        fields("_timer", _timer);
        fields("_conditionBegin", _conditionBegin);
        fields("_conditionEnd", _conditionEnd);
        fields("_beginEffects", _beginEffects);
        fields("_endEffects", _endEffects);
        fields("_activateEffects", _activateEffects);
    }

private:
    void Stop(const EffectList& effects)
    {
        _isRunTimer = false;
        _timer->ResetTimer();
        Apply(effects);
    }

    float _durationToApply = 0; // seconds
    Ref<TimerBase> _timer;
    ConditionList _conditionBegin, _conditionEnd;
    EffectList _beginEffects, _endEffects, _activateEffects;
    bool _isRunTimer = false;
};
REGISTER_TYPE(TimerProcessEvent, Order::GameUpdate)
} // namespace Game::StateMachine
