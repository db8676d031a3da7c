/*
 * Keeps the tutorial's saved progress and tells listeners about its changes. SetNextStep counts up
 * to STEPS_COUNT, while EndStepTo counts against the length of _objectiveIDs; both flows share the
 * same Step. Most methods write the data first and raise events afterwards, so that listeners read
 * the new state. OnSkipTutorial and OnEndStep come before the write and still show the old step.
 */
#include "story/tutorial/TutorialModel.h"

#include "core/controllers/Modificators.h"
#include "core/EditorGameSettings.h"
#include "core/ids/ObjectiveID.h"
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
    // Done only when reading, so saving writes Step as it is. With 13 steps, a read 40 becomes 12
    // and -3 becomes 0.
    if (fields.IsReading())
        Step = std::clamp(Step, 0, STEPS_COUNT - 1); // a damaged save may hold any number
}

// Defined here because the header only declares TutorialModificator, and destroying the unique_ptr
// to it needs the full type.
TutorialModel::TutorialModel() = default;
TutorialModel::~TutorialModel() = default;

void TutorialModel::Start()
{
    // Skipping sets IsComplete, so a later start with the same save returns here and raises no
    // events again.
    if (IsComplete() || !EditorGameSettings::Instance()->skipsTutorial)
        return;
    StartTutorial();
    SkipTutorial();
}

void TutorialModel::Describe(Fields& fields)
{
    fields("_data", _data);
    fields("_objectiveIDs", _objectiveIDs);
    fields("constructionFirstStep", _constructionFirstStep);
    fields("buildFoundationStep", _buildFoundationStep);
    fields("buildWallsStep", _buildWallsStep);
    fields("buildRoofStep", _buildRoofStep);
    fields("buildDoorStep", _buildDoorStep);
    fields("startModificator", _startModificator);
    fields("startPostTutorialModificator", _startPostTutorialModificator);
    fields("postTutorialModificator", _postTutorialModificator);
    fields("lessonsModificator", _lessonsModificator);
    fields("testTutorStep", _testTutorStep);
}

void TutorialModel::Methods(MethodList& list)
{
    Component::Methods(list);
    // Takes no argument: the step comes from the _testTutorStep field.
    list("Test_SetStep", &TutorialModel::Test_SetStep);
}

void TutorialModel::StartTutorial()
{
    SetIsStart(true);
    OnStart();
}

void TutorialModel::ActivateTutorial()
{
    SetIsActive(true);
    OnIsActiveChanged();
}

void TutorialModel::SetStep(int step)
{
    // The step isn't checked against STEPS_COUNT, and the event is raised even if the step stays
    // the same.
    Write(&TutorialModelData::Step, step);
    OnStepChanged();
}

void TutorialModel::SetNextStep()
{
    // From step 11 this goes to 12. From 12 it completes the tutorial, and Step stays 12.
    if (Step() + 1 < STEPS_COUNT)
        SetStep(Step() + 1);
    else
        CompleteTutorial();
}

void TutorialModel::CompleteTutorial()
{
    // Both flags are written before the first event, so listeners of either event see the tutorial
    // as inactive and complete.
    SetIsActive(false);
    SetIsComplete(true);
    OnIsActiveChanged();
    OnComplete();
}

void TutorialModel::SkipTutorial()
{
    OnSkipTutorial();
    // A step equal to the number of objectives lies just past the last one, so EndStepTo completes
    // the tutorial instead of raising OnNextStep.
    EndStepTo(static_cast<int>(_objectiveIDs.size()));
}

void TutorialModel::EndStepTo(int step)
{
    OnEndStep();
    // The remembered objective belongs to the step that ends, so it is cleared in the same write
    // that moves Step.
    _data->WriteData(
        [&]
        {
            _data->Step = step;
            _data->IsHasObjectiveId = false;
            _data->ObjectiveId = 0;
        });
    // With 5 objectives, ending step 4 stores 5, and 5 >= 5 completes. Complete only sets the flag
    // and doesn't raise OnComplete.
    if (IsTutorialCompleted())
        Complete();
    else
        OnNextStep();
}

void TutorialModel::Save(std::uint16_t objectiveId)
{
    SetIsHasObjectiveId(true);
    SetObjectiveId(objectiveId);
}

ObjectiveID TutorialModel::ObjectiveIDCurrent() const
{
    // Both checks keep the index within the list. With an empty list, step 0 already counts as
    // completed and gives None.
    return Step() >= 0 && !IsTutorialCompleted() ? _objectiveIDs[static_cast<std::size_t>(Step())] : ObjectiveID::None;
}

void TutorialModel::Restart(int step)
{
    // Fields not named here, such as isActive and IsPostTutorialCompleated, keep their values.
    _data->WriteData(
        [&]
        {
            _data->IsComplete = false;
            _data->IsStart = true;
            _data->Step = step;
            _data->IsHasObjectiveId = false;
            _data->ObjectiveId = 0;
        });
}

void TutorialModel::ResetTutorial()
{
    Restart(0);
}

void TutorialModel::ResetToConstrution()
{
    Restart(_constructionFirstStep);
    SetResetedToConstruction(true);
}

TutorialModel::Modificator TutorialModel::NoModificator()
{
    // The model owns the new object. The assignment destroys the previous one, so callers must not
    // go on using an older reference.
    _noModificator = Create<Core::Controllers::TutorialModificator>();
    return _noModificator;
}
} // namespace Game::Models
