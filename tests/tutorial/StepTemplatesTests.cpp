/*
 * Checks the step classes that lessons can be built from: one whose start isn't written, one that
 * holds a part at a time, and one that wraps a part. A small step counts up when it starts and
 * down when it ends, so the shared counter tells how many parts are running. The tutorial model
 * begins at 1, so a step that finishes brings it to 2.
 */
#include "core/CoreScene.h"
#include "core/ids/LocalizationKeyID.h"
#include "core/injection/InjectionSystem.h"
#include "story/tutorial/TutorialModel.h"
#include "tutorial/steps/StepTemplates.h"
#include "ui/messages/TaskViewModel.h"

using namespace Game::Tutorial;
using Game::Models::TaskViewModel;
using Game::Models::TutorialModel;

namespace
{
class Part : public TutorialStepBase
{
public:
    explicit Part(int& entered) : _entered(entered) {}
    void Finish() { TutorialNextStep(); }

protected:
    void OnStart() override
    {
        ++_entered;
        ShowTaskMessage(true, LocalizationKeyID::Text_Build);
    }
    void OnEnd() override { --_entered; }

private:
    // The counter belongs to the fixture and has to outlive the parts that refer to it.
    int& _entered;
};

class StepTemplates : public CoreScene
{
protected:
    StepTemplates() { Find<TutorialModel>()->SetStep(1); }
    static void Enter(TutorialStepBase& step)
    {
        // Dependencies go in before Enter, because entering may already use them. Parts made
        // inside a step don't pass through here.
        Find<Core::InjectionSystem>()->Inject(step);
        step.Enter();
    }
    static int Reached() { return Find<TutorialModel>()->Step(); }

    int entered = 0;
};
} // namespace

TEST_F(StepTemplates, AnUnwrittenStepSaysSo)
{
    const auto step = Create<TutorialStep_Template>();
    EXPECT_THROW(Enter(*step), std::logic_error);
    // The step is still usable after the throw, and CheckConditions moves the model from 1 to 2.
    step->CheckConditions();
    EXPECT_EQ(Reached(), 2);
}

TEST_F(StepTemplates, AStepOfSeveralHoldsOneAtATimeAndLeavesItWithItself)
{
    const auto step = Create<TutorialStep_SubStates_Teamplate>();
    Enter(*step);
    step->SetState(Create<Part>(entered));
    // The second part must end the first. Otherwise the counter would read 2.
    step->SetState(Create<Part>(entered));
    EXPECT_EQ(entered, 1);
    EXPECT_TRUE(Find<TaskViewModel>()->IsShow());
    step->CheckConditions();
    EXPECT_EQ(Reached(), 2);
    step->Exit();
    EXPECT_EQ(entered, 0);
    EXPECT_FALSE(Find<TaskViewModel>()->IsShow());
}

TEST_F(StepTemplates, AWrappingStepEndsWithTheOneInIt)
{
    Ref<Part> part;
    const auto step = Create<TutorialStep_Wrapper_Teamplate>(
        [&]
        {
            auto made = Create<Part>(entered);
            // The test keeps its own reference to the newest part, to finish it by hand later.
            // Each Enter may call the factory again.
            part = made;
            return made;
        });
    Enter(*step);
    step->Exit();
    EXPECT_EQ(entered, 0);
    step->Enter();
    EXPECT_EQ(entered, 1);
    part->Finish();
    EXPECT_EQ(entered, 0);
    EXPECT_EQ(Reached(), 2);
    step->Exit();
}
