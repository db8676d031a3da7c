#pragma once

#include "core/state_machine/Parametrs.h"
#include "creatures/behaviours/Moving.h"
#include "creatures/states/Targets.h"
#include "engine/scene/Transform.h"

// The building blocks of named behaviours: where a creature goes, and how.
namespace Game::AI
{
// A behaviour whose goal is the creature's target.
template <class Base>
class ToTarget : public Base
{
public:
    using Base::Base;
    void Describe(Fields& fields) override
    {
        Base::Describe(fields);
        fields("_target", _target);
    }

protected:
    std::optional<Vector3> Goal() const override
    {
        const Ref<Target> target = _target->Target();
        return target ? std::optional(target->GetTransform().Position()) : std::nullopt;
    }

private:
    Ref<StateMachine::TargetBase> _target;
};

// A behaviour whose goal is the point that a search has found.
template <class Base>
class ToPoint : public Base
{
public:
    using Base::Base;
    void Describe(Fields& fields) override
    {
        Base::Describe(fields);
        fields("_targetPosition", _targetPosition);
    }

protected:
    std::optional<Vector3> Goal() const override { return _targetPosition->Position; }

private:
    Ref<Core::States::Parametrs::PositionParametr> _targetPosition;
};

// While it turns, the animator shows the speed of its legs.
class SteadyTurn : public TurnBehaviour
{
protected:
    void ShowBegin() const override { ShowSpeed(); }
    void ShowTurn(float) const override { ShowSpeed(); }
};

// Runs with a separate audio thread for its footsteps.
class RunWithFootsteps : public GoBehaviour
{
public:
    explicit RunWithFootsteps(bool standsAtEnd = false)
        : GoBehaviour({.distanceName = "_stopDistance", .keepsDistance = true, .standsAtEnd = standsAtEnd})
    {
    }
    void Describe(Fields& fields) override
    {
        GoBehaviour::Describe(fields);
        _footsteps.DescribeThread(fields);
    }
};
} // namespace Game::AI
