#pragma once

#include "engine/behaviour_tree/BehaviourTask.h"
#include "engine/scene/Asset.h"

// Tasks and variables as designers set them, shared by all objects that behave alike.
class BehaviourTreeAsset : public Asset
{
public:
    std::unique_ptr<BehaviourTask> root;
    BehaviourVariables variables;

    void Describe(Fields& fields) override;
};

// Lets tasks decide what its object does. It starts from its root each time it is enabled.
class BehaviourTree : public Component
{
public:
    // Sets tasks made in code, in place of an asset. Call it before the tree is first enabled.
    void SetRoot(std::unique_ptr<BehaviourTask> root);
    void SetAsset(Ref<BehaviourTreeAsset> asset) { _asset = std::move(asset); }

    // None if the tree has no such variable.
    template <class T>
    Ref<SharedVariable<T>> GetVariable(std::string_view name)
    {
        Load();
        return _variables.Find<T>(name);
    }
    // Does nothing if the tree has no such variable.
    template <class T>
    void SetVariable(std::string_view name, T value)
    {
        if (const auto variable = GetVariable<T>(name))
            variable->value = std::move(value);
    }
    BehaviourVariables& Variables() { return _variables; }

    // An event by its name, with an optional argument: tree.OnEvent("Death").Add(this, &Spawner::OnDeath)
    Event<const Constant&>& OnEvent(std::string_view name);
    void SendEvent(std::string_view name, const Constant& argument = {});

    // Success or Failure once the root has ended.
    TaskStatus Status() const { return _status; }
    void SetPaused(bool isPaused);
    // Ends the running tasks, gives all tasks their default settings, and begins again.
    void ResetTasks();

    bool restartWhenComplete = false;

    void OnEnable() override;
    void Update() override;
    void OnDisable() override;
    void Describe(Fields& fields) override;

private:
    void Load();
    void Stop();

    Ref<BehaviourTreeAsset> _asset;
    std::unique_ptr<BehaviourTask> _root;
    BehaviourVariables _variables;
    std::map<std::string, Event<const Constant&>, std::less<>> _events;
    TaskStatus _status = TaskStatus::Inactive;
    bool _isLoaded = false;
    bool _isAwake = false;
    bool _isPaused = false;
};
