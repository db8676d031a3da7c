#pragma once

#include "engine/behaviour_tree/BehaviourVariables.h"
#include "engine/scene/GameObject.h"

class BehaviourTree;

enum class TaskStatus
{
    Inactive,
    Failure,
    Success,
    Running,
};

// A node of a behaviour tree. A derived class overrides the callbacks it needs, lists its settings and children in
// Describe, and is registered by REGISTER_TYPE. An exception in a callback is logged and fails the task.
class BehaviourTask : public Object
{
public:
    virtual void OnLoad() {}    // before its settings are tied to the variables of its tree
    virtual void OnAwake() {}   // once, when its tree is first enabled
    virtual void OnNewLife() {} // each time its tree is enabled: the task forgets what happened before
    virtual void OnStart() {}
    virtual TaskStatus OnUpdate() { return TaskStatus::Success; } // each frame, for as long as it returns Running
    virtual void OnEnd() {}                                       // done, or interrupted
    virtual void OnPause(bool /*isPaused*/) {}
    virtual void OnReset() {} // back to its default settings

    virtual void Describe(Fields&) {}
    virtual void ForEachChild(const std::function<void(BehaviourTask&)>&) const {}
    // Whether the task would start now; none if only running it can tell. Conditions know, and so do groups that begin
    // with conditions.
    virtual std::optional<bool> IsOpen() { return std::nullopt; }
    // Whether the tasks after this one may go on.
    virtual bool StillHolds() { return IsOpen().value_or(true); }

    // Starts the task if it isn't running, and updates it.
    TaskStatus Run();
    void Interrupt();
    bool IsRunning() const { return _isRunning; }

protected:
    BehaviourTree& Tree() const { return *_tree; }
    GameObject& GetGameObject() const;
    Transform& GetTransform() const { return GetGameObject().GetTransform(); }
    template <class T>
    Ref<T> GetComponent() const
    {
        return GetGameObject().GetComponent<T>();
    }

private:
    friend class BehaviourTree;
    template <class Call>
    bool Guard(Call call);

    Ref<BehaviourTree> _tree;
    bool _isRunning = false;
};

// Answers a question at once: Success or Failure. Groups with `reconsiders` ask it again while a later child runs.
class ConditionTask : public BehaviourTask
{
public:
    std::optional<bool> IsOpen() override { return OnUpdate() == TaskStatus::Success; }
};
