/*
 * Keeps a record of each class known at run time and finds it by key, by C++ type or by name. Put
 * stores the record under its key and type; Name must come after it, since it looks the record up
 * by key to add the name and order. The lists of callable methods and the collecting of injected
 * members are here too.
 */
#include "engine/object/Types.h"

#include <cxxabi.h>
#include <typeindex>

REGISTER_TYPE(Object)

std::vector<InjectionSlot>* InjectionCollector::current = nullptr;

void InjectionCollector::Add(const InjectionSlot& slot)
{
    if (!current)
        throw std::logic_error("objects with injected members are made by Create");
    current->push_back(slot);
}

std::vector<InjectionSlot> InjectionCollector::Take(const void* object, std::size_t size)
{
    // Unsigned, so that one comparison tests both ends: for 64 bytes at 1000, a member at 1063
    // gives 63 and passes, 1064 gives 64, and 990 wraps to a huge number.
    const auto begin = reinterpret_cast<std::uintptr_t>(object);
    for (const InjectionSlot& slot : slots)
        if (reinterpret_cast<std::uintptr_t>(slot.member) - begin >= size)
            throw std::logic_error("an inner object with injected members needs a Create of its own");
    return std::move(slots);
}

namespace
{
struct Registry
{
    // Owns the records; the other maps point into it. That works because an unordered_map doesn't
    // move its elements when it grows.
    std::unordered_map<TypeId, TypeInfo> byKey;
    std::unordered_map<std::type_index, TypeInfo*> byType;
    std::map<std::string, TypeInfo*, std::less<>> byName;
};

Registry& All()
{
    static Registry registry;
    return registry;
}
} // namespace

// The pointer holds only until another method is put, which may move the list.
const MethodList::Call* MethodList::Find(std::string_view name) const
{
    for (const auto& [known, call] : _calls)
        if (known == name)
            return &call;
    return nullptr;
}

void MethodList::Put(const char* name, Call call)
{
    for (auto& [known, old] : _calls)
        if (known == name) // a derived class replaces a method of its base
        {
            old = std::move(call);
            return;
        }
    _calls.emplace_back(name, std::move(call));
}

// A bool counts as 1 or 0; a text, a reference or no constant at all gives 0.
double MethodList::AsNumber(const Constant& constant)
{
    if (const auto* flag = std::get_if<bool>(&constant))
        return *flag;
    if (const auto* whole = std::get_if<std::int64_t>(&constant))
        return static_cast<double>(*whole);
    if (const auto* number = std::get_if<float>(&constant))
        return *number;
    return 0;
}

std::string MethodList::AsText(const Constant& constant)
{
    const auto* const text = std::get_if<std::string>(&constant);
    return text ? *text : std::string();
}

const TypeInfo& Types::Put(TypeInfo info, const std::type_info& type)
{
    TypeInfo& stored = All().byKey.emplace(info.key, std::move(info)).first->second;
    All().byType.emplace(type, &stored);
    return stored;
}

void Types::Name(const TypeInfo& info, const char* name, int order)
{
    TypeInfo& stored = All().byKey.at(info.key);
    stored.name = name;
    stored.order = order;
    if (!All().byName.emplace(name, &stored).second)
        throw std::logic_error(std::string("two classes are registered as ") + name);
}

const TypeInfo* Types::Find(std::string_view name)
{
    const auto found = All().byName.find(name);
    return found == All().byName.end() ? nullptr : found->second;
}

const TypeInfo* Types::Find(TypeId key)
{
    const auto found = All().byKey.find(key);
    return found == All().byKey.end() ? nullptr : &found->second;
}

std::vector<const TypeInfo*> Types::Named()
{
    std::vector<const TypeInfo*> result;
    for (const auto& [name, info] : All().byName)
        result.push_back(info);
    return result;
}

const TypeInfo& Types::Of(const Object& object)
{
    const auto found = All().byType.find(typeid(object));
    if (found == All().byType.end())
        throw std::logic_error(std::string("unregistered class ") + typeid(object).name());
    return *found->second;
}

std::string Types::NameOf(const Object& object)
{
    // The demangled name is allocated with malloc, hence free. It is null on failure, and the
    // mangled name serves instead.
    const std::unique_ptr<char, void (*)(void*)> name(
        abi::__cxa_demangle(typeid(object).name(), nullptr, nullptr, nullptr), &std::free);
    return name ? name.get() : typeid(object).name();
}

// The result may differ in address from the object, so it must be cast back to exactly the type of
// the key. An unregistered key throws even when the object is null.
void* Types::Cast(Object* object, TypeId key)
{
    const TypeInfo* const info = Find(key);
    if (!info)
        throw std::logic_error("a reference to a class that isn't registered");
    return object ? info->as(object) : nullptr;
}
