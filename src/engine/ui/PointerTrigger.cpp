/*
 * Runs a trigger's calls from data before its listeners in code.
 */
#include "engine/ui/PointerTrigger.h"

REGISTER_TYPE(PointerTrigger)

void PointerTrigger::Entry::Describe(Fields& fields)
{
    fields("event", event);
    fields("calls", calls);
}

bool PointerTrigger::Handles(PointerEvent event) const
{
    // An entry for the event counts even if its list of calls is empty.
    return !_events[static_cast<std::size_t>(event)].IsEmpty() ||
           std::any_of(_entries.begin(), _entries.end(), [event](const Entry& entry) { return entry.event == event; });
}

void PointerTrigger::Raise(PointerEvent event, PointerData& pointer)
{
    // Several entries may name the same event; their calls run in list order.
    for (std::size_t i = 0; i < _entries.size(); ++i)
        for (std::size_t call = 0; _entries[i].event == event && call < _entries[i].calls.size(); ++call)
            _entries[i].calls[call]();
    On(event)(pointer);
}

void PointerTrigger::Describe(Fields& fields)
{
    fields("entries", _entries);
}
