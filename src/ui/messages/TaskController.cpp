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
        if (View()->IsShowing())
            View()->PlayHideAnimation();
        else
            UpdateView();
    }
    void UpdateView()
    {
        View()->SetMessage(_viewModel->Message());
        View()->SetCountField(_viewModel->Count()); // the model has set it while the old line slid out
        View()->SetFillAmount(_viewModel->FillAmount(), false);
        View()->PlayShowAnimation();
    }
    void OnShowFillChanged() { View()->ShowFill(_viewModel->ShowFill()); }
    void OnFillAmountChanged() { View()->SetFillAmount(_viewModel->FillAmount(), true); }
    void OnIconChanged() { View()->SetIcon(_viewModel->Icon()); }
    void OnCountFieldChanged() { View()->SetCountField(_viewModel->Count()); }

    Injected<Models::TaskViewModel> _viewModel;
    Injected<Models::ViewsStateModel> _viewsStateModel;
};
REGISTER_TYPE(TaskViewController)
} // namespace Game::Views
