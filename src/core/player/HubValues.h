#pragma once

#include "engine/scene/Scene.h"

#include <deque>

// How the parts of a living entity talk through its event hub, without knowing each other.
namespace Sundrift
{
// Something that lasts, such as walking. Who has a say in it adds a tryer; it starts or stops only if all agree.
class Activity
{
public:
    bool Active() const { return _active; }
    Event<> OnStart;
    Event<> OnStop;

    // They stay for good.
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

    // False if it was so already, if somebody refused, or if there is nobody to ask.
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

// A request that one owner may refuse, such as an attack. Listeners hear of it if it goes through.
template <class... Args>
class Attempt
{
public:
    // Takes the place of the last one. Without any, every attempt goes through.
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

// A value that others watch; it knows the one before.
template <class T>
class ChangedValue
{
public:
    explicit ChangedValue(T value = {}) : _value(std::move(value)) {}

    const T& Value() const { return _value; }
    const T& LastValue() const { return _valueLast; }
    Event<> OnChange;

    // Tells of it only if it differs. Setting none always counts as different.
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

// A component of which a scene has one. It is looked for when asked for.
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
