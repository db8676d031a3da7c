/*
 * Decides when the button for the task window is on screen and when it pulses.
 * EnableObjectivesButtonController shows the button's view and holds it until it is hidden, while
 * ObjectivesButtonViewController watches the tasks in the player's slots. Both share
 * EnableObjectivesButtonModel: finishing the tutorial sets its flag, and closing the task window
 * clears it. UpdateViewState turns that flag and the waiting rewards into a pulse or the default
 * look.
 */
#include "core/ids/ViewConfigID.h"
#include "core/Order.h"
#include "quests/objectives/window/EnableObjectivesButtonController.h"
#include "story/objectives/ObjectivesModel.h"
#include "story/objectives/ObjectivesWindowModel.h"
#include "story/objectives/PlayerObjectivesModel.h"
#include "story/tutorial/TutorialModel.h"
#include "ui/hud/WindowButton.h"
#include "ui/views/ViewControllerBase.h"

namespace Game::Models
{
REGISTER_TYPE(EnableObjectivesButtonModel, Order::Model)
}

namespace Game::Views
{
using namespace Models;
using Objectives::ObjectiveModel;

// The HUD's button for the window of tasks.
class ObjectivesButtonView : public WindowButtonView
{
public:
    void SetAttentionIconVisible(bool isVisible) { _attention->SetActive(isVisible); }
    void Describe(Fields& fields) override
    {
        // The base class has fields of its own, which would stay unfilled without this call.
        WindowButtonView::Describe(fields);
        fields("_attention", _attention);
    }

private:
    Ref<GameObject> _attention;
};
REGISTER_TYPE(ObjectivesButtonView)

// Makes the button pulse while it is new, and while a reward waits.
class ObjectivesButtonViewController : public ViewControllerBase<ObjectivesButtonView>
{
protected:
    void Show() override
    {
        using Self = ObjectivesButtonViewController;
        Listen(View()->OnClick, &Self::Open);
        Listen(_viewsSystem->OnEndHide, ViewConfigID::Objectives, &Self::OnWindowHidden);
        Listen(_objectivesWindowModel->OnCompleatedObjective, &Self::OnRewardTaken);
        Listen(_playerObjectivesModel->OnCreate, &Self::OnCreate);
        // The button can appear while the window is already open; it then stays disabled until
        // OnWindowHidden enables it.
        View()->SetIsInteractable(!_viewsSystem->IsShow(ViewConfigID::Objectives));
        View()->SetAttentionIconVisible(false);
        // This also sets the first animation, since it ends in UpdateViewState.
        RegisterObjectives();
    }
    // The tasks' handlers are added with Add and not Listen, so they are removed by hand.
    void Hide() override { UnRegisterObjectives(); }

private:
    void Open()
    {
        View()->SetIsInteractable(false);
        _viewsSystem->Show(ViewConfigID::Objectives);
    }
    void OnWindowHidden()
    {
        // Cleared on closing and not on opening, and before UpdateViewState, which reads the flag.
        _enableObjectivesButtonModel->ResetFirst();
        View()->SetIsInteractable(true);
        UpdateViewState();
    }
    void OnRewardTaken(ObjectiveModel&) { RegisterObjectives(); }
    void OnCreate(std::uint8_t) { RegisterObjectives(); }
    void OnComplete(ObjectiveModel&) { UpdateViewState(); }

    void RegisterObjectives()
    {
        // Without this, a task kept from the last call would get a second handler.
        UnRegisterObjectives();
        // Empty slots and ids without a model are left out.
        for (const auto& slot : _playerObjectivesModel->Pool())
            if (const auto model = slot.IsHasValue ? _objectivesModel->TryGet(slot.Value) : nullptr)
            {
                model->OnComplete.Add(this, &ObjectivesButtonViewController::OnComplete);
                _objectives.push_back(model);
            }
        UpdateViewState();
    }
    void UnRegisterObjectives()
    {
        // Goes by the stored list and not the pool, which may already hold other tasks.
        for (const auto& model : _objectives)
            model->OnComplete.Remove(this, &ObjectivesButtonViewController::OnComplete);
        _objectives.clear();
    }
    bool HasRewards() const
    {
        // A complete task counts while Done is unset; once Done is set it no longer does, even if
        // it is still in its slot.
        return std::ranges::any_of(
            _objectives, [](const auto& model) { return model->IsComplete() && !model->ObjectiveData()->Done; });
    }
    void UpdateViewState()
    {
        if (_enableObjectivesButtonModel->IsFirstShow() || HasRewards())
            View()->PlayPulse();
        else
            View()->PlayDefault();
    }

    Injected<EnableObjectivesButtonModel> _enableObjectivesButtonModel;
    Injected<PlayerObjectivesModel> _playerObjectivesModel;
    Injected<ObjectivesWindowModel> _objectivesWindowModel;
    Injected<ObjectivesModel> _objectivesModel;
    Injected<ViewsSystem> _viewsSystem;
    std::vector<ObjectivesModel::Model> _objectives;
};
REGISTER_TYPE(ObjectivesButtonViewController)
} // namespace Game::Views

namespace Game::Controllers
{
REGISTER_TYPE(EnableObjectivesButtonController)

void EnableObjectivesButtonController::OnOnCompleteTutorialHandler()
{
    // Set before the view is shown, since the button's Show reads the flag through
    // UpdateViewState.
    _enableObjectivesButtonModel->SetFirst();
    UpdateLog();
}

void EnableObjectivesButtonController::OnRevivalHandler()
{
    if (_tutorialModel->IsComplete())
        OpenView();
}

void EnableObjectivesButtonController::OpenView()
{
    if (_view)
        return;
    // If no view comes back, _view stays null and the next call tries again.
    _view = _viewsSystem->Show(ViewConfigID::ObjectiveButton);
    if (_view)
        _view->OnHide.Add(this, &EnableObjectivesButtonController::OnHideHandler);
}

void EnableObjectivesButtonController::CloseView()
{
    // _view is not cleared here; OnHideHandler does that, also when something else hides the view.
    if (_view)
        _viewsSystem->Hide(_view);
}

void EnableObjectivesButtonController::OnHideHandler(Ref<Views::IView> view)
{
    view->OnHide.Remove(this, &EnableObjectivesButtonController::OnHideHandler);
    _view = nullptr;
}
} // namespace Game::Controllers
