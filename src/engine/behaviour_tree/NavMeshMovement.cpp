/*
 * Moves an object over the navigation mesh by steering its NavMeshAgent. The base class looks up
 * the agent in OnStart and gives it the speeds; its helpers answer false or do nothing when there
 * is none. Seek, Patrol and Flee run the base OnStart first, because their own steps need
 * `_agent`, and then pick destinations and judge progress in OnUpdate.
 */
#include "engine/behaviour_tree/NavMeshMovement.h"

#include "engine/math/Math.h"
#include "engine/navigation/Escape.h"
#include "engine/navigation/NavMeshAgent.h"

REGISTER_TYPE(Seek)
REGISTER_TYPE(Patrol)
REGISTER_TYPE(Flee)

void NavMeshMovement::Describe(Fields& fields)
{
    fields("speed", speed);
    fields("angularSpeed", angularSpeed);
    fields("arriveDistance", arriveDistance);
    fields("stopOnTaskEnd", stopOnTaskEnd);
}

void NavMeshMovement::OnStart()
{
    _agent = GetComponent<NavMeshAgent>();
    if (!_agent)
        return;
    _agent->speed = speed.Get();
    _agent->angularSpeed = angularSpeed.Get();
    // A task that ended while paused leaves the agent stopped, so the next one has to release it.
    _agent->isStopped = false;
}

void NavMeshMovement::OnEnd()
{
    if (stopOnTaskEnd.Get())
        Stop();
}

void NavMeshMovement::OnPause(bool isPaused)
{
    if (_agent)
        _agent->isStopped = isPaused;
}

bool NavMeshMovement::SetDestination(const Vector3& destination)
{
    return _agent && _agent->SetDestination(destination);
}

bool NavMeshMovement::HasArrived() const
{
    return _agent && _agent->IsNearEnd(arriveDistance.Get());
}

bool NavMeshMovement::HasPath() const
{
    return _agent && _agent->HasPath();
}

void NavMeshMovement::Stop()
{
    if (_agent)
        _agent->ResetPath();
}

void Seek::Describe(Fields& fields)
{
    NavMeshMovement::Describe(fields);
    fields("target", target);
    fields("targetPosition", targetPosition);
}

Vector3 Seek::Goal() const
{
    const Ref<GameObject> object = target.Get();
    return object ? object->GetTransform().Position() : targetPosition.Get();
}

void Seek::OnStart()
{
    NavMeshMovement::OnStart();
    SetDestination(Goal());
}

TaskStatus Seek::OnUpdate()
{
    // HasArrived is true only with an agent, so `_agent` can be used here. Being near the end of
    // an invalid path is no arrival.
    if (HasArrived())
        return _agent->PathStatus() == NavMeshPath::Status::Invalid ? TaskStatus::Failure : TaskStatus::Success;
    // Set again on each update, so that the walk follows a moving target. A missing agent also
    // ends in Failure here.
    return SetDestination(Goal()) ? TaskStatus::Running : TaskStatus::Failure;
}

void Patrol::Describe(Fields& fields)
{
    NavMeshMovement::Describe(fields);
    fields("waypoints", waypoints);
    fields("pause", pause);
}

void Patrol::OnStart()
{
    NavMeshMovement::OnStart();
    // The first walk begins without a rest. `_next` keeps its value, so a patrol that starts again
    // goes on with the following waypoint.
    _rest = 0;
}

TaskStatus Patrol::OnUpdate()
{
    const SharedList<Ref<GameObject>> places = waypoints.Get();
    if (!_agent || !places || places->empty())
        return TaskStatus::Failure;
    if (_agent->HasPath() && !HasArrived())
        return TaskStatus::Running;
    _rest -= Time::DeltaTime();
    if (_rest > 0 || _agent->IsPathPending())
        return TaskStatus::Running;
    _rest = pause.Get();
    // With three places and `_next` at 4, the index is 1. An empty entry sets no destination, but
    // its pause still runs before the next one is tried.
    if (const Ref<GameObject> place = (*places)[_next++ % places->size()])
        SetDestination(place->GetTransform().Position());
    return TaskStatus::Running;
}

void Flee::Describe(Fields& fields)
{
    NavMeshMovement::Describe(fields);
    fields("target", target);
    fields("fleeDistance", fleeDistance);
    fields("enough", enough);
    fields("lowest", lowest);
}

void Flee::OnStart()
{
    NavMeshMovement::OnStart();
    FindWay();
}

bool Flee::IsSafe() const
{
    const Ref<GameObject> object = target.Get();
    return !object ||
           Math::Distance(object->GetTransform().Position(), GetTransform().Position()) >= fleeDistance.Get();
}

bool Flee::FindWay()
{
    constexpr float farthest = 12; // metres
    const Vector3 here = GetTransform().Position(), danger = target.Get()->GetTransform().Position();
    const auto end = FindEscape(here, danger, farthest, enough.Get(), lowest.Get());
    if (!end)
        return false;
    _leg = Math::Distance(here, *end);
    return SetDestination(*end);
}

// It looks for the next leg before it would brake at the end of this one.
bool Flee::IsLegOver() const
{
    constexpr float pause = 0.2f; // seconds until the next way is found
    // The way needed to brake, v² / 2a, plus what is run during the pause: at speed 4 and
    // acceleration 8 that is 1 + 0.8 = 1.8 metres. The cap of half a leg keeps a short one from
    // being over as soon as it begins: a leg of 3 metres ends 1.5 metres before its end.
    const float braking = _agent->speed * _agent->speed / (2 * _agent->acceleration) + _agent->speed * pause;
    return _agent->IsNearEnd(std::min(braking, _leg / 2));
}

TaskStatus Flee::OnUpdate()
{
    if (IsSafe())
        return TaskStatus::Success;
    // The order matters: a new way is sought only once the leg is over, and if there is none, the
    // object still runs the rest of the old one. It fails only when that is used up too.
    const bool hasWay = _agent && (!IsLegOver() || FindWay() || !HasArrived());
    return hasWay ? TaskStatus::Running : TaskStatus::Failure;
}
