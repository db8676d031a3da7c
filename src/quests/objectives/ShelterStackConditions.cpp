/*
 * Looks up the ship in the shelters model whenever a condition is checked, and compares what it
 * finds with a field of that condition. Nothing is remembered between checks, so the answer
 * follows the present state.
 */
#include "base/shelter/SheltersModel.h"
#include "core/ModelsSystem.h"
#include "story/objectives/ObjectivesStack.h"

// Conditions under which tasks about the shelter make sense.
namespace Game::Objectives::Stacks::Conditions
{
using Models::SheltersModel;

class StackObjectiveConditionShelterExist : public StackObjectiveCondition
{
public:
    bool CheckCondition() const override
    {
        const auto shelters = Core::Model<SheltersModel>();
        // With the field true, this passes while the ship is the active shelter; with false, the
        // default, while it isn't.
        return (shelters->ShelterActive() == ShelterModelID::Ship) == conditionOkIfShelterExist;
    }
    void Describe(Fields& fields) override { fields("conditionOkIfShelterExist", conditionOkIfShelterExist); }

private:
    bool conditionOkIfShelterExist = false;
};
REGISTER_TYPE(StackObjectiveConditionShelterExist)

class StackObjectiveConditionShelterNotMaxLevel : public StackObjectiveCondition
{
public:
    bool CheckCondition() const override
    {
        const auto shelters = Core::Model<SheltersModel>();
        // Levels count from 0: with a maximum of 3, levels 0 and 1 pass, and 2, the last, doesn't.
        return shelters->Find(ShelterModelID::Ship)->Level() < shipMaxLevel - 1;
    }
    void Describe(Fields& fields) override { fields("shipMaxLevel", shipMaxLevel); }

private:
    int shipMaxLevel = 3;
};
REGISTER_TYPE(StackObjectiveConditionShelterNotMaxLevel)
} // namespace Game::Objectives::Stacks::Conditions
