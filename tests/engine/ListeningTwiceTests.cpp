#include "core/controllers/ControllersSystem.h"
#include "engine/object/Event.h"

#include <gtest/gtest.h>

// In all tests, no object may listen twice to the same event: it would react twice, for example because it kept
// listening after an earlier round.
static const bool isWatched = []
{
    Listeners::onListenedTwice = [](const Object& listener)
    {
        if (!dynamic_cast<const Core::Controllers::ControllersSystem*>(&listener)) // leaves a state while it enters it
            ADD_FAILURE() << Types::NameOf(listener) << " listens twice to one event";
    };
    return true;
}();
