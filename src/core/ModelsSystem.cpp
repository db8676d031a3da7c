/*
 * Collects the components of its own scene by class on Awake, then answers lookups from that map
 * or, for classes that aren't components, by loading the asset that is named like the class.
 */
#include "core/ModelsSystem.h"

#include "core/Order.h"

namespace Core
{
REGISTER_TYPE(ModelsSystem, Order::ModelsSystem)
REGISTER_TYPE(ModelsSystemVariable)

namespace
{
ModelsSystemVariable& Holder()
{
    return Assets::Current().FindOrMake<ModelsSystemVariable>("SO_System_Models");
}
} // namespace

Ref<ModelsSystem> ModelsSystem::Instance()
{
    static Ref<ModelsSystem> instance;
    if (!instance)
        instance = Holder().Value;
    return instance;
}

void ModelsSystem::Awake()
{
    Holder().Value = *this;
    SceneManager::Current().ForEachRoot(
        GetGameObject().GetScene(),
        [this](GameObject& root)
        {
            root.ForEachComponent(
                true,
                [this](Component& component)
                {
                    // emplace keeps the first component found of a class; later ones of the same
                    // class are ignored.
                    _components.emplace(Types::Of(component).key, component);
                    return true;
                });
            return true;
        });
}

Ref<Object> ModelsSystem::Get(TypeId type) const
{
    if (const auto found = _components.find(type); found != _components.end())
        return found->second;
    // A component class that wasn't collected gives none here, without a try at an asset.
    const TypeInfo* const info = Types::Find(type);
    if (!info || info->isComponent || info->name.empty())
        return {};
    return Assets::Current().Load(info->name);
}
} // namespace Core
