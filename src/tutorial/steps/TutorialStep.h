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

// The base of the tutorial's steps. The tutorial's controller enters the present one.
namespace Game::Tutorial
{
// A point of the tutorial that the player has reached. It is reported once.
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

// A step begins in OnStart and ends in OnEnd, even if it is left before its goal is reached, and it may begin again. At
// its goal it calls TutorialNextStep, and must not do anything after that. A step can be part of another one, which
// enters it and is told when it ends:
//     _bag = NewSubStep<TutorialStep_TakeItem>([this] { CheckConditions(); }, "Wood", 13);
class TutorialStepBase : public Object, public Subscriber, public ITutorialStep
{
public:
    explicit TutorialStepBase(Ref<TutorialEvent> startedEvent = {}) : _stepStartedEvent(std::move(startedEvent)) {}

    void Enter() final;
    void Exit() final; // does nothing if the step isn't entered
    bool IsSubStep = false;
    std::function<void()> OnCompleatedAsSubStep;

protected:
    virtual void OnStart() = 0;
    virtual void OnEnd() = 0; // everything that used Listen has already stopped
    void TutorialNextStep();

    void MakeSubStep(TutorialStepBase& step, std::function<void()> onCompleted);
    template <class Step, class... Args>
    std::unique_ptr<Step> NewSubStep(std::function<void()> onCompleted, Args&&... args)
    {
        auto step = Create<Step>(std::forward<Args>(args)...);
        MakeSubStep(*step, std::move(onCompleted));
        return step;
    }

    // Shows a line with the present task. If the player changes the language, the line changes, too.
    void ShowTaskMessage(bool show, LocalizationKeyID message = {}, std::string icon = {});
    void ShowTaskFill(bool show);
    void SetTaskFillValue(float value);                // 0..1
    void SetTaskFillValue(int minValue, int maxValue); // also shows both numbers
    // Gives the player the missing items. Returns false if he has no room for them.
    bool EnsureEnoughItem(const std::string& itemName, int neededAmount);

    Injected<Models::TutorialModel> _tutorialModel;
    Injected<Models::LocalizationModel> _localizationModel;
    Injected<Core::InjectionSystem> _injectionSystem;
    Injected<Models::TaskViewModel> _taskViewModel;
    Injected<Models::InventoryOperationsModel> _inventoryOperationsModel;

    // Exits the step, and destroys it only at the end of the frame, because it may be the caller.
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
    std::string _taskText; // the text shown last
    bool _isEntered = false;
};
} // namespace Game::Tutorial
