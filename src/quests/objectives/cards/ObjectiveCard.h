/*
 * Declares the base of the objective cards and the data that ties a card to its objective. Derived
 * classes extend Show, choose when the card closes through EndAfter or EndCompleted, and clean up
 * in OnEnd. The base redraws the card and runs the closing routines itself.
 */
#pragma once

#include "core/ids/LocalizationKeyID.h"
#include "engine/object/Injected.h"
#include "story/objectives/ObjectivesModel.h"
#include "ui/messages/ObjectiveProcessView.h"
#include "ui/views/ViewControllerBase.h"

namespace Game::Models
{
class LocalizationModel;
class NotificationContainerViewModel;
} // namespace Game::Models

namespace Game::Views
{
// Carries the objective to the card. The pointer is const, so a card can't switch to another
// objective while it is open.
class NotificationObjectiveViewControllerData : public IDataViewController
{
public:
    explicit NotificationObjectiveViewControllerData(Models::ObjectivesModel::Model objective)
        : ObjectiveModel(std::move(objective))
    {
    }
    const Models::ObjectivesModel::Model ObjectiveModel;
};

// Shows the progress of an objective on a card. The card disappears some time after the objective is complete.
class ObjectiveCardController : public ViewControllerBase<ObjectiveProcessView, NotificationObjectiveViewControllerData>
{
protected:
    void Show() override;
    // Stops the countdown, so a hidden card doesn't go on to call End on the container or OnEnd.
    void Hide() override { StopAllRoutines(); }
    virtual void OnEnd() {} // called when the card is closed

    // Dereferences without a test, so the card must be given data with an objective.
    Objectives::ObjectiveModel& Objective() const { return *Data()->ObjectiveModel; }
    // Replaces the routine in progress, including one begun by EndCompleted.
    void EndAfter(float seconds) { Begin(End(seconds)); }
    void EndCompleted() { Begin(Complete()); }

private:
    void Begin(Routine routine);
    Routine End(float seconds);
    Routine Complete();
    void OnProgress(Objectives::ObjectiveModel&);
    void OnComplete(Objectives::ObjectiveModel&) { EndCompleted(); }
    void SetTexts();
    void SetCount();

    Injected<Models::NotificationContainerViewModel> _notificationContainerViewModel;
    Injected<Models::LocalizationModel> _localizationModel;
};
} // namespace Game::Views
