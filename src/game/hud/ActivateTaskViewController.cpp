/*
 * Decides when the task view is shown, by giving ViewEnableController a view id and a condition
 * taken from TaskViewModel. Changes of that model and the two revival events make it decide again.
 */
#include "core/ids/ViewConfigID.h"
#include "ui/messages/TaskView.h"
#include "ui/messages/TaskViewModel.h"
#include "ui/views/ViewEnableController.h"
#include "vitals/death/PlayerDeathModel.h"

namespace Game::Controllers
{
class ActivateTaskViewController : public ViewEnableController<Views::TaskView>
{
public:
    void Enable() override
    {
        // The events report later changes alone, so the state at the time of enabling is applied
        // here.
        UpdateViewVisible();
        Listen(_viewModel->OnShowChanged, &ActivateTaskViewController::UpdateViewVisible);
        Listen(_playerDeathModel->OnRevival, &ActivateTaskViewController::UpdateViewVisible);
        Listen(_playerDeathModel->OnRevivalPrelim, &ActivateTaskViewController::UpdateViewVisible);
    }

protected:
    enum ViewConfigID ViewConfigID() const override { return ViewConfigID::TaskViewConfig; }
    bool IsCanShow() const override { return _viewModel->IsShow(); }

private:
    Injected<Models::TaskViewModel> _viewModel;
    Injected<Models::PlayerDeathModel> _playerDeathModel;
};
REGISTER_TYPE(ActivateTaskViewController)
} // namespace Game::Controllers
