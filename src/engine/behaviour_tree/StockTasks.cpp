/*
 * Holds ready-made leaf tasks for behaviour trees: waiting, events, checks of variables and
 * distance, turning and animator triggers. Most answer within a single OnUpdate; Wait and TurnTo
 * return Running until they are done. SendEvent and HasReceivedEvent meet through the tree: one
 * sends an object with the event, the other notes the time and stores that object until its task
 * looks.
 */
#include "engine/behaviour_tree/StockTasks.h"

#include "engine/animation/Animator.h"
#include "engine/behaviour_tree/BehaviourTree.h"
#include "engine/math/Math.h"

REGISTER_TYPE(Wait)
REGISTER_TYPE(HasReceivedEvent)
REGISTER_TYPE(SendEvent)
REGISTER_TYPE(IsBool)
REGISTER_TYPE(IsNear)
REGISTER_TYPE(TurnTo)
REGISTER_TYPE(SetTrigger)
REGISTER_TYPE_AS("SetBool", SetVariable<bool>)
REGISTER_TYPE_AS("SetFloat", SetVariable<float>)
REGISTER_TYPE_AS("SetObject", SetVariable<Ref<GameObject>>)

void Wait::Describe(Fields& fields)
{
    fields("seconds", seconds);
    fields("maxSeconds", maxSeconds);
}

void Wait::OnStart()
{
    const float least = seconds.Get();
    const float most = maxSeconds.Get();
    // The end is fixed once, at the start. With 2 and 5 it lies 2 to 5 seconds ahead; with 2 and 1
    // the second value is ignored and it lies exactly 2 ahead.
    _end = Time::Now() + (most > least ? Application::Current().GetRandom().Range(least, most) : least);
}

TaskStatus Wait::OnUpdate()
{
    return Time::Now() >= _end ? TaskStatus::Success : TaskStatus::Running;
}

void Wait::OnPause(bool isPaused)
{
    // The end moves by the length of the pause: with an end at 10, paused at 8 and resumed at 20,
    // it becomes 22, so 2 seconds are still left.
    if (isPaused)
        _pausedAt = Time::Now();
    else
        _end += Time::Now() - _pausedAt;
}

void HasReceivedEvent::Describe(Fields& fields)
{
    fields("event", event);
    fields("lasts", lasts);
    fields("object", object);
}

void HasReceivedEvent::OnAwake()
{
    Tree().OnEvent(event).Add(this, &HasReceivedEvent::OnReceived);
}

void HasReceivedEvent::OnReceived(const Constant& argument)
{
    _isReceived = true;
    _receivedAt = Time::Now();
    // An argument of another kind leaves the stored object as it was, while an object that is no
    // GameObject replaces it with none.
    if (const auto* const given = std::get_if<Ref<Object>>(&argument))
        object.Set(dynamic_cast<GameObject*>(given->Get()));
}

std::optional<bool> HasReceivedEvent::IsOpen()
{
    // With `lasts` at 3, an event received at 10 counts up to and including 13. Asking doesn't use
    // up the event, so this can be called repeatedly.
    return _isReceived && (lasts == 0 || Time::Now() <= _receivedAt + lasts);
}

TaskStatus HasReceivedEvent::OnUpdate()
{
    // IsOpen of this class never returns an empty optional, so its value can be read directly.
    return *IsOpen() ? TaskStatus::Success : TaskStatus::Failure;
}

void HasReceivedEvent::OnEnd()
{
    // Uses up the event, so that the same one doesn't open the condition twice.
    _isReceived = false;
}

void SendEvent::Describe(Fields& fields)
{
    fields("event", event);
    fields("object", object);
}

TaskStatus SendEvent::OnUpdate()
{
    const Ref<GameObject> given = object.Get();
    // The object is wrapped as Ref<Object> because that is the kind HasReceivedEvent looks for in
    // the argument.
    Tree().SendEvent(event, Ref<Object>(given ? given.Get() : &GetGameObject()));
    return TaskStatus::Success;
}

void IsBool::Describe(Fields& fields)
{
    fields("variable", variable);
    fields("wanted", wanted);
}

TaskStatus IsBool::OnUpdate()
{
    return variable.Get() == wanted ? TaskStatus::Success : TaskStatus::Failure;
}

void IsNear::Describe(Fields& fields)
{
    fields("target", target);
    fields("distance", distance);
}

TaskStatus IsNear::OnUpdate()
{
    const Ref<GameObject> object = target.Get();
    return object && Math::Distance(object->GetTransform().Position(), GetTransform().Position()) <= distance.Get()
               ? TaskStatus::Success
               : TaskStatus::Failure;
}

void TurnTo::Describe(Fields& fields)
{
    fields("target", target);
    fields("angularSpeed", angularSpeed);
    fields("tolerance", tolerance);
}

TaskStatus TurnTo::OnUpdate()
{
    const Ref<GameObject> object = target.Get();
    if (!object)
        return TaskStatus::Failure;
    Transform& own = GetTransform();
    // Dropping the height keeps the turn level, even if the target stands higher or lower.
    const Vector3 way = Math::Normalize((object->GetTransform().Position() - own.Position()) * Vector3(1, 0, 1));
    // A target straight above or below gives no direction to turn to, which counts as facing it.
    if (way == Vector3())
        return TaskStatus::Success;
    // At 360 degrees a second and a frame of 0.02 seconds, it turns by 7.2 degrees at most.
    own.SetRotation(
        Math::RotateTowards(own.Rotation(), Math::LookRotation(way), angularSpeed.Get() * Time::DeltaTime()));
    // Measured after the turn, so a small one can succeed in its first frame.
    return Math::Angle(own.Forward(), way) <= tolerance.Get() ? TaskStatus::Success : TaskStatus::Running;
}

TaskStatus SetTrigger::OnUpdate()
{
    const Ref<Animator> animator = GetGameObject().GetComponentInChildren<Animator>();
    if (!animator)
        return TaskStatus::Failure;
    animator->SetTrigger(trigger);
    return TaskStatus::Success;
}
