/*
 * Counts time while conditions hold and applies effects when a set duration is full.
 * TimerProcessUpdate asks its conditions anew in each frame, whereas TimerProcessEvent remembers
 * that it is running, so its begin condition has to hold only once. The time itself is kept in a
 * referenced timer object.
 */
#include "creatures/states/Timers.h"

#include "core/Order.h"
#include "core/state_machine/Parametrs.h"
#include "engine/time/Time.h"

namespace Game::StateMachine
{
using Core::StateMachine::ConditionList;
using Core::StateMachine::EffectList;
using Core::StateMachine::ConditionExtensions::IsTrue;
using Core::StateMachine::EffectExtensions::Apply;
using Core::States::Parametrs::TimerBase;

REGISTER_TYPE(TimerProcessUpdate, Order::GameUpdate)
REGISTER_TYPE(TargetOutOfRange, Order::GameUpdate)

void TimerProcessUpdate::Update()
{
    // The reset comes before the tick: if both conditions hold, the timer starts afresh and still
    // gets the time of this frame.
    if (IsTrue(_conditionReset))
        _targetOutTimer->ResetTimer();
    if (IsTrue(_conditionUpdate))
        _targetOutTimer->Tick(Time::DeltaTime());
    if (_targetOutTimer->Passed < _durationToApply)
        return;
    // Reset before the effect, so that the effect already finds the timer restarted.
    if (_isResetAfterApply)
        _targetOutTimer->ResetTimer();
    _activateEffect->Apply();
}

void TimerProcessUpdate::Describe(Fields& fields)
{
    fields("_durationToApply", _durationToApply);
    fields("_isResetAfterApply", _isResetAfterApply);
    DescribeRest(fields);
}

void TimerProcessUpdate::DescribeRest(Fields& fields)
{
    fields("_targetOutTimer", _targetOutTimer);
    fields("_conditionUpdate", _conditionUpdate);
    fields("_conditionReset", _conditionReset);
    fields("_activateEffect", _activateEffect);
}

void TargetOutOfRange::Describe(Fields& fields)
{
    // The inherited duration goes under another name here. The reset flag isn't offered as a
    // field, since the constructor fixes it.
    fields("_outTime", _durationToApply);
    DescribeRest(fields);
}

// Has separate effects for its start, its interruption and its end.
class TimerProcessEvent : public Component
{
public:
    bool IsRunTimer() const { return _isRunTimer; }

    void Update() override
    {
        // Because of the else, a timer that is ended in this frame can begin again in the next one
        // at the earliest, even if its begin condition holds now.
        if (_isRunTimer && IsTrue(_conditionEnd))
            Stop(_endEffects);
        else if (!_isRunTimer && IsTrue(_conditionBegin))
        {
            _isRunTimer = true;
            Apply(_beginEffects);
        }
        // Not part of the branch above, so a timer that has just begun counts this frame too.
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
        // The state is cleared before the effects run, so that they see a stopped timer. The
        // interruption and the full duration both end here and differ only in their effects.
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
