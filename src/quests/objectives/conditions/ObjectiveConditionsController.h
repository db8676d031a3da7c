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
// Hands the open conditions of objectives to those who make them progress. It does so only once DailyTasks has
// connected it.
class ObjectiveConditionsController : public Core::Controllers::Controller
{
public:
    void OnReadyDataHandler() { InitializeConditions(); }
    void OnAddObjectiveHandler(ObjectiveModel& objective);
    void OnRemoveObjectiveHandler(ObjectiveModel& objective);
    void InitializeConditions(); // of all objectives
    void FinalizeConditions();

    // None for a kind that nothing can meet.
    IConditionController* Get(ConditionID id);

private:
    Injected<ConditionControllersMapper> _conditionControllersMapper;
    Injected<Models::ObjectivesModel> _objectivesModel;
    std::map<ConditionID, std::unique_ptr<Object>> _controllers;
};
} // namespace Game::Objectives
