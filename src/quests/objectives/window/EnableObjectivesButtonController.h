#pragma once

#include "core/controllers/IController.h"
#include "engine/object/Injected.h"
#include "ui/views/ViewsSystem.h"

namespace Game::Models
{
// Whether the button for the tasks is still new to the player.
class EnableObjectivesButtonModel : public Component
{
public:
    bool IsFirstShow() const { return _isFirstShow; }
    void SetFirst() { _isFirstShow = true; }
    void ResetFirst() { _isFirstShow = false; }

private:
    bool _isFirstShow = false;
};
class TutorialModel;
} // namespace Game::Models

namespace Game::Controllers
{
// Shows the button that opens the window of tasks. DailyTasks connects it.
class EnableObjectivesButtonController : public Core::Controllers::Controller
{
public:
    void OnOnCompleteTutorialHandler();
    void UpdateLog() { OpenView(); }
    void OnRevivalHandler();
    void OpenView();
    void CloseView();

private:
    void OnHideHandler(Ref<Views::IView> view);

    Injected<Models::EnableObjectivesButtonModel> _enableObjectivesButtonModel;
    Injected<Models::TutorialModel> _tutorialModel;
    Injected<Views::ViewsSystem> _viewsSystem;
    Ref<Views::IView> _view;
};
} // namespace Game::Controllers
