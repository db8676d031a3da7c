/*
 * Changes the saved progress of the tutorial and tells listeners about it. Except for the reset,
 * each change is written first and announced afterwards, so a listener that asks the model sees
 * the new state.
 */
#include "tutorial/TutorialModel.h"

#include "core/Order.h"

namespace Game::Models
{
REGISTER_TYPE(TutorialModel, Order::Model)
REGISTER_TYPE_AS("TutorialModel.TutorialModelData", TutorialModel::TutorialModelData)

void TutorialModel::TutorialModelData::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("isActive", isActive);
    fields("IsComplete", IsComplete);
    fields("IsStart", IsStart);
    fields("IsHasObjectiveId", IsHasObjectiveId);
    fields("ResetedToConstruction", ResetedToConstruction);
    fields("IsPostTutorialCompleated", IsPostTutorialCompleated);
    fields("ObjectiveId", ObjectiveId);
    fields("Step", Step);
}

void TutorialModel::Describe(Fields& fields)
{
    fields("_data", _data);
}

void TutorialModel::StartTutorial()
{
    _data->WriteData([&] { _data->IsStart = true; });
    OnStart();
}

void TutorialModel::ActivateTutorial()
{
    _data->WriteData([&] { _data->isActive = true; });
    OnIsActiveChanged();
}

// Doesn't check the range, and raises the event even if the step is the same as before.
void TutorialModel::SetStep(int step)
{
    _data->WriteData([&] { _data->Step = step; });
    OnStepChanged();
}

void TutorialModel::SetNextStep()
{
    // With STEPS_COUNT at 13 the last step is 12: from 11 it goes to 12, and from 12 it completes.
    // Step then stays at 12.
    if (Step() + 1 < STEPS_COUNT)
        SetStep(Step() + 1);
    else
        CompleteTutorial();
}

void TutorialModel::CompleteTutorial()
{
    // Both flags change in one write, so listeners of OnIsActiveChanged already find the tutorial
    // complete.
    _data->WriteData(
        [&]
        {
            _data->isActive = false;
            _data->IsComplete = true;
        });
    OnIsActiveChanged();
    OnComplete();
}

void TutorialModel::ResetTutorial()
{
    _data->WriteData(
        [&]
        {
            _data->IsComplete = false;
            _data->IsStart = true;
            _data->Step = 0;
            _data->IsHasObjectiveId = false;
            _data->ObjectiveId = 0;
        });
}
} // namespace Game::Models
