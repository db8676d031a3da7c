/*
 * Drives tutorial controllers and screens that the tests start by themselves, and checks what they
 * leave in the shared models, the view system and the scene. A test first puts the models into a
 * starting state, then starts a controller or shows a view, lets simulated time pass, and taps or
 * calls the next step. The models are prepared before the start, so that a controller finds them
 * ready when it begins.
 */
#include "base/building/BuildingHotBarModel.h"
#include "base/building/BuildingModeModel.h"
#include "control/player/PlayerMovementModel.h"
#include "core/controllers/ControllersSystem.h"
#include "core/CoreScene.h"
#include "core/ids/ControllerID.h"
#include "core/ids/ObjectiveID.h"
#include "core/ids/ViewConfigID.h"
#include "core/injection/InjectionSystem.h"
#include "quests/objectives/cards/ObjectiveCard.h"
#include "story/objectives/ObjectivesViewModel.h"
#include "story/quests/PlayerEventObjectivesModel.h"
#include "story/tutorial/TutorialDarkScreenModels.h"
#include "story/tutorial/TutorialHouseModel.h"
#include "story/tutorial/TutorialModel.h"
#include "story/tutorial/TutorialProgressModel.h"
#include "tutorial/objectives/PostTutorialController.h"
#include "tutorial/objectives/TutorialController.h"
#include "tutorial/screens/DarkScreenViews.h"
#include "ui/messages/NotificationContainerViewModel.h"
#include "ui/views/ViewsSystem.h"

using namespace Game;
using namespace Game::Models;
using Game::Views::ViewsSystem;

namespace
{
// Lessons that the game contains, but doesn't use yet.
class IdleLessons : public CoreScene
{
protected:
    // Activates the controller and then starts it up, after which the controllers system can hand
    // it out under the same id.
    static void Run(ControllerID id)
    {
        const auto controllers = Find<Core::Controllers::ControllersSystem>();
        controllers->Activation(id);
        controllers->Startup(id);
    }
    // Starts the controller before looking it up, so a call is more than a query. The cast to a
    // reference throws std::bad_cast if the object behind the id isn't a T, which ends the test
    // there.
    template <class T>
    static T& Find(ControllerID id)
    {
        Run(id);
        return dynamic_cast<T&>(*CoreScene::Find<Core::Controllers::ControllersSystem>()->Find(id));
    }
    using CoreScene::Find;
    static bool IsShown(ViewConfigID id) { return ViewsSystem::Instance()->IsShow(id); }
    // A missing object counts as inactive, so false doesn't tell a card that was removed from one
    // that is switched off.
    bool IsActive(std::string_view name) const
    {
        const Ref<GameObject> object = application.Scenes().FindByName(name);
        return object && object->IsActiveInHierarchy();
    }
};
} // namespace

TEST_F(IdleLessons, TheTaskLessonEndsWhenTheRewardsAreTaken)
{
    // Two rewards are marked before the controller starts, so that the lesson has something to
    // hand out. The loop below takes them as Reward1 and Reward2.
    const auto rewards = Find<ObjectivesViewModel>();
    rewards->SetIsHas(1, true);
    rewards->SetIsHas(2, true);
    Run(ControllerID::TutorialObjectivesDarkScreenController);
    const auto screen = application.Scenes().FindObjectsOfType<Views::TutorialObjectivesDarkScreenView>().at(0);
    EXPECT_TRUE(Find<PlayerMovementModel>()->BlockPlayerMovement());
    application.Run(0.3);
    // This tap comes about 0.3 seconds after the start and must not get past the screen. The same
    // tap half a second later must.
    Click(screen, "Shade");
    EXPECT_FALSE(IsShown(ViewConfigID::Objectives)) << "nobody has read it yet";
    application.Run(0.5);
    Click(screen, "Shade");
    EXPECT_TRUE(IsShown(ViewConfigID::Objectives));
    EXPECT_TRUE(screen->GetTransform().Find("Rewards")->GetGameObject().IsActiveInHierarchy());

    application.Run(1);
    for (const char* const reward : {"Reward1", "Reward2"})
    {
        // The screen has to stay until both rewards are taken, so it is checked before each one.
        // After the loop it must be hidden and the player free to move.
        EXPECT_TRUE(IsShown(ViewConfigID::TutorialObjectivesDarkScreenConfig));
        Click(application.Scenes().FindByName(reward)->GetTransform().Find("Take")); // it lies above the screen
        application.Run(0.5);
    }
    EXPECT_FALSE(rewards->IsHasAny());
    EXPECT_FALSE(IsShown(ViewConfigID::TutorialObjectivesDarkScreenConfig));
    EXPECT_FALSE(Find<PlayerMovementModel>()->BlockPlayerMovement());
}

