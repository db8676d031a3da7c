/*
 * Connects the tutorial's model with its steps. Enable builds the list of steps and subscribes to
 * the model, the scenes and the analytics events; from then on, each change leads to one decision:
 * enter the step with the model's number, or leave the present one. A step that completes advances
 * the model, whose change comes back here and brings in the next step. Started events take a
 * separate path and only update the analytics number.
 */
#include "control/scenes/PlayerScenesModel.h"
#include "core/controllers/ControllersModel.h"
#include "core/controllers/IController.h"
#include "core/controllers/Modificators.h"
#include "core/injection/InjectionSystem.h"
#include "engine/log/Log.h"
#include "story/tutorial/TutorialModel.h"
#include "story/tutorial/ZuzadoTutorialModel.h"
#include "tutorial/steps/BuildingSteps.h"
#include "tutorial/steps/GatheringSteps.h"
#include "tutorial/steps/HuntingSteps.h"
#include "tutorial/steps/LastSteps.h"
#include "tutorial/steps/LootSteps.h"
#include "ui/messages/TaskViewModel.h"

namespace Game::Controllers
{
using namespace Tutorial;
using Models::PlayerScenesModel;

// Runs the tutorial for a new player: it enters the present step of the model while the player is on the island. After
// a complete tutorial, some lessons remain until the game is closed.
class ZuzadoTutorialController : public Core::Controllers::Controller
{
public:
    void Enable() override;
    // The index is the model's step number. An index out of range, including a negative one, makes
    // at() throw std::out_of_range.
    ITutorialStep& GetTutorialStep(int index) const { return *steps.at(static_cast<std::size_t>(index)); }

private:
    using Self = ZuzadoTutorialController;

    void InitTutorialSteps();
    template <class Step, class... Args>
    void AddStep(Args&&... args)
    {
        auto step = Create<Step>(std::forward<Args>(args)...);
        // Injected before it is stored, because Enter relies on the injected models. Its place in
        // the vector becomes its step number.
        _injectionSystem->Inject(*step);
        steps.push_back(std::move(step));
    }
    void OnFired();
    void UpdaetTutorialStepStateMachine();
    bool CanPlay() const;
    void LeavePlace();
    // An empty state means that no step is entered.
    void LeaveStep() { _stepsStateMachine.SetState(nullptr); }
    void GiveLessons();

    TutorialStepsStateMachine _stepsStateMachine;
    std::vector<std::unique_ptr<TutorialStepBase>> steps;

    // In the order of their numbers for analytics, which begin with 1.
    TutorialEvent learnInputStarted{"learnInputStarted"};
    // This event and the next three belong to a single step, so step numbers and analytics numbers
    // drift apart: mining stone is step 2 but has analytics number 6.
    TutorialEvent getPickaxeStarted{"getPickaxeStarted"};
    TutorialEvent approchedBarrel{"approchedBarrel"};
    TutorialEvent approachedPickaxe{"approachedPickaxe"};
    TutorialEvent tookPickaxe{"tookPickaxe"};
    TutorialEvent getRocksStarted{"getRocksStarted"};
    TutorialEvent mineWoodStarted{"mineWoodStarted"};
    TutorialEvent buildTownhallStared{"buildTownhallStared"};
    TutorialEvent lootBoxStarted{"lootBoxStarted"};
    TutorialEvent equipmentStarted{"equipmentStarted"};
    TutorialEvent huntRabbitStarted{"huntRabbitStarted"};
    TutorialEvent cookMeatStarted{"cookMeatStarted"};
    TutorialEvent killFirstEnemyStarted{"killFirstEnemyStarted"};
    TutorialEvent puzzleStarted{"puzzleStarted"};
    TutorialEvent buildToolsStarted{"buildToolsStarted"};
    TutorialEvent finalMessageStarted{"finalMessageStarted"};
    // The position here decides the number that OnFired reports, so a new event needs its place in
    // this list as well as a member above. The pointers lead into this very object, which
    // therefore must not be copied.
    TutorialEvent* const _events[16] = {
        &learnInputStarted,     &getPickaxeStarted, &approchedBarrel,   &approachedPickaxe,
        &tookPickaxe,           &getRocksStarted,   &mineWoodStarted,   &buildTownhallStared,
        &lootBoxStarted,        &equipmentStarted,  &huntRabbitStarted, &cookMeatStarted,
        &killFirstEnemyStarted, &puzzleStarted,     &buildToolsStarted, &finalMessageStarted};

