#pragma once

#include "engine/behaviour_tree/BehaviourTask.h"

// Waits this many seconds of game time, or a random time between two.
class Wait : public BehaviourTask
{
public:
    Setting<float> seconds{1};
    Setting<float> maxSeconds; // above `seconds`: a random time

    void OnStart() override;
    TaskStatus OnUpdate() override;
    void OnPause(bool isPaused) override;
    void Describe(Fields& fields) override;

private:
    double _end = 0;
    double _pausedAt = 0;
};

// Whether the tree got an event since this task last succeeded, or since the tree was enabled.
class HasReceivedEvent : public ConditionTask
{
public:
    std::string event;
    float lasts = 0;                 // seconds for which a received event counts; 0: for ever
    Setting<Ref<GameObject>> object; // receives the object that came with the event

    void OnAwake() override;
    void OnNewLife() override { _isReceived = false; }
    TaskStatus OnUpdate() override;
    void OnEnd() override;
    std::optional<bool> IsOpen() override;
    bool StillHolds() override { return true; }
    void Describe(Fields& fields) override;

private:
    void OnReceived(const Constant& argument);
    bool _isReceived = false;
    double _receivedAt = 0;
};

// Sends an event to the listeners of the tree, with the given object or else the tree's own.
class SendEvent : public BehaviourTask
{
public:
    std::string event;
    Setting<Ref<GameObject>> object;

    TaskStatus OnUpdate() override;
    void Describe(Fields& fields) override;
};

// Whether a variable has the wanted value.
class IsBool : public ConditionTask
{
public:
    Setting<bool> variable;
    bool wanted = true;

    TaskStatus OnUpdate() override;
    void Describe(Fields& fields) override;
};

// Gives a variable another value: SetBool, SetFloat and SetObject.
template <class T>
class SetVariable : public BehaviourTask
{
public:
    Setting<T> variable;
    Setting<T> value;

    TaskStatus OnUpdate() override
    {
        variable.Set(value.Get());
        return TaskStatus::Success;
    }
    void Describe(Fields& fields) override
    {
        fields("variable", variable);
        fields("value", value);
    }
};

// Whether an object is no farther away than this distance. Without an object: no.
class IsNear : public ConditionTask
{
public:
    Setting<Ref<GameObject>> target;
    Setting<float> distance{1};

    TaskStatus OnUpdate() override;
    void Describe(Fields& fields) override;
};

// Turns on the spot until it faces an object. Fails if there is none.
class TurnTo : public BehaviourTask
{
public:
    Setting<Ref<GameObject>> target;
    Setting<float> angularSpeed{360}; // degrees a second
    Setting<float> tolerance{5};      // degrees

    TaskStatus OnUpdate() override;
    void Describe(Fields& fields) override;
};

// Sets off a trigger of the animator on its object or below it.
class SetTrigger : public BehaviourTask
{
public:
    std::string trigger;

    TaskStatus OnUpdate() override;
    void Describe(Fields& fields) override { fields("trigger", trigger); }
};
