#pragma once

#include "engine/object/Injected.h"

#include <functional>
#include <string>
#include <string_view>
#include <typeinfo>
#include <variant>

class Component;
template <class Signature>
class Hook;

// A constant that scene data passes to a method.
using Constant = std::variant<std::monostate, bool, std::int64_t, float, std::string, Ref<Object>>;

// The methods of a class that scene data, animation clips and timelines may call by name. A class lists them in
//     static void Methods(MethodList& list) { Base::Methods(list); list("Open", &Door::Open); }
// A method takes no argument, or one bool, whole number, enumeration, float, string or reference. Events can be raised:
//     list("ActionClose", &BagView::OnClose)
class MethodList
{
public:
    using Call = std::function<void(Object&, const Constant&)>;

    template <class R, class Class>
    void operator()(const char* name, R (Class::*method)())
    {
        Put(name, [method](Object& object, const Constant&) { (dynamic_cast<Class&>(object).*method)(); });
    }
    template <class R, class Class, class Arg>
    void operator()(const char* name, R (Class::*method)(Arg))
    {
        Put(name, [method](Object& object, const Constant& constant)
            { (dynamic_cast<Class&>(object).*method)(Convert<std::remove_cvref_t<Arg>>::From(constant)); });
    }
    template <class Class, class... Args>
    void operator()(const char* name, Hook<void(Args...)> Class::*event)
    {
        static_assert(sizeof...(Args) <= 1);
        Put(name, [event](Object& object, const Constant& constant)
            { (dynamic_cast<Class&>(object).*event)(Convert<std::remove_cvref_t<Args>>::From(constant)...); });
    }
    // None if there is no such method.
    const Call* Find(std::string_view name) const;

private:
    template <class T>
    struct Convert
    {
        static T From(const Constant& constant)
        {
            if constexpr (std::is_same_v<T, bool>)
                return AsNumber(constant) != 0;
            else if constexpr (std::is_same_v<T, std::string>)
                return AsText(constant);
            else
                return static_cast<T>(AsNumber(constant));
        }
    };
    template <class T>
    struct Convert<Ref<T>>
    {
        static Ref<T> From(const Constant& constant)
        {
            const auto* const object = std::get_if<Ref<Object>>(&constant);
            return object && *object ? Ref<T>(dynamic_cast<T*>(object->Get())) : Ref<T>();
        }
    };
    void Put(const char* name, Call call);
    static double AsNumber(const Constant& constant);
    static std::string AsText(const Constant& constant);

    std::vector<std::pair<std::string, Call>> _calls;
};

// The engine's callbacks that a component class overrides; only those are called.
enum class Callbacks : unsigned
{
    None = 0,
    FixedUpdate = 1,
    Update = 2,
    LateUpdate = 4,
    TriggerStay = 8,
};

// What the program knows of a class at run time.
struct TypeInfo
{
    std::string name; // empty for a class that isn't registered
    TypeId key = nullptr;
    int order = 0;
    unsigned callbacks = 0;
    std::unique_ptr<Object> (*make)() = nullptr; // none for interfaces and abstract classes
    void* (*as)(Object*) = nullptr;              // the object as this class or interface, or none
    bool isComponent = false;
    MethodList methods;
};

// All classes that can be named in data, looked up by type or by name.
class Types
{
public:
    template <class T>
    static const TypeInfo& Of()
    {
        static const TypeInfo& info = Put(Make<T>(), typeid(T));
        return info;
    }
    static const TypeInfo* Find(std::string_view name);
    static const TypeInfo* Find(const char* name) { return Find(std::string_view(name)); } // text is never a TypeId
    static const TypeInfo* Find(TypeId key);
    // All classes that have a name, sorted by name.
    static std::vector<const TypeInfo*> Named();
    // The type of the object's most derived class; throws if that class was never registered nor made.
    static const TypeInfo& Of(const Object& object);
    static std::string NameOf(const Object& object); // as in the code, of any class, registered or not
    // The object as the type of this key, or none. Throws if that type isn't registered.
    static void* Cast(Object* object, TypeId key);

    template <class T>
    static bool Register(const char* name, int order = 0)
    {
        Name(Of<T>(), name, order);
        return true;
    }

private:
    template <class T>
    static TypeInfo Make();
    template <class R, class Class, class... Args>
    static constexpr bool IsOwn(R (Class::*)(Args...))
    {
        return !std::is_same_v<Class, Component>;
    }
    static const TypeInfo& Put(TypeInfo info, const std::type_info& type);
    static void Name(const TypeInfo& info, const char* name, int order);
};

#define JOIN_NAMES_(a, b) a##b
#define JOIN_NAMES(a, b) JOIN_NAMES_(a, b)

// Put it in the class's .cpp: scene files, tables and look-ups can then name the class or interface. The number orders
// Awake, OnEnable, Start, Update and LateUpdate among classes (lower first, 0 if not given).
#define REGISTER_TYPE(Class, ...) REGISTER_TYPE_AS(#Class, Class __VA_OPT__(, ) __VA_ARGS__)
// For the second class of the same name: REGISTER_TYPE_AS("AI::Idle", Idle)
#define REGISTER_TYPE_AS(name, Class, ...)                                                                             \
    [[maybe_unused]] static const bool JOIN_NAMES(registered, __COUNTER__) =                                           \
        Types::Register<Class>(name __VA_OPT__(, ) __VA_ARGS__);

template <class T>
TypeInfo Types::Make()
{
    TypeInfo info;
    info.key = &TypeKey<T>;
    info.as = [](Object* object) -> void* { return dynamic_cast<T*>(object); };
    if constexpr (std::is_base_of_v<Object, T> && std::is_default_constructible_v<T>)
        info.make = []() -> std::unique_ptr<Object> { return Create<T>(); };
    if constexpr (std::is_base_of_v<Component, T>)
    {
        info.isComponent = true;
        // An override counts even if the class makes it private.
        constexpr auto overrides = []<class U>(std::type_identity<U>, auto name)
        {
            if constexpr (name == Callbacks::FixedUpdate)
            {
                if constexpr (requires { &U::FixedUpdate; })
                    return IsOwn(&U::FixedUpdate);
                else
                    return true;
            }
            else if constexpr (name == Callbacks::Update)
            {
                if constexpr (requires { &U::Update; })
                    return IsOwn(&U::Update);
                else
                    return true;
            }
            else if constexpr (name == Callbacks::LateUpdate)
            {
                if constexpr (requires { &U::LateUpdate; })
                    return IsOwn(&U::LateUpdate);
                else
                    return true;
            }
            else
            {
                if constexpr (requires { &U::OnTriggerStay; })
                    return IsOwn(&U::OnTriggerStay);
                else
                    return true;
            }
        };
        const auto add = [&](auto name)
        {
            if (overrides(std::type_identity<T>(), name))
                info.callbacks |= static_cast<unsigned>(decltype(name)::value);
        };
        add(std::integral_constant<Callbacks, Callbacks::FixedUpdate>());
        add(std::integral_constant<Callbacks, Callbacks::Update>());
        add(std::integral_constant<Callbacks, Callbacks::LateUpdate>());
        add(std::integral_constant<Callbacks, Callbacks::TriggerStay>());
    }
    if constexpr (requires(MethodList & list) { T::Methods(list); })
        T::Methods(info.methods);
    return info;
}
