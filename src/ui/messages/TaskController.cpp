#include "core/ids/ViewConfigID.h"
#include "core/Order.h"
#include "ui/messages/TaskView.h"
#include "ui/messages/TaskViewModel.h"
#include "ui/views/ViewControllerBase.h"
#include "ui/views/ViewEnableController.h"
#include "vitals/death/PlayerDeathModel.h"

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

namespace Game::Controllers
{
class ActivateTaskViewController : public ViewEnableController<Views::TaskView>
{
public:
    void Enable() override
    {
        UpdateViewVisible();
        Listen(_viewModel->OnShowChanged, &ActivateTaskViewController::Update);
        Listen(_playerDeathModel->OnRevival, &ActivateTaskViewController::Update);
        Listen(_playerDeathModel->OnRevivalPrelim, &ActivateTaskViewController::Update);
    }
    void Disable() override {}
    void Destroy() override {}

protected:
    enum ViewConfigID ViewConfigID() const override { return ViewConfigID::TaskViewConfig; }
    bool IsCanShow() const override { return _viewModel->IsShow(); }

private:
    void Update() { UpdateViewVisible(); }

    Injected<Models::TaskViewModel> _viewModel;
    Injected<Models::PlayerDeathModel> _playerDeathModel;
};
REGISTER_TYPE(ActivateTaskViewController)
} // namespace Game::Controllers
