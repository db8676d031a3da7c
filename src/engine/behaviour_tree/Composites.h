#pragma once

#include "engine/behaviour_tree/BehaviourTask.h"

class BehaviourTreeAsset;

// A task that runs others.
class CompositeTask : public BehaviourTask
{
public:
    // Asks the conditions before the running child again each frame; they may interrupt it.
    bool reconsiders = false;

    template <class T>
    T& Add(std::unique_ptr<T> child)
    {
        T& added = *child;
        _children.push_back(std::move(child));
        return added;
    }
    template <class T>
    T& Add()
    {
        return Add(std::make_unique<T>());
    }
    void Describe(Fields& fields) override;
    void ForEachChild(const std::function<void(BehaviourTask&)>& visit) const override;

protected:
    // Runs the children from the current one on, until one ends with another status than `passed`.
    TaskStatus RunInTurn(TaskStatus passed);

    std::vector<std::unique_ptr<BehaviourTask>> _children;
    std::size_t _current = 0;
};

// Runs one child after the other, until one fails.
class Sequence : public CompositeTask
{
public:
    void OnStart() override { _current = 0; }
    TaskStatus OnUpdate() override;
    std::optional<bool> IsOpen() override;
};

// Runs one child after the other, until one succeeds.
class Selector : public CompositeTask
{
public:
    void OnStart() override { _current = 0; }
    TaskStatus OnUpdate() override;
    std::optional<bool> IsOpen() override;
};

// A selector that shuffles its children each time.
class RandomSelector : public CompositeTask
{
public:
    void OnStart() override;
    TaskStatus OnUpdate() override { return RunInTurn(TaskStatus::Failure); }
};

// Runs all children at once. It fails as soon as one fails, and succeeds when all have.
class Parallel : public CompositeTask
{
public:
    void OnStart() override { _isDone.assign(_children.size(), false); }
    TaskStatus OnUpdate() override;

private:
    std::vector<bool> _isDone;
};

// A task that runs one other task.
class DecoratorTask : public BehaviourTask
{
public:
    template <class T>
    T& Put(std::unique_ptr<T> child)
    {
        T& added = *child;
        _child = std::move(child);
        return added;
    }
    template <class T>
    T& Put()
    {
        return Put(std::make_unique<T>());
    }
    void Describe(Fields& fields) override { fields("child", _child); }
    void ForEachChild(const std::function<void(BehaviourTask&)>& visit) const override;

protected:
    std::unique_ptr<BehaviourTask> _child;
};

// Runs its child again and again, once a frame at most.
class Repeater : public DecoratorTask
{
public:
    Setting<int> count; // 0 or less: for ever
    Setting<bool> endOnFailure;
    Setting<bool> endOnSuccess;

    void OnStart() override { _times = 0; }
    TaskStatus OnUpdate() override;
    void Describe(Fields& fields) override;

private:
    int _times = 0;
};

// Interrupts its child after this many seconds, which counts as success.
class TimeLimit : public DecoratorTask
{
public:
    Setting<float> seconds{1};

    void OnStart() override;
    TaskStatus OnUpdate() override;
    std::optional<bool> IsOpen() override { return _child ? _child->IsOpen() : std::nullopt; }
    void Describe(Fields& fields) override;

private:
    float _left = 0;
};

// Stands for the tasks of another asset, which several trees share. Its variables become those of the tree.
class SubTree : public DecoratorTask
{
public:
    void OnLoad() override;
    TaskStatus OnUpdate() override { return _child ? _child->Run() : TaskStatus::Failure; }
    std::optional<bool> IsOpen() override { return _child ? _child->IsOpen() : std::nullopt; }
    bool StillHolds() override { return !_child || _child->StillHolds(); }
    void Describe(Fields& fields) override { fields("tree", _tree); }

private:
    Ref<BehaviourTreeAsset> _tree;
};

// Turns its child's Success into Failure, and the other way round.
class Inverter : public DecoratorTask
{
public:
    TaskStatus OnUpdate() override;
    std::optional<bool> IsOpen() override;
};
