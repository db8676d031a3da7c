/*
 * Collects the objects below a root into one shared static list and filters them by name. The
 * search that fills the list is recursive and appends, so the public entry points differ in how
 * they prepare the list before it runs.
 */
#include "debug/editor/GameObjectsUtil.h"

namespace CustomeEditorTools
{
GameObjectsUtil::Objects GameObjectsUtil::result;

GameObjectsUtil::Objects GameObjectsUtil::GetObjectsByFilter(
    const Ref<GameObject>& rootObject, std::span<const std::string> filter)
{
    // GetAllChilds only appends, so finds from earlier calls would otherwise be filtered along
    // with the new ones. The caller gets a separate list that later calls don't touch.
    result.clear();
    return FilterObjects(GetAllChilds(*rootObject), filter);
}

GameObjectsUtil::Objects GameObjectsUtil::FilterObjects(const Objects& input, std::span<const std::string> filter)
{
    Objects passed;
    std::ranges::copy_if(
        input, std::back_inserter(passed), [&](const Ref<GameObject>& object) { return PassFilter(*object, filter); });
    return passed;
}

bool GameObjectsUtil::PassFilter(const GameObject& object, std::span<const std::string> filter)
{
    // Case matters, the order of the pieces doesn't. "Tree_Old_01" passes for "Old" and "Tree" but
    // not for "old". An empty filter lets every object pass.
    return std::ranges::all_of(
        filter, [&](const std::string& piece) { return object.Name().find(piece) != std::string::npos; });
}

const GameObjectsUtil::Objects& GameObjectsUtil::GetAllChilds(const GameObject& go)
{
    const Transform& parent = go.GetTransform();
    for (int i = 0; i < parent.ChildCount(); ++i)
    {
        const Ref<GameObject> child = parent.Child(i)->GetGameObject();
        // An object already in the list is skipped together with everything below it.
        if (std::ranges::count(result, child) > 0)
            continue;
        result.push_back(child);
        GetAllChilds(*child);
    }
    return result;
}

const GameObjectsUtil::Objects& GameObjectsUtil::GetAllChildsAndParrent(const Ref<GameObject>& go)
{
    result = {go};
    return GetAllChilds(*go);
}

const GameObjectsUtil::Objects& GameObjectsUtil::GetChildsAndParrent(const Ref<GameObject>& go)
{
    result = {go};
    for (int i = 0; i < go->GetTransform().ChildCount(); ++i)
        result.push_back(go->GetTransform().Child(i)->GetGameObject());
    return result;
}
} // namespace CustomeEditorTools