    Injected<Core::InjectionSystem> _injectionSystem;
    Injected<Models::TutorialModel> _tutorialModel;
    Injected<Core::Controllers::ControllersModel> _controllersModel;
    Injected<Models::ZuzadoTutorialModel> _zuzadoTutorialModel;
    Injected<Models::TaskViewModel> _taskViewModel;
    Injected<PlayerScenesModel> _playerScenesModel;
};
REGISTER_TYPE(ZuzadoTutorialController)

void ZuzadoTutorialController::Enable()
{
    // After a complete tutorial nothing is built or subscribed, so the lessons are given only in
    // the session in which it was completed.
    if (_tutorialModel->IsComplete())
        return;
    if (!_tutorialModel->IsActive())
        _tutorialModel->ActivateTutorial();
    // The exchange leaves the list empty, so the new steps are numbered from 0 again. The old ones
    // are destroyed when this method returns, after the state machine has let go of them.
    const auto before = std::exchange(steps, {}); // one of them may be entered until LeaveStep
    InitTutorialSteps();
    for (TutorialEvent* const event : _events)
        Listen(event->OnFired, &Self::OnFired);
    Listen(_tutorialModel->OnStepChanged, &Self::UpdaetTutorialStepStateMachine);
    Listen(_tutorialModel->OnIsActiveChanged, &Self::UpdaetTutorialStepStateMachine);
    Listen(_tutorialModel->OnStart, &Self::UpdaetTutorialStepStateMachine);
    Listen(_tutorialModel->OnSkipTutorial, &Self::LeavePlace);
    Listen(_tutorialModel->OnComplete, &Self::GiveLessons);
    Listen(_playerScenesModel->OnPreEnvironmentChange, &Self::LeavePlace);
    Listen(_playerScenesModel->OnEnvironmentLoaded, &Self::UpdaetTutorialStepStateMachine);
    // The state machine may still hold a step from the old list, so it is emptied before a new one
    // is chosen.
    LeaveStep();
    // The model may already be at a playable step, in which case no event would come to start it.
    UpdaetTutorialStepStateMachine();
}

// The order of these calls is the order of play, and the model's step number refers to it.
// Inserting a step shifts the numbers of all later ones.
void ZuzadoTutorialController::InitTutorialSteps()
{
    AddStep<TutorialStep_LearnInput>(learnInputStarted);
    // Besides its started event, this step receives three more for the stages within it.
    AddStep<TutorialStep_GetPickaxe>(getPickaxeStarted, approchedBarrel, approachedPickaxe, tookPickaxe);
    AddStep<TutorialStep_MineStone>(getRocksStarted, LocalizationKeyID::Task_Collect_Stone);
    AddStep<TutorialStep_MineWood>(mineWoodStarted, LocalizationKeyID::Task_Collect_Wood);
    AddStep<TutorialStep_BuildTownhall>(buildTownhallStared);
    AddStep<TutorialStep_LootBox>(lootBoxStarted);
    AddStep<TutorialStep_Equipment>(equipmentStarted);
    AddStep<TutorialStep_HuntRabbit>(huntRabbitStarted);
    AddStep<TutorialStep_CookMeat>(cookMeatStarted);
    AddStep<TutorialStep_KillFirstEnemy>(killFirstEnemyStarted);
    AddStep<TutorialStep_Puzzle>(puzzleStarted);
    AddStep<TutorialStep_BuildTools>(buildToolsStarted);
    AddStep<TutorialStep_FinalMessage>(finalMessageStarted);
}

// Reports the highest number that has fired, not how many have. If only the first and the fifth
// event have fired, the result is 5; with none it is 0. An earlier event that fires late therefore
// never lowers the number.
void ZuzadoTutorialController::OnFired()
{
    int index = 0;
    for (int i = 0; i < static_cast<int>(std::size(_events)); ++i)
        if (_events[i]->Fiared())
            index = i + 1;
    _zuzadoTutorialModel->SetAnalyticsStep(index);
}

bool ZuzadoTutorialController::CanPlay() const
{
    // The 13 steps have the numbers 0 to 12, so a model at 13 or beyond has nothing left to enter.
    // Testing this here keeps at() below from throwing past the end.
    return _tutorialModel->IsTutorialNow() && _tutorialModel->Step() < static_cast<int>(steps.size()) &&
           !_playerScenesModel->SceneLoading() && _playerScenesModel->PlayerIsOnMainLocation();
}

// Works from the present state of the model and the scenes alone, which is why one handler can
// serve so many events, in any order.
void ZuzadoTutorialController::UpdaetTutorialStepStateMachine()
{
    if (CanPlay())
        _stepsStateMachine.SetState(*steps.at(static_cast<std::size_t>(_tutorialModel->Step())));
    else
        LeaveStep();
}

void ZuzadoTutorialController::LeavePlace()
{
    // The step is left first, so that its OnEnd can't change the task line after it has been
    // hidden here.
    LeaveStep();
    _taskViewModel->SetShow(false);
}

void ZuzadoTutorialController::GiveLessons()
{
    // If the model has no modificator for lessons, nothing is applied.
    if (const auto& lessons = _tutorialModel->LessonsModificator())
        _controllersModel->ApplyModificator(lessons);
}
} // namespace Game::Controllers
