#pragma once

#include "engine/object/Event.h"

#include <unordered_map>

namespace Core
{
// The listeners' side of an event that is raised for one key at a time; see UniqueAction.
template <class Key, class... Args>
class IUniqueEvent
{
public:
    IUniqueEvent(const IUniqueEvent&) = delete;
    IUniqueEvent& operator=(const IUniqueEvent&) = delete;

    template <class Class>
    void AddListener(
        const Key& key, std::type_identity_t<Class>* owner, void (Class::*method)(Args...),
        const Subscriber* subscriber = nullptr)
    {
        _listeners[key].Add(owner, method, subscriber);
    }
    template <class Class>
    void RemoveListener(const Key& key, std::type_identity_t<Class>* owner, void (Class::*method)(Args...))
    {
        if (const auto found = _listeners.find(key); found != _listeners.end())
            found->second.Remove(owner, method);
    }

protected:
    IUniqueEvent() = default;
    ~IUniqueEvent() = default;

    template <class T>
    struct Hashing
    {
        using Hash = std::hash<T>;
        using Equal = std::equal_to<T>;
    };
    template <class T>
    struct Hashing<Ref<T>>
    {
        using Hash = ByIdentity;
        using Equal = ByIdentity;
    };
    std::unordered_map<Key, Event<Args...>, typename Hashing<Key>::Hash, typename Hashing<Key>::Equal> _listeners;
};

// An event whose listeners each wait for one key: a view, an input action, a kind of object. The owner raises it, and
// gives others only the listeners' side:
//     UniqueAction<ViewConfigID> OnEndHideAction;
//     IUniqueEvent<ViewConfigID>& OnEndHide = OnEndHideAction;
template <class Key, class... Args>
class UniqueAction : public IUniqueEvent<Key, Args...>
{
public:
    void Invoke(const Key& key, Args... args)
    {
        if (const auto found = this->_listeners.find(key); found != this->_listeners.end())
            found->second(args...);
    }
    void RemoveAllListeners() { this->_listeners.clear(); }
    void RemoveAllListeners(const Key& key) { this->_listeners.erase(key); }
};
} // namespace Core
