/*
 * Keeps one objective for the present tutorial step and shows its card. The start waits for the
 * objectives data, then takes up the saved objective or creates one. When it completes, the
 * tutorial model is told to end the step; OnEndStep drops the objective and OnNextStep sets up
 * another, whose card comes after a pause.
 */
#include "tutorial/objectives/TutorialController.h"

#include "core/controllers/ControllersModel.h"
#include "core/controllers/Modificators.h"
#include "core/ids/LocalizationKeyID.h"
#include "core/ids/ViewConfigID.h"
#include "core/update/CoroutineModel.h"
#include "quests/objectives/cards/ObjectiveCard.h"
#include "story/tutorial/TutorialModel.h"
#include "tutorial/objectives/TutorialCompleted.h"
#include "ui/messages/NotificationContainerViewModel.h"

namespace Game::Controllers
{
REGISTER_TYPE(TutorialController)

namespace
{
constexpr float pause = 4.5f; // until the card of the previous step has gone
}

void TutorialController::OnStartTutorial()
{
    _controllersModel->ApplyModificator(_tutorialModel->StartModificator());
    if (_objectivesModel->IsReadyData())
        InitObjective();
    else
        Listen(_objectivesModel->OnReadyData, &TutorialController::InitObjective);
}

void TutorialController::InitObjective()
{
    // This is also the handler of OnReadyData, so it stops listening first and a later event can't
    // set up a second objective.
    StopListening();
    SetupObjective(GetObjective());
    ShowNotification(_objective);
}

TutorialController::Objective TutorialController::GetObjective() const
{
    // A saved id may no longer lead to an objective. TryGet then gives null and a new one is
    // created for the current step.
    if (_tutorialModel->IsHasObjectiveId())
        if (const Objective saved = _objectivesModel->TryGet(_tutorialModel->ObjectiveId()))
            return saved;
    return _objectivesModel->CreateAndAddObjective(_tutorialModel->ObjectiveIDCurrent());
}

void TutorialController::SetupObjective(Objective objective)
{
    // Must be stored before OnPreSave, which reads _objective to save its id.
    _objective = std::move(objective);
    OnPreSave();
    _objective->Begin();
    _objective->OnComplete.Add(this, &TutorialController::OnCompleteObjective);
}

void TutorialController::OnCompleteObjective(Objectives::ObjectiveModel&)
{
    _tutorialModel->EndStep();
}

void TutorialController::OnEndStep()
{
    // Emptied before the clean-up, so that a save during it finds nothing to store and a second
    // call returns early. The local pointer keeps the objective alive until the end of this
    // method.
    const Objective ended = std::exchange(_objective, nullptr);
    if (!ended)
        return;
    ended->End();
    ended->OnComplete.Remove(this, &TutorialController::OnCompleteObjective);
    _objectivesModel->RemoveObjective(ended);
}

void TutorialController::OnNextStep()
{
    SetupObjective(_objectivesModel->CreateAndAddObjective(_tutorialModel->ObjectiveIDCurrent()));
    _coroutineModel->InitCoroutine(ShowLater(_objective));
}

void TutorialController::OnCompleteTutorial()
{
    _coroutineModel->InitCoroutine(ShowCompletedLater());
}

// Saves the id each time, because it changes when other objectives are removed.
void TutorialController::OnPreSave()
{
    if (_objective)
        _tutorialModel->Save(_objectivesModel->GetId(*_objective));
}

void TutorialController::ShowNotification(Objective objective)
{
    _notificationContainerViewModel->Show(
        PriorityID::Tutorial, ViewConfigID::TutorialObjective,
        Share<Views::NotificationObjectiveViewControllerData>(std::move(objective)));
}

// The objective is taken by value, so the coroutine holds it through the pause even if _objective
// changes meanwhile.
Routine TutorialController::ShowLater(Objective objective)
{
    co_await RealSeconds(pause);
    ShowNotification(std::move(objective));
}

Routine TutorialController::ShowCompletedLater()
{
    co_await RealSeconds(pause);
    _notificationContainerViewModel->Show(
        PriorityID::Tutorial, ViewConfigID::TutorialCompleted,
        Share<Views::TutorialCompletedControllerData>(LocalizationKeyID::Tutorial_Completed, 5.0f));
}
} // namespace Game::Controllers
