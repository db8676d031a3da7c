/*
 * Checks the steps of the tutorial, skipping it and loading it from a save. Notes subscribes to
 * the model's events when it is constructed and collects them in one string, which the tests
 * compare after each group of calls. The fixture runs without the world, because the model alone
 * is under test.
 */
#include "core/CoreScene.h"
#include "core/ids/ObjectiveID.h"
#include "persistence/StorageModel.h"
#include "story/tutorial/TutorialModel.h"

using Game::Models::TutorialModel;

namespace
{
// Records the model's events in order.
class Notes : public Object
{
public:
    explicit Notes(TutorialModel& model)
    {
        model.OnStepChanged.Add(this, &Notes::Step);
        model.OnIsActiveChanged.Add(this, &Notes::Active);
        model.OnComplete.Add(this, &Notes::Complete);
        model.OnSkipTutorial.Add(this, &Notes::Skip);
        model.OnNextStep.Add(this, &Notes::Next);
    }
    std::string Take() { return std::exchange(_text, ""); }

private:
    void Step() { _text += "step "; }
    void Active() { _text += "active "; }
    void Complete() { _text += "complete "; }
    void Skip() { _text += "skip "; }
    void Next() { _text += "next "; }
    std::string _text;
};

class TutorialTest : public CoreScene
{
protected:
    TutorialTest() : CoreScene(World::No, false) {}

    // Must stay declared before the notes, which use the model while they are constructed.
    Ref<TutorialModel> model = Find<TutorialModel>();
    Notes notes{*model};
};
} // namespace

TEST_F(TutorialTest, LeadsThroughThirteenStepsAndThenIsComplete)
{
    model->ActivateTutorial();
    // Being active isn't enough: the tutorial runs only once it has been started as well.
    EXPECT_FALSE(model->IsTutorialNow());
    model->StartTutorial();
    EXPECT_TRUE(model->IsTutorialNow());
    notes.Take();
    // Steps run from 0 to 12, so 12 calls reach the last of the thirteen. One more call completes
    // the tutorial: the step stays 12, and no "step" is noted.
    for (int i = 0; i < 12; ++i)
        model->SetNextStep();
    EXPECT_EQ(notes.Take(), "step step step step step step step step step step step step ");
    model->SetNextStep();
    EXPECT_EQ(notes.Take(), "active complete ");
    EXPECT_EQ(model->Step(), 12);
    EXPECT_TRUE(model->IsComplete());
    EXPECT_FALSE(model->IsActive());
}

TEST_F(TutorialTest, SkippedItIsCompleteButNobodyTakesItForPlayed)
{
    model->StartTutorial();
    model->ActivateTutorial();
    notes.Take();
    EXPECT_EQ(model->ObjectiveIDCurrent(), ObjectiveID::TutorialPickupStoneHatchet);
    model->EndStep();
    EXPECT_EQ(model->ObjectiveIDCurrent(), ObjectiveID::TutorialPickupCoconuts);
    model->SkipTutorial();
    // EndStep moves on to the next objective but announces "next", not "step". Skipping doesn't
    // announce "complete", though the model counts as complete afterwards.
    EXPECT_EQ(notes.Take(), "next skip ");
    EXPECT_TRUE(model->IsComplete());
    // Unlike a tutorial played to its end, a skipped one stays active.
    EXPECT_TRUE(model->IsActive());
    EXPECT_EQ(model->ObjectiveIDCurrent(), ObjectiveID::None);
}

TEST_F(TutorialTest, SurvivesAResetAndADamagedStepIsBroughtBackIntoItsRange)
{
    const auto storage = Find<Core::Storage::StorageModel>();
    model->StartTutorial();
    model->SetStep(77);
    storage->SaveAll();
    // The scene is loaded again from what was just saved, and the model has to be fetched anew;
    // the notes still belong to the old one.
    storage->ClearTracked();
    LoadCoreScene();
    model = Find<TutorialModel>();
    EXPECT_TRUE(model->IsStart());
    // 77 lies beyond the last step and is brought back to it.
    EXPECT_EQ(model->Step(), 12);
}
