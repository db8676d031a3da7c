/*
 * Builds a tree's own tasks on first use, then runs them from the root each frame. Load copies the
 * asset, joins the variables and binds the settings, so OnEnable calls it before any task can
 * start. Update calls Run on the root, and groups call it on their children; Interrupt takes the
 * same way down and ends what still runs. OnStart and OnUpdate may throw or switch off their own
 * tree, so Run looks at `_isRunning` after each.
 */
#include "engine/behaviour_tree/BehaviourTree.h"

#include "engine/log/Log.h"
#include "engine/object/FieldTape.h"

REGISTER_TYPE(BehaviourTask)
REGISTER_TYPE(BehaviourTreeAsset)
REGISTER_TYPE(BehaviourTree)

namespace
{
template <class Call>
void ForEachTask(BehaviourTask* task, const Call& call)
{
    if (!task)
        return;
    // The task comes before its children, so the call may still give it some: SubTree does so in
    // OnLoad, and they are visited too.
    call(*task);
    task->ForEachChild([&](BehaviourTask& child) { ForEachTask(&child, call); });
}
} // namespace

template <class Call>
bool BehaviourTask::Guard(Call call)
{
    try
    {
        call();
        return true;
    }
    catch (...)
    {
        Log::Exception("Task " + Types::Of(*this).name + " of " + (_tree ? _tree->Name() : "a destroyed tree") + ": ");
        return false;
    }
}

GameObject& BehaviourTask::GetGameObject() const
{
    return _tree->GetGameObject();
}

TaskStatus BehaviourTask::Run()
{
    if (!_isRunning)
    {
        _isRunning = true;
        if (!Guard([this] { OnStart(); }))
        {
            // OnEnd follows even a failed start, so it must cope with a half-finished OnStart.
            Interrupt();
            return TaskStatus::Failure;
        }
    }
    // Stays Failure if OnUpdate throws.
    TaskStatus status = TaskStatus::Failure;
    if (_isRunning)
        Guard([&] { status = OnUpdate(); });
    if (!_isRunning) // the callback switched the task's own tree off
        return TaskStatus::Failure;
    // Also ends children that still run, such as those of a Parallel in which one failed.
    if (status != TaskStatus::Running)
        Interrupt();
    return status;
}

void BehaviourTask::Interrupt()
{
    // Clearing the flag first makes OnEnd run once per start, even if it leads back here.
    if (!std::exchange(_isRunning, false))
        return;
    ForEachChild([](BehaviourTask& child) { child.Interrupt(); });
    Guard([this] { OnEnd(); });
}

void BehaviourTreeAsset::Describe(Fields& fields)
{
    fields("variables", variables);
    fields("root", root);
}

void BehaviourTree::Describe(Fields& fields)
{
    fields("tree", _asset);
    fields("variables", _variables);
    fields("root", _root);
    fields("restartWhenComplete", restartWhenComplete);
}

void BehaviourTree::SetRoot(std::unique_ptr<BehaviourTask> root)
{
    // Load prepares the tasks only once, so the root must be set before anything calls Load,
    // GetVariable included.
    _root = std::move(root);
}

// Loads on demand, since other components may ask for variables before this one is awake.
void BehaviourTree::Load()
{
    // Set at the start, so that an OnLoad that asks for a variable doesn't load again.
    if (std::exchange(_isLoaded, true))
        return;
    if (_asset)
    {
        BehaviourTreeAsset copy;
        CopySettings(*_asset, copy);
        // If the asset has Speed 3 and the object Speed 5, the tree gets 5.
        copy.variables.Take(std::move(_variables)); // the object's own values win
        _variables = std::move(copy.variables);
        if (!_root)
            _root = std::move(copy.root);
    }
    ForEachTask(
        _root.get(),
        [this](BehaviourTask& task)
        {
            task._tree = *this;
            task.OnLoad();
        });
    // Waits until all tasks are loaded, since OnLoad may still bring in variables.
    SettingBinder binder(_variables);
    ForEachTask(_root.get(), [&](BehaviourTask& task) { task.Describe(binder); });
}

void BehaviourTree::OnEnable()
{
    Load();
    _status = TaskStatus::Inactive;
    // All tasks are awake before the first of them gets OnNewLife.
    if (!std::exchange(_isAwake, true))
        ForEachTask(_root.get(), [](BehaviourTask& task) { task.Guard([&] { task.OnAwake(); }); });
    ForEachTask(_root.get(), [](BehaviourTask& task) { task.Guard([&] { task.OnNewLife(); }); });
}

void BehaviourTree::Update()
{
    const bool hasEnded = _status == TaskStatus::Success || _status == TaskStatus::Failure;
    if (_root && !_isPaused && (!hasEnded || restartWhenComplete))
        _status = _root->Run();
}

void BehaviourTree::OnDisable()
{
    Stop();
}

void BehaviourTree::Stop()
{
    if (_root)
        _root->Interrupt();
    _status = TaskStatus::Inactive;
}

void BehaviourTree::SetPaused(bool isPaused)
{
    if (std::exchange(_isPaused, isPaused) == isPaused)
        return;
    ForEachTask(
        _root.get(),
        [&](BehaviourTask& task)
        {
            if (task.IsRunning())
                task.Guard([&] { task.OnPause(isPaused); });
        });
}

void BehaviourTree::ResetTasks()
{
    // Comes first, so that OnEnd still sees the settings the tasks ran with. It also clears the
    // status, so an ended tree runs again.
    Stop();
    ForEachTask(_root.get(), [](BehaviourTask& task) { task.Guard([&] { task.OnReset(); }); });
}

Event<const Constant&>& BehaviourTree::OnEvent(std::string_view name)
{
    const auto known = _events.find(name);
    // The reference stays valid as more events are added, since a map doesn't move its elements.
    return known != _events.end() ? known->second : _events[std::string(name)];
}

void BehaviourTree::SendEvent(std::string_view name, const Constant& argument)
{
    if (const auto known = _events.find(name); known != _events.end())
        known->second(argument);
}
