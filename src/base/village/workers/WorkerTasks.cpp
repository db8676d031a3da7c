#include "base/village/workers/NPCTask.h"
#include "core/ModelsSystem.h"
#include "engine/behaviour_tree/BehaviourTask.h"
#include "engine/time/Time.h"
#include "world/environment/EnvironmentTime.h"

// Tasks for the behaviour trees of villagers who work.
namespace Game::AI::Arborix
{
using ObjectList = SharedList<Ref<GameObject>>;

namespace
{
Models::EnvironmentTimeModel& DayTime()
{
    return *Core::Model<Models::EnvironmentTimeModel>();
}
} // namespace

// Chooses the list of tasks for this time of the day, and the place of its first task as the next one to go to.
class SetNextTaskPoint : public BehaviourTask
{
public:
    TaskStatus OnUpdate() override
    {
        _activeTasks.Set((DayTime().IsDayTime() ? _dayTasks : _nightTasks).Get()); // the same list, not a copy
        const ObjectList& tasks = _activeTasks.Get();
        _nextTaskPoint.Set(tasks && !tasks->empty() ? tasks->front() : nullptr);
        return TaskStatus::Success;
    }
    void OnReset() override
    {
        for (Setting<ObjectList>* const list : {&_dayTasks, &_nightTasks, &_activeTasks})
            list->Set({});
        _nextTaskPoint.Set({});
    }
    void Describe(Fields& fields) override
    {
        fields("dayTasks", _dayTasks);
        fields("nightTasks", _nightTasks);
        fields("activeTasks", _activeTasks);
        fields("nextTaskPoint", _nextTaskPoint);
    }

private:
    Setting<ObjectList> _dayTasks, _nightTasks, _activeTasks;
    Setting<Ref<GameObject>> _nextTaskPoint;
};
REGISTER_TYPE(SetNextTaskPoint)

// Does the first task of a list, then removes it or puts it at the end of the list. Fails if the worker didn't get
// there, and then the next task comes first.
class DoTasks : public BehaviourTask
{
public:
    void OnStart() override
    {
        const ObjectList& list = _list.Get();
        _activeTask = list && !list->empty() ? list->front()->GetComponent<NPCTask>() : nullptr;
        const auto worker = _root.Get()->GetComponent<NPCContext>();
        if (_activeTask && !_activeTask->IsNear(*worker))
            _activeTask = nullptr;
        if (!_activeTask)
            return;
        _timeLeft = _activeTask->Duration();
        _activeTask->Do(worker);
        DayTime().OnDayTimeChanged.Add(this, &DoTasks::OnDayTimeChanged);
    }
    TaskStatus OnUpdate() override
    {
        if (!_activeTask)
        {
            if (const ObjectList& list = _list.Get(); list && !list->empty())
                std::ranges::rotate(*list, list->begin() + 1);
            return TaskStatus::Failure;
        }
        _timeLeft -= Time::DeltaTime();
        if (!_isLeaving)
        {
            if (!_forceTaskCompleate && (_activeTask->Endless() || _timeLeft > 0))
                return TaskStatus::Running;
            _isLeaving = true;
            _timeLeft = _activeTask->StepBack();
        }
        if (_timeLeft > 0)
            return TaskStatus::Running;
        const Ref<GameObject> done = _activeTask->GetGameObject();
        std::vector<Ref<GameObject>>& list = *_list.Get();
        std::erase(list, done);
        if (_loopTasks.Get())
            list.push_back(done);
        return TaskStatus::Success;
    }
    void OnEnd() override
    {
        if (_activeTask)
            _activeTask->Finish();
        _activeTask = nullptr;
        _forceTaskCompleate = _isLeaving = false;
        if (Core::ModelsSystem::Instance()) // none while the game shuts down
            DayTime().OnDayTimeChanged.Remove(this, &DoTasks::OnDayTimeChanged);
    }
    void OnReset() override
    {
        _list.Set({});
        _root.Set({});
        _timeLeft = 0;
    }
    void Describe(Fields& fields) override
    {
        fields("list", _list);
        fields("root", _root);
        fields("loopTasks", _loopTasks);
    }

private:
    void OnDayTimeChanged() { _forceTaskCompleate = _activeTask && _activeTask->CompleateOnDayTimeChanged(); }

    Setting<ObjectList> _list;
    Setting<Ref<GameObject>> _root;
    Setting<bool> _loopTasks;
    Ref<NPCTask> _activeTask;
    float _timeLeft = 0;
    bool _forceTaskCompleate = false;
    bool _isLeaving = false;
};
REGISTER_TYPE(DoTasks)
} // namespace Game::AI::Arborix
