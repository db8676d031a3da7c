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
