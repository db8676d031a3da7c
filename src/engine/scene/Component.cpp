/*
 * Gives components access to their object and passes changes and routines on to the systems that
 * handle them. Enabling takes effect through SceneManager, and routines run in the application's
 * scheduler with the component as their owner.
 */
#include "engine/scene/Component.h"

#include "engine/Application.h"

REGISTER_TYPE(Component)

void Component::Methods(MethodList& list)
{
    list("SetEnabled", &Component::SetEnabled);
}

Transform& Component::GetTransform() const
{
    return _gameObject->GetTransform();
}

const std::string& Component::Name() const
{
    return _gameObject->Name();
}

void Component::SetEnabled(bool isEnabled)
{
    if (_isEnabled == isEnabled)
        return;
    // Set before the callbacks run. On an inactive object only this flag changes.
    _isEnabled = isEnabled;
    if (!_gameObject->IsActiveInHierarchy())
        return;
    if (isEnabled)
        SceneManager::Current().EnableNow(*this);
    else
        SceneManager::Current().DisableNow(*this);
}

bool Component::IsActiveAndEnabled() const
{
    return _isEnabled && _gameObject->IsActiveInHierarchy();
}

RoutineId Component::StartRoutine(Routine routine)
{
    // Only the object must be active; a disabled component may still start routines.
    if (!_gameObject->IsActiveInHierarchy())
        throw std::logic_error("a routine can't start on \"" + Name() + "\": the object is inactive");
    return Application::Current().Routines().Start(std::move(routine), this);
}

void Component::StopRoutine(RoutineId id)
{
    Application::Current().Routines().Stop(id);
}

void Component::StopAllRoutines()
{
    Application::Current().Routines().StopAll(*this);
}

void Component::Invoke(std::string_view method, float seconds)
{
    // Unlike StartRoutine, this also works on an inactive object. The name is copied, since the
    // routine outlives the caller's text.
    Application::Current().Routines().Start(InvokeLater(std::string(method), seconds), this);
}

Routine Component::InvokeLater(std::string method, float seconds)
{
    // Looked up before the wait, so a wrong name fails without the delay.
    const MethodList::Call* const call = Types::Of(*this).methods.Find(method);
    if (!call)
        throw std::logic_error("there is no method \"" + method + "\" on \"" + Name() + "\"");
    co_await Seconds(seconds);
    (*call)(*this, Constant());
}
