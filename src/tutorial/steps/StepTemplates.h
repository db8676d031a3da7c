#pragma once

#include "tutorial/steps/TutorialStep.h"

// What new steps begin as.
namespace Game::Tutorial
{
// All is still to be written.
class TutorialStep_Template : public TutorialStepBase
{
public:
    using TutorialStepBase::TutorialStepBase;
    void CheckConditions() { TutorialNextStep(); }

protected:
    void OnStart() override;
    void OnEnd() override;
};

// Consists of several smaller steps, one after the other.
class TutorialStep_SubStates_Teamplate : public TutorialStepBase
{
public:
    using TutorialStepBase::TutorialStepBase;
    void CheckConditions() { TutorialNextStep(); }
    void SetState(std::unique_ptr<TutorialStepBase> subStep); // or none

protected:
    void OnStart() override {}
    void OnEnd() override;

private:
    TutorialStepsStateMachine _stateMachine;
    std::unique_ptr<TutorialStepBase> _subStep;
};

// Is over when the one step in it is, which is made anew each time.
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
