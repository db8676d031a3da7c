#include "core/ids/Ids.h"
#include "core/Order.h"
#include "ui/messages/TaskView.h"
#include "ui/messages/TaskViewModel.h"
#include "ui/views/state/ViewsStateModel.h"
#include "ui/views/ViewControllerBase.h"

namespace Game::Models
{
REGISTER_TYPE(TaskViewModel, Order::Model)
} // namespace Game::Models

namespace Game::Views
{
// When the message changes, the line slides out with the old text and in with the new one.
class TaskViewController : public ViewControllerBase<TaskView>
{
protected:
    void Show() override
    {
        Listen(_viewModel->OnMessageChanged, &TaskViewController::UpdateMessage);
        Listen(_viewModel->OnShowFillChanged, &TaskViewController::OnShowFillChanged);
        Listen(_viewModel->OnFillAmountChanged, &TaskViewController::OnFillAmountChanged);
        Listen(_viewModel->OnIconChanged, &TaskViewController::OnIconChanged);
        Listen(_viewModel->OnCountFieldChanged, &TaskViewController::OnCountFieldChanged);
        Listen(View()->OnHideAnimationEnd, &TaskViewController::UpdateView);
        Listen(_viewsStateModel->OnIsHUDBlockedChanged, &TaskViewController::MakeRoom);
        MakeRoom();
        UpdateView();
    }

private:
    void MakeRoom() { View()->SetIsAboveWindow(_viewsStateModel->WindowOrPopupOpened()); }
    void UpdateMessage()
    {
        _isLeaving = View()->IsShowing();
        if (_isLeaving)
            View()->PlayHideAnimation();
        else
            UpdateView();
    }
    void UpdateView()
    {
        _isLeaving = false;
        View()->SetMessage(_viewModel->Message());
        View()->SetFillAmount(_viewModel->FillAmount(), false);
        OnIconChanged();
        OnShowFillChanged();
        OnCountFieldChanged();
        View()->PlayShowAnimation();
    }
    void OnShowFillChanged()
    {
        if (!_isLeaving)
            View()->ShowFill(_viewModel->ShowFill());
    }
    void OnFillAmountChanged()
    {
        if (!_isLeaving)
            View()->SetFillAmount(_viewModel->FillAmount(), true);
    }
    void OnIconChanged()
    {
        if (!_isLeaving)
            View()->SetIcon(_viewModel->Icon());
    }
    void OnCountFieldChanged()
    {
        if (!_isLeaving)
            View()->SetCountField(_viewModel->Count());
    }

    bool _isLeaving = false; // the old line slides out, and what the model says belongs to the new one
    Injected<Models::TaskViewModel> _viewModel;
    Injected<Models::ViewsStateModel> _viewsStateModel;
};
REGISTER_TYPE(TaskViewController)
} // namespace Game::Views
