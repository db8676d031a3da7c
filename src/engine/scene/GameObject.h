#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/Transform.h"

class Scene;

// An object of a scene: a name, a place, and components that give it behaviour. Objects form a tree by their
// transforms; a parent owns its children, a scene its roots.
class GameObject : public Object
{
public:
    // A new active object in the active scene, or under a parent.
    static GameObject& Make(std::string_view name = {}, Ref<Transform> parent = {});
    // Makes an object outside any scene: a template, or an object to be filled first and added by SceneManager::Add.
    // Its components get no callbacks.
    static std::unique_ptr<GameObject> MakeDetached(std::string_view name = {});
    // A detached copy with all children and components; see Instantiate.
    std::unique_ptr<GameObject> MakeCopy() const;
    // Copies into an empty detached object.
    void CopyTo(GameObject& empty) const;
    // Only for detached objects.
    void AddChild(std::unique_ptr<GameObject> child);

    const std::string& Name() const { return _name; }
    void SetName(std::string_view name) { _name = name; }
    const std::string& Tag() const { return _tag; }
    void SetTag(std::string_view tag) { _tag = tag; }
    int Layer() const { return _layer; } // 0..31
    void SetLayer(int layer);
    Transform& GetTransform() const { return *_transform; }
    // None for a template.
    Ref<Scene> GetScene() const;

    bool IsActiveSelf() const { return _isActiveSelf; }
    bool IsActiveInHierarchy() const { return _isActive; }
    // Runs Awake (only once ever) and OnEnable, or OnDisable, of the whole subtree before it returns.
    void SetActive(bool isActive);

    // On an active object, the new component is awake and enabled when the call returns.
    template <class T>
    T& AddComponent()
    {
        return static_cast<T&>(AddComponent(Types::Of<T>()));
    }
    Component& AddComponent(const TypeInfo& type);
    // For a class with Injected members, which the caller fills.
    Component& AddInjectable(const TypeInfo& type);

    // By class, base class or interface; the first in component order, or none.
    template <class T>
    Ref<T> GetComponent() const
    {
        if constexpr (std::is_same_v<T, Transform>)
            return Ref<T>(_transform.get());
        for (const auto& component : _components)
            if (T* found = As<T>(component.get()))
                return Ref<T>(found, component->GetLife());
        return {};
    }
    // Searches the object itself, then its ancestors.
    template <class T>
    Ref<T> GetComponentInParent() const
    {
        for (const GameObject* object = this; object; object = object->ParentObject())
            if (Ref<T> found = object->GetComponent<T>())
                return found;
        return {};
    }
    template <class T>
    Ref<T> GetComponentInChildren(bool includeInactive = false) const
    {
        Ref<T> result;
        ForEachComponent(
            includeInactive,
            [&](Component& component)
            {
                if (T* found = As<T>(&component))
                    result = Ref<T>(found, component.GetLife());
                return !result;
            });
        return result;
    }
    template <class T>
    std::vector<Ref<T>> GetComponents() const
    {
        std::vector<Ref<T>> result;
        for (const auto& component : _components)
            if (T* found = As<T>(component.get()))
                result.emplace_back(found, component->GetLife());
        return result;
    }
    // Includes the object itself; depth first, then in component order.
    template <class T>
    std::vector<Ref<T>> GetComponentsInChildren(bool includeInactive = false) const
    {
        std::vector<Ref<T>> result;
        ForEachComponent(
            includeInactive,
            [&](Component& component)
            {
                if (T* found = As<T>(&component))
                    result.emplace_back(found, component.GetLife());
                return true;
            });
        return result;
    }
    Ref<Object> GetComponent(const TypeInfo& type) const;
    // Depth first, then in component order, until the visitor returns false. Transforms are not visited.
    bool ForEachComponent(bool includeInactive, const std::function<bool(Component&)>& visit) const;
    const std::vector<std::unique_ptr<Component>>& Components() const { return _components; }

    static void Methods(MethodList&); // SetActive

private:
    friend class Component;
    friend class RoutineScheduler;
    friend class SceneManager;
    friend class Transform;

    // A dynamic_cast takes long, above all to say no, so the latest answers are kept: where a class has its T, if it
    // does. They aren't guarded: main thread only.
    template <class T>
    static T* As(Component* component)
    {
        struct Answer
        {
            const std::type_info* type;
            std::ptrdiff_t offset; // -1: it has none
        };
        static std::array<Answer, 64> answers;
        if (!component->IsAlive())
            return nullptr;
        const std::type_info& type = typeid(*component);
        auto* const bytes = reinterpret_cast<std::byte*>(component);
        Answer& answer = answers[reinterpret_cast<std::uintptr_t>(&type) / alignof(std::type_info) % answers.size()];
        if (answer.type != &type)
        {
            T* const found = dynamic_cast<T*>(component);
            answer = {&type, found ? reinterpret_cast<std::byte*>(found) - bytes : -1};
        }
        return answer.offset == -1 ? nullptr : reinterpret_cast<T*>(bytes + answer.offset);
    }
    GameObject();
    GameObject* ParentObject() const { return _transform->_parent ? &_transform->_parent->GetGameObject() : nullptr; }

    std::string _name;
    std::string _tag;
    int _layer = 0;
    bool _isActiveSelf = true;
    bool _isActive = false; // in the hierarchy; never for templates
    std::unique_ptr<Transform> _transform;
    std::vector<std::unique_ptr<Component>> _components;
    Scene* _scene = nullptr; // set on roots only
    bool _hostsRoutines = false;
    bool _isGoing = false; // being destroyed
};

// Destroys an object with all its children, or a single component, at the end of this frame; until then it can be used.
void Destroy(Ref<Object> object);
void Destroy(Ref<Object> object, float seconds);
// Destroys at once: disables all components concerned, calls OnDestroy on them, and every Ref to them reads as none.
void DestroyNow(Ref<Object> object);

template <class T>
Ref<T> Component::GetComponent() const
{
    return _gameObject->GetComponent<T>();
}
