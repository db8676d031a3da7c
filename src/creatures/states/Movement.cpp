/*
 * Passes orders to the navigation agent and derives a smoothed speed share from it. An order holds
 * until the next one or Stop(), while Update() only follows what the agent wants to do.
 */
#include "creatures/states/Movement.h"

#include "core/Order.h"
#include "engine/math/Math.h"
#include "engine/navigation/NavMeshAgent.h"
#include "engine/scene/Transform.h"
#include "engine/time/Time.h"

namespace Game::StateMachine
{
REGISTER_TYPE(Movement, Order::GameUpdate)

void Movement::MoveTo(const Vector3& destination, float stopDistance, float speed)
{
    _navMeshAgent->SetEnabled(true);
    // Stop() leaves this flag set, so each new order has to clear it.
    _navMeshAgent->isStopped = false;
    _navMeshAgent->stoppingDistance = stopDistance;
    _navMeshAgent->speed = speed;
    _navMeshAgent->SetDestination(destination);
}

void Movement::Stop()
{
    if (!_navMeshAgent || !_navMeshAgent->IsActiveAndEnabled())
        return;
    _navMeshAgent->SetVelocity({});
    _navMeshAgent->isStopped = true;
}

Vector3 Movement::Position() const
{
    return _navMeshAgent->GetTransform().Position();
}

Vector3 Movement::Forward() const
{
    return _navMeshAgent->GetTransform().Forward();
}

Vector3 Movement::Destination() const
{
    return _navMeshAgent->Destination();
}

void Movement::Update()
{
    // With _speedRun 4, a desired speed of 2 gives 0.5. At _speedSmooth 3 the share needs a sixth
    // of a second to get there from 0. _speedRun must not be 0.
    const float wanted = glm::length(_navMeshAgent->DesiredVelocity()) / _speedRun;
    _speedSmoothNormalized = Math::MoveTowards(_speedSmoothNormalized, wanted, _speedSmooth * Time::DeltaTime());
}

void Movement::Describe(Fields& fields)
{
    fields("_navMeshAgent", _navMeshAgent);
    fields("_speedWalk", _speedWalk);
    fields("_speedRun", _speedRun);
    fields("_speedSmooth", _speedSmooth);
}
} // namespace Game::StateMachine
