#pragma once

#include "core/controllers/StateMachine.h"
#include "core/ids/LocalizationKeyID.h"
#include "engine/object/Event.h"
#include "engine/object/Injected.h"

namespace Core
{
class InjectionSystem;
}
namespace Game::Models
{
class InventoryOperationsModel;
class LocalizationModel;
class TaskViewModel;
class TutorialModel;
} // namespace Game::Models

// What the steps of the tutorial have in common. The tutorial's controller enters the one that it is at.
namespace Game::Tutorial
{
// Something that the player has come to. It is told once.
class TutorialEvent : public Object
{
public:
    explicit TutorialEvent(const char* name) : _name(name) {}
    const char* Name() const { return _name; }
    bool Fiared() const { return _fiared; }
    void Fire();
    Event<> OnFired;

private:
    const char* _name;
    bool _fiared = false;
};

class ITutorialStep : public Core::IState
{
};
using TutorialStepsStateMachine = Core::StateMachineBase<ITutorialStep>;

// A step begins in OnStart and ends in OnEnd, also when it is left before its goal is reached, and may begin again. At
// its goal it calls TutorialNextStep; nothing of it may run after that. It can stand inside another step, which enters
// it and is told of its end:
//     _bag = NewSubStep<TutorialStep_TakeItem>([this] { CheckConditions(); }, "Wood", 13);
class TutorialStepBase : public Object, public Subscriber, public ITutorialStep
{
public:
    explicit TutorialStepBase(Ref<TutorialEvent> startedEvent = {}) : _stepStartedEvent(std::move(startedEvent)) {}

    void Enter() final;
    void Exit() final; // nothing, unless it is entered
    bool IsSubStep = false;
    std::function<void()> OnCompleatedAsSubStep;

protected:
    virtual void OnStart() = 0;
    virtual void OnEnd() = 0; // what it listened to by Listen ends by itself
    void TutorialNextStep();

    void MakeSubStep(TutorialStepBase& step, std::function<void()> onCompleted);
    template <class Step, class... Args>
    std::unique_ptr<Step> NewSubStep(std::function<void()> onCompleted, Args&&... args)
    {
        auto step = Create<Step>(std::forward<Args>(args)...);
        MakeSubStep(*step, std::move(onCompleted));
        return step;
    }

    // The line that tells what to do now, in whatever language the player chooses meanwhile.
    void ShowTaskMessage(bool show, LocalizationKeyID message = {}, std::string icon = {});
    void ShowTaskFill(bool show);
    void SetTaskFillValue(float value);                // 0..1
    void SetTaskFillValue(int minValue, int maxValue); // with both numbers beside it
    // Gives the player what he lacks. What there is no room for lies before him.
    void EnsureEnoughItem(const std::string& itemName, int neededAmount);

    Injected<Models::TutorialModel> _tutorialModel;
    Injected<Models::LocalizationModel> _localizationModel;
    Injected<Core::InjectionSystem> _injectionSystem;
    Injected<Models::TaskViewModel> _taskViewModel;
    Injected<Models::InventoryOperationsModel> _inventoryOperationsModel;

    // Leaves it, and forgets it at the end of the frame: it may be the one that calls.
    template <class Step>
    static void Drop(std::unique_ptr<Step>& step)
    {
        if (!step)
            return;
        step->Exit();
        Bury(std::move(step));
    }

private:
    void OnChangeLanguage();

    Ref<TutorialEvent> _stepStartedEvent;
    LocalizationKeyID _taskKey = {};
    std::string _taskText; // as it was shown last
    bool _isEntered = false;
};
} // namespace Game::Tutorial
