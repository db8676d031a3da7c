#include "core/state_machine/Parametrs.h"
#include "creatures/behaviours/Goals.h"
#include "creatures/states/Movement.h"
#include "engine/math/Math.h"
#include "engine/navigation/Navigation.h"
#include "engine/navigation/NavMeshAgent.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/time/Time.h"

// How skeletons get to the shelter: by a free way, or through the obstacles in it.
namespace Game::AI::Behaviours::Skeleton
{
// Runs to the point where an obstacle is in its way.
class RunToPosition : public RunWithFootsteps
{
public:
    RunToPosition() : RunWithFootsteps(true) {}
    Vector3 TargetPosition; // also read by conditions

    void Describe(Fields& fields) override
    {
        RunWithFootsteps::Describe(fields);
        fields("_updateTargetTime", _updateTargetTime);
    }

protected:
    std::optional<Vector3> Goal() const override { return TargetPosition; }
    bool IsGoalNew() override
    {
        timerUpdateTarget += Time::DeltaTime();
        if (timerUpdateTarget < _updateTargetTime)
            return false;
        timerUpdateTarget = 0;
        return true;
    }

private:
    float _updateTargetTime = 5; // seconds
    float timerUpdateTarget = 0;
};
REGISTER_TYPE_AS("Skeleton::RunToPosition", RunToPosition)

class RotateToPosition : public SteadyTurn
{
public:
    void Describe(Fields& fields) override
    {
        SteadyTurn::Describe(fields);
        fields("_position", _position);
    }

protected:
    std::optional<Vector3> Goal() const override { return _position->TargetPosition; }

private:
    Ref<RunToPosition> _position;
};
REGISTER_TYPE_AS("Skeleton::RotateToPosition", RotateToPosition)

// Chooses a target: the player if the skeleton sees him, else the shelter, or an obstacle in front of it if there is no
// way to the shelter or only a long one. Without a shelter it besieges the player. Each step takes one frame, so that
// many skeletons can choose at once.
class TargetDetect : public Core::StateMachine::BehaviourBase
{
public:
    void Begin() override { _step = &TargetDetect::LookForPlayer; }
    void ForceEnd() override {}
    void Refresh() override { (this->*_step)(); }
    void Describe(Fields& fields) override
    {
        fields("_targetDetection", _targetDetection);
        fields("_player", _player);
        fields("_main", _main);
        fields("_root", _root);
        fields("_playerDetectCondition", _playerDetectCondition);
        fields("_chillingCondition", _chillingCondition);
        fields("_siegeCondition", _siegeCondition);
        fields("_obstacleLayer", _obstacleLayer);
        fields("_terrainLayer", _terrainLayer);
        fields("_lengthDifferencePaths", _lengthDifferencePaths);
        fields("_runToPosition", _runToPosition);
        fields("_zPointOffs", _zPointOffs);
        _voice.Describe(fields);
    }

private:
    using TargetBase = StateMachine::TargetBase;

    void LookForPlayer()
    {
        if (_playerDetectCondition->IsTrue() && !_chillingCondition->IsTrue())
        {
            _targetDetection->SetTarget(_player->Target());
            return End();
        }
        _step = &TargetDetect::LookForWay;
    }
    void LookForWay()
    {
        _goal = _main->Target();
        if (!_goal && _siegeCondition && _siegeCondition->IsTrue())
            _goal = _player->Target();
        if (!_goal)
        {
            _targetDetection->SetTarget({});
            return End();
        }
        _from = _root->Position();
        _way = _goal->GetTransform().Position() - _from;
        NavMeshPath path;
        // Starts at the feet: under a roof, the navigation mesh nearest to the eyes is on top of the roof.
        _hasWay = Navigation::Current().CalculatePath(GetTransform().Position(), _from + _way, path) &&
                  path.status == NavMeshPath::Status::Complete;
        _wayEnd = path.corners.empty() ? _from : path.corners.back();
        _detour = -glm::length(_way);
        for (std::size_t i = 0; i < path.corners.size(); ++i)
            _detour += Math::Distance(i == 0 ? _from : path.corners[i - 1], path.corners[i]);
        _step = &TargetDetect::LookStraight;
    }
    void LookStraight()
    {
        _hits = Physics::RaycastAll({_from, _way}, glm::length(_way), _obstacleLayer | _terrainLayer);
        _step = &TargetDetect::Compare;
    }
    void Compare()
    {
        if (_hasWay && _detour < _lengthDifferencePaths)
            return Attack(_goal);
        if (!_hasWay && AttackObstacle())
            return;
        _step = _hasWay ? &TargetDetect::LookForObstacle : &TargetDetect::LookFromWayEnd;
    }
    void LookForObstacle()
    {
        if (!AttackObstacle())
            _step = &TargetDetect::GoTheLongWay;
    }
    void GoTheLongWay() { Attack(_goal); }
    // A hill may hide the obstacle, but it can be seen from the end of the way.
    void LookFromWayEnd()
    {
        const Vector3 from = _wayEnd + Vector3(0, kneeHeight, 0);
        _way += _from - from;
        _hits = Physics::RaycastAll({from, _way}, glm::length(_way), _obstacleLayer);
        // The skeleton may see its goal through a gap that is too narrow for it, so the edges of the gap count, too.
        for (const Ref<Collider>& edge : Physics::OverlapSphere(from, 1, _obstacleLayer, Triggers::Ignore))
            _hits.push_back({.point = from, .collider = edge});
        if (!AttackObstacle())
            End();
    }

