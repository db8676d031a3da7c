#pragma once

#include "engine/scene/Asset.h"

class GameObject;

namespace Signalwork
{
// A live list that is an asset: its members come and go by themselves, and anybody can ask how many are left. They
// stand in the order in which they came.
template <class T>
class RuntimeSet : public Asset
{
public:
    std::vector<Ref<T>> Items;

    void Add(const Ref<T>& member) // nothing if it is one already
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
