/*
 * Starts the daily tasks in a fixed order, once the objectives are loaded and fixed and the
 * tutorial is complete. Start and two model events lead to BeginSoon, which schedules Begin for
 * the next frame. Begin checks the requirements, connects the models' events to the controllers,
 * and has the saved tasks rebuilt. The clock and the button follow later, because they depend on
 * the rebuilt tasks.
 */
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
T& Find(ControllerID id)
{
    // The controller must already exist under this id. The cast throws std::bad_cast if the id
    // belongs to another class.
    return dynamic_cast<T&>(*Core::Model<Core::Controllers::ControllersSystem>()->Find(id));
}
} // namespace

void DailyTasks::Start()
{
    // Without the isOn field nothing starts by itself, but TurnOn can still be called from
    // outside.
    if (_isOn)
        TurnOn();
}

// Begins after the saved objectives are loaded and the tutorial's old ones are removed, whichever comes last.
void DailyTasks::TurnOn()
{
    Listen(Core::Model<ObjectivesModel>()->OnReadyData, &DailyTasks::BeginSoon);
    Listen(Core::Model<FixOldObjectivesModel>()->OnFixUsed, &DailyTasks::BeginSoon);
    // Tries at once as well, because both events may have happened before the listeners were
    // added.
    BeginSoon();
}

void DailyTasks::BeginSoon()
{
    // Replaces an attempt that is still waiting, so two events in the same frame lead to one
    // attempt.
    StopAllRoutines();
    StartRoutine(Begin());
}

Routine DailyTasks::Begin()
{
    co_await NextFrame(); // lets the other listeners of the same event finish first
    // An attempt that comes too early just ends, and a later event makes a new one.
    if (_hasBegun || !Core::Model<ObjectivesModel>()->IsReadyData() ||
        !Core::Model<FixOldObjectivesModel>()->FixUsed() || !Core::Model<TutorialModel>()->IsComplete())
        co_return;
    // Set before the work, so a later attempt can't connect the handlers a second time, which
    // would run them twice per event. IsRunning is true from here on, although the clock isn't
    // connected yet.
    _hasBegun = true;
    Core::Model<PlayerObjectivesModel>()->Init();
    ConnectTasks();
    ConnectConditions();
    // Comes before the reset, which ends the saved tasks: OnEndTaskHandler can remove an objective
    // only if its slot is filled.
    Find<PlayerObjectivesController>(ControllerID::PlayerObjectivesController).FillSlots();
    Core::Model<PlayerObjectivesModel>()->ResetPlayerObjectivesOnStart();
    // The reset on start puts off the rebuilding until after a frame, so this routine has to wait
    // for it.
    co_await EndOfFrame();
    co_await NextFrame(); // now the tasks exist
    ConnectClock();
    ConnectButton();
}

void DailyTasks::ConnectTasks()
{
    auto& model = *Core::Model<PlayerObjectivesModel>();
    auto& slots = Find<PlayerObjectivesController>(ControllerID::PlayerObjectivesController);
    model.OnAddToPool_Temp.Add(&slots, &PlayerObjectivesController::OnAddToPool_TempHandler);
    model.OnUpdatePool.Add(&slots, &PlayerObjectivesController::UpdatePoolHandler);
    model.OnPostEndTask.Add(&slots, &PlayerObjectivesController::OnEndTaskHandler);
    model.OnRerollObjective.Add(&slots, &PlayerObjectivesController::OnRerollObjective);
    // The removal of one objective can change the ids of others, so the slots write theirs again.
    Core::Model<ObjectivesModel>()->OnRemoveObjective.Add(&slots, &PlayerObjectivesController::OnRemoveObjective);

    auto& window = Find<ObjectivesWindowController>(ControllerID::ObjectivesWindowController);
    // The rewards are given at OnPreEndTime, while the old tasks still exist. OnEndTime then
    // replaces them.
    model.OnPreEndTime.Add(&window, &ObjectivesWindowController::OnPreEndTimeHandler);
    model.OnEndTime.Add(&window, &ObjectivesWindowController::OnEndTimeHandler);
    model.OnResetPlayerObjectives.Add(&window, &ObjectivesWindowController::OnResetPlayerObjectivesHandler);
    model.OnResetPlayerObjectivesOnStart.Add(
        &window, &ObjectivesWindowController::OnResetPlayerObjectivesOnStartHandler);
    auto& storage = *Core::Model<Core::Storage::StorageModel>();
    storage.OnPreSaveChanged.Add(&window, &ObjectivesWindowController::OnPreSaveChangedHandler);
    storage.OnPreSaveAll.Add(&window, &ObjectivesWindowController::OnPreSaveChangedHandler);
}

void DailyTasks::ConnectConditions()
{
    auto& conditions = Find<ObjectiveConditionsController>(ControllerID::ObjectiveConditionsController);
    Core::Model<ObjectivesModel>()->OnAddObjective.Add(
        &conditions, &ObjectiveConditionsController::OnAddObjectiveHandler);
    Core::Model<ObjectivesModel>()->OnRemoveObjective.Add(
        &conditions, &ObjectiveConditionsController::OnRemoveObjectiveHandler);
    // Covers the objectives that are already in the list; those added later come through
    // OnAddObjective. A second call would register the open conditions again.
    conditions.InitializeConditions();
}

void DailyTasks::ConnectClock()
{
    auto& clock = Find<PlayerObjectivesController>(ControllerID::PlayerObjectivesController);
    Core::Model<PlayerObjectivesModel>()->OnEndTime.Add(&clock, &PlayerObjectivesController::OnEndTimeHandler);
    auto& rewards = *Core::Model<ObjectivesViewModel>();
    // Rewards are numbered from 1, so the last one is RewardsCount itself. They are cleared before
    // the call below, which does nothing while the player still has a reward to take.
    if (!Core::Model<TutorialModel>()->IsStart()) // the window would show no rewards
        for (int reward = 1; reward <= ObjectivesViewModel::RewardsCount; ++reward)
            rewards.SetIsHas(reward, false);
    rewards.OnPickUpTutorialStep.Add(&clock, &PlayerObjectivesController::OnPickUpTutorialStep);
    // Starts the clock now if no reward is waiting. Otherwise each pick-up tries again.
    clock.OnChangeHasTutorialHandler();
}

void DailyTasks::ConnectButton()
{
    // This controller is found under the id OpenObjectivesLogController, which differs from the
    // name of its class.
    auto& button = Find<EnableObjectivesButtonController>(ControllerID::OpenObjectivesLogController);
    Core::Model<PlayerDeathModel>()->OnRevival.Add(&button, &EnableObjectivesButtonController::OnRevivalHandler);
    Core::Model<PlayerDeathModel>()->OnRevivalPrelim.Add(&button, &EnableObjectivesButtonController::OnRevivalHandler);
    if (Core::Model<PlayerObjectivesModel>()->IsFirst())
        button.OnOnCompleteTutorialHandler();
    else
        button.UpdateLog();
}
} // namespace Game
