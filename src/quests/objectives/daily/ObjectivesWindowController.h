#pragma once

#include "core/controllers/IController.h"
#include "engine/object/Injected.h"
#include "story/objectives/ObjectiveModel.h"

namespace Game::Models
{
class CoroutineModel;
class FixOldObjectivesModel;
class ObjectivesModel;
class ObjectivesProgressModel;
class ObjectivesWindowModel;
class PlayerObjectivesModel;
} // namespace Game::Models

namespace Game::Controllers
{
// Creates the player's tasks from the offer. Tasks that existed before keep their progress. DailyTasks connects it.
class ObjectivesWindowController : public Core::Controllers::Controller
{
public:
    // The progress of an objective.
    struct TempData
    {
        enum ObjectiveID ObjectiveID;
        Objectives::ObjectiveModel::ConditionModels Conditions;
    };

    void OnPreSaveChangedHandler();
    void OnPreEndTimeHandler();
    void OnEndTimeHandler();
    void OnResetPlayerObjectivesHandler() { ResetPlayerObjectives(GetTempObjectivesData()); }
    // Called once the saved offer is restored.
    void OnResetPlayerObjectivesOnStartHandler();

private:
    std::vector<TempData> GetTempObjectivesData() const;
    void ResetPlayerObjectives(const std::vector<TempData>& progress);
    void Rebuild(bool exludeCompleatedObjectives, const std::vector<TempData>& progress);

    Injected<Models::ObjectivesWindowModel> _objectivesWindowModel;
    Injected<Models::PlayerObjectivesModel> _playerObjectivesModel;
    Injected<Models::ObjectivesProgressModel> _objectivesProgressModel;
    Injected<Models::ObjectivesModel> _objectivesModel;
    Injected<Models::FixOldObjectivesModel> _fixOldObjectivesModel;
    Injected<Models::CoroutineModel> _coroutineModel;
};
} // namespace Game::Controllers
