/*
 * Fills the card with the objective's text, count and progress, and runs the timed steps that
 * close it. Show subscribes to the events and draws the first state, after which progress and
 * language changes redraw the parts they concern. Closing goes through Begin, which lets a single
 * routine run at a time.
 */
#include "quests/objectives/cards/ObjectiveCard.h"

#include "engine/text/Format.h"
#include "ui/localization/LocalizationModel.h"
#include "ui/messages/NotificationContainerViewModel.h"

namespace Game::Views
{
using Objectives::ObjectiveModel;

void ObjectiveCardController::Show()
{
    Listen(Objective().OnProgress, &ObjectiveCardController::OnProgress);
    Listen(Objective().OnComplete, &ObjectiveCardController::OnComplete);
    Listen(_localizationModel->OnChangeLanguage, &ObjectiveCardController::SetTexts);
    View()->SetObjecvtiveIcon("list");
    // A complete objective gets a full bar, whatever Progress returns.
    View()->SetSliderValue(Objective().IsComplete() ? 1 : Objective().Progress());
    SetTexts();
    if (Objective().IsComplete())
        EndCompleted();
}

void ObjectiveCardController::Begin(Routine routine)
{
    // Cancels a close that is already counting down. If the objective completes 2 seconds into a
    // wait of 3, the card plays its completion instead of vanishing a second later.
    StopAllRoutines();
    StartRoutine(std::move(routine));
}

Routine ObjectiveCardController::End(float seconds)
{
    co_await Seconds(seconds);
    _notificationContainerViewModel->End(Data());
    OnEnd();
}

Routine ObjectiveCardController::Complete()
{
    View()->PlayComplete();
    co_await Seconds(0.16f); // while the card turns
    SetTexts();
    // With the 0.16 seconds above, a completed card stays for 3.5 seconds.
    co_await End(3.34f);
}

void ObjectiveCardController::OnProgress(ObjectiveModel&)
{
    SetCount();
    View()->SetSliderValue(Objective().Progress());
}

void ObjectiveCardController::SetTexts()
{
    const auto& data = Objective().ObjectiveData();
    View()->SetDescriptionText(_localizationModel->GetString(
        Objective().IsComplete() ? data->DescriptionCompleteKeyID() : data->DescriptionKeyID()));
    SetCount();
}

void ObjectiveCardController::SetCount()
{
    const int all = Objective().GetAllInt();
    // Gives "3/10" for 3 of 10. The text is blank when nothing is left to count or the total is 0.
    View()->SetTimeText(
        Objective().IsComplete() || all == 0 ? std::string()
                                             : Text::Format("{0}/{1}", Objective().GetCurrentInt(), all));
}
} // namespace Game::Views
