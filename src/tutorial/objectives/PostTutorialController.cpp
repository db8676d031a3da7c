/*
 * Introduces the tasks window once the tutorial is over. Begin starts the Introduce coroutine,
 * which prepares the objectives, waits for a quiet moment and applies the modificator that opens
 * the screen. OnStepsOver or an empty objectives list then leads to Complete, which stores the
 * flag that keeps Begin from starting again.
 */
#include "tutorial/objectives/PostTutorialController.h"

#include "core/controllers/ControllersModel.h"
#include "core/controllers/Modificators.h"
#include "core/update/CoroutineModel.h"
#include "story/objectives/ObjectivesViewModel.h"
#include "story/objectives/PlayerObjectivesModel.h"
#include "story/tutorial/TutorialDarkScreenModels.h"
#include "story/tutorial/TutorialModel.h"
#include "ui/views/state/ViewsStateModel.h"

namespace Game::Controllers
{
REGISTER_TYPE(PostTutorialController)

void PostTutorialController::Begin()
{
    if (!_tutorialModel->IsPostTutorialCompleted())
        _coroutineId = _coroutineModel->InitCoroutine(Introduce());
}

Routine PostTutorialController::Introduce()
{
    _controllersModel->ApplyModificator(_tutorialModel->StartPostTutorialModificator());
    if (!_playerObjectivesModel->ObjectivesInitedFirstTime())
    {
        co_await NextFrame();
        co_await NextFrame();
        _playerObjectivesModel->NextTier();
        // The flag outlives this run, so NextTier isn't called a second time by a later Introduce.
        _playerObjectivesModel->SetObjectivesInitedFirstTime(true);
    }
    if (!_objectivesViewModel->IsHasAny())
    {
        Complete();
        co_return;
    }
    co_await Seconds(_tutorialObjectivesDarkScreenModel->ShowDelay());
    // Checks again after each second, so the screen doesn't open over another window or popup.
    while (_viewsStateModel->WindowOrPopupOpened())
        co_await Seconds(1);
    // Listens before the screen opens, so that the end of its steps can't be missed.
    Listen(_tutorialObjectivesDarkScreenModel->OnStepsOver, &PostTutorialController::OnStepsOver);
    _controllersModel->ApplyModificator(_tutorialModel->PostTutorialModificator()); // this opens its screen
}

void PostTutorialController::OnStepsOver()
{
    StopListening();
    _coroutineModel->BreakeCoroutine(_coroutineId);
    Complete();
}

void PostTutorialController::Complete()
{
    _tutorialModel->SetIsPostTutorialCompleted(true);
    _controllersModel->ApplyModificator(_tutorialModel->NoModificator());
}
} // namespace Game::Controllers
