/*
 * Describes encounters for analytics: which one it was, what kind, and whether it began, was won
 * or was unloaded. EnemyEncounter asks its provider for the data at each of these moments and
 * wraps it in the matching event.
 */
#pragma once

#include "engine/object/Enumeration.h"

// The data about encounters for analytics.
namespace Game::Encounters::Analytics
{
NAMED_ENUM(
    EncounterID, encounter_location_1, encounter_location_2, encounter_location_3, encounter_time_1,
    encounter_special_1, encounter_special_2, encounter_special_3, encounter_special_4)
NAMED_ENUM(EncounterType, location, time, special)
NAMED_ENUM(EncounterUnloadReason, deactivate, farAwayDespawn)

struct EncounterAnaliticsData
{
    EncounterID encounterID{};
    std::string description;
    EncounterType encounterType{};
    std::string ToString() const;
};

struct EncounterInitEvent
{
    EncounterAnaliticsData data;
};
struct EncounterCompleateEvent
{
    EncounterAnaliticsData data;
};
struct EncounterUnloadEvent
{
    EncounterAnaliticsData data;
    // EnemyEncounter::DeInit sends deactivate and OnFarAway sends farAwayDespawn; a win has its
    // own event instead.
    EncounterUnloadReason unloadReason{};
};

class IEncounterAnaliticsDataProvider
{
public:
    virtual ~IEncounterAnaliticsDataProvider() = default;
    virtual EncounterAnaliticsData GetData() const = 0;
};

// Returns a copy of the same data each time, so all runs of an encounter report alike.
class SimpleAnaliticsDataProvider : public IEncounterAnaliticsDataProvider
{
public:
    explicit SimpleAnaliticsDataProvider(EncounterAnaliticsData data) : _data(std::move(data)) {}
    EncounterAnaliticsData GetData() const override { return _data; }

private:
    EncounterAnaliticsData _data;
};
} // namespace Game::Encounters::Analytics
