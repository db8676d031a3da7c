#include "core/ids/Ids.h"
#include "core/Order.h"
#include "ui/messages/TaskView.h"
#include "ui/messages/TaskViewModel.h"
#include "ui/views/ViewControllerBase.h"

namespace Game::Models
{
REGISTER_TYPE(TaskViewModel, Order::Model)
} // namespace Game::Models

namespace Game::Views
{
// A new message slides out with the old line and in with the new one.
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
        UpdateView();
    }

private:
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
        View()->SetCountField("");
        View()->SetFillAmount(0, false);
        View()->PlayShowAnimation();
    }
    void OnShowFillChanged() { View()->ShowFill(_viewModel->ShowFill()); }
    void OnFillAmountChanged() { View()->SetFillAmount(_viewModel->FillAmount(), true); }
    void OnIconChanged() { View()->SetIcon(_viewModel->Icon()); }
    void OnCountFieldChanged() { View()->SetCountField(_viewModel->Count()); }

    Injected<Models::TaskViewModel> _viewModel;
};
REGISTER_TYPE(TaskViewController)
} // namespace Game::Views
