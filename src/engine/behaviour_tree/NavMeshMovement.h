#pragma once

#include "engine/behaviour_tree/BehaviourTask.h"

class NavMeshAgent;

// The base of tasks that walk: it finds the object's agent, sets it going at the start and stops it at the end.
class NavMeshMovement : public BehaviourTask
{
public:
    Setting<float> speed{3.5f};
    Setting<float> angularSpeed{360};
    Setting<float> arriveDistance{0.2f};
    Setting<bool> stopOnTaskEnd{true};

    void OnStart() override;
    void OnEnd() override;
    void OnPause(bool isPaused) override;
    void Describe(Fields& fields) override;

protected:
    bool SetDestination(const Vector3& destination);
    bool HasArrived() const;
    bool HasPath() const;
    void Stop();

    Ref<NavMeshAgent> _agent; // none if the object has no agent
};

// Walks to an object, wherever it goes, or to a point. Fails when there is no way at all.
class Seek : public NavMeshMovement
{
public:
    Setting<Ref<GameObject>> target;
    Setting<Vector3> targetPosition; // used when there is no target

    void OnStart() override;
    TaskStatus OnUpdate() override;
    void Describe(Fields& fields) override;

private:
    Vector3 Goal() const;
};

// Walks from one object to the next, over and over, and rests at each. Fails if there are none.
class Patrol : public NavMeshMovement
{
public:
    Setting<SharedList<Ref<GameObject>>> waypoints;
    Setting<float> pause{2}; // seconds

    void OnStart() override;
    TaskStatus OnUpdate() override;
    void Describe(Fields& fields) override;

private:
    std::size_t _next = 0;
    float _rest = 0;
};

// Runs from an object until it is this far away, and never below a height. Fails when there is nowhere to go.
class Flee : public NavMeshMovement
{
public:
    Setting<Ref<GameObject>> target;
    Setting<float> fleeDistance{15};
    Setting<float> enough{2}; // metres of room before a wall; whoever needs more is harder to corner
    Setting<float> lowest{std::numeric_limits<float>::lowest()};

    void OnStart() override;
    TaskStatus OnUpdate() override;
    void Describe(Fields& fields) override;

private:
    bool FindWay();
    bool IsLegOver() const;
    bool IsSafe() const;

    float _leg = 0; // how far it is to run before it looks for the next way
};
