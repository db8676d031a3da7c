/*
 * Builds larger conditions, effects and behaviours out of smaller ones, which are set through the
 * described fields. Each class has the base type of its parts, so they can be nested, such as an
 * inverse of an "or". The conditions and effects keep nothing between calls, while
 * RandomizeBehaviour remembers its choice from one Begin to the next.
 */
#include "core/state_machine/State.h"
#include "engine/Application.h"
#include "engine/math/Random.h"

// Conditions, effects and behaviours that combine others.
namespace Core::StateMachine::Operations
{
class AgregatorCondition : public ConditionBase
{
public:
    bool IsTrue() const override { return ConditionExtensions::IsTrue(_conditions); }
    void Describe(Fields& fields) override { fields("_conditions", _conditions); }

private:
    ConditionList _conditions;
};
REGISTER_TYPE(AgregatorCondition)

class OrCondition : public ConditionBase
{
public:
    bool IsTrue() const override
    {
        // Stops at the first true condition; an empty list gives false.
        return std::ranges::any_of(_conditions, [](const auto& condition) { return condition->IsTrue(); });
    }
    void Describe(Fields& fields) override { fields("_conditions", _conditions); }

private:
    ConditionList _conditions;
};
REGISTER_TYPE(OrCondition)

class InverseCondition : public ConditionBase
{
public:
    // The condition must be assigned, since it is used without a test.
    bool IsTrue() const override { return !_condition->IsTrue(); }
    void Describe(Fields& fields) override { fields("_condition", _condition); }

private:
    Ref<ConditionBase> _condition;
};
REGISTER_TYPE(InverseCondition)

class AgregatorEffects : public EffectBase
{
public:
    void Apply() override { EffectExtensions::Apply(_effects); }
    void Describe(Fields& fields) override { fields("_effects", _effects); }

private:
    EffectList _effects;
};
REGISTER_TYPE(AgregatorEffects)

// Does one of several behaviours, another one each time.
class RandomizeBehaviour : public BehaviourBase
{
public:
    const Ref<BehaviourBase>& Current() const { return _current; }

    void Begin() override
    {
        // Refresh and ForceEnd work on this choice, so Begin must come before them.
        _current = Application::Current().GetRandom().Element(_behaviours);
        _current->Begin();
        _current->OnEnd.Add(this, &RandomizeBehaviour::OnEndCurrent);
    }
    void ForceEnd() override
    {
        // Removed first, so that an OnEnd sent during the forced end isn't taken for a normal one
        // by OnEndCurrent.
        _current->OnEnd.Remove(this, &RandomizeBehaviour::OnEndCurrent);
        _current->ForceEnd();
    }
    void Refresh() override { _current->Refresh(); }
    void Describe(Fields& fields) override { fields("_behaviours", _behaviours); }

private:
    void OnEndCurrent(Ref<BehaviourBase>)
    {
        // Without this, choosing the same behaviour again would add the handler a second time.
        _current->OnEnd.Remove(this, &RandomizeBehaviour::OnEndCurrent);
        End();
    }

    std::vector<Ref<BehaviourBase>> _behaviours;
    Ref<BehaviourBase> _current;
};
REGISTER_TYPE(RandomizeBehaviour)
} // namespace Core::StateMachine::Operations
