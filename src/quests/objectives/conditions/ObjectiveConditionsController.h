#pragma once

#include "core/controllers/IController.h"
#include "engine/object/Injected.h"
#include "quests/objectives/conditions/ConditionMappers.h"

namespace Game::Models
{
class ObjectivesModel;
}

namespace Game::Objectives
{
// Registers the open conditions of objectives with the controllers that advance them. It is inactive until DailyTasks
// connects it.
class ObjectiveConditionsController : public Core::Controllers::Controller
{
public:
    void OnReadyDataHandler() { InitializeConditions(); }
    void OnAddObjectiveHandler(ObjectiveModel& objective);
    void OnRemoveObjectiveHandler(ObjectiveModel& objective);
    void InitializeConditions(); // registers those of all objectives
    void FinalizeConditions();

    // None for a kind of condition that nothing can meet.
    IConditionController* Get(ConditionID id);

private:
    Injected<ConditionControllersMapper> _conditionControllersMapper;
    Injected<Models::ObjectivesModel> _objectivesModel;
    std::map<ConditionID, std::unique_ptr<Object>> _controllers;
};
} // namespace Game::Objectives
