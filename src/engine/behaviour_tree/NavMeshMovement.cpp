#include "engine/behaviour_tree/NavMeshMovement.h"

#include "engine/math/Math.h"
#include "engine/navigation/Navigation.h"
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
    return _agent && !_agent->IsPathPending() && _agent->RemainingDistance() <= arriveDistance.Get();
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
    if (HasArrived())
        return _agent->PathStatus() == NavMeshPath::Status::Invalid ? TaskStatus::Failure : TaskStatus::Success;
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
    if (const Ref<GameObject> place = (*places)[_next++ % places->size()])
        SetDestination(place->GetTransform().Position());
    return TaskStatus::Running;
}

void Flee::Describe(Fields& fields)
{
    NavMeshMovement::Describe(fields);
    fields("target", target);
    fields("fleeDistance", fleeDistance);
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

// Tries the way straight away from the target, then turns further and further aside while the way is too short.
bool Flee::FindWay()
{
    constexpr float step = 6; // metres
    const Vector3 here = GetTransform().Position();
    const Vector3 away = Math::Normalize((here - target.Get()->GetTransform().Position()) * Vector3(1, 0, 1));
    for (const float aside : {0.0f, 40.0f, -40.0f, 80.0f, -80.0f, 130.0f, -130.0f})
    {
        NavMeshHit hit;
        Navigation::Current().Raycast(here, here + Math::AngleAxis(aside, Math::Up) * away * step, hit);
        if (hit.distance > step / 3 && hit.position.y >= lowest.Get())
            return SetDestination(hit.position);
    }
    return false;
}

TaskStatus Flee::OnUpdate()
{
    if (IsSafe())
        return TaskStatus::Success;
    return !HasArrived() || FindWay() ? TaskStatus::Running : TaskStatus::Failure;
}
