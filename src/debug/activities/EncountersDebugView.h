/*
 * Holds a snapshot of the encounters and tells listeners when it changes. A producer passes a
 * complete new set to SetData, which replaces the old one and raises an event without arguments,
 * so listeners read the public fields themselves. Event messages take a separate path: they go
 * straight to the listeners and leave the snapshot untouched.
 */
#pragma once

#include "engine/object/Enumeration.h"
#include "engine/object/Event.h"
#include "ui/views/IView.h"

#include <optional>

// The contents of the developers' view of encounters.
namespace Game::Encounters::ViewControllerData
{
NAMED_ENUM(ViewState, avaliable, active, notAvaliable)

struct EncounterViewData
{
    std::string header;
    std::string timeLeft;
    ViewState state = ViewState::avaliable;
};

struct DiceRollsViewData
{
    std::string header;
    float chance = 0;
    std::optional<bool> lastResult; // none before the first roll
    int combo = 0;                  // equal results in a row
};

class EncountersViewControllerData : public Views::IDataViewController
{
public:
    using Encounters = std::vector<EncounterViewData>;
    void SetData(
        Encounters encounters, Encounters timeEncounters, Encounters specialEncounters, DiceRollsViewData locationRolls,
        DiceRollsViewData timeRolls)
    {
        // The five parts are replaced before the event is raised, so a listener doesn't see new
        // encounters next to old rolls.
        EncountersViewData = std::move(encounters);
        TimeEncountersViewData = std::move(timeEncounters);
        SpecialEncountersViewData = std::move(specialEncounters);
        LocationRollsViewData = std::move(locationRolls);
        TimeRollsViewData = std::move(timeRolls);
        OnViewDataUpdated();
    }
    void PresentEventMessage(const std::string& message, bool isPositive)
    {
        // The text is passed by reference and isn't kept here, so a listener that wants it later
        // has to copy it.
        OnLocationEncounterCheck(message, isPositive);
    }

    Encounters EncountersViewData, TimeEncountersViewData, SpecialEncountersViewData;
    DiceRollsViewData LocationRollsViewData, TimeRollsViewData;
    Event<> OnViewDataUpdated;
    Event<const std::string&, bool> OnLocationEncounterCheck;
};
} // namespace Game::Encounters::ViewControllerData
