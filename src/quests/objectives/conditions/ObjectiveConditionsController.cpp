/*
 * Hands the open conditions of objectives to the controllers of their kinds, and withdraws them
 * when an objective is removed. A controller is made when its kind is first asked for and then
 * kept in a map, so a condition is unregistered from the same object that it was registered with.
 */
#include "quests/objectives/conditions/ObjectiveConditionsController.h"

#include "engine/log/Log.h"
#include "story/objectives/ObjectivesModel.h"

namespace Game::Objectives
{
REGISTER_TYPE(ObjectiveConditionsController)

IConditionController* ObjectiveConditionsController::Get(ConditionID id)
{
    auto& controller = _controllers[id];
    // A kind without a class keeps its empty entry, so it is looked up again at the next call and
    // the result is null.
    if (!controller)
        if (const TypeInfo* const type = (*_conditionControllersMapper)[id])
            controller = type->make();
    return dynamic_cast<IConditionController*>(controller.get());
}

void ObjectiveConditionsController::OnAddObjectiveHandler(ObjectiveModel& objective)
{
    for (const auto& condition : objective.Conditions())
        if (condition->IsComplete())
            continue;
        else if (IConditionController* const controller = Get(condition->ConditionID()))
            controller->Register(condition);
        else
            Log::Warning("Nothing can meet the condition " + std::string(NameOf(condition->ConditionID())));
}

void ObjectiveConditionsController::OnRemoveObjectiveHandler(ObjectiveModel& objective)
{
    // Includes complete conditions, since they may have been open when they were registered.
    for (const auto& condition : objective.Conditions())
        if (IConditionController* const controller = Get(condition->ConditionID()))
            controller->Unregister(condition);
}

void ObjectiveConditionsController::InitializeConditions()
{
    for (const auto& objective : _objectivesModel->ObjectiveModels())
        OnAddObjectiveHandler(*objective);
}

void ObjectiveConditionsController::FinalizeConditions()
{
    for (const auto& objective : _objectivesModel->ObjectiveModels())
        OnRemoveObjectiveHandler(*objective);
}
} // namespace Game::Objectives
