/*
 * Checks two kinds of guidance that show themselves on the screen: messages on the quest line that
 * lead to the town hall, and a card that follows an objective. The tests change the models
 * directly, let the world run for some seconds, and then look the views up by name in the scene.
 */
#include "base/village/HouseBuilding.h"
#include "base/village/HouseBuildingViewModel.h"
#include "control/WorldTest.h"
#include "core/ids/ObjectiveID.h"
#include "core/ids/ViewConfigID.h"
#include "items/service/InventoryOperationsModel.h"
#include "quests/objectives/cards/ObjectiveCard.h"
#include "story/quests/notifications/QuestNotificationsModel.h"
#include "tutorial/SimpleTutorialController.h"
#include "ui/messages/NotificationContainerViewModel.h"

using namespace Game;
using namespace Game::Models;

// Lessons that the game contains, but doesn't use yet.
class IdleTutorials : public WorldTest
{
protected:
    bool IsShown(std::string_view view) const
    {
        // A view that can't be found counts as hidden, and so does one that sits under a
        // switched-off parent.
        const Ref<GameObject> object = application.Scenes().FindByName(view);
        return object && object->IsActiveInHierarchy();
    }
};

TEST_F(IdleTutorials, TheShortOneLeadsToTheTownHall)
{
    const auto lesson = SimpleTutorialController::Find();
    const auto line = Find<QuestNotificationsModel>();
    const auto items = Find<InventoryOperationsModel>();
    // Both counts start at zero, so the messages below depend just on what the test adds.
    for (const char* const item : {"Wood", "Stone"})
        items->RemoveItemFromPlayer(item, items->GetItemCount(item));
    lesson->InitTutorial();
    EXPECT_EQ(line->Message(), "Builid Towhall");
    // The target is set before the window shows, and the message must change with no frame in
    // between.
    Find<HouseBuildingViewModel>()->SetTarget(lesson->Townhall());
    Find<HouseBuildingViewModel>()->SetShow(true);
    EXPECT_EQ(line->Message(), "Mine stone to build Townhall");
    Find<HouseBuildingViewModel>()->SetShow(false);
    // Stone is asked for first: 10 of it turn the line to wood, and 15 wood then bring the lesson
    // to step 3.
    items->AddItemToPlayer("Stone", 10);
    EXPECT_EQ(line->Message(), "Mine wood to build Townhall");
    items->AddItemToPlayer("Wood", 15);
    EXPECT_EQ(lesson->TutorialStep(), 3);
    lesson->Townhall()->StartBuildingProcess(false);
    lesson->Townhall()->CompleteBuildingProcess();
    EXPECT_TRUE(lesson->IsComplete());
    EXPECT_FALSE(line->IsShown());
    application.Run(1);
    EXPECT_TRUE(IsShown("TutorialCompleteView"));
    application.Run(15);
    EXPECT_FALSE(IsShown("TutorialCompleteView"));
}

TEST_F(IdleTutorials, ACardFollowsAnObjectiveAndGoesWhenItIsReached)
{
    const auto objective = Find<ObjectivesModel>()->CreateAndAddObjective(ObjectiveID::Collect250Wood);
    Find<NotificationContainerViewModel>()->Show(
        PriorityID::Tutorial, ViewConfigID::TutorialObjective,
        Share<Views::NotificationObjectiveViewControllerData>(objective));
    application.Run(6);
    EXPECT_TRUE(IsShown("ObjectiveProcessView"));
    // Completing the objective by hand spares the gathering. The card is still there 3 seconds
    // later and gone after 5.
    objective->OnComplete(*objective);
    application.Run(3);
    EXPECT_TRUE(IsShown("ObjectiveProcessView"));
    application.Run(2);
    EXPECT_FALSE(IsShown("ObjectiveProcessView"));
}
