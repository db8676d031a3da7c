/*
 * Connects event assets with listeners in the scenes: enabling a listener puts it in its event's
 * list, disabling takes it out, and Raise walks the list to run the bound responses.
 */
#include "engine/scene/GameEvent.h"

REGISTER_TYPE(GameEvent)
REGISTER_TYPE(GameEventListener)

void GameEvent::Raise()
{
    // Counting down means that a listener which removes itself shifts only entries already called:
    // if entry 2 of 0..2 goes, 1 and 0 stay put.
    for (std::size_t i = _listeners.size(); i-- > 0;)
        if (i < _listeners.size()) // reactions may shorten the list
            if (const Ref<GameEventListener> listener = _listeners[i])
                listener->OnEventRaised();
}

void GameEvent::RegisterListener(Ref<GameEventListener> listener)
{
    _listeners.push_back(std::move(listener));
}

void GameEvent::UnregisterListener(Ref<GameEventListener> listener)
{
    const auto found = std::find(_listeners.begin(), _listeners.end(), listener);
    if (found != _listeners.end())
        _listeners.erase(found);
}

void GameEventListener::Register()
{
    if (Event)
        Event->RegisterListener(this);
}

void GameEventListener::UnRegister()
{
    if (Event)
        Event->UnregisterListener(this);
}

void GameEventListener::Describe(Fields& fields)
{
    fields("Event", Event);
    fields("Response", Response);
}