TEST_F(IdleLessons, TheTutorialCanGoByObjectives)
{
    const auto tutorial = Find<TutorialModel>();
    const auto objectives = Find<ObjectivesModel>();
    // Looks the objective up anew on each call by the id in the tutorial model, so it follows a
    // change of step as well as a change of that id.
    const auto current = [&] { return objectives->TryGet(tutorial->ObjectiveId()); };
    auto& flow = Find<Controllers::TutorialController>(ControllerID::TutorialController);
    // The model's events are connected to the controller by hand, so that the end of a step and
    // the next step reach it in this test.
    tutorial->OnEndStep.Add(&flow, &Controllers::TutorialController::OnEndStep);
    tutorial->OnNextStep.Add(&flow, &Controllers::TutorialController::OnNextStep);
    application.Run(1);
    // This unrelated objective is added ahead of the tutorial's own, so that removing it later
    // changes the id of the one behind it.
    const auto other = objectives->CreateAndAddObjective(ObjectiveID::TombInteract);
    tutorial->ResetTutorial();

    flow.OnStartTutorial();
    const auto first = current();
    ASSERT_TRUE(first);
    EXPECT_EQ(first->ObjectiveID(), ObjectiveID::TutorialPickupStoneHatchet);
    application.Run(6);
    EXPECT_TRUE(IsActive("ObjectiveProcessView"));

    // Completing the objective must bring the step to 1, take the objective out of the list, where
    // its id becomes NoId, and make the coconuts the current one.
    first->OnComplete(*first);
    EXPECT_EQ(tutorial->Step(), 1);
    EXPECT_EQ(objectives->GetId(*first), ObjectivesModel::NoId);
    EXPECT_EQ(current()->ObjectiveID(), ObjectiveID::TutorialPickupCoconuts);
    objectives->RemoveObjective(other);
    // The current objective has another id since the removal. The lookup by the id in the tutorial
    // model must still find it once OnPreSave has run.
    flow.OnPreSave();
    EXPECT_EQ(current()->ObjectiveID(), ObjectiveID::TutorialPickupCoconuts) << "its id has changed";
    application.Run(7);
    EXPECT_TRUE(IsActive("ObjectiveProcessView")) << "the next card";

    // Closes the game and starts it again.
    const auto next = current();
    // This second controller is created directly, so its dependencies are injected by hand before
    // it is used. Starting the tutorial with it must keep the objective in progress and not
    // replace it.
    const auto later = Create<Controllers::TutorialController>();
    Find<Core::InjectionSystem>()->Inject(*later);
    later->OnStartTutorial();
    EXPECT_EQ(current(), next);
}

TEST_F(IdleLessons, TheTasksCanBeIntroducedOnce)
{
    const auto tutorial = Find<TutorialModel>();
    const auto isIntroduced = [] { return IsShown(ViewConfigID::TutorialObjectivesDarkScreenConfig); };
    auto& flow = Find<Controllers::PostTutorialController>(ControllerID::PostTutorialController);
    // The flag is cleared so that a change can be seen. As no reward is marked, there is nothing
    // to introduce, and the flag must be set again within a second.
    tutorial->SetIsPostTutorialCompleted(false);
    flow.Begin();
    application.Run(1);
    EXPECT_TRUE(tutorial->IsPostTutorialCompleted()) << "there is no reward to show";

    tutorial->SetIsPostTutorialCompleted(false);
    Find<ObjectivesViewModel>()->SetIsHas(1, true);
    // An open window holds the introduction back: it must not appear during five seconds with the
    // window up, but must within four once the window is hidden.
    const auto window = ViewsSystem::Instance()->Show(ViewConfigID::Purchases);
    flow.Begin();
    application.Run(5);
    EXPECT_FALSE(isIntroduced()) << "a window is open";
    ViewsSystem::Instance()->Hide(window);
    application.Run(4);
    EXPECT_TRUE(isIntroduced());
    EXPECT_FALSE(tutorial->IsPostTutorialCompleted());
    // Walks through the steps in the screen's model without tapping. The flag was still false when
    // the screen appeared, so it is reaching the end that has to set it.
    while (!Find<TutorialObjectivesDarkScreenModel>()->IsControlStepsOver())
        Find<TutorialObjectivesDarkScreenModel>()->NextStep();
    EXPECT_TRUE(tutorial->IsPostTutorialCompleted());
}

