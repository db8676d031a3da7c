#pragma once

#include "engine/scene/Scene.h"

#include <deque>

// The members of event hubs, by which the parts of a living entity communicate without knowing each other.
namespace Sundrift
{
// Something that lasts, such as walking. Parts that may forbid it add a tryer; it starts or stops only if all agree.
class Activity
{
public:
    bool Active() const { return _active; }
    Event<> OnStart;
    Event<> OnStop;

    // Tryers are never removed.
    template <class Class>
    void AddStartTryer(std::type_identity_t<Class>* owner, bool (Class::*tryer)())
    {
        _startTryers.emplace_back().Add(owner, tryer);
    }
    template <class Class>
    void AddStopTryer(std::type_identity_t<Class>* owner, bool (Class::*tryer)())
    {
        _stopTryers.emplace_back().Add(owner, tryer);
    }

    // Return false if nothing had to change, if a tryer refused, or if there is no tryer.
    bool TryStart();
    bool TryStop();
    void ForceStart() { Set(true); }
    void ForceStop() { Set(false); }

private:
    using Tryers = std::deque<Hook<bool()>>;
    static bool Agree(const Tryers& tryers);
    void Set(bool active);

    bool _active = false;
    Tryers _startTryers;
    Tryers _stopTryers;
};

// A request that one owner may refuse, such as an attack. Listeners are called if it succeeds.
template <class... Args>
class Attempt
{
public:
    // Replaces the last tryer. Without one, every attempt succeeds.
    template <class Class>
    void SetTryer(std::type_identity_t<Class>* owner, bool (Class::*tryer)(Args...))
    {
        ClearTryer();
        _tryer.Add(owner, tryer);
    }
    void ClearTryer() { _tryer.Clear(); }
    template <class Class>
    void AddListener(std::type_identity_t<Class>* owner, void (Class::*listener)(Args...))
    {
        _listeners.Add(owner, listener);
    }
    template <class Class>
    void RemoveListener(std::type_identity_t<Class>* owner, void (Class::*listener)(Args...))
    {
        _listeners.Remove(owner, listener);
    }
    bool Try(Args... args)
    {
        if (_tryer(args...) == false)
            return false;
        _listeners(args...);
        return true;
    }

private:
    Hook<bool(Args...)> _tryer;
    Event<Args...> _listeners;
};

template <class... Args>
class Message
{
public:
    template <class Class>
    void AddListener(std::type_identity_t<Class>* owner, void (Class::*listener)(Args...))
    {
        _listeners.Add(owner, listener);
    }
    template <class Class>
    void RemoveListener(std::type_identity_t<Class>* owner, void (Class::*listener)(Args...))
    {
        _listeners.Remove(owner, listener);
    }
    void Send(Args... args) { _listeners(args...); }

private:
    Event<Args...> _listeners;
};

// A value that other parts watch. It also knows the value before.
template <class T>
class ChangedValue
{
public:
    explicit ChangedValue(T value = {}) : _value(std::move(value)) {}

    const T& Value() const { return _value; }
    const T& LastValue() const { return _valueLast; }
    Event<> OnChange;

    // Raises the event only if the value differs. Setting none always counts as different.
    void Set(T value)
    {
        SetSilence(std::move(value));
        if (!Is(_valueLast))
            OnChange();
    }
    void SetForce(T value)
    {
        SetSilence(std::move(value));
        OnChange();
    }
    void SetSilence(T value) { _valueLast = std::exchange(_value, std::move(value)); }

    bool Is(const T& value) const
    {
        if constexpr (requires { _value.Get(); }) // a reference
            return _value && _value == value;
        else
            return _value == value;
    }

private:
    T _value;
    T _valueLast{};
};

using FloatChanged = ChangedValue<float>;

// A component that exists once in a scene. It is searched for when it is needed.
template <class T>
class MonoSingleton : public Component
{
public:
    static Ref<T> Instance()
    {
        static Ref<T> instance;
        if (!instance)
            instance = SceneManager::Current().FindObjectOfType<T>();
        return instance;
    }
};
} // namespace Sundrift
