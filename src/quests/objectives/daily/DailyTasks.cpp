#include "quests/objectives/daily/DailyTasks.h"

#include "core/controllers/ControllersSystem.h"
#include "core/ids/ControllerID.h"
#include "core/ModelsSystem.h"
#include "persistence/StorageModel.h"
#include "quests/objectives/conditions/ObjectiveConditionsController.h"
#include "quests/objectives/daily/ObjectivesWindowController.h"
#include "quests/objectives/daily/PlayerObjectivesController.h"
#include "quests/objectives/window/EnableObjectivesButtonController.h"
#include "story/objectives/FixOldObjectivesModel.h"
#include "story/objectives/ObjectivesViewModel.h"
#include "story/objectives/PlayerObjectivesModel.h"
#include "story/tutorial/TutorialModel.h"
#include "vitals/death/PlayerDeathModel.h"

namespace Game
{
using namespace Controllers;
using namespace Models;
using Objectives::ObjectiveConditionsController;

REGISTER_TYPE(DailyTasks)

namespace
{
template <class T>
T& Get()
{
    return *Core::ModelsSystem::Instance()->Get<T>();
}
template <class T>
T& Find(ControllerID id)
{
    return dynamic_cast<T&>(*Get<Core::Controllers::ControllersSystem>().Find(id));
}
} // namespace

void DailyTasks::Start()
{
    if (_isOn)
        TurnOn();
}

// Whatever comes last: the saved objectives, or the end of the tutorial, which takes the old ones away.
void DailyTasks::TurnOn()
{
    Listen(Get<ObjectivesModel>().OnReadyData, &DailyTasks::BeginSoon);
    Listen(Get<FixOldObjectivesModel>().OnFixUsed, &DailyTasks::BeginSoon);
    BeginSoon();
}

void DailyTasks::BeginSoon()
{
    StopAllRoutines();
    StartRoutine(Begin());
}

Routine DailyTasks::Begin()
{
    co_await NextFrame(); // by then all who are told of the same are ready
    if (_hasBegun || !Get<ObjectivesModel>().IsReadyData() || !Get<FixOldObjectivesModel>().FixUsed() ||
        !Get<TutorialModel>().IsComplete())
        co_return;
    _hasBegun = true;
    Get<PlayerObjectivesModel>().Init();
    ConnectTasks();
    ConnectConditions();
    Find<PlayerObjectivesController>(ControllerID::PlayerObjectivesController).FillSlots();
    Get<PlayerObjectivesModel>().ResetPlayerObjectivesOnStart();
    co_await EndOfFrame();
    co_await NextFrame(); // the tasks are there
    ConnectClock();
    ConnectButton();
}

void DailyTasks::ConnectTasks()
{
    auto& model = Get<PlayerObjectivesModel>();
    auto& slots = Find<PlayerObjectivesController>(ControllerID::PlayerObjectivesController);
    model.OnAddToPool_Temp.Add(&slots, &PlayerObjectivesController::OnAddToPool_TempHandler);
    model.OnUpdatePool.Add(&slots, &PlayerObjectivesController::UpdatePoolHandler);
    model.OnPostEndTask.Add(&slots, &PlayerObjectivesController::OnEndTaskHandler);
    model.OnRerollObjective.Add(&slots, &PlayerObjectivesController::OnRerollObjective);
    Get<ObjectivesModel>().OnRemoveObjective.Add(&slots, &PlayerObjectivesController::OnRemoveObjective);

    auto& window = Find<ObjectivesWindowController>(ControllerID::ObjectivesWindowController);
    model.OnPreEndTime.Add(&window, &ObjectivesWindowController::OnPreEndTimeHandler);
    model.OnEndTime.Add(&window, &ObjectivesWindowController::OnEndTimeHandler);
    model.OnResetPlayerObjectives.Add(&window, &ObjectivesWindowController::OnResetPlayerObjectivesHandler);
    model.OnResetPlayerObjectivesOnStart.Add(
        &window, &ObjectivesWindowController::OnResetPlayerObjectivesOnStartHandler);
    auto& storage = Get<Core::Storage::StorageModel>();
    storage.OnPreSaveChanged.Add(&window, &ObjectivesWindowController::OnPreSaveChangedHandler);
    storage.OnPreSaveAll.Add(&window, &ObjectivesWindowController::OnPreSaveChangedHandler);
}

void DailyTasks::ConnectConditions()
{
    auto& conditions = Find<ObjectiveConditionsController>(ControllerID::ObjectiveConditionsController);
    Get<ObjectivesModel>().OnAddObjective.Add(&conditions, &ObjectiveConditionsController::OnAddObjectiveHandler);
    Get<ObjectivesModel>().OnRemoveObjective.Add(&conditions, &ObjectiveConditionsController::OnRemoveObjectiveHandler);
    conditions.InitializeConditions();
}

void DailyTasks::ConnectClock()
{
    auto& clock = Find<PlayerObjectivesController>(ControllerID::PlayerObjectivesController);
    Get<PlayerObjectivesModel>().OnEndTime.Add(&clock, &PlayerObjectivesController::OnEndTimeHandler);
    auto& rewards = Get<ObjectivesViewModel>();
    if (!Get<TutorialModel>().IsStart()) // the window would show none
        for (int reward = 1; reward <= ObjectivesViewModel::RewardsCount; ++reward)
            rewards.SetIsHas(reward, false);
    rewards.OnPickUpTutorialStep.Add(&clock, &PlayerObjectivesController::OnPickUpTutorialStep);
    clock.OnChangeHasTutorialHandler();
}

void DailyTasks::ConnectButton()
{
    auto& button = Find<EnableObjectivesButtonController>(ControllerID::OpenObjectivesLogController);
    Get<PlayerDeathModel>().OnRevival.Add(&button, &EnableObjectivesButtonController::OnRevivalHandler);
    Get<PlayerDeathModel>().OnRevivalPrelim.Add(&button, &EnableObjectivesButtonController::OnRevivalHandler);
    if (Get<PlayerObjectivesModel>().IsFirst())
        button.OnOnCompleteTutorialHandler();
    else
        button.UpdateLog();
}
} // namespace Game
