/*
 * Turns the outcome of the free space check into two popups, a warning and a request to leave. The
 * check runs when the environment has loaded, and again when the application gains focus or
 * resumes; the model's events then lead back here to open a popup. An open popup is held in a
 * reference of its own, which blocks a second one of its kind until the hide handler clears it.
 */
#include "control/scenes/PlayerScenesModel.h"
#include "core/controllers/IController.h"
#include "core/update/UpdateModels.h"
#include "engine/object/Injected.h"
#include "persistence/space/EnoughSpaceModel.h"
#include "ui/views/ViewsSystem.h"

namespace Game::Controllers
{
using Models::ApplicationCallbacksModel;
using Models::EnoughSpaceModel;
using Models::PlayerScenesModel;
using Views::IView;

// Tells the player that the device is getting full, and has them leave when it is: at most one popup of each kind.
class EnoughSpaceController : public Core::Controllers::Controller
{
public:
    void Enable() override
    {
        Listen(_enoughSpaceModel->OnNotEnoughSpace, &EnoughSpaceController::OnNotEnoughSpace);
        Listen(_enoughSpaceModel->OnNotEnoughSpaceCritical, &EnoughSpaceController::OnNotEnoughSpaceCritical);
        Listen(_playerScenesModel->OnEnvironmentLoaded, &EnoughSpaceController::CheckSpace);
        Listen(_applicationCallbacksModel->ApplicationFocus, &EnoughSpaceController::OnFocus);
        Listen(_applicationCallbacksModel->ApplicationPause, &EnoughSpaceController::OnPause);
    }
    void Disable() override
    {
        if (!_viewsSystem)
            return;
        _viewsSystem->Hide(_warning);
        _viewsSystem->Hide(_exit);
    }

private:
    void OnNotEnoughSpace(float)
    {
        if (Open(_warning, ViewConfigID::NoSpaceForSavePopup, &EnoughSpaceController::OnHideWarning))
            _enoughSpaceModel->ShowNotEnoughSpaceView();
    }
    void OnNotEnoughSpaceCritical(float)
    {
        if (Open(_exit, ViewConfigID::NoSpaceForSaveExitConfig, &EnoughSpaceController::OnHideExit))
            _enoughSpaceModel->ShowNotEnoughSpaceCriticalView();
    }
    bool Open(Ref<IView>& view, ViewConfigID id, void (EnoughSpaceController::*onHide)(Ref<IView>))
    {
        // A held view means that this popup is still open, so a focus and a resume in quick
        // succession open only one. Returning false also keeps the model from announcing the same
        // popup twice.
        if (view)
            return false;
        // If no view comes back, the reference stays empty, and the next failed check tries again.
        view = _viewsSystem->Show(id);
        if (view)
            view->OnHide.Add(this, onHide);
        return static_cast<bool>(view);
    }
    void OnHideWarning(Ref<IView> view)
    {
        // Open adds the handler on each showing, so it is taken off here; a view object that is
        // shown again would otherwise carry it twice.
        view->OnHide.Remove(this, &EnoughSpaceController::OnHideWarning);
        _warning = nullptr;
    }
    void OnHideExit(Ref<IView> view)
    {
        view->OnHide.Remove(this, &EnoughSpaceController::OnHideExit);
        _exit = nullptr;
    }

    void CheckSpace() { _enoughSpaceModel->HasEnoughSpace(); } // the events open the popups
    void OnFocus(bool hasFocus)
    {
        if (hasFocus)
            Refresh();
    }
    void OnPause(bool isPaused)
    {
        if (!isPaused)
            Refresh();
    }
    // The player may have made room meanwhile.
    void Refresh()
    {
        bool isCritical;
        _enoughSpaceModel->HasEnoughSpace(isCritical);
        // Only the exit popup is withdrawn here. With limits of 50 and 200 megabytes and 100 free,
        // the exit popup closes, while the check above has asked for the warning.
        if (!isCritical)
            _viewsSystem->Hide(_exit);
    }

    Injected<EnoughSpaceModel> _enoughSpaceModel;
    Injected<PlayerScenesModel> _playerScenesModel;
    Injected<Views::ViewsSystem> _viewsSystem;
    Injected<ApplicationCallbacksModel> _applicationCallbacksModel;
    Ref<IView> _warning;
    Ref<IView> _exit;
};
REGISTER_TYPE(EnoughSpaceController)
} // namespace Game::Controllers