    void Attack(const Ref<Target>& target)
    {
        _targetDetection->SetTarget(target);
        _voice.Speak();
        End();
    }
    // Attacks the first obstacle on the straight line. Once the line enters the ground, nothing on it is in the way.
    bool AttackObstacle()
    {
        Ref<Target> obstacle;
        for (const RaycastHit& hit : _hits)
        {
            const int layer = hit.collider ? hit.collider->GetGameObject().Layer() : -1;
            if (layer >= 0 && Layers::Contains(_terrainLayer, layer))
                return false;
            if (layer < 0 || obstacle)
                continue;
            const Ref<Target> target = hit.collider->GetGameObject().GetComponentInParent<Target>();
            if (!target || target->ID() != TargetID::Obstacle)
                continue;
            Vector3 place = hit.point - Math::Normalize(_way) * _zPointOffs;
            const Vector3 fromEnd = (place - _wayEnd) * Vector3(1, 0, 1);
            // The skeleton runs to the obstacle's height. From the end of the way it can also strike things overhead.
            place.y = glm::length(fromEnd) < reach ? _wayEnd.y : hit.collider->GetTransform().Position().y;
            if (!_hasWay && !GetsTo(place))
                continue; // the skeleton would wait below, or round the corner, for ever
            obstacle = target;
            _runToPosition->TargetPosition = place;
        }
        if (obstacle)
            Attack(obstacle);
        return bool(obstacle);
    }

    bool GetsTo(const Vector3& place) const
    {
        NavMeshPath path;
        return Navigation::Current().CalculatePath(GetTransform().Position(), place, path) && !path.corners.empty() &&
               Math::Distance(path.corners.back(), place) <= reach;
    }

    Ref<StateMachine::TargetDetection> _targetDetection;
    Ref<TargetBase> _player, _main;
    Ref<Transform> _root; // the eyes
    Ref<Core::StateMachine::ConditionBase> _playerDetectCondition, _chillingCondition;
    Ref<Core::StateMachine::ConditionBase> _siegeCondition; // whether the player hides nearby
    LayerMask _obstacleLayer, _terrainLayer;
    float _lengthDifferencePaths = 10; // metres; the longest detour that is accepted instead of breaking an obstacle
    Ref<RunToPosition> _runToPosition;
    float _zPointOffs = 0.01f; // metres in front of the obstacle
    Voice _voice;

    static constexpr float kneeHeight = 0.6f;
    static constexpr float reach = 1.5f; // metres

    void (TargetDetect::*_step)() = &TargetDetect::LookForPlayer;
    Ref<Target> _goal;
    Vector3 _from, _way, _wayEnd;
    float _detour = 0;
    bool _hasWay = false;
    std::vector<RaycastHit> _hits;
};
REGISTER_TYPE_AS("Skeleton::TargetDetect", TargetDetect)

// Whether a way leads close enough to hit the target. It is asked in each frame, but searches only now and then.
class HasWayToTargetCondition : public Core::StateMachine::ConditionBase
{
public:
    bool IsTrue() const override
    {
        const Ref<Target> target = _target->Target();
        if (!target || Time::Now() < _nextLook)
            return target && _hasWay;
        _nextLook = Time::Now() + _interval;
        const Vector3 place = target->GetTransform().Position();
        NavMeshPath path;
        _hasWay = _movement->NavMeshAgent()->CalculatePath(place, path) && !path.corners.empty() &&
                  Math::Distance(path.corners.back(), place) <= _range && IsExposed(*target, path.corners.back());
        return _hasWay;
    }
    void Describe(Fields& fields) override
    {
        fields("_movement", _movement);
        fields("_target", _target);
        fields("_range", _range);
        fields("_interval", _interval);
    }

private:
    Ref<StateMachine::Movement> _movement;
    Ref<StateMachine::TargetBase> _target;
    float _range = 0;    // metres
    float _interval = 1; // seconds
    mutable double _nextLook = 0;
    mutable bool _hasWay = false;
};
REGISTER_TYPE(HasWayToTargetCondition)

class PositionInFieldOfViewCondition : public Core::StateMachine::ConditionBase
{
public:
    bool IsTrue() const override
    {
        const Vector3 flat(1, 0, 1);
        const Vector3 way = (_position->TargetPosition - _root->Position()) * flat;
        return Math::Angle(_root->Forward() * flat, way) < _fieldOfView / 2;
    }
    void Describe(Fields& fields) override
    {
        fields("_root", _root);
        fields("_position", _position);
        fields("_fieldOfView", _fieldOfView);
    }

private:
    Ref<Transform> _root;
    Ref<RunToPosition> _position;
    float _fieldOfView = 0; // degrees
};
REGISTER_TYPE(PositionInFieldOfViewCondition)

class PositionInRangeCondition : public Core::StateMachine::ConditionBase
{
public:
    bool IsTrue() const override { return Math::Distance(_movement->Position(), _position->TargetPosition) <= _range; }
    void Describe(Fields& fields) override
    {
        fields("_range", _range);
        fields("_position", _position);
        fields("_movement", _movement);
    }

private:
    float _range = 0; // metres
    Ref<RunToPosition> _position;
    Ref<StateMachine::Movement> _movement;
};
REGISTER_TYPE(PositionInRangeCondition)
} // namespace Game::AI::Behaviours::Skeleton
