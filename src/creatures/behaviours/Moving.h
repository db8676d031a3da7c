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

// Behaviours of creatures that move. Named behaviours decide where to, and how.
namespace Game::AI
{
// For creatures with legs, whose animator shows their speed by "Speed": 0 for standing, 1 for running.
// A MoveSpeedAnimation on the creature overrides it by how fast the creature gets on.
class LeggedBehaviour : public Core::StateMachine::BehaviourBase
{
public:
    void Describe(Fields& fields) override;

protected:
    void ShowSpeed() const; // the speed of the legs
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
    virtual std::optional<Vector3> Goal() const = 0; // if there is none, the behaviour ends
    virtual void ShowBegin() const = 0;
    virtual void ShowTurn(float distance) const = 0; // `distance` to the goal, over the ground

private:
    Ref<Transform> _root;    // the object that turns
    float _speedAngle = 360; // degrees a second
    float _epsilonAngle = 5; // degrees; how exactly it must face the goal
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
        bool keepsDistance = false; // the legs stop short of the goal, not on it
        bool ignoresHeight = false; // when it measures distances
        bool showsSpeed = true;
        bool standsAtEnd = true;    // the animator shows it at once; otherwise it slows down first
        bool resetsTrigger = false; // so that "Move" isn't triggered later
    };
    explicit GoBehaviour(const Style& style) : _style(style) {}
    virtual std::optional<Vector3> Goal() const = 0; // if there is none, the behaviour ends
    virtual bool IsGoalNew() { return true; }        // otherwise the legs continue to the old goal

    Footsteps _footsteps;

private:
    void Go(const Vector3& goal);

    const Style _style;
    Voice _voice;        // at the start
    float _distance = 1; // metres from the goal at which it has arrived
};

// Searches for a point of the navigation mesh to go to. It takes three frames, so that many creatures can do it.
class PointSearch : public Core::StateMachine::BehaviourBase
{
public:
    void Begin() override;
    void ForceEnd() override {}
    void Refresh() override;
    void Describe(Fields& fields) override;

protected:
    virtual Vector3 Direction() = 0; // the direction of the point; may be zero
    virtual Vector3 Center() const;  // the start of that direction; by default its own place
    virtual void Prepare() {}        // called in the first frame

    Ref<StateMachine::Movement> _movement;
    bool _speaksWhenFound = false; // otherwise when it begins
    float _rangeDetect = 10;       // metres

private:
    Ref<Core::States::Parametrs::PositionParametr> _targetPosition; // gets the point that was found
    int _step = 0;
    Voice _voice;
};
} // namespace Game::AI
