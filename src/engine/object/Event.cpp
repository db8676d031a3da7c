/*
 * Keeps the listeners of an event in a list that doesn't change while a raise walks it. Changes to
 * the entries go through Own, which swaps in a copy if a raise is in progress; the last Walk over
 * the old list then deletes it. Listeners whose owner is gone or whose term has ended may stay in
 * the list, where Hears skips them.
 */
#include "engine/object/Event.h"

#include "engine/log/Log.h"
#include "engine/object/Types.h"

Listeners::~Listeners()
{
    Release();
}

bool Listeners::IsEmpty() const
{
    // Asks about the next raise, because a listener that stopped during the current one still
    // hears that one.
    return !_list ||
           std::none_of(
               _list->entries.begin(), _list->entries.end(), [](const Listener& l) { return l.Hears(raiseCount + 1); });
}

void Listeners::Clear()
{
    Release();
}

void Listeners::Release()
{
    if (!_list)
        return;
    if (_list->raises == 0)
        delete _list;
    else
        _list->isReplaced = true; // the raise in progress deletes it
    _list = nullptr;
}

Listeners::List& Listeners::Own()
{
    if (!_list)
        _list = new List;
    else if (_list->raises > 0)
    {
        auto* copy = new List{_list->entries};
        Release();
        _list = copy;
    }
    return *_list;
}

void Listeners::Add(Object* owner, void* self, const void* method, void (*call)(), const Subscriber* subscriber)
{
    auto& entries = Own().entries;
    if (onListenedTwice && std::ranges::any_of(
                               entries, [&](const Listener& listener)
                               { return listener.Is(self, method, call) && listener.Hears(raiseCount + 1); }))
        onListenedTwice(*owner);
    if (entries.size() == entries.capacity()) // dead listeners stay until room is needed, so adding stays cheap
        std::erase_if(entries, [](const Listener& listener) { return !listener.Hears(raiseCount + 1); });
    Listener& listener = entries.emplace_back();
    listener.owner = owner;
    listener.self = self;
    std::memcpy(listener.method, method, sizeof listener.method);
    listener.call = call;
    if (subscriber)
    {
        if (!subscriber->_term)
            subscriber->_term = std::make_shared<ListeningTerm>();
        listener.term = subscriber->_term;
    }
}

void Listeners::Remove(const void* self, const void* method, void (*call)())
{
    if (!_list)
        return;
    const auto& entries = _list->entries;
    for (std::size_t i = entries.size(); i-- > 0;)
        if (entries[i].Is(self, method, call) && entries[i].Hears(raiseCount + 1))
        {
            // Own may switch to a copy here, but the copy keeps the order, so i still points at
            // the same listener.
            auto& own = Own().entries;
            own.erase(own.begin() + static_cast<std::ptrdiff_t>(i));
            return;
        }
}

void Listeners::Delete(List* list)
{
    delete list;
}

void Listeners::LogException(const char* what, const Listener& listener)
{
    Log::Exception(what + (listener.owner ? Types::NameOf(*listener.owner) : "a destroyed object") + ": ");
}

void Subscriber::StopListening()
{
    // Raises numbered up to the current count still reach the listeners of this term, later ones
    // don't. Letting go of the term makes the next Listen start a new one, so the old listeners
    // stay silent.
    if (_term)
        std::exchange(_term, nullptr)->lastRaise = Listeners::CountOfRaises();
}
