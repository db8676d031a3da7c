/*
 * Runs a short lesson as a chain of saved steps: open the town hall's window, gather stone, gather
 * wood, build. InitTutorial enters the chain at the saved step, and StartStep sets up the message,
 * marker and listeners for one step. OnWindow and CheckResource move on by storing the next step
 * and then calling StartStep again. Finishing the town hall ends the lesson from whichever step is
 * current. The flag _isGathering is true only during the two gathering steps and guards the code
 * that looks up the current resource.
 */
#include "tutorial/SimpleTutorialController.h"

#include "base/village/HouseBuilding.h"
#include "base/village/VillageBuildingModel.h"
#include "control/player/PlayerEventHandler.h"
#include "core/ids/LocalizationKeyID.h"
#include "core/ids/ViewConfigID.h"
#include "core/ModelsSystem.h"
#include "core/update/UpdateModels.h"
#include "items/containers/HotBarModel.h"
#include "items/containers/InventoryModel.h"
#include "items/service/InventoryOperationsModel.h"
#include "story/quests/notifications/QuestNotificationsModel.h"
#include "tutorial/Marking.h"
#include "tutorial/objectives/TutorialCompleted.h"
#include "ui/messages/NotificationContainerViewModel.h"
#include "ui/views/ViewsSystem.h"

namespace Game
{
using namespace Models;

REGISTER_TYPE(SimpleTutorialController)
REGISTER_TYPE_AS("SimpleTutorialController.Data", SimpleTutorialController::Data)

namespace
{
constexpr int tokenConfigId = 1; // a house
} // namespace

// The order must match the step numbers, as Current() takes the entry at step - 1: step 1 is
// Stone, step 2 is Wood. Icons and tokens are pointers to members because the table is static
// while those values belong to an instance.
const SimpleTutorialController::Resource SimpleTutorialController::resources[] = {
    {"Stone", "Mine stone to build Townhall", &SimpleTutorialController::stoneIcon, OutLineMinableObjectID::Stone,
     &SimpleTutorialController::stoneToken},
    {"Wood", "Mine wood to build Townhall", &SimpleTutorialController::woodIcon, OutLineMinableObjectID::Tree,
     &SimpleTutorialController::woodToken}};

void SimpleTutorialController::Data::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("tutorialStep", tutorialStep);
    fields("isComplete", isComplete);
    // A loaded step outside 0 to 3 would make Current() read past the table. For example, 7
    // becomes 3, which StartStep handles without the table.
    if (fields.IsReading())
        tutorialStep = std::clamp(tutorialStep, 0, 3);
}

void SimpleTutorialController::Describe(Fields& fields)
{
    fields("data", data);
    fields("townhall", townhall);
    fields("tools", tools);
    fields("rabbit", rabbit);
    fields("wolf", wolf);
    fields("firePlace", firePlace);
    fields("townhallIcon", townhallIcon);
    fields("stoneIcon", stoneIcon);
    fields("woodIcon", woodIcon);
}

Ref<SimpleTutorialController> SimpleTutorialController::Find()
{
    return SceneManager::Current().FindObjectOfType<SimpleTutorialController>();
}

// Only stores the number. The caller has to call StartStep for the step to take effect.
void SimpleTutorialController::SetTutorialStep(int step)
{
    data->WriteData([&] { data->tutorialStep = step; });
}

void SimpleTutorialController::SetIsComplete(bool isComplete)
{
    data->WriteData([&] { data->isComplete = isComplete; });
}

void SimpleTutorialController::InitTutorial()
{
    // The view is remembered only if it was opened here, so CompleteTutorial doesn't hide one that
    // was already on the screen.
    if (!Views::ViewsSystem::Instance()->IsShow(ViewConfigID::QuestObjective))
        view = Views::ViewsSystem::Instance()->Show(ViewConfigID::QuestObjective);
    Listen(townhall->OnCompleteBuildingProcess, &SimpleTutorialController::CompleteTutorial);
    StartStep(TutorialStep());
}

// The amount of this item that level 1 of the town hall requires, or 0 if the level doesn't list
// it.
int SimpleTutorialController::Price(const char* name) const
{
    const HouseLevelInfo* const level =
        Core::Model<VillageBuildingModel>()->GetLevelInfo(HouseBuildingType::TownHall, 1);
    const auto found = std::ranges::find(level->requiredItems, name, &RequiredItem::Name);
    return found == level->requiredItems.end() ? 0 : found->Amount;
}

