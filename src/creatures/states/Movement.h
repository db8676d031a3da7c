#pragma once

#include "engine/scene/Component.h"

class NavMeshAgent;

namespace Game::StateMachine
{
// The legs of a creature, which behaviours send to a destination.
class Movement : public Component
{
public:
    // The creature stops at stopDistance from the destination.
    void WalkTo(const Vector3& destination, float stopDistance) { MoveTo(destination, stopDistance, _speedWalk); }
    void RunTo(const Vector3& destination, float stopDistance) { MoveTo(destination, stopDistance, _speedRun); }
    void SlowRunTo(const Vector3& destination, float stopDistance) { MoveTo(destination, stopDistance, _speedRun / 2); }
    void Stop();

    Vector3 Position() const;
    Vector3 Forward() const;
    Vector3 Destination() const;
    // The speed that it aims at, as a share of its running speed; changes smoothly. For the animator.
    float SpeedSmoothNormalized() const { return _speedSmoothNormalized; }
    float SpeedRun() const { return _speedRun; } // metres a second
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
