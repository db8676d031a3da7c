#pragma once

#include "engine/object/Object.h"

#include <cstring>
#include <optional>

// A period during which a Subscriber listens.
struct ListeningTerm
{
    std::uint64_t lastRaise = ~std::uint64_t(0); // the latest raise when the period ended
};

// The base of objects that listen to events from time to time: components and controllers while they are enabled, view
// controllers while their view is shown.
class Subscriber
{
public:
    // Removes all listeners that Listen added. A raise in progress still reaches them, as after Remove.
    void StopListening();

protected:
    template <class AnyEvent, class R, class Class, class... Args>
    void Listen(AnyEvent& event, R (Class::*method)(Args...))
    {
        event.Add(static_cast<Class*>(this), method, this);
    }
    template <class KeyedEvent, class Key, class Class, class... Args>
    void Listen(KeyedEvent& event, const Key& key, void (Class::*method)(Args...))
    {
        event.AddListener(key, static_cast<Class*>(this), method, this);
    }

private:
    friend class Listeners;
    mutable std::shared_ptr<ListeningTerm> _term;
};

struct Listener
{
    Ref<Object> owner;
    std::shared_ptr<const ListeningTerm> term; // none: listens until it is removed
    void* self = nullptr;
    unsigned char method[16] = {};
    void (*call)() = nullptr;

    bool Is(const void* s, const void* m, void (*c)()) const
    {
        return self == s && call == c && std::memcmp(method, m, sizeof method) == 0;
    }
    bool Hears(std::uint64_t raise) const { return owner && (!term || raise <= term->lastRaise); }
};

// The list behind Event and Hook. A raise in progress keeps its list; changes made meanwhile go into a new one.
class Listeners
{
public:
    Listeners() = default;
    Listeners(const Listeners&) {} // a copied item or record has no listeners
    Listeners& operator=(const Listeners&) { return *this; }
    ~Listeners();

    bool IsEmpty() const;
    void Clear();
    static std::uint64_t CountOfRaises() { return raiseCount; }
    // Called when an object adds the same method to an event twice: mostly, it forgot to stop listening. Tests set it.
    static inline void (*onListenedTwice)(const Object& listener) = nullptr;

protected:
    struct List
    {
        std::vector<Listener> entries;
        int raises = 0;
        bool isReplaced = false;
    };

    // Keeps a list alive while it is walked, even if the event itself is destroyed meanwhile.
    class Walk
    {
    public:
        explicit Walk(const Listeners& listeners) : _list(listeners._list)
        {
            if (_list)
                ++_list->raises;
        }
        const std::uint64_t raise = ++raiseCount;
        ~Walk()
        {
            if (_list && --_list->raises == 0 && _list->isReplaced)
                Delete(_list);
        }
        Walk(const Walk&) = delete;
        Walk& operator=(const Walk&) = delete;
        const Listener* begin() const { return _list ? _list->entries.data() : nullptr; }
        const Listener* end() const { return _list ? _list->entries.data() + _list->entries.size() : nullptr; }

    private:
        List* _list;
    };

    void Add(Object* owner, void* self, const void* method, void (*call)(), const Subscriber* subscriber = nullptr);
    void Remove(const void* self, const void* method, void (*call)());
    static void Delete(List* list);
    static void LogException(const char* what, const Listener& listener);

private:
    List& Own();
    void Release();

    List* _list = nullptr;
    static inline std::uint64_t raiseCount = 0;
};

template <class Signature>
class Hook;

// A question that other objects answer: listeners are functions that return R. Asking gives the last answer, or none.
// For R = void this is an Event: listeners run in the order they were added, over the list as it was when the raise
// began. A listener added twice runs twice; removing drops the last equal one. An exception reaches the raiser.
template <class R, class... Args>
class Hook<R(Args...)> : public Listeners
{
public:
    // Class is the one that declares the handler, so a base may add what a derived class removes.
    template <class Class>
    void Add(std::type_identity_t<Class>* owner, R (Class::*method)(Args...), const Subscriber* subscriber = nullptr)
    {
        Listeners::Add(ObjectOf(owner), owner, &method, reinterpret_cast<void (*)()>(&Call<Class>), subscriber);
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
                if (listener.Hears(walk.raise))
                    reinterpret_cast<Caller>(listener.call)(listener, args...);
        }
        else
        {
            std::optional<R> answer;
            for (const Listener& listener : walk)
                if (listener.Hears(walk.raise))
                    answer = reinterpret_cast<Caller>(listener.call)(listener, args...);
            return answer;
        }
    }

    // Like a call, but an exception is logged with these words, and the other listeners still run.
    void RaiseGuarded(const char* what, Args... args) const requires std::is_void_v<R>
    {
        const Walk walk(*this);
        for (const Listener& listener : walk)
            if (listener.Hears(walk.raise))
                try
                {
                    reinterpret_cast<void (*)(const Listener&, Args...)>(listener.call)(listener, args...);
                }
                catch (...)
                {
                    LogException(what, listener);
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
