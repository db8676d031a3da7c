/*
 * Implements the life cycle shared by the tutorial's steps and their helpers for the task line and
 * items. Enter subscribes, runs OnStart and then fires the started event; Exit unsubscribes and
 * then runs OnEnd. A step that reaches its goal either advances the tutorial's model or, as a
 * sub-step, exits itself and calls its owner back.
 */
#include "tutorial/steps/TutorialStep.h"

#include "core/injection/InjectionSystem.h"
#include "items/definitions/ItemsDB.h"
#include "items/service/InventoryOperationsModel.h"
#include "story/tutorial/TutorialModel.h"
#include "ui/localization/LocalizationModel.h"
#include "ui/messages/TaskViewModel.h"

namespace Game::Tutorial
{
void TutorialEvent::Fire()
{
    if (!std::exchange(_fiared, true))
        OnFired();
}

void TutorialStepBase::Enter()
{
    // The flag is set before OnStart, so a step whose goal is already met can call
    // TutorialNextStep from there.
    if (std::exchange(_isEntered, true))
        return;
    Listen(_localizationModel->OnChangeLanguage, &TutorialStepBase::OnChangeLanguage);
    OnStart();
    if (_stepStartedEvent)
        _stepStartedEvent->Fire();
}

void TutorialStepBase::Exit()
{
    // Cleared before OnEnd, so a nested call to Exit returns at once and OnEnd runs once for each
    // Enter.
    if (!std::exchange(_isEntered, false))
        return;
    StopListening();
    OnEnd();
}

void TutorialStepBase::TutorialNextStep()
{
    if (!_isEntered) // for example, a second event in the same frame
        return;
    // A main step isn't exited here; that is left to whoever reacts to the model's new step.
    if (!IsSubStep)
        return _tutorialModel->SetNextStep();
    Exit();
    if (const auto completed = OnCompleatedAsSubStep) // a copy, because the owner may drop this step
        completed();
}

void TutorialStepBase::MakeSubStep(TutorialStepBase& step, std::function<void()> onCompleted)
{
    step.IsSubStep = true;
    step.OnCompleatedAsSubStep = std::move(onCompleted);
    // Injection has to come before Enter, which already uses the injected localization model.
    _injectionSystem->Inject(step);
}

void TutorialStepBase::OnChangeLanguage()
{
    if (_taskText.empty() || _taskViewModel->Message() != _taskText) // another step has set a message since
        return;
    // Count and fill are read first and written back, so a new message can't disturb the progress
    // shown.
    const std::string count = _taskViewModel->Count();
    const float fill = _taskViewModel->FillAmount();
    _taskText = _localizationModel->GetString(_taskKey);
    _taskViewModel->SetMessage(_taskText);
    _taskViewModel->SetCount(count);
    _taskViewModel->SetFillAmount(fill);
}

void TutorialStepBase::ShowTaskMessage(bool show, LocalizationKeyID message, std::string icon)
{
    _taskViewModel->SetShow(show);
    // With no text remembered, a later change of language leaves the task line alone.
    _taskText.clear();
    if (show)
    {
        _taskKey = message;
        _taskText = _localizationModel->GetString(message);
        _taskViewModel->SetMessage(_taskText);
    }
    _taskViewModel->SetIcon(show ? std::move(icon) : "");
}

void TutorialStepBase::ShowTaskFill(bool show)
{
    _taskViewModel->SetShowFill(show);
}

void TutorialStepBase::SetTaskFillValue(float value)
{
    _taskViewModel->SetFillAmount(value);
}

void TutorialStepBase::SetTaskFillValue(int minValue, int maxValue)
{
    _taskViewModel->SetCount(std::to_string(minValue) + "/" + std::to_string(maxValue));
    // For example, 3 of 12 shows "3/12" and fills 0.25. Without the casts, integer division would
    // give 0. maxValue must not be 0.
    SetTaskFillValue(static_cast<float>(minValue) / static_cast<float>(maxValue));
}

bool TutorialStepBase::EnsureEnoughItem(const std::string& itemName, int neededAmount)
{
    // With 10 needed and 7 owned, 3 are missing. They are given all together or not at all.
    const int missing = neededAmount - _inventoryOperationsModel->GetItemCount(itemName);
    if (missing <= 0)
        return true;
    if (!_inventoryOperationsModel->CanAddItemToPlayer(Models::ItemsDB::Instance().GetItem(itemName), missing))
        return false;
    _inventoryOperationsModel->AddItemToPlayer(itemName, missing);
    return true;
}
} // namespace Game::Tutorial
