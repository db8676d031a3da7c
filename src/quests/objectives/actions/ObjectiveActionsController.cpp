/*
 * Listens to ObjectivesModel and, once its data is ready, to the begin, end and reward events of
 * its objectives. Each of these events picks a list of actions from the objective's data, and
 * ApplyActions passes them one by one to the controller for their kind. Those controllers are
 * created through ActionControllersMapper at first use and then kept.
 */
#include "core/controllers/IController.h"
#include "quests/objectives/actions/ActionControllers.h"
#include "story/objectives/ObjectivesModel.h"

namespace Game::Objectives
{
// Carries out an objective's actions when it begins or ends, and when its reward is taken.
class ObjectiveActionsController : public Core::Controllers::Controller
{
public:
    void Enable() override
    {
        using Self = ObjectiveActionsController;
        // Objectives can be walked only when the data is ready; until then the work waits for
        // OnReadyData.
        if (_objectivesModel->IsReadyData())
            InitializeActions();
        else
            _objectivesModel->OnReadyData.Add(this, &Self::OnReadyDataHandler);
        Listen(_objectivesModel->OnAddObjective, &Self::OnAddObjectiveHandler);
        Listen(_objectivesModel->OnRemoveObjective, &Self::OnRemoveObjectiveHandler);
    }
    void Disable() override
    {
        // The data may not have become ready yet, so the pending wait is cancelled too.
        _objectivesModel->OnReadyData.Remove(this, &ObjectiveActionsController::OnReadyDataHandler);
        for (const auto& objective : _objectivesModel->ObjectiveModels())
            OnRemoveObjectiveHandler(*objective);
    }

private:
    void OnReadyDataHandler()
    {
        // Removed before the work starts, so that another OnReadyData can't subscribe to the same
        // objectives twice.
        _objectivesModel->OnReadyData.Remove(this, &ObjectiveActionsController::OnReadyDataHandler);
        InitializeActions();
    }
    void InitializeActions()
    {
        for (const auto& objective : _objectivesModel->ObjectiveModels())
            OnAddObjectiveHandler(*objective);
    }
    // Must mirror OnRemoveObjectiveHandler: an event added only here would still call this
    // controller after Disable.
    void OnAddObjectiveHandler(ObjectiveModel& objective)
    {
        objective.OnBegin.Add(this, &ObjectiveActionsController::OnBeginObjective);
        objective.OnEnd.Add(this, &ObjectiveActionsController::OnEndObjective);
        objective.OnReward.Add(this, &ObjectiveActionsController::OnRewardObjective);
    }
    void OnRemoveObjectiveHandler(ObjectiveModel& objective)
    {
        objective.OnBegin.Remove(this, &ObjectiveActionsController::OnBeginObjective);
        objective.OnEnd.Remove(this, &ObjectiveActionsController::OnEndObjective);
        objective.OnReward.Remove(this, &ObjectiveActionsController::OnRewardObjective);
    }
    void OnBeginObjective(ObjectiveModel& objective) { ApplyActions(objective.ObjectiveData()->BeginActions()); }
    void OnEndObjective(ObjectiveModel& objective) { ApplyActions(objective.ObjectiveData()->EndActions()); }
    void OnRewardObjective(ObjectiveModel& objective) { ApplyActions(objective.ObjectiveData()->Rewards()); }

    // Runs the actions in the order of the list, each one finishing its Action call before the
    // next starts.
    void ApplyActions(const ObjectiveData::Actions& actions)
    {
        for (const Ref<ActionBaseData>& action : actions)
            Get(action->ActionID()).Action(*action);
    }
    IActionController& Get(ActionID id)
    {
        // The first request for a kind inserts an empty pointer, which the test below detects.
        // Later requests get the same controller, so it can keep state between actions.
        auto& controller = _controllers[id];
        if (!controller)
            controller = (*_actionControllersMapper)[id]->make();
        // The mapper creates a plain Object. The cast throws std::bad_cast if its class doesn't
        // implement IActionController.
        return dynamic_cast<IActionController&>(*controller);
    }

    Injected<ActionControllersMapper> _actionControllersMapper;
    Injected<Models::ObjectivesModel> _objectivesModel;
    // Owns the action controllers. Disable doesn't clear them, so they are still there after the
    // next Enable.
    std::map<ActionID, std::unique_ptr<Object>> _controllers;
};
REGISTER_TYPE(ObjectiveActionsController)
} // namespace Game::Objectives
