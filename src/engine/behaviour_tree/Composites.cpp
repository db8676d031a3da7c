/*
 * Decides which children of a group run, and turns their results into the group's own. Groups hold
 * their place between frames in members such as `_current`, `_isDone`, `_times` and `_left`, and
 * return Running until they are done. They needn't end leftover children themselves: once a group
 * returns Success or Failure, BehaviourTask::Run interrupts those. A child may switch off the
 * whole tree, hence the checks of IsRunning after a call.
 */
#include "engine/behaviour_tree/Composites.h"

#include "engine/Application.h"
#include "engine/behaviour_tree/BehaviourTree.h"
#include "engine/object/FieldTape.h"

REGISTER_TYPE(Sequence)
REGISTER_TYPE(Selector)
REGISTER_TYPE(RandomSelector)
REGISTER_TYPE(Parallel)
REGISTER_TYPE(Repeater)
REGISTER_TYPE(Inverter)
REGISTER_TYPE(TimeLimit)
REGISTER_TYPE(SubTree)

void CompositeTask::Describe(Fields& fields)
{
    fields("reconsiders", reconsiders);
    fields("children", _children);
    // The loops over the children rely on this, as they don't check for null.
    if (fields.IsReading())
        std::erase(_children, nullptr); // their classes don't exist
}

void CompositeTask::ForEachChild(const std::function<void(BehaviourTask&)>& visit) const
{
    for (const auto& child : _children)
        visit(*child);
}

// `passed` is the result that leads on to the next child: Success in a Sequence, Failure in a
// Selector. Several children may end in one frame; one that returns Running keeps `_current`, so
// the next frame resumes there. Without children the result is `passed`.
TaskStatus CompositeTask::RunInTurn(TaskStatus passed)
{
    while (_current < _children.size())
    {
        const TaskStatus status = _children[_current]->Run();
        if (status != passed || !IsRunning())
            return status;
        ++_current;
    }
    return passed;
}

TaskStatus Sequence::OnUpdate()
{
    if (reconsiders)
        for (std::size_t i = 0; i < _current; ++i)
            if (!_children[i]->StillHolds())
                return TaskStatus::Failure;
    return RunInTurn(TaskStatus::Success);
}

std::optional<bool> Sequence::IsOpen()
{
    std::optional<bool> answer;
    for (const auto& child : _children)
    {
        const std::optional<bool> next = child->IsOpen();
        // What can't be told ends the search, but earlier answers count: true then unknown gives
        // true, unknown at first gives none.
        if (!next)
            break;
        answer = next;
        if (!*next)
            break;
    }
    return answer;
}

TaskStatus Selector::OnUpdate()
{
    if (reconsiders)
        for (std::size_t i = 0; i < _current; ++i)
            if (_children[i]->IsOpen().value_or(false))
            {
                _children[_current]->Interrupt();
                // Ends the loop too, since the next i is no longer below `_current`.
                _current = i;
            }
    return IsRunning() ? RunInTurn(TaskStatus::Failure) : TaskStatus::Failure;
}

std::optional<bool> Selector::IsOpen()
{
    std::optional<bool> answer;
    for (const auto& child : _children)
    {
        answer = child->IsOpen();
        // Only a clear no leads on: false then unknown gives none, false for all gives false.
        if (answer.value_or(true))
            break;
    }
    return answer;
}

void RandomSelector::OnStart()
{
    _current = 0;
    Random& random = Application::Current().GetRandom();
    // Shuffles from the back, and the order then holds until the next start. Range must leave out
    // its upper bound: with 3 children the first pick is an index from 0 to 2.
    for (std::size_t i = _children.size(); i > 1; --i)
        std::swap(_children[i - 1], _children[static_cast<std::size_t>(random.Range(0, static_cast<int>(i)))]);
}

TaskStatus Parallel::OnUpdate()
{
    bool isDone = true;
    for (std::size_t i = 0; i < _children.size(); ++i)
    {
        if (_isDone[i])
            continue;
        const TaskStatus status = _children[i]->Run();
        // The first failure decides, and the children after it aren't updated in this frame.
        if (status == TaskStatus::Failure || !IsRunning())
            return TaskStatus::Failure;
        _isDone[i] = status == TaskStatus::Success;
        isDone &= _isDone[i];
    }
    return isDone ? TaskStatus::Success : TaskStatus::Running;
}

void DecoratorTask::ForEachChild(const std::function<void(BehaviourTask&)>& visit) const
{
    if (_child)
        visit(*_child);
}

void Repeater::Describe(Fields& fields)
{
    DecoratorTask::Describe(fields);
    fields("count", count);
    fields("endOnFailure", endOnFailure);
    fields("endOnSuccess", endOnSuccess);
}

TaskStatus Repeater::OnUpdate()
{
    if (!_child)
        return TaskStatus::Failure;
    const TaskStatus status = _child->Run();
    if (status == TaskStatus::Running)
        return status;
    // A count of 0 or less sets no limit. With 3, the third end of the child returns its status.
    const bool isEnough = count.Get() > 0 && ++_times >= count.Get();
    if (isEnough || (status == TaskStatus::Failure ? endOnFailure : endOnSuccess).Get())
        return status;
    // The child starts again in the next frame, so one that ends at once can't loop forever within
    // this one.
    return TaskStatus::Running;
}

TaskStatus Inverter::OnUpdate()
{
    const TaskStatus status = _child ? _child->Run() : TaskStatus::Success;
    return status == TaskStatus::Running   ? status
           : status == TaskStatus::Success ? TaskStatus::Failure
                                           : TaskStatus::Success;
}

std::optional<bool> Inverter::IsOpen()
{
    const std::optional<bool> answer = _child ? _child->IsOpen() : std::nullopt;
    return answer ? std::optional(!*answer) : std::nullopt;
}

void TimeLimit::Describe(Fields& fields)
{
    DecoratorTask::Describe(fields);
    fields("seconds", seconds);
}

void TimeLimit::OnStart()
{
    // Read once per start, so a later change of the variable doesn't move the present limit.
    _left = seconds.Get();
}

TaskStatus TimeLimit::OnUpdate()
{
    _left -= Time::DeltaTime();
    if (!_child)
        return TaskStatus::Failure;
    const TaskStatus status = _child->Run();
    // Running out of time is a Success, but a child that ends in that very frame keeps its own
    // result. With 1 s and frames of 0.4 s, the third update ends it.
    return status == TaskStatus::Running && _left <= 0 ? TaskStatus::Success : status;
}

void SubTree::OnLoad()
{
    // `_tree` is the asset to insert, while Tree() is the tree that this task belongs to.
    if (!_tree || _child)
        return;
    BehaviourTreeAsset copy;
    CopySettings(*_tree, copy);
    // The walk in BehaviourTree::Load visits this child next, which gives its tasks their tree and
    // loads nested subtrees.
    _child = std::move(copy.root);
    copy.variables.Take(std::move(Tree().Variables())); // the values of the tree that uses this one win
    Tree().Variables() = std::move(copy.variables);
}
