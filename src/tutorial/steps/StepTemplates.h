#pragma once

#include "tutorial/steps/TutorialStep.h"

// Starting points for new steps.
namespace Game::Tutorial
{
// An empty step.
class TutorialStep_Template : public TutorialStepBase
{
public:
    using TutorialStepBase::TutorialStepBase;
    void CheckConditions() { TutorialNextStep(); }

protected:
    void OnStart() override;
    void OnEnd() override;
};

// A step that consists of several smaller steps, one after another.
class TutorialStep_SubStates_Teamplate : public TutorialStepBase
{
public:
    using TutorialStepBase::TutorialStepBase;
    void CheckConditions() { TutorialNextStep(); }
    void SetState(std::unique_ptr<TutorialStepBase> subStep); // may be none

protected:
    void OnStart() override {}
    void OnEnd() override;

private:
    TutorialStepsStateMachine _stateMachine;
    std::unique_ptr<TutorialStepBase> _subStep;
};

// A step that contains one other step and ends with it. The inner step is made anew each time.
class TutorialStep_Wrapper_Teamplate : public TutorialStepBase
{
public:
    using Maker = std::function<std::unique_ptr<TutorialStepBase>()>;
    explicit TutorialStep_Wrapper_Teamplate(Maker makeInner, Ref<TutorialEvent> startedEvent = {})
        : TutorialStepBase(std::move(startedEvent)),
          _makeInner(std::move(makeInner))
    {
    }
    void CheckConditions() { TutorialNextStep(); }

protected:
    void OnStart() override;
    void OnEnd() override { Drop(_inner); }

private:
    Maker _makeInner;
    std::unique_ptr<TutorialStepBase> _inner;
};
} // namespace Game::Tutorial