TEST_F(IdleLessons, PlayersWhoNeverLearntToBuildAreSentBackOnce)
{
    const auto tutorial = Find<TutorialModel>();
    tutorial->SetIsComplete(true);
    tutorial->SetResetedToConstruction(false);
    // The last step is set to 12 so that its return to 0 can be seen. The player counts as done
    // with the tutorial but not yet as sent back.
    Find<TutorialProgressModel>()->SetLastTutorialStep(12);
    Run(ControllerID::TutorialResetToConstructionController);
    EXPECT_TRUE(tutorial->IsTutorialNow());
    EXPECT_EQ(Find<TutorialProgressModel>()->LastTutorialStep(), 0);
    EXPECT_TRUE(Find<ObjectivesViewModel>()->IsHas(1));

    // The tutorial is marked complete again and the controller goes through a second start, after
    // a deactivation. This time it must leave the player alone.
    tutorial->SetIsComplete(true);
    const auto controllers = Find<Core::Controllers::ControllersSystem>();
    controllers->Deactivation(ControllerID::TutorialResetToConstructionController);
    Run(ControllerID::TutorialResetToConstructionController);
    EXPECT_TRUE(tutorial->IsComplete());
}

TEST_F(IdleLessons, AnEventsObjectiveIsShownUntilItIsReached)
{
    Run(ControllerID::PlayerEventObjectivesController);
    // Starting the event's objective must not show a card by itself. The card is expected only
    // after the objective is in the list and its notification has been requested.
    Find<PlayerEventObjectivesModel>()->StartObjective(ObjectiveID::TombInteract);
    application.Run(2);
    EXPECT_FALSE(IsActive("ObjectiveProcessView"));

    const auto objective = Find<ObjectivesModel>()->CreateAndAddObjective(ObjectiveID::TombInteract);
    // The notification carries the objective itself, so completing that same object below is what
    // has to take the card away.
    Find<NotificationContainerViewModel>()->Show(
        PriorityID::Tutorial, ViewConfigID::EventObjectiveView,
        Share<Views::NotificationObjectiveViewControllerData>(objective));
    application.Run(6);
    EXPECT_TRUE(IsActive("ObjectiveProcessView"));
    objective->OnComplete(*objective);
    application.Run(5);
    EXPECT_FALSE(IsActive("ObjectiveProcessView"));
}

TEST_F(IdleLessons, TheBuildingBarLessonChoosesTheFoundation)
{
    const auto view = ViewsSystem::Instance()->Show(ViewConfigID::TutorialFoundationViewConfig);
    ASSERT_TRUE(view);
    EXPECT_TRUE(Find<BuildingModeModel>()->BuildingActive());
    // Cell 3 is chosen beforehand, so that the tap has a choice to replace with the foundation's
    // cell. The tap must close the hint but leave building mode on.
    Find<BuildingHotBarModel>()->SetSelectedCell(3);
    application.Run(1);
    Click(application.Scenes().FindByName("TutorialFoundationView")->GetTransform().Find("Shade"));
    EXPECT_EQ(Find<BuildingHotBarModel>()->SelectedCell(), Find<TutorialHouseModel>()->SellectedCellFoundation());
    EXPECT_TRUE(Find<BuildingModeModel>()->BuildingActive());
    EXPECT_FALSE(IsShown(ViewConfigID::TutorialFoundationViewConfig));
}

TEST_F(IdleLessons, TheOfferInsideTheStoreCanBeClosed)
{
    // The view is closed with its own button and not through the view system, so the link from the
    // button to this id is tested too.
    ViewsSystem::Instance()->Show(ViewConfigID::StarterPackInsidePurchases);
    application.Run(1);
    Click(application.Scenes().FindByName("StarterPackView")->GetTransform().Find("Panel/CloseButton"));
    EXPECT_FALSE(IsShown(ViewConfigID::StarterPackInsidePurchases));
}
