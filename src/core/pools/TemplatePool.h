#pragma once

#include "engine/scene/Scene.h"

#include <unordered_map>

namespace Core::Pools
{
// Keeps copies of templates that aren't in use, for as long as the game runs. The copy that came back last is used
// first.
template <class Item>
class TemplatePool
{
public:
    explicit TemplatePool(std::string_view name) : _name(name) {}

    std::vector<Item>& operator[](const Ref<GameObject>& prefab) { return _items[prefab]; }
    // The parent of the resting copies. It survives scene loads.
    Ref<Transform> Root()
    {
        if (!_root)
        {
            _root = GameObject::Make(_name).GetTransform();
            SceneManager::Current().KeepOverLoads(_root->GetGameObject());
        }
        return _root;
    }

private:
    std::string _name;
    std::unordered_map<Ref<GameObject>, std::vector<Item>, ByIdentity, ByIdentity> _items;
    Ref<Transform> _root;
};
} // namespace Core::Pools
