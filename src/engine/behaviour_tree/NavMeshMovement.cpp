#include "engine/behaviour_tree/NavMeshMovement.h"

#include "engine/navigation/NavMeshAgent.h"

REGISTER_TYPE(Seek)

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
