#include "core/ids/ViewConfigID.h"
#include "ui/settings/SettingsView.h"
#include "ui/views/ViewControllerBase.h"
#include "vitals/health/AliveHudController.h"

namespace Game::Controllers
{
class SettingsButtonController : public AliveHudController<Views::SettingsButtonView, ViewConfigID::SettingsButton>
{
};
REGISTER_TYPE(SettingsButtonController)
} // namespace Game::Controllers

namespace Game::Views
{
class SettingsButtonViewController : public ViewControllerBase<SettingsButtonView>
{
protected:
    void Show() override { Listen(View()->OnDown, &SettingsButtonViewController::OpenSettings); }

private:
    void OpenSettings() { _viewsSystem->Show(ViewConfigID::Settings); }

    Injected<ViewsSystem> _viewsSystem;
};
REGISTER_TYPE(SettingsButtonViewController)
} // namespace Game::Views
