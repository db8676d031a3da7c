#pragma once

#include "engine/scene/GameObject.h"

#include <span>

namespace CustomeEditorTools
{
// Finds objects by pieces of their names.
class GameObjectsUtil
{
public:
    using Objects = std::vector<Ref<GameObject>>;

    // Returns all objects below the root, at any depth, whose names contain every one of these pieces.
    static Objects GetObjectsByFilter(const Ref<GameObject>& rootObject, std::span<const std::string> filter);
    static Objects FilterObjects(const Objects& input, std::span<const std::string> filter);
    static bool PassFilter(const GameObject& object, std::span<const std::string> filter);

    // These return the same list, which the next call changes.
    static const Objects& GetAllChilds(const GameObject& go); // adds to the list, depth first
    static const Objects& GetAllChildsAndParrent(const Ref<GameObject>& go);
    static const Objects& GetChildsAndParrent(const Ref<GameObject>& go); // direct children only

private:
    static Objects result;
};
} // namespace CustomeEditorTools
