#pragma once

#include "activities/encounters/EncounterAnalytics.h"
#include "persistence/InitableModel.h"

namespace Game::Encounters
{
class ISpawnPointProvider;

// Events that encounters and their places raise. EncountersModel derives from it, so that they needn't know that class.
class EncounterEvents : public Core::Storage::InitableModel
{
public:
    static Ref<EncounterEvents> Instance();

    void PlayerEnterZone(const Ref<ISpawnPointProvider>& spawnPointProvider) { OnPlayerEnterZone(spawnPointProvider); }
    void SendEncounterInitEvent(const Analytics::EncounterInitEvent& event);
    void SendEncounterCompleateEvent(const Analytics::EncounterCompleateEvent& event);
    void SendEncounterUnloadEvent(const Analytics::EncounterUnloadEvent& event);

    Event<const Ref<ISpawnPointProvider>&> OnPlayerEnterZone;
    Event<const Analytics::EncounterInitEvent&> OnEncounterInit;
    Event<const Analytics::EncounterCompleateEvent&> OnEncounterCompleate;
    Event<const Analytics::EncounterUnloadEvent&> OnEncounterUnload;
};
} // namespace Game::Encounters
