#pragma once

#include "core/controllers/IController.h"
#include "engine/object/Injected.h"

namespace Core::Controllers
{
class ControllersModel;
}
namespace Game::Objectives
{
class ObjectiveModel;
}
namespace Game::Models
{
class CoroutineModel;
class NotificationContainerViewModel;
class ObjectivesModel;
class TutorialModel;
} // namespace Game::Models

namespace Game::Controllers
{
// Runs the tutorial as a list of objectives, one for each step, each with a card. The game uses
// ZuzadoTutorialController instead, so these methods aren't connected; most are meant for the events of TutorialModel.
class TutorialController : public Core::Controllers::Controller
{
public:
    void OnStartTutorial();
    void OnEndStep();
    void OnNextStep();
    void OnCompleteTutorial();
    void OnPreSave();

private:
    using Objective = std::shared_ptr<Objectives::ObjectiveModel>;

    void InitObjective();
    Objective GetObjective() const;
    void SetupObjective(Objective objective);
    void OnCompleteObjective(Objectives::ObjectiveModel&);
    void ShowNotification(Objective objective);
    Routine ShowLater(Objective objective);
    Routine ShowCompletedLater();

    Objective _objective; // of the present step
    Injected<Core::Controllers::ControllersModel> _controllersModel;
    Injected<Models::CoroutineModel> _coroutineModel;
    Injected<Models::NotificationContainerViewModel> _notificationContainerViewModel;
    Injected<Models::ObjectivesModel> _objectivesModel;
    Injected<Models::TutorialModel> _tutorialModel;
};
} // namespace Game::Controllers
