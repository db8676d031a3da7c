/*
 * Answers questions about a creature with yes or no, so that a state machine can decide whether to
 * interrupt a state. Describe connects a condition with the components it reads and with its
 * limits; IsTrue then looks at their present values and keeps no result, so the answer can differ
 * from one call to the next. Conditions about a target fetch it anew at each call, as it may have
 * gone, and are false without one, except for TargetIDCondition with None.
 */
#include "core/ModelsSystem.h"
#include "core/state_machine/State.h"
#include "creatures/death/INightAttacks.h"
#include "creatures/states/Hit.h"
#include "creatures/states/Movement.h"
#include "creatures/states/Slumber.h"
#include "creatures/states/Targets.h"
#include "engine/math/Math.h"
#include "engine/navigation/NavMeshAgent.h"
#include "engine/scene/Transform.h"
#include "story/tutorial/TutorialModel.h"

// Conditions for the interrupts of creatures.
namespace Game::StateMachine::Conditions
{
using Core::StateMachine::ConditionBase;
using Core::States::Parametrs::BoolParametr;
using Core::States::Parametrs::TimerBase;

// Serves where a condition is required but the interrupt should happen in any case.
class TrueCondition : public ConditionBase
{
public:
    bool IsTrue() const override { return true; }
};
REGISTER_TYPE(TrueCondition)

// Whether the creature belongs to the attack of a night.
class CameByNightCondition : public ConditionBase
{
public:
    // The answer depends on where the creature hangs in the scene: it must be below an object with
    // INightAttacks, and moving it elsewhere changes the result.
    bool IsTrue() const override { return GetGameObject().GetComponentInParent<INightAttacks>() != nullptr; }
};
REGISTER_TYPE(CameByNightCondition)

// Creatures made below it sleep until somebody strikes them.
class Slumber : public Component
{
};
REGISTER_TYPE(Slumber)

bool SleepsCondition::IsTrue() const
{
    // During the tutorial this holds for any creature that asks. Afterwards it takes a Slumber
    // above it, a component without data whose presence is the whole message.
    return Core::Model<Models::TutorialModel>()->IsTutorialNow() || GetGameObject().GetComponentInParent<Slumber>();
}
REGISTER_TYPE(SleepsCondition)

class HasTargetCondition : public ConditionBase
{
public:
    bool IsTrue() const override { return bool(_target->Target()); }
    void Describe(Fields& fields) override { fields("_target", _target); }

private:
    Ref<TargetBase> _target;
};
REGISTER_TYPE(HasTargetCondition)

class IsTrueBoolParametrCondition : public ConditionBase
{
public:
    bool IsTrue() const override { return _boolParametr->Bool; }
    void Describe(Fields& fields) override { fields("_boolParametr", _boolParametr); }

private:
    // SetBoolEffect writes parameters of this type, so one transition can leave a note that a
    // later interrupt reads.
    Ref<BoolParametr> _boolParametr;
};
REGISTER_TYPE(IsTrueBoolParametrCondition)

// Whether a timer has run for a certain time.
class TimeRemainingCondition : public ConditionBase
{
public:
    // Despite its name, _remainingTime is compared with the time that has passed. With 5, the
    // condition turns true when the timer reaches 5 seconds and stays so until the timer is set
    // back.
    bool IsTrue() const override { return _timer->Passed >= _remainingTime; }
    void Describe(Fields& fields) override
    {
        fields("_timer", _timer);
        fields("_remainingTime", _remainingTime);
    }

private:
    Ref<TimerBase> _timer;
    float _remainingTime = 0; // seconds
};
REGISTER_TYPE(TimeRemainingCondition)

// Whether the target is of this kind. None also matches if there is no target.
class TargetIDCondition : public ConditionBase
{
public:
    bool IsTrue() const override
    {
        const Ref<Target> target = _target->Target();
        // With None and no target the answer is true, so None can be used to ask whether the
        // target is lost.
        return target ? target->ID() == _targetID : _targetID == TargetID::None;
    }
    void Describe(Fields& fields) override
    {
        fields("_targetID", _targetID);
        fields("_target", _target);
    }

private:
    TargetID _targetID = TargetID::None;
    Ref<TargetBase> _target;
};
REGISTER_TYPE(TargetIDCondition)

class TargetInRangeCondition : public ConditionBase
{
public:
    bool IsTrue() const override
    {
        const Ref<Target> target = _target->Target();
        if (!target)
            return false;
        const Vector3 way = target->GetTransform().Position() - _movement->Position();
        // Multiplying by (1, 0, 1) removes the height. A target 3 m ahead and 4 m up is 5 m away,
        // or 3 m if heights are ignored, so with a range of 4 it is reached only in the second
        // case. A distance equal to the range still counts.
        return glm::length(_ignoresHeight ? way * Vector3(1, 0, 1) : way) <= _range;
    }
    void Describe(Fields& fields) override
    {
        fields("_range", _range);
        fields("_ignoresHeight", _ignoresHeight);
        fields("_target", _target);
        fields("_movement", _movement);
    }

private:
    float _range = 0; // metres
    bool _ignoresHeight = false;
    Ref<TargetBase> _target;
    Ref<Movement> _movement;
};
REGISTER_TYPE(TargetInRangeCondition)

// Whether a blow would reach the target.
class TargetExposedCondition : public ConditionBase
{
public:
    bool IsTrue() const override
    {
        const Ref<Target> target = _target->Target();
        // The target is tested first because IsExposed takes a reference. It gets the creature's
        // position but no direction, so which way the creature faces plays no part here.
        return target && IsExposed(*target, _movement->Position());
    }
    void Describe(Fields& fields) override
    {
        fields("_target", _target);
        fields("_movement", _movement);
    }

private:
    Ref<TargetBase> _target;
    Ref<Movement> _movement;
};
REGISTER_TYPE(TargetExposedCondition)

// Whether the creature's path ends near its target. Without a path, it may still find one.
class CanTargetReachCondition : public ConditionBase
{
public:
    bool IsTrue() const override
    {
        const Ref<Target> target = _target->Target();
        // Compares the agent's destination with where the target is now. With a _distance of 2, a
        // target that has moved 3 m from the destination counts as out of reach until the agent
        // gets a nearer one.
        return target && (!_navMeshAgent->HasPath() ||
                          Math::Distance(_navMeshAgent->Destination(), target->GetTransform().Position()) <= _distance);
    }
    void Describe(Fields& fields) override
    {
        fields("_navMeshAgent", _navMeshAgent);
        fields("_target", _target);
        fields("_distance", _distance);
    }

private:
    Ref<NavMeshAgent> _navMeshAgent;
    Ref<TargetBase> _target;
    float _distance = 0; // metres
};
REGISTER_TYPE(CanTargetReachCondition)

// Whether the target is in the creature's field of view; heights don't matter.
class TargetInFieldOfViewCondition : public ConditionBase
{
public:
    bool IsTrue() const override
    {
        const Ref<Target> target = _target->Target();
        if (!target)
            return false;
        const Vector3 flat(1, 0, 1);
        const Vector3 way = (target->GetTransform().Position() - _root->Position()) * flat;
        // Half the angle lies on either side of the forward direction: with 120 degrees, a target
        // 59 degrees to the left is seen, and one at exactly 60 isn't. Both vectors are flattened,
        // or a slope would add to the angle.
        return Math::Angle(_root->Forward() * flat, way) < _fieldOfView / 2;
    }
    void Describe(Fields& fields) override
    {
        fields("_root", _root);
        fields("_target", _target);
        fields("_fieldOfView", _fieldOfView);
    }

private:
    Ref<Transform> _root;
    Ref<TargetBase> _target;
    float _fieldOfView = 0; // degrees
};
REGISTER_TYPE(TargetInFieldOfViewCondition)

// Whether the creature's blow touches the target.
class TargetTouchedCondition : public ConditionBase
{
public:
    bool IsTrue() const override
    {
        const Ref<Target> target = _target->Target();
        // The reach is asked from the Hit at each check, so a change there applies here without a
        // second setting to keep in step. Unlike IsExposed, the test gets the whole transform, not
        // just a position.
        return target && IsTouched(*target, *_root, _hit->Reach());
    }
    void Describe(Fields& fields) override
    {
        fields("_root", _root);
        fields("_target", _target);
        fields("_hit", _hit);
    }

private:
    Ref<Transform> _root;
    Ref<TargetBase> _target;
    Ref<Hit> _hit;
};
REGISTER_TYPE(TargetTouchedCondition)
} // namespace Game::StateMachine::Conditions
