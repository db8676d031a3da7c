#pragma once

#include "engine/object/Event.h"
#include "engine/object/Fields.h"

// A call that designers bind in a scene, template or asset: the object, one of its components, a method, and perhaps a
// constant to pass. In files: {"object": "Gate", "component": "Door", "method": "Open", "value": 2}
struct BoundCall
{
    Ref<Object> object;    // an object of the scene, one of its components, or an asset
    std::string component; // class of the component to call; empty: the object itself
    std::string method;    // one that the class lists in Methods
    Constant value;

    // Without its own value, the call passes the event's. Errors are logged and end only this call.
    void operator()(const Constant& eventValue = {}) const;
    void Describe(Fields& fields);

private:
    void Run(const Constant& eventValue) const;
    std::string Title() const;
};

// An event whose listeners are bound by designers: first the calls from the data run, in order, then the listeners that
// code added, as in an Event. A component describes it like any other field: fields("onOpen", _onOpen)
template <class... Args>
class BoundEvent : public Event<Args...>
{
    static_assert(sizeof...(Args) <= 1);

public:
    void operator()(Args... args) const
    {
        for (std::size_t i = 0; i < calls.size(); ++i)
            calls[i](ToConstant(args)...);
        Event<Args...>::operator()(args...);
    }
    auto& DescribedAs() { return calls; }

    std::vector<BoundCall> calls;

private:
    template <class T>
    static Constant ToConstant(const T& value)
    {
        if constexpr (std::is_same_v<T, bool>)
            return value;
        else if constexpr (std::is_integral_v<T> || std::is_enum_v<T>)
            return static_cast<std::int64_t>(value);
        else if constexpr (std::is_floating_point_v<T>)
            return static_cast<float>(value);
        else if constexpr (std::is_convertible_v<T, std::string>)
            return std::string(value);
        else
            return Ref<Object>(value);
    }
};

using SceneEvent = BoundEvent<>;
