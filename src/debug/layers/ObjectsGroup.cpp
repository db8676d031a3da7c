/*
 * Hides a group of objects when the component is disabled and shows them again when it is enabled.
 * The objects are looked up by name at each hiding, and what was really changed is recorded in two
 * lists. Enabling works from these lists alone, so things that were already off stay off.
 */
#include "debug/layers/ObjectsGroup.h"

#include "engine/Application.h"
#include "engine/render/Shown.h"
#include "engine/scene/Scene.h"

namespace DebugRelated
{
REGISTER_TYPE(ObjectsGroup)

std::vector<Ref<GameObject>> ObjectsGroup::Find() const
{
    std::vector<Ref<GameObject>> found;
    for (const std::string& name : _parents)
    {
        const Ref<GameObject> parent = SceneManager::Current().FindByName(name);
        // Without name pieces the parent stands for its whole subtree. The loop below then adds
        // nothing, since any_of is false for an empty list.
        if (parent && _names.empty())
            found.push_back(parent);
        for (int i = 0; parent && i < parent->GetTransform().ChildCount(); ++i)
        {
            GameObject& child = parent->GetTransform().Child(i)->GetGameObject();
            if (std::ranges::any_of(_names, [&](const std::string& start) { return child.Name().starts_with(start); }))
                found.emplace_back(child);
        }
    }
    return found;
}

void ObjectsGroup::OnDisable()
{
    // While the program quits, there is no point in searching and hiding.
    if (Application::Current().IsQuitting())
        return;
    // An object that is already inactive takes the second branch even with _isSwitchedOff, so its
    // enabled Shown components are disabled and recorded.
    for (const Ref<GameObject>& object : Find())
        if (_isSwitchedOff && object->IsActiveSelf())
        {
            object->SetActive(false);
            _stopped.push_back(object);
        }
        else
            for (const auto& shown : object->GetComponentsInChildren<Shown>())
                if (shown->IsEnabled())
                {
                    shown->SetEnabled(false);
                    _hidden.emplace_back(shown);
                }
}

void ObjectsGroup::OnEnable()
{
    // Exchange empties the list as it is read, so an entry is restored once. References that have
    // become empty in the meantime are skipped.
    for (const Ref<Component>& shown : std::exchange(_hidden, {}))
        if (shown)
            shown->SetEnabled(true);
    for (const Ref<GameObject>& object : std::exchange(_stopped, {}))
        if (object)
            object->SetActive(true);
}

void ObjectsGroup::Describe(Fields& fields)
{
    fields("parents", _parents);
    fields("names", _names);
    fields("isSwitchedOff", _isSwitchedOff);
}
} // namespace DebugRelated
