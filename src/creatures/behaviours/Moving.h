#pragma once

#include "core/state_machine/State.h"
#include "creatures/behaviours/Footsteps.h"
#include "creatures/behaviours/Voice.h"
#include "engine/math/Vectors.h"

#include <optional>

class Animator;

namespace Core::States::Parametrs
{
class PositionParametr;
}
namespace Game::StateMachine
{
class Movement;
}

// Behaviours of creatures that change their place. Named ones say where to, and how.
namespace Game::AI
{
// Has legs, and an animator that shows by "Speed" how fast they go: 0 stands, 1 runs.
class LeggedBehaviour : public Core::StateMachine::BehaviourBase
{
public:
    void Describe(Fields& fields) override;

protected:
    void ShowSpeed() const; // that of the legs
    void ShowSpeed(float speed) const;

    Ref<StateMachine::Movement> _movement;
    Ref<Animator> _animator;
};

// Turns on the spot until it faces its goal.
class TurnBehaviour : public LeggedBehaviour
{
public:
    void Begin() override;
    void ForceEnd() override {}
    void Refresh() override;
    void Describe(Fields& fields) override;

protected:
    virtual std::optional<Vector3> Goal() const = 0; // without one it ends
    virtual void ShowBegin() const = 0;
    virtual void ShowTurn(float distance) const = 0; // so far away is the goal, over the ground

private:
    Ref<Transform> _root;    // that turns
    float _speedAngle = 360; // degrees a second
    float _epsilonAngle = 5; // degrees; so well it has to face it
};

// Goes to its goal, which may move.
class GoBehaviour : public LeggedBehaviour
{
public:
    void Begin() override;
    void ForceEnd() override;
    void Refresh() override;
    void Describe(Fields& fields) override;

protected:
    struct Style
    {
        const char* distanceName = "_reachDistance";
        bool isWalk = false;
        bool keepsDistance = false; // its legs stop short of the goal, instead of on it
        bool ignoresHeight = false; // when it measures
        bool showsSpeed = true;
        bool standsAtEnd = true;    // shows so at once; else it comes to rest
        bool resetsTrigger = false; // so that "Move" can't go off later
    };
    explicit GoBehaviour(const Style& style) : _style(style) {}
    virtual std::optional<Vector3> Goal() const = 0; // without one it ends
    virtual bool IsGoalNew() { return true; }        // else its legs go on to where they were sent

    Footsteps _footsteps;

private:
    void Go(const Vector3& goal);

    const Style _style;
    Voice _voice;        // at the start
    float _distance = 1; // metres; so near it is there
};

// Looks for a point of the navigation mesh to go to. That takes three frames, so that many creatures can do it.
class PointSearch : public Core::StateMachine::BehaviourBase
{
public:
    void Begin() override;
    void ForceEnd() override {}
    void Refresh() override;
    void Describe(Fields& fields) override;

protected:
    virtual Vector3 Direction() = 0; // of the point; it may be none
    virtual Vector3 Center() const;  // from which it lies that way; its own place
    virtual void Prepare() {}        // in the first frame

    Ref<StateMachine::Movement> _movement;
    bool _speaksWhenFound = false; // else at the start

private:
    float _rangeDetect = 10;                                        // metres
    Ref<Core::States::Parametrs::PositionParametr> _targetPosition; // where it puts the point
    int _step = 0;
    Voice _voice;
};
} // namespace Game::AI
