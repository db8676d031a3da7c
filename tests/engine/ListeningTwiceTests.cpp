#include "core/controllers/ControllersSystem.h"
#include "engine/object/Event.h"

#include <gtest/gtest.h>

// In all tests nobody may begin to listen to what he hears already: he would act twice, as when an earlier round's end
// was forgotten.
static const bool isWatched = []
{
    Listeners::onListenedTwice = [](const Object& listener)
    {
        if (!dynamic_cast<const Core::Controllers::ControllersSystem*>(&listener)) // leaves a state while it enters it
            ADD_FAILURE() << Types::NameOf(listener) << " listens twice to one event";
    };
    return true;
}();
