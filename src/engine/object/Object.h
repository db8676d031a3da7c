#pragma once

#include <cstdint>
#include <memory>
#include <stdexcept>
#include <type_traits>
#include <utility>
#include <vector>

class Object;
struct Life;

// A member that the injector fills; see Injected.
struct InjectionSlot
{
    const void* type;
    void* member;
    bool again; // set again when links change
    void (*set)(void* member, void* object, Life* life);
    Life* (*current)(const void* member); // none while unfilled or when the object it held is gone
};

// The part of an object that stays for as long as references to it exist: whether it is alive, and its number.
struct Life
{
    Object* object = nullptr;
    std::uint32_t refs = 1; // the object itself counts
    bool alive = true;
    std::int32_t id = 0; // 0 until InstanceId is first called
};

// The base of everything that others refer to: components, models, controllers, records, assets. Keep references to
// them as Ref<T>, never as raw pointers.
class Object
{
public:
    Object() = default;
    Object(const Object&) {} // a copy is a separate object, with its own life
    Object& operator=(const Object&) { return *this; }
    virtual ~Object();

    // From now on every Ref to it reads as none. To free its memory too, see Bury.
    void Die();
    bool IsAlive() const { return !_life || _life->alive; }
    Life* GetLife() const { return _life ? _life : _life = new Life{const_cast<Object*>(this)}; }
    // No other object of this run has the same number.
    std::int32_t InstanceId() const;

    std::vector<InjectionSlot>& InjectionSlots() { return _injectionSlots; }

private:
    mutable Life* _life = nullptr;
    std::vector<InjectionSlot> _injectionSlots;
};

// Kills the object and keeps its memory until FreeBuried, so that `this` stays valid in the call that destroyed it.
void Bury(std::unique_ptr<Object> object);
// Called at the end of the frame: frees the buried objects.
void FreeBuried();

// Not inline: compilers would warn of impossible uses after it.
void FreeLife(Life* life);

struct EmptyReference : std::runtime_error
{
    using runtime_error::runtime_error;
};
// The signature is the compiler's text for the calling function, which names the type that was wanted.
[[noreturn]] void ThrowEmptyReference(const char* signature);

template <class T>
Life* LifeOf(T* object) // T may be an interface, which knows nothing of Object
{
    if constexpr (std::is_base_of_v<Object, std::remove_const_t<T>>)
        return object->GetLife();
    else
        return dynamic_cast<const Object&>(*object).GetLife();
}

// The only way to keep a reference to an Object that something else owns. It reads as none once the object is
// destroyed; using it then throws EmptyReference. T may be an interface, and need only be declared here.
template <class T>
class Ref
{
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* object) : Ref(object, object ? LifeOf(object) : nullptr) {}
    Ref(T& object) : Ref(&object) {}
    Ref(T* object, Life* life) : _object(object), _life(life)
    {
        if (_life)
            ++_life->refs;
    }
    Ref(const Ref& other) : Ref(other._object, other._life) {}
    Ref(Ref&& other) noexcept
        : _object(std::exchange(other._object, nullptr)),
          _life(std::exchange(other._life, nullptr))
    {
    }
    template <class U>
    requires std::is_convertible_v<U*, T*> Ref(const Ref<U>& other)
        : Ref(other.Get(), other.Get() ? other.Identity() : nullptr)
    {
    }
    template <class U>
    requires std::is_convertible_v<U*, T*> Ref(const std::shared_ptr<U>& other) : Ref(static_cast<T*>(other.get())) {}
    template <class U>
    requires std::is_convertible_v<U*, T*> Ref(const std::unique_ptr<U>& other) : Ref(static_cast<T*>(other.get())) {}
    Ref& operator=(Ref other) noexcept
    {
        std::swap(_object, other._object);
        std::swap(_life, other._life);
        return *this;
    }
    ~Ref()
    {
        if (_life && --_life->refs == 0)
            FreeLife(_life);
    }

    T* Get() const { return _life && _life->alive ? _object : nullptr; }
    explicit operator bool() const { return Get() != nullptr; }
    T* operator->() const
    {
        if (T* object = Get())
            return object;
        ThrowEmptyReference(__PRETTY_FUNCTION__);
    }
    T& operator*() const { return *operator->(); }

    // Removes a listener from an event of the object; harmless when the object is gone.
    // _target.Remove(&Target::OnDeath, this, &Zombie::OnTargetDeath)
    template <class Event, class Class, class Owner, class Method>
    void Remove(Event Class::*event, Owner* owner, Method method) const
    {
        if (T* object = Get())
            (object->*event).Remove(owner, method);
    }

    // Stays unique to the object even after its death, while this Ref is kept. Compare it to tell dead objects apart.
    Life* Identity() const { return _life; }
    friend bool operator==(const Ref& a, const Ref& b) { return a.Get() == b.Get(); }

private:
    T* _object = nullptr;
    Life* _life = nullptr;
};

template <class T>
Ref(T*) -> Ref<T>;

// Hash and equality for maps with objects as keys, which stay right when an object dies:
// std::unordered_map<Ref<Target>, int, ByIdentity, ByIdentity>
struct ByIdentity
{
    template <class T>
    std::size_t operator()(const Ref<T>& ref) const
    {
        return std::hash<Life*>()(ref.Identity());
    }
    template <class T>
    bool operator()(const Ref<T>& a, const Ref<T>& b) const
    {
        return a.Identity() == b.Identity();
    }
};

// Makes plain data with several owners, such as item instances and records. The last owner may release it inside one of
// its own events, since its memory is freed only at the end of the frame.
template <class T, class... Args>
std::shared_ptr<T> Share(Args&&... args)
{
    return std::shared_ptr<T>(
        new T(std::forward<Args>(args)...), [](T* object) { Bury(std::unique_ptr<Object>(object)); });
}
