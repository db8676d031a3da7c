#pragma once

#include "engine/object/Object.h"

#include <cstring>
#include <optional>

struct Listener
{
    Ref<Object> owner;
    void* self = nullptr;
    unsigned char method[16] = {};
    void (*call)() = nullptr;

    bool Is(const void* s, const void* m, void (*c)()) const
    {
        return self == s && call == c && std::memcmp(method, m, sizeof method) == 0;
    }
};

// The list behind Event and Hook. A raise in progress keeps the list as it stood; a change meanwhile makes a new one.
class Listeners
{
public:
    Listeners() = default;
    Listeners(const Listeners&) {} // a copied item or record has no listeners
    Listeners& operator=(const Listeners&) { return *this; }
    ~Listeners();

    bool IsEmpty() const;
    void Clear();

protected:
    struct List
    {
        std::vector<Listener> entries;
        int raises = 0;
        bool isReplaced = false;
    };

    // Keeps a list alive while it is walked, also if the event itself is destroyed meanwhile.
    class Walk
    {
    public:
        explicit Walk(const Listeners& listeners) : _list(listeners._list)
        {
            if (_list)
                ++_list->raises;
        }
        ~Walk()
        {
            if (_list && --_list->raises == 0 && _list->isReplaced)
                delete _list;
        }
        Walk(const Walk&) = delete;
        Walk& operator=(const Walk&) = delete;
        const Listener* begin() const { return _list ? _list->entries.data() : nullptr; }
        const Listener* end() const { return _list ? _list->entries.data() + _list->entries.size() : nullptr; }

    private:
        List* _list;
    };

    void Add(Object* owner, void* self, const void* method, void (*call)());
    void Remove(const void* self, const void* method, void (*call)());

private:
    List& Own();
    void Release();

    List* _list = nullptr;
};

template <class Signature>
class Hook;

// A question that others answer: listeners are functions that return R. Asking gives the last answer, or none.
// For R = void this is an Event: listeners run in the order they were added, over the list as it stood when the raise
// began. One added twice runs twice; removing drops the last equal one. An exception reaches the raiser.
template <class R, class... Args>
class Hook<R(Args...)> : public Listeners
{
public:
    // Class is the one that declares the handler, so a base may add what a derived class removes.
    template <class Class>
    void Add(std::type_identity_t<Class>* owner, R (Class::*method)(Args...))
    {
        Listeners::Add(ObjectOf(owner), owner, &method, reinterpret_cast<void (*)()>(&Call<Class>));
    }
    template <class Class>
    void Remove(std::type_identity_t<Class>* owner, R (Class::*method)(Args...))
    {
        Listeners::Remove(owner, &method, reinterpret_cast<void (*)()>(&Call<Class>));
    }

    auto operator()(Args... args) const
    {
        using Caller = R (*)(const Listener&, Args...);
        const Walk walk(*this);
        if constexpr (std::is_void_v<R>)
        {
            for (const Listener& listener : walk)
                if (listener.owner)
                    reinterpret_cast<Caller>(listener.call)(listener, args...);
        }
        else
        {
            std::optional<R> answer;
            for (const Listener& listener : walk)
                if (listener.owner)
                    answer = reinterpret_cast<Caller>(listener.call)(listener, args...);
            return answer;
        }
    }

private:
    template <class Class>
    static Object* ObjectOf(Class* owner)
    {
        if constexpr (std::is_base_of_v<Object, Class>)
            return owner;
        else
            return &dynamic_cast<Object&>(*owner);
    }
    template <class Class>
    static R Call(const Listener& listener, Args... args)
    {
        R (Class::*method)(Args...);
        static_assert(sizeof method == sizeof listener.method);
        std::memcpy(&method, listener.method, sizeof method);
        return (static_cast<Class*>(listener.self)->*method)(args...);
    }
};

template <class... Args>
using Event = Hook<void(Args...)>;
