/*
 * Logs the start, completion and unloading of encounters and then raises the matching event, so
 * the log line stands before anything the listeners write.
 */
#include "activities/encounters/EncounterEvents.h"

#include "engine/Application.h"
#include "engine/log/Log.h"

namespace Game::Encounters
{
using namespace Analytics;

// Searches the scenes at each call and stores nothing, so a caller gets the object that exists
// now. The search is by this base class.
Ref<EncounterEvents> EncounterEvents::Instance()
{
    return Application::Current().Scenes().FindObjectOfType<EncounterEvents>();
}

void EncounterEvents::SendEncounterInitEvent(const EncounterInitEvent& event)
{
    Log::Info("Init Event: " + event.data.ToString());
    OnEncounterInit(event);
}

void EncounterEvents::SendEncounterCompleateEvent(const EncounterCompleateEvent& event)
{
    Log::Info("Init Event: " + event.data.ToString());
    OnEncounterCompleate(event);
}

void EncounterEvents::SendEncounterUnloadEvent(const EncounterUnloadEvent& event)
{
    Log::Info("Init Event: " + event.data.ToString() + ", " + std::string(NameOf(event.unloadReason)));
    OnEncounterUnload(event);
}
} // namespace Game::Encounters
