#pragma once

#include "engine/scene/Asset.h"

namespace Core
{
// Finds every model of the core scene, from any scene, without injection: the components of its own scene when the
// scene is made, and config assets that are named like their class. Model<T>() below asks it.
class ModelsSystem : public Component
{
public:
    // None until the core scene is there.
    static Ref<ModelsSystem> Instance();

    void Awake() override;

    // The model of exactly this class, or none.
    template <class T>
    Ref<T> Get() const
    {
        const Ref<Object> found = Get(&TypeKey<T>);
        return found ? Ref<T>(static_cast<T*>(Types::Cast(found.Get(), &TypeKey<T>)), found.Identity()) : Ref<T>();
    }
    Ref<Object> Get(TypeId type) const;

private:
    std::unordered_map<TypeId, Ref<Object>> _components;
};

// Any model, from anywhere:
//     Core::Model<PlayerFoodModel>()->OnChangeFood.Add(…)
// None until the core scene is there, and while the game shuts down.
template <class T>
Ref<T> Model()
{
    const Ref<ModelsSystem> models = ModelsSystem::Instance();
    return models ? models->Get<T>() : Ref<T>();
}

// The asset "SO_System_Models", which holds the registry for objects that can't refer to its scene.
class ModelsSystemVariable : public Asset
{
public:
    Ref<ModelsSystem> Value;
};
} // namespace Core
