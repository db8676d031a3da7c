/*
 * Gives other code one entry point to the daily tasks, so that it needn't handle the window asset
 * itself. Reset restores the saved state and comes before the first GenerateNewObjectives, which
 * starts a turn. Between turns, tasks are completed or exchanged through their models.
 */
#pragma once

#include "engine/object/Event.h"
#include "story/objectives/ObjectivesWindow.h"

namespace Game::Objectives
{
class ObjectiveModel;
}

namespace Game::Models
{
// Access to the offer of the daily tasks.
class ObjectivesWindowModel : public Component
{
public:
    using ObjectiveModel = Objectives::ObjectiveModel;
    using Entry = Objectives::Stacks::ObjectivesWindow::Entry;

    // The list is a copy without null entries, but the entries are shared with the window, so
    // changing one changes the offer's task.
    std::vector<Entry> SelectedObjectivesData() const { return objectivesWindow->SelectedObjectives(); }
    int RequiredTiersCount() const { return objectivesWindow->RequiredTiersCount(); }
    std::vector<bool> RequiredTiersStates() const { return objectivesWindow->RequiredTiersStates(); }
    // True once the tiers of the first turns are used up.
    bool RequiredObjectivesCompleated() const { return objectivesWindow->RequiredObjectivesCompleated(); }

    // Not const, since the first call creates the id provider.
    ObjectiveID GetObjectiveID(const Ref<Objectives::ObjectiveData>& objective);
    bool CanRerollObjective(ObjectiveID id) const;
    bool HasReplacement(const ObjectiveModel& model) const;
    void RerollObjectiveInWindow(const ObjectiveModel& model);

    void Reset() { objectivesWindow->Reset(); }
    void UpdateConditions() { objectivesWindow->UpdateConditions(); }
    void GenerateNewObjectives() { objectivesWindow->NextTurn(); }

    void Complete(ObjectiveModel& model); // call it when the reward was taken
    Event<ObjectiveModel&> OnCompleatedObjective;

    void Describe(Fields& fields) override { fields("objectivesWindow", objectivesWindow); }

private:
    Ref<Objectives::Stacks::ObjectivesWindow> objectivesWindow;
    // Null until GetObjectiveID is first called.
    std::unique_ptr<Objectives::ObjectiveIDProvider> _objectiveIDProvider;
};
} // namespace Game::Models
