/*
 * Lets villagers carry out tasks that a behaviour tree hands them. The context gives the tree its
 * variables once, when it awakes. A task then runs as Do, an optional StepBack and Finish: it
 * takes the worker from his navigation, moves him into place with a tool in his hand, and
 * afterwards gives both back. The worker is held from Do to Finish, and StepBack relies on that.
 */
#include "base/village/workers/NPCTask.h"

#include "core/ModelsSystem.h"
#include "core/update/CoroutineModel.h"
#include "engine/animation/AnimationClip.h"
#include "engine/animation/Animator.h"
#include "engine/behaviour_tree/BehaviourTree.h"
#include "engine/math/Math.h"
#include "engine/navigation/NavMeshAgent.h"
#include "engine/tween/Tween.h"

namespace Game::AI::Arborix
{
REGISTER_TYPE(NPCContext)
REGISTER_TYPE(NPCTask)
REGISTER_TYPE(NPCTaskContext)

const Ref<Transform>& NPCContext::GetToolHolder(ToolHolderType type) const
{
    return type == ToolHolderType::LeftHandTool ? _leftHandHolder : _rightHandHolder;
}

void NPCContext::Awake()
{
    // The tree receives game objects instead of tasks, in a list of its own; later changes to the
    // task vectors do not reach it.
    const auto objectsOf = [](const std::vector<Ref<NPCTask>>& tasks)
    {
        auto objects = std::make_shared<std::vector<Ref<GameObject>>>();
        for (const Ref<NPCTask>& task : tasks)
            objects->emplace_back(task->GetGameObject());
        return objects;
    };
    _behaviorTree->SetVariable("Speed", _speed);
    _behaviorTree->SetVariable("DayTasks", objectsOf(_dayTasks));
    _behaviorTree->SetVariable("NightTasks", objectsOf(_nightTasks));
    _behaviorTree->SetVariable("HaveTasks", _haveTasks);
    _behaviorTree->SetVariable("NPCDefaultPosition", _npcDefaultPosition);
    _animator->SetFloat("MoveAnimationSpeed", _moveAnimationSpead);
}

void NPCContext::Describe(Fields& fields)
{
    fields("_speed", _speed);
    fields("_behaviorTree", _behaviorTree);
    fields("_dayTasks", _dayTasks);
    fields("_nightTasks", _nightTasks);
    fields("_haveTasks", _haveTasks);
    fields("_npcDefaultPosition", _npcDefaultPosition);
    fields("_rightHandHolder", _rightHandHolder);
    fields("_leftHandHolder", _leftHandHolder);
    fields("_moveAnimationSpead", _moveAnimationSpead);
    fields("_animator", _animator);
}

void NPCTask::Awake()
{
    if (GetTransform().ChildCount() > 0)
        GetTransform().Child(0)->GetGameObject().SetActive(false);
    // Remembered before a worker takes the tool, as this is where Finish returns it.
    if (_tool)
        _toolParent = _tool->Parent();
}

bool NPCTask::IsNear(const NPCContext& worker) const
{
    constexpr float lastSteps = 1.2f; // metres; a seat or an anvil blocks the last steps to its own place
    const Vector3 way = GetTransform().Position() - worker.GetTransform().Position();
    // Distance on the ground and height are tested apart. Offsets of 0.9 and 0.7 give about 1.14
    // and count as near; 1 and 0.8 give about 1.28 and do not. A worker on another floor is too
    // far, even right above.
    return std::hypot(way.x, way.z) < lastSteps && std::abs(way.y) < lastSteps;
}

void NPCTask::Do(const Ref<NPCContext>& worker)
{
    _worker = worker;
    Transform& body = worker->GetTransform();
    // Read before the move begins, since StepBack leads him to this point.
    _cameFrom = body.Position();
    Tween::WorldMove(body, GetTransform().Position(), _tweenDuration);
    Tween::WorldRotate(body, GetTransform().Rotation(), _tweenDuration);
    // While the tween moves the body, the agent must not steer it as well.
    if (const auto agent = worker->GetComponent<NavMeshAgent>())
        agent->SetEnabled(false);
    // The animator needs a trigger with the same name as the clip.
    worker->Animator()->SetTrigger(_animationClip->Name());
    MoveTool(worker->GetToolHolder(_toolHolderType));
}

// Returns the seconds that the walk back takes, or 0 if he is still within 0.1 of where he came
// from and no walk is needed.
float NPCTask::StepBack()
{
    constexpr float least = 0.1f; // metres
    if (Math::Distance(_worker->GetTransform().Position(), _cameFrom) < least)
        return 0;
    Tween::WorldMove(_worker->GetTransform(), _cameFrom, _tweenDuration);
    _worker->Animator()->SetTrigger("Move");
    _isWalking = true;
    return _tweenDuration;
}

void NPCTask::Finish()
{
    // Taking the worker out first makes a second Finish, or one without Do, end at the next test.
    const Ref<NPCContext> worker = std::exchange(_worker, nullptr);
    if (!worker)
        return;
    if (const auto agent = worker->GetComponent<NavMeshAgent>())
        agent->SetEnabled(true);
    // StepBack has already triggered the walk if it moved him, so the trigger is set here only
    // when it did not.
    if (!std::exchange(_isWalking, false))
        worker->Animator()->SetTrigger("Move");
    MoveTool(_toolParent);
}

// Waits for the next frame, as the hand is still where the last frame had it.
void NPCTask::MoveTool(const Ref<Transform>& holder)
{
    const auto routines = Core::Model<Models::CoroutineModel>();
    if (!_tool || !routines || !routines->IsActiveAndEnabled()) // the game is shutting down
        return;
    // The tool and the holder are captured by value, so the action does not depend on this task
    // still being there. Either may be gone a frame later, hence the test inside.
    routines->DoActionAfterFrame(
        [tool = _tool, holder]
        {
            if (!tool || !holder)
                return;
            tool->SetParent(holder, KeepWorld::No);
            // The tool takes the holder's own place and rotation, in the hand as well as back at
            // its old parent, so an offset it had there is not restored.
            tool->SetLocalPosition({});
            tool->SetLocalRotation(glm::identity<Quaternion>());
        });
}

void NPCTask::Describe(Fields& fields)
{
    fields("animationClip", _animationClip);
    fields("duration", _duration);
    fields("endless", _endless);
    fields("compleateOnDayTimeChanged", _compleateOnDayTimeChanged);
    fields("tweenDuration", _tweenDuration);
    fields("tool", _tool);
    fields("toolHolderType", _toolHolderType);
}
} // namespace Game::AI::Arborix
