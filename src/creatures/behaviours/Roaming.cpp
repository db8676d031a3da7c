/*
 * Picks points for creatures to walk to, at home or round a target, and answers the questions that
 * decide when their states change. The behaviours finish within one Refresh() and leave their
 * point in a shared PositionParametr, which IsAtPointCondition compares with the creature's place.
 * WayRound and Progress hold the memory behind this: the side on which a creature circles, and
 * where and since when it has been stuck.
 */
#include "creatures/behaviours/Roaming.h"

#include "core/ModelsSystem.h"
#include "core/state_machine/Parametrs.h"
#include "core/state_machine/State.h"
#include "creatures/spawning/SpawnedCreature.h"
#include "creatures/states/Movement.h"
#include "creatures/states/Targets.h"
#include "engine/Application.h"
#include "engine/math/Math.h"
#include "engine/math/Random.h"
#include "engine/navigation/Navigation.h"
#include "engine/scene/Transform.h"
#include "engine/time/Time.h"
#include "world/environment/EnvironmentTime.h"

namespace Game::AI
{
Vector3 WayRound::Next(const Vector3& here, const Vector3& target, float further, float farthest)
{
    constexpr float chanceToTurn = 0.2f;
    constexpr float nearest = 3; // metres
    const float unevenness = 3 + further / 2;
    Random& chance = Application::Current().GetRandom();
    // The side is kept between calls, so the creature goes on round the target the same way and
    // turns back in about one call out of five.
    if (chance.Range(0.0f, 1.0f) < chanceToTurn)
        _side = -_side;
    const Vector3 way = (here - target) * Vector3(1, 0, 1);
    // With the default of 1.5 for further, each call adds 0.45 to 2.55 m: from 5 m away it goes to
    // between 5.45 and 7.55 m, and from 11.8 m to no more than 12. std::clamp requires that
    // farthest isn't below nearest.
    const float distance = std::clamp(glm::length(way) + chance.Range(0.3f, 1.7f) * further, nearest, farthest);
    const Quaternion turn = Math::AngleAxis(_side * chance.Range(35.0f, 75.0f), Math::Up);
    // Subtracting the flat way leads to the target's spot at the creature's own height; from there
    // the turned way leads out again, 35 to 75 degrees further round.
    const Vector3 point = here - way + turn * Math::Normalize(way) * distance;
    // If no mesh lies near the point, the creature's own place is returned, which
    // IsAtPointCondition can notice.
    return Navigation::Current().SamplePosition(point, unevenness).value_or(here);
}

bool Progress::IsHeldUp(const Vector3& place, double seconds)
{
    constexpr double pause = 0.5;     // seconds without a question after which the count begins anew
    constexpr float tooLittle = 0.5f; // metres
    const double now = Time::Now();
    // The exchange has to stand first: the right side of || is skipped after a pause, but the time
    // of asking must be noted in each call.
    if (now - std::exchange(_askedAt, now) > pause || Math::Distance(place, _place) > tooLittle)
    {
        _place = place;
        _since = now;
    }
    // With 3 seconds and a creature stuck since second 10, the answer is true at 13 and next at
    // 16. If it gets more than 0.5 m away at 12, the count starts there and ends at 15.
    if (now - _since < seconds)
        return false;
    _since = now;
    return true;
}
} // namespace Game::AI

// The parts of a creature's states for its way home and for sieges.
namespace Game::AI::Behaviours
{
using Core::StateMachine::BehaviourBase;
using Core::StateMachine::ConditionBase;
using Core::States::Parametrs::PositionParametr;
using StateMachine::Movement;
using StateMachine::TargetBase;

// Chooses the creature's home as the point to go to.
class PointAtHome : public BehaviourBase
{
public:
    void Begin() override {}
    void ForceEnd() override {}
    void Refresh() override
    {
        // The point is written before End(), so whatever follows finds it in place. A home must be
        // set.
        _targetPosition->Position = _home->Target()->Position();
        End();
    }
    void Describe(Fields& fields) override
    {
        fields("_home", _home);
        fields("_targetPosition", _targetPosition);
    }

private:
    Ref<TransformProvider> _home;
    Ref<PositionParametr> _targetPosition;
};
REGISTER_TYPE(PointAtHome)

// Chooses a point further round the target, and a little further away from it.
class PointAroundTarget : public BehaviourBase
{
public:
    void Begin() override {}
    void ForceEnd() override {}
    void Refresh() override
    {
        const Vector3 here = _movement->Position();
        const Ref<Target> target = _target->Target();
        // Without a target the point is the creature's own place, so IsAtPointCondition holds at
        // once.
        _targetPosition->Position =
            target ? _round.Next(here, target->GetTransform().Position(), _further, _farthest) : here;
        End();
    }
    void Describe(Fields& fields) override
    {
        fields("_movement", _movement);
        fields("_target", _target);
        fields("_targetPosition", _targetPosition);
        fields("_further", _further);
        fields("_farthest", _farthest);
    }

private:
    Ref<Movement> _movement;
    Ref<TargetBase> _target;
    Ref<PositionParametr> _targetPosition;
    float _further = 1.5f; // metres, about
    // Must be at least 3, the nearest distance that WayRound allows.
    float _farthest = 12;  // metres from the target
    // Lives as long as the behaviour, so the side outlasts a single choice.
    WayRound _round;
};
REGISTER_TYPE(PointAroundTarget)

class IsAwayFromHomeCondition : public ConditionBase
{
public:
    // Height counts too, so a creature far above or below its home is also away from it.
    bool IsTrue() const override { return Math::Distance(_movement->Position(), _home->Target()->Position()) > _range; }
    void Describe(Fields& fields) override
    {
        fields("_home", _home);
        fields("_movement", _movement);
        fields("_range", _range);
    }

private:
    Ref<TransformProvider> _home;
    Ref<Movement> _movement;
    float _range = 16; // metres
};
REGISTER_TYPE(IsAwayFromHomeCondition)

// Whether the chosen point is where the creature stands, as when a wall lies before it.
class IsAtPointCondition : public ConditionBase
{
public:
    bool IsTrue() const override { return Math::Distance(_movement->Position(), _targetPosition->Position) < _range; }
    void Describe(Fields& fields) override
    {
        fields("_movement", _movement);
        fields("_targetPosition", _targetPosition);
        fields("_range", _range);
    }

private:
    Ref<Movement> _movement;
    Ref<PositionParametr> _targetPosition;
    float _range = 1; // metres
};
REGISTER_TYPE(IsAtPointCondition)

// Whether the creature has hardly got on for some time. Only states in which it walks should ask.
class IsHeldUpCondition : public ConditionBase
{
public:
    // Asking changes the count: after a true answer it starts again, so a second question in the
    // same frame gets false.
    bool IsTrue() const override { return _progress.IsHeldUp(_movement->Position(), _duration); }
    void Describe(Fields& fields) override
    {
        fields("_movement", _movement);
        fields("_duration", _duration);
    }

private:
    Ref<Movement> _movement;
    float _duration = 3; // seconds
    // Mutable because IsTrue() is const but has to remember the place and the times.
    mutable Progress _progress;
};
REGISTER_TYPE(IsHeldUpCondition)

class IsNightCondition : public ConditionBase
{
public:
    // The answer doesn't depend on the creature, so there are no fields to describe.
    bool IsTrue() const override { return Core::Model<Models::EnvironmentTimeModel>()->IsNight(); }
};
REGISTER_TYPE(IsNightCondition)
} // namespace Game::AI::Behaviours
