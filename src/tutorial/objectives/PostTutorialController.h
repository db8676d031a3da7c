#pragma once

#include "core/controllers/IController.h"
#include "engine/object/Injected.h"

namespace Core::Controllers
{
class ControllersModel;
}
namespace Game::Models
{
class CoroutineModel;
class ObjectivesViewModel;
class PlayerObjectivesModel;
class TutorialModel;
class TutorialObjectivesDarkScreenModel;
class ViewsStateModel;
} // namespace Game::Models

namespace Game::Controllers
{
// Introduces the window of tasks after the tutorial, once, with the rewards that wait there. The game doesn't use it at
// present: nothing calls Begin.
class PostTutorialController : public Core::Controllers::Controller
{
public:
    void Begin();

private:
    Routine Introduce();
    void OnStepsOver();
    void Complete();

    int _coroutineId = -1;
    Injected<Core::Controllers::ControllersModel> _controllersModel;
    Injected<Models::CoroutineModel> _coroutineModel;
    Injected<Models::ObjectivesViewModel> _objectivesViewModel;
    Injected<Models::PlayerObjectivesModel> _playerObjectivesModel;
    Injected<Models::TutorialModel> _tutorialModel;
    Injected<Models::TutorialObjectivesDarkScreenModel> _tutorialObjectivesDarkScreenModel;
    Injected<Models::ViewsStateModel> _viewsStateModel;
};
} // namespace Game::Controllers
