/*
 * Makes objects with their transform and components, looks components up, and queues or carries
 * out destruction. An object outside a scene is plain data; once it is active in one, adding a
 * component or switching the object hands over to SceneManager, which runs the callbacks before
 * the call returns. Destroy only fills the manager's queues, while DestroyNow acts inside the
 * call.
 */
#include "engine/scene/GameObject.h"

#include "engine/Application.h"
#include "engine/log/Log.h"

REGISTER_TYPE(GameObject)

GameObject::GameObject() : _transform(new Transform)
{
    _transform->_gameObject = this;
}

std::unique_ptr<GameObject> GameObject::MakeDetached(std::string_view name)
{
    std::unique_ptr<GameObject> object(new GameObject);
    object->_name = name;
    return object;
}

GameObject& GameObject::Make(std::string_view name, Ref<Transform> parent)
{
    return SceneManager::Current().Add(MakeDetached(name), parent);
}

void GameObject::SetLayer(int layer)
{
    if (layer < 0 || layer > 31)
        throw std::out_of_range("layer " + std::to_string(layer) + " of \"" + _name + "\"");
    _layer = layer;
    _transform->Changed();
}

Ref<Scene> GameObject::GetScene() const
{
    // Only roots know their scene, so this climbs to the topmost ancestor first.
    const GameObject* root = this;
    while (const GameObject* parent = root->ParentObject())
        root = parent;
    return root->_scene;
}

void GameObject::SetActive(bool isActive)
{
    if (_isActiveSelf == isActive)
        return;
    _isActiveSelf = isActive;
    GameObject* const self = this;
    // Without an application there is no scene manager to ask, so only the flag is kept.
    if (Application::Exists())
        SceneManager::Current().UpdateActivity({&self, 1});
}

Component& GameObject::AddComponent(const TypeInfo& type)
{
    Component& component = AddInjectable(type);
    // This is only logged: the component stays on the object.
    if (!component.InjectionSlots().empty())
        Log::Error(type.name + " has Injected members, but only controllers are injected: use Core::Model");
    return component;
}

Component& GameObject::AddInjectable(const TypeInfo& type)
{
    if (!type.isComponent || !type.make)
        throw std::logic_error("no component class: " + type.name);
    std::unique_ptr<Object> made = type.make();
    std::unique_ptr<Component> owned(&dynamic_cast<Component&>(*made.release()));
    Component& component = *owned;
    component._gameObject = this;
    component._type = &type;
    _components.push_back(std::move(owned));
    // The component is in the list before it is activated, so its Awake can already find it
    // through the object. A detached object is never active, so nothing is called there.
    if (_isActive)
        SceneManager::Current().Activate({&component});
    return component;
}

Ref<Object> GameObject::GetComponent(const TypeInfo& type) const
{
    // The transform is held apart from the components, so the loop below would not find it.
    if (type.key == &TypeKey<Transform>)
        return Ref<Object>(_transform.get());
    for (const auto& component : _components)
        if (component->IsAlive() && type.as(component.get()))
            return Ref<Object>(component.get());
    return {};
}

bool GameObject::ForEachComponent(bool includeInactive, const std::function<bool(Component&)>& visit) const
{
    if (!includeInactive && !_isActive)
        return true;
    // Both loops go by index and read the size anew each time, because a visitor may add
    // components or children, and that can invalidate iterators.
    for (std::size_t i = 0; i < _components.size(); ++i)
        if (_components[i]->IsAlive() && !visit(*_components[i]))
            return false;
    for (std::size_t i = 0; i < _transform->_children.size(); ++i)
        if (!_transform->_children[i]->ForEachComponent(includeInactive, visit))
            return false;
    return true;
}

void Destroy(Ref<Object> object)
{
    if (object)
        SceneManager::Current()._destroys.push_back(object);
}

void Destroy(Ref<Object> object, float seconds)
{
    if (object)
        SceneManager::Current()._lateDestroys.push_back({object, Time::Now() + seconds});
}

void DestroyNow(Ref<Object> object)
{
    SceneManager& scenes = SceneManager::Current();
    // An empty reference passes through all three branches, so destroying nothing does nothing.
    if (auto* const gameObject = dynamic_cast<GameObject*>(object.Get()))
        scenes.DestroyObjects({&gameObject, 1});
    else if (auto* const component = dynamic_cast<Component*>(object.Get()))
        scenes.DestroyComponent(*component);
    else if (object)
        throw std::logic_error("only objects and components of a scene can be destroyed");
}

void GameObject::Methods(MethodList& list)
{
    list("SetActive", &GameObject::SetActive);
}
