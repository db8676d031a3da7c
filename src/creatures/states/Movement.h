#pragma once

#include "engine/scene/Component.h"

class NavMeshAgent;

namespace Game::StateMachine
{
// A creature's legs: behaviours tell it where to go.
class Movement : public Component
{
public:
    // They stop so far before the destination.
    void WalkTo(const Vector3& destination, float stopDistance) { MoveTo(destination, stopDistance, _speedWalk); }
    void RunTo(const Vector3& destination, float stopDistance) { MoveTo(destination, stopDistance, _speedRun); }
    void SlowRunTo(const Vector3& destination, float stopDistance) { MoveTo(destination, stopDistance, _speedRun / 2); }
    void Stop();

    Vector3 Position() const;
    Vector3 Forward() const;
    Vector3 Destination() const;
    // How fast it wants to go, as a share of its run; changes smoothly. For the animator.
    float SpeedSmoothNormalized() const { return _speedSmoothNormalized; }
    const Ref<class NavMeshAgent>& NavMeshAgent() const { return _navMeshAgent; }

    void Update() override;
    void Describe(Fields& fields) override;

private:
    void MoveTo(const Vector3& destination, float stopDistance, float speed);

    Ref<class NavMeshAgent> _navMeshAgent;
    float _speedWalk = 1.5f; // metres a second
    float _speedRun = 4;
    float _speedSmooth = 3;
    float _speedSmoothNormalized = 0;
};
} // namespace Game::StateMachine
