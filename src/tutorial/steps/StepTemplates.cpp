#include "tutorial/steps/StepTemplates.h"

#include "core/injection/InjectionSystem.h"

namespace Game::Tutorial
{
void TutorialStep_Template::OnStart()
{
    throw std::logic_error("this step of the tutorial has no beginning yet");
}

void TutorialStep_Template::OnEnd()
{
    throw std::logic_error("this step of the tutorial has no end yet");
}

void TutorialStep_SubStates_Teamplate::SetState(std::unique_ptr<TutorialStepBase> subStep)
{
    if (subStep)
        _injectionSystem->Inject(*subStep);
    std::unique_ptr<TutorialStepBase> before = std::exchange(_subStep, std::move(subStep));
    _stateMachine.SetState(Ref<ITutorialStep>(_subStep)); // it may be complete at once and set the next one
    if (before)
        Bury(std::move(before)); // the old step may be the caller
}

void TutorialStep_SubStates_Teamplate::OnEnd()
{
    SetState(nullptr);
    ShowTaskMessage(false);
}

void TutorialStep_Wrapper_Teamplate::OnStart()
{
    _inner = _makeInner();
    MakeSubStep(*_inner, [this] { CheckConditions(); });
    _inner->Enter();
}
} // namespace Game::Tutorial
