#pragma once

#include "story/objectives/ObjectivesStack.h"

namespace Game::Objectives::Stacks
{
namespace Predefined
{
// Stacks that are offered together in one turn.
class Tier : public Asset
{
public:
    struct ExtenedObjectivesStack
    {
        Ref<ObjectivesStack> stack;
        bool canReroll = false;
        void Describe(Fields& fields);
    };

    bool Completed() const { return compleated; }
    const std::vector<ExtenedObjectivesStack>& Stacks() const { return extendedStacks; }
    bool CanReroll(int index) const;
    void Comleate() { compleated = true; } // its turn is over
    void Reset(bool state);

    void Describe(Fields& fields) override { fields("extendedStacks", extendedStacks); }

private:
    bool compleated = false;
    std::vector<ExtenedObjectivesStack> extendedStacks;
};

// The tiers of the first turns, in order.
class PredefinedStacks
{
public:
    const std::vector<Ref<Tier>>& Tiers() const { return predefinedTiers; }
    int TiersCount() const { return static_cast<int>(predefinedTiers.size()); }
    std::vector<bool> RequiredTiersStates() const;
    const Ref<Tier>& SelectedTier() const { return _selectedTier; } // or none
    bool Compleated() const { return _compleated; }                 // there are no tiers left
    bool FirstInit() const;                                         // no turn has begun yet
    void SetFirstInit(bool value);

    void Reset(); // restores the saved state
    void SetNextSelectedTier();
    void CompleateSelectedTierAndSetNext();
    // Returns false if there is no tier; then every objective can be exchanged.
    bool TrtGetCanRerollObjective(int index, bool& canReroll) const;

    void Describe(Fields& fields) { fields("predefinedTiers", predefinedTiers); }

private:
    std::vector<Ref<Tier>> predefinedTiers;
    Ref<Tier> _selectedTier;
    bool _compleated = false;
};
} // namespace Predefined

// Draws the offer of the daily tasks: in the first turns from one tier each, and afterwards from different stacks,
// those of high priority first. Use it through ObjectivesWindowModel.
class ObjectivesWindow : public Asset
{
public:
    using Entry = ObjectivesStack::Entry;
    using Entries = ObjectivesStack::Entries;

    const Predefined::PredefinedStacks& RequiredObjectives() const { return requiredObjectives; }
    const std::vector<Ref<ObjectivesStack>>& HighPriorityStacks() const { return highPriorityStacks; }
    const std::vector<Ref<ObjectivesStack>>& Staks() const { return staks; }
    int HighPriorityObjectives() const { return highPriorityObjectives; }
    int ObjectivesToDisplay() const { return objectivesToDisplay; }
    int RequiredTiersCount() const { return requiredObjectives.TiersCount(); }
    std::vector<bool> RequiredTiersStates() const { return requiredObjectives.RequiredTiersStates(); }
    bool RequiredObjectivesCompleated() const { return requiredObjectives.Compleated(); }

    Entries SelectedObjectives() const; // the offer
    const Entry& TargetObjective() const { return targetObjective; }

    void Reset(); // restores the saved state; call it before the first turn
    void NextTurn();
    void UpdateConditions();
    bool CanRerollObjective(const Ref<ObjectiveData>& objective) const;
    // Finds another objective to replace one of the offer, or none. RerollObjective makes the change.
    Entry FindReplacement(const Ref<ObjectiveData>& objective) const;
    void RerollObjective(const Ref<ObjectiveData>& objective);

    void Describe(Fields& fields) override;

private:
    using Stacks = std::vector<Ref<ObjectivesStack>>;

    void LoadFromSaveSelectedObjectives();
    void ResetObjectiveDataConditions();
    void SetAllStacksAsNotSelected();
    void SetSelectedObjectivesStaksAsSelected();
    void SetNextTurn();
    void SetNextTargetObjective();
    void Offer(Entries entries);
    Entries GetObjectivesFromPredefinedStacks() const;
    Entries GetNextObjectivesFromDiffrentStacks(bool doNotUseSelectedObjectives) const;
    bool HandleStacks(Stacks& stacks, bool doNotUseSelectedObjectives, Entries& answer) const;
    void HandleEmptySlots(const Stacks& stacks, Entries& answer) const;
    Stacks RemoveAlreadySelectedStacks(const Stacks& stacks) const;
    bool IsOnOffer(const Ref<ObjectiveData>& objective) const;

    Predefined::PredefinedStacks requiredObjectives;
    Stacks highPriorityStacks;
    Stacks staks;
    int highPriorityObjectives = 1;
    int objectivesToDisplay = 4;
    Entries selectedObjectives;
    Entry targetObjective; // one of selectedObjectives
};
} // namespace Game::Objectives::Stacks