void SimpleTutorialController::StartStep(int step)
{
    const auto line = Core::Model<QuestNotificationsModel>();
    if (step == 0)
    {
        line->Show("Builid Towhall", townhallIcon);
        Tutorial::GiveMarker(townhall->GetGameObject(), tokenConfigId);
        Listen(
            Views::ViewsSystem::Instance()->OnBeginShow, ViewConfigID::HouseBuildingConfig,
            &SimpleTutorialController::OnWindow);
    }
    else if (step == 3)
    {
        line->Show("Not you have resources for Townhall. Build it!", townhallIcon);
        Tutorial::GiveMarker(townhall->GetGameObject(), tokenConfigId);
    }
    else
    {
        // Set before the checks below, because CheckResource does nothing without it.
        _isGathering = true;
        if (!Core::Model<InventoryOperationsModel>()->PlayerHasItems({{Current().name, Price(Current().name)}}, false))
        {
            line->Show(Current().message, this->*Current().icon);
            Listen(Core::Model<GameUpdateModel>()->OnUpdate, &SimpleTutorialController::UpdateToken);
            Listen(Core::Model<InventoryModel>()->ItemsContainer().OnAddItems, &SimpleTutorialController::OnAddItems);
            Listen(Core::Model<HotBarModel>()->ItemsContainer().OnAddItems, &SimpleTutorialController::OnAddItems);
        }
        // Moves on at once if the player already has enough. With both materials in hand, the
        // calls nest from step 1 through step 2 to step 3, and no message for gathering appears.
        CheckResource();
    }
}

void SimpleTutorialController::OnWindow()
{
    // The listener from step 0 can still be there during stone gathering, so opening the window
    // again must not set the lesson back to step 1.
    if (TutorialStep() != 0)
        return;
    Tutorial::RemoveMarker(townhall->GetGameObject());
    SetTutorialStep(1);
    StartStep(1);
}

void SimpleTutorialController::CheckResource()
{
    if (!_isGathering ||
        !Core::Model<InventoryOperationsModel>()->PlayerHasItems({{Current().name, Price(Current().name)}}, false))
        return;
    // Has to come before the step changes: EndGathering hides the token of Current(), which would
    // otherwise be the next resource, or lie past the table after wood.
    EndGathering();
    SetTutorialStep(TutorialStep() + 1);
    StartStep(TutorialStep());
}

void SimpleTutorialController::EndGathering()
{
    // Clears the flag and leaves if it was already clear, so CompleteTutorial can call this at any
    // step without reaching Current() at steps 0 and 3.
    if (!std::exchange(_isGathering, false))
        return;
    (this->*Current().token).Show(nullptr);
    StopListening();
    // StopListening also drops the listener for the finished town hall, which the following steps
    // still need.
    Listen(townhall->OnCompleteBuildingProcess, &SimpleTutorialController::CompleteTutorial);
}

void SimpleTutorialController::UpdateToken()
{
    if (_isGathering)
        (this->*Current().token)
            .Show(FindNearest(
                *Core::Model<MinebleElementsModel>(), Current().outLineMinableObjectID,
                Core::Model<Sundrift::PlayerEventHandler>()->GetTransform().Position(), true));
}

void SimpleTutorialController::CompleteTutorial(Ref<HouseBuilding>)
{
    SetIsComplete(true);
    // Hides a token that is still shown if the town hall is finished during gathering. It adds a
    // listener again, so StopListening has to follow it.
    EndGathering();
    StopListening();
    Core::Model<QuestNotificationsModel>()->Hide();
    if (view)
        Views::ViewsSystem::Instance()->Hide(std::exchange(view, nullptr));
    Core::Model<NotificationContainerViewModel>()->Show(
        PriorityID::Tutorial, ViewConfigID::TutorialCompleted,
        Share<Views::TutorialCompletedControllerData>(LocalizationKeyID::Tutorial_Completed, 5.0f));
    Tutorial::RemoveMarker(townhall->GetGameObject());
}
} // namespace Game
