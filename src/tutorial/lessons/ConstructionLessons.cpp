/*
 * Holds the state of the construction lesson and runs a trigger zone that announces the player's
 * arrival. The zone switches its collider off once it has reported, and a loaded environment, a
 * step of the tutorial or a revival arms it again. A derived zone can replace Tell to send the
 * report to another model.
 */
#include "tutorial/lessons/ConstructionLessons.h"

#include "control/player/PlayerEventHandler.h"
#include "control/scenes/PlayerScenesModel.h"
#include "core/ModelsSystem.h"
#include "core/Order.h"
#include "engine/physics/Collider.h"
#include "story/tutorial/TutorialModel.h"
#include "vitals/death/PlayerDeathModel.h"

namespace Game::Models
{
REGISTER_TYPE(OpenConstructionTutorialModel, Order::Model)
REGISTER_TYPE(ConstructionTutorialModel, Order::Model)
REGISTER_TYPE(ConstructionInfoModel, Order::Model)
REGISTER_TYPE_AS("ConstructionInfoModel.Data", ConstructionInfoModel::Data)

void ConstructionTutorialModel::NextStep()
{
    // Raised before the event, so that listeners see the new step. With a ControlStepsCount of 2,
    // step 1 can be shown, step 2 can't, and at step 3 the steps are over.
    ++ControlStep;
    OnNextStep();
}

void ConstructionTutorialModel::Describe(Fields& fields)
{
    fields("ControlStepsCount", ControlStepsCount);
    fields("SellectedCellStepDoor", SellectedCellStepDoor);
    fields("SellectedOptionCellStepDoor", SellectedOptionCellStepDoor);
    fields("SellectedCellStepFoundation", SellectedCellStepFoundation);
    fields("SellectedCellStepWalls", SellectedCellStepWalls);
    fields("SellectedCellStepRoof", SellectedCellStepRoof);
}

void ConstructionInfoModel::Data::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("isConstructionInfoShown", isConstructionInfoShown);
}
} // namespace Game::Models

namespace Game
{
using namespace Models;

REGISTER_TYPE(ConstructionTutorialPlayerTrigger)

void ConstructionTutorialPlayerTrigger::OnEnable()
{
    for (Event<>* const event :
         {&Core::Model<PlayerScenesModel>()->OnEnvironmentLoaded, &Core::Model<TutorialModel>()->OnNextStep,
          &Core::Model<PlayerDeathModel>()->OnRevival, &Core::Model<PlayerDeathModel>()->OnRevivalPrelim})
        Listen(*event, &ConstructionTutorialPlayerTrigger::Rearm);
}

void ConstructionTutorialPlayerTrigger::Rearm()
{
    // The collider may still be on here, and enabling it alone would then change nothing.
    triggerCollider->SetEnabled(false);
    triggerCollider->SetEnabled(true);
}

void ConstructionTutorialPlayerTrigger::OnTriggerEnter(Collider& other)
{
    if (!other.GetComponent<Sundrift::PlayerEventHandler>())
        return;
    // Off before Tell: if a listener moves the tutorial on at once, Rearm switches the collider
    // on, and this line must not undo that.
    triggerCollider->SetEnabled(false);
    Tell();
}

void ConstructionTutorialPlayerTrigger::Tell()
{
    Core::Model<OpenConstructionTutorialModel>()->PlayerEnterConstructionZone();
}
} // namespace Game
