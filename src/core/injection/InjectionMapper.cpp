/*
 * Hands a scene's objects to the InjectionSystem while the mapper is enabled. Awake builds the
 * link list once, OnEnable passes it on and then calls UpdatedLinks, and OnDisable withdraws the
 * same list. The scene mapper uses that last hook to raise the flag and event of InjectionModel.
 */
#include "core/injection/InjectionMapper.h"

#include "core/ModelsSystem.h"
#include "core/Order.h"

namespace Core
{
REGISTER_TYPE(SceneInjectionMapper, Order::InjectionMapper)
REGISTER_TYPE(InjectionModel, Order::Model)

void InjectionMapperBase::Awake()
{
    _links = InitLinks();
}

void InjectionMapperBase::OnEnable()
{
    if (const auto injector = SceneManager::Current().FindObjectOfType<InjectionSystem>())
        injector->UpdateLinks(_links);
    UpdatedLinks();
}

void InjectionMapperBase::OnDisable()
{
    // The injector may already be gone, and then there is nothing to take back.
    if (const auto injector = SceneManager::Current().FindObjectOfType<InjectionSystem>())
        injector->RemoveLinks(_links);
}

void SceneInjectionMapper::Describe(Fields& fields)
{
    fields("objects", _objects);
}

InjectionLinks SceneInjectionMapper::InitLinks()
{
    InjectionLinks links;
    for (const Ref<Object>& object : _objects)
        if (object) // a missing one is already in the log
            links.Add(object);
    return links;
}

void SceneInjectionMapper::UpdatedLinks()
{
    Core::Model<InjectionModel>()->SetSceneDependenciesInjected();
}

void InjectionModel::SetSceneDependenciesInjected()
{
    // Set before the event, so a listener that asks SceneDependenciesInjected gets true.
    _sceneDependenciesInjected = true;
    OnSceneDependenciesInjected();
}
} // namespace Core
