/*
 * Runs a call that is bound by names: each call looks up the component class and the method
 * afresh, then passes its own value or the event's. The call operator wraps Run, so a failed
 * lookup or a throwing method ends in the log and the caller can go on with its next listener. All
 * bound calls share one depth counter and one circle flag, because a circle can lead through
 * several of them.
 */
#include "engine/scene/SceneEvent.h"

#include "engine/log/Log.h"
#include "engine/scene/GameObject.h"

void BoundCall::Describe(Fields& fields)
{
    fields("object", object);
    fields("component", component);
    fields("method", method);
    fields("value", value);
}

std::string BoundCall::Title() const
{
    const auto* const gameObject = dynamic_cast<const GameObject*>(object.Get());
    const auto* const part = dynamic_cast<const Component*>(object.Get());
    const std::string name = gameObject ? gameObject->Name() : part ? part->Name() : std::string();
    return "The bound call " + component + "." + method + " on \"" + name + "\"";
}

void BoundCall::operator()(const Constant& eventValue) const
{
    constexpr int maxDepth = 100; // reached only by calls that raise events which call again
    static int depth = 0;
    // Without this, each level would go on to its next calls after the limit and descend again;
    // with two calls per event, the work could double at every level.
    static bool isCircle = false; // stays true until all calls of the circle have ended
    if (isCircle)
        return;
    if (depth == maxDepth)
    {
        isCircle = true;
        Log::Error(Title() + " runs in a circle");
        return;
    }
    ++depth;
    try
    {
        Run(eventValue);
    }
    catch (...)
    {
        Log::Exception(Title() + " failed: ");
    }
    // Run's exceptions end in the catch above, so a failed call is counted down too.
    if (--depth == 0)
        isCircle = false;
}

void BoundCall::Run(const Constant& eventValue) const
{
    Ref<Object> target = object;
    if (!target)
        throw std::runtime_error(object.Identity() ? "its object is gone" : "no object is set");
    auto* const gameObject = dynamic_cast<GameObject*>(target.Get());
    // On a game object, the name "GameObject" means the object itself, as an empty name does.
    if (!component.empty() && !(gameObject && component == "GameObject"))
    {
        const TypeInfo* const type = Types::Find(std::string_view(component));
        if (!type)
            throw std::runtime_error("there is no class of this name");
        // A game object is searched for the component; any other target stays as it is and must be
        // of the named class.
        if (gameObject)
            target = gameObject->GetComponent(*type);
        else if (!type->as(target.Get()))
            target = nullptr;
        if (!target)
            throw std::runtime_error("the object has no such component");
    }
    const MethodList::Call* call = Types::Of(*target).methods.Find(method);
    if (!call && dynamic_cast<Component*>(target.Get())) // the class may not list the methods of its base
        call = Types::Of<Component>().methods.Find(method);
    if (!call)
        throw std::runtime_error("there is no method of this name");
    (*call)(*target, value.index() == 0 ? eventValue : value);
}
