#pragma once

#include "engine/scene/Asset.h"

class GameObject;

namespace Signalwork
{
// A list of live objects in an asset: members add and remove themselves, and any code can ask how many are left. They
// are in the order in which they were added.
template <class T>
class RuntimeSet : public Asset
{
public:
    std::vector<Ref<T>> Items;

    void Add(const Ref<T>& member) // does nothing if it is already a member
    {
        if (std::ranges::find(Items, member) == Items.end())
            Items.push_back(member);
    }
    void Remove(const Ref<T>& member) { std::erase(Items, member); }
};

class GameObjectsRuntimeSet : public RuntimeSet<GameObject>
{
};
} // namespace Signalwork
