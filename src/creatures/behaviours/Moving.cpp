/*
 * Runs the frame-by-frame work of creatures that turn, go to a goal or search for a point, while
 * subclasses supply the goal or the direction. Begin() sets a behaviour up, Refresh() does one
 * frame's share and calls End() once it is done, and ForceEnd() breaks off a walk. A search leaves
 * its result in _targetPosition for others to read.
 */
#include "creatures/behaviours/Moving.h"

#include "core/state_machine/Parametrs.h"
#include "creatures/behaviours/Timed.h"
#include "creatures/states/Movement.h"
#include "engine/animation/Animator.h"
#include "engine/math/Math.h"
#include "engine/navigation/Navigation.h"
#include "engine/time/Time.h"

namespace Game::AI
{
namespace
{
const AnimatorId speedId("Speed");
const AnimatorId moveId("Move");
constexpr Vector3 flat(1, 0, 1);

// On uneven ground a goal may lie a little above or below the place where legs can stand.
float DistanceLeft(Vector3 way, bool ignoresHeight)
{
    // A goal 2 m away and 1.5 m higher counts as only 0.5 m higher, so about 2.06 m are left.
    constexpr float unevenness = 1; // metres
    way.y = ignoresHeight ? 0 : std::max(0.0f, std::abs(way.y) - unevenness);
    return glm::length(way);
}
} // namespace

void LeggedBehaviour::ShowSpeed() const
{
    ShowSpeed(_movement->SpeedSmoothNormalized());
}

void LeggedBehaviour::ShowSpeed(float speed) const
{
    _animator->SetFloat(speedId, speed);
}

void LeggedBehaviour::Describe(Fields& fields)
{
    fields("_movement", _movement);
    fields("_animator", _animator);
}

void TurnBehaviour::Begin()
{
    ResetModel(*_animator);
    ShowBegin();
}

void TurnBehaviour::Refresh()
{
    const std::optional<Vector3> goal = Goal();
    if (!goal)
        return End();
    // Height is dropped, so a goal straight above or below gives no direction; the creature then
    // keeps its rotation and ends.
    const Vector3 way = (*goal - _root->Position()) * flat;
    const Vector3 direction = Math::Normalize(way);
    if (direction != Vector3())
        _root->SetRotation(
            Math::RotateTowards(_root->Rotation(), Math::LookRotation(direction), _speedAngle * Time::DeltaTime()));
    ShowTurn(glm::length(way));
    // Measured after this frame's turn, which is at most 7.2 degrees at 360 degrees a second and
    // 0.02 seconds a frame.
    if (direction == Vector3() || Math::Angle(_root->Forward() * flat, way) <= _epsilonAngle)
        End();
}

void TurnBehaviour::Describe(Fields& fields)
{
    LeggedBehaviour::Describe(fields);
    fields("_root", _root);
    fields("_speedAngle", _speedAngle);
    fields("_epsilonAngle", _epsilonAngle);
}

void GoBehaviour::Begin()
{
    _footsteps.Begin(_movement->Position());
    ResetModel(*_animator);
    if (const std::optional<Vector3> goal = Goal())
        Go(*goal);
    if (_style.showsSpeed)
        ShowSpeed();
    _animator->SetTrigger(moveId);
    _voice.Speak();
}

void GoBehaviour::Go(const Vector3& goal)
{
    // With keepsDistance the legs stop at the same distance at which Refresh() takes the creature
    // as arrived.
    const float stopDistance = _style.keepsDistance ? _distance : 0;
    if (_style.isWalk)
        _movement->WalkTo(goal, stopDistance);
    else
        _movement->RunTo(goal, stopDistance);
}

void GoBehaviour::ForceEnd()
{
    _movement->Stop();
    if (_style.resetsTrigger)
        _animator->ResetTrigger(moveId);
    if (_style.showsSpeed)
        ShowSpeed();
}

void GoBehaviour::Refresh()
{
    ResetModel(*_animator);
    _footsteps.Walk(_movement->Position());
    const std::optional<Vector3> goal = Goal();
    // Without a goal the way is zero, so nothing is left to go and the behaviour ends below. The
    // branch that reads *goal relies on this, and on a _distance that isn't negative.
    const Vector3 way = goal ? *goal - _movement->Position() : Vector3();
    if (DistanceLeft(way, _style.ignoresHeight) > _distance)
    {
        if (IsGoalNew())
            Go(*goal);
        if (_style.showsSpeed)
            ShowSpeed();
        return;
    }
    _movement->Stop();
    if (_style.resetsTrigger)
        _animator->ResetTrigger(moveId);
    if (_style.showsSpeed)
        ShowSpeed(_style.standsAtEnd ? 0 : _movement->SpeedSmoothNormalized());
    End();
}

void GoBehaviour::Describe(Fields& fields)
{
    LeggedBehaviour::Describe(fields);
    _voice.Describe(fields);
    _footsteps.Describe(fields);
    fields(_style.distanceName, _distance);
}

void PointSearch::Begin()
{
    _step = 0;
    if (!_speaksWhenFound)
        _voice.Speak();
}

void PointSearch::Refresh()
{
    // Counts up with each call: 0 prepares, 1 casts the ray, 2 ends. So Direction() can use what
    // Prepare() stored a frame earlier.
    switch (_step++)
    {
    case 0:
        Prepare();
        break;
    case 1:
    {
        NavMeshHit hit;
        // The ray starts at the creature even if Center() lies elsewhere, and its hit position is
        // taken whether or not something blocked it.
        Navigation::Current().Raycast(_movement->Position(), Center() + Direction() * _rangeDetect, hit);
        _targetPosition->Position = hit.position;
        if (_speaksWhenFound)
            _voice.Speak();
        break;
    }
    default:
        End();
    }
}

Vector3 PointSearch::Center() const
{
    return _movement->Position();
}

void PointSearch::Describe(Fields& fields)
{
    fields("_rangeDetect", _rangeDetect);
    fields("_movement", _movement);
    fields("_targetPosition", _targetPosition);
    _voice.Describe(fields);
}
} // namespace Game::AI
