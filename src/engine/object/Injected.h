#pragma once

#include "engine/object/Object.h"

#include <vector>

struct TypeMark
{
};
// The address of this mark stands for the type T; T need only be declared.
template <class T>
inline constexpr TypeMark TypeKey{};
using TypeId = const void*;

// Collects the marked members of the object that Create is making.
class InjectionCollector
{
public:
    InjectionCollector() : _outer(std::exchange(current, &slots)) {}
    ~InjectionCollector() { current = _outer; }
    InjectionCollector(const InjectionCollector&) = delete;
    InjectionCollector& operator=(const InjectionCollector&) = delete;

    // Throws when a member lies outside the object: it belongs to an inner object, which needs its own Create.
    std::vector<InjectionSlot> Take(const void* object, std::size_t size);
    static void Add(const InjectionSlot& slot);

    std::vector<InjectionSlot> slots;

private:
    std::vector<InjectionSlot>* _outer;
    static std::vector<InjectionSlot>* current;
};

struct Again
{
};

// A member that the injector fills by its exact type; T need only be declared. Objects with such members are made by
// Create. Injected<T, Again> is set again when links change.
template <class T, class Mode = void>
class Injected : public Ref<T>
{
public:
    Injected()
    {
        InjectionCollector::Add(
            {&TypeKey<T>, this, std::is_same_v<Mode, Again>,
             [](void* member, void* object, Life* life)
             { static_cast<Injected*>(member)->Set(Ref<T>(static_cast<T*>(object), life)); },
             [](const void* member)
             {
                 const auto& ref = *static_cast<const Injected*>(member);
                 return ref ? ref.Identity() : nullptr;
             }});
    }
    Injected(const Injected&) = delete; // the injector knows its address
    Injected& operator=(const Injected&) = delete;
    void Set(Ref<T> value) { static_cast<Ref<T>&>(*this) = std::move(value); }
};

// Makes an object, with or without members to be injected.
template <class T, class... Args>
std::unique_ptr<T> Create(Args&&... args)
{
    InjectionCollector collector;
    auto object = std::make_unique<T>(std::forward<Args>(args)...);
    if (!collector.slots.empty())
        static_cast<Object&>(*object).InjectionSlots() = collector.Take(object.get(), sizeof(T));
    return object;
}
