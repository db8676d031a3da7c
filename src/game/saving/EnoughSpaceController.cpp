/*
 * Turns the events of the space and storage models into two popups, a warning and an exit view,
 * each held in a reference that is null while it is closed. Open fills such a reference and the
 * OnHide handlers empty it, which prevents a second copy. The flags remember what the player has
 * been told, and the good events reset them. Loading an environment or returning to the game
 * checks the space again.
 */
#include "control/scenes/PlayerScenesModel.h"
#include "core/controllers/IController.h"
#include "core/ids/LocalizationKeyID.h"
#include "core/ids/ViewConfigID.h"
#include "core/update/UpdateModels.h"
#include "engine/object/Injected.h"
#include "persistence/space/EnoughSpaceModel.h"
#include "persistence/StorageModel.h"
#include "ui/localization/LocalizationModel.h"
#include "ui/popups/NoSpacePopups.h"
#include "ui/views/ViewsSystem.h"

namespace Game::Controllers
{
using Models::ApplicationCallbacksModel;
using Models::EnoughSpaceModel;
using Models::PlayerScenesModel;
using Views::IView;

// Warns the player when the device is getting full or saving fails, and makes them leave the game when the device is
// full. Each warning is repeated only after the problem was solved in between.
class EnoughSpaceController : public Core::Controllers::Controller
{
public:
    void Enable() override
    {
        Listen(_enoughSpaceModel->OnEnoughSpace, &EnoughSpaceController::OnEnoughSpace);
        Listen(_enoughSpaceModel->OnNotEnoughSpace, &EnoughSpaceController::OnNotEnoughSpace);
        Listen(_enoughSpaceModel->OnNotEnoughSpaceCritical, &EnoughSpaceController::OnNotEnoughSpaceCritical);
        Listen(_storageModel->OnSaveFailed, &EnoughSpaceController::OnSaveFailed);
        Listen(_storageModel->OnSaveChanged, &EnoughSpaceController::OnSaveChanged);
        Listen(_playerScenesModel->OnEnvironmentLoaded, &EnoughSpaceController::CheckSpace);
        Listen(_applicationCallbacksModel->ApplicationFocus, &EnoughSpaceController::OnFocus);
        Listen(_applicationCallbacksModel->ApplicationPause, &EnoughSpaceController::OnPause);
    }
    void Disable() override
    {
        // The views system may already be gone when the controller is disabled.
        if (!_viewsSystem)
            return;
        _viewsSystem->Hide(_warning);
        _viewsSystem->Hide(_exit);
    }

private:
    void OnEnoughSpace() { _isLittleSpaceKnown = false; }
    void OnNotEnoughSpace(float)
    {
        // The flag is set even if the warning can't be opened, for example because it is already
        // up for a failed save. The shortage then counts as known until there is enough space or
        // it becomes critical.
        if (!std::exchange(_isLittleSpaceKnown, true) && OpenWarning())
            _enoughSpaceModel->ShowNotEnoughSpaceView();
    }
    void OnNotEnoughSpaceCritical(float)
    {
        // Going from critical back to merely little space is worth a new warning.
        _isLittleSpaceKnown = false;
        if (Open(_exit, ViewConfigID::NoSpaceForSaveExitConfig, &EnoughSpaceController::OnHideExit))
            _enoughSpaceModel->ShowNotEnoughSpaceCriticalView();
    }
    // Clears both flags together, so that the next failure is told again.
    void OnSaveChanged() { _isFailing = _isFailureKnown = false; }
    void OnSaveFailed()
    {
        // Remembered even when the popup has to wait: CheckSpace tells it once the environment is
        // loaded.
        _isFailing = true;
        if (!_playerScenesModel->SceneLoading()) // a popup would stop time behind the loading view
            TellFailure();
    }
    void TellFailure()
    {
        bool isCritical;
        _enoughSpaceModel->HasEnoughSpace(isCritical);
        // The order matters, as OpenWarning opens the popup and so must come last. When space is
        // critical or the warning is already up, _isFailureKnown stays false and the failure can
        // still be told at a later attempt.
        if (isCritical || _isFailureKnown || !OpenWarning())
            return;
        _isFailureKnown = true;
        // Little space and failed saves share one popup, and here its text is replaced. The cast
        // to a reference throws if the view shown for this id is of another type.
        auto& popup = dynamic_cast<Views::NoSpacePopupView&>(*_warning);
        popup.SetTextMessageText(_localizationModel->GetString(LocalizationKeyID::SaveFailedPopUp_Text));
    }
    bool OpenWarning()
    {
        return Open(_warning, ViewConfigID::NoSpaceForSavePopup, &EnoughSpaceController::OnHideWarning);
    }
    bool Open(Ref<IView>& view, ViewConfigID id, void (EnoughSpaceController::*onHide)(Ref<IView>))
    {
        // True is returned only for a popup opened by this very call, so callers don't set up one
        // that is already on screen. If Show gives no view, the reference stays null and a later
        // call may try again.
        if (view)
            return false;
        view = _viewsSystem->Show(id);
        if (view)
            view->OnHide.Add(this, onHide);
        return static_cast<bool>(view);
    }
    void OnHideWarning(Ref<IView> view)
    {
        view->OnHide.Remove(this, &EnoughSpaceController::OnHideWarning);
        // Without this, Open would take the warning for still open and refuse to show it again.
        _warning = nullptr;
    }
    void OnHideExit(Ref<IView> view)
    {
        view->OnHide.Remove(this, &EnoughSpaceController::OnHideExit);
        _exit = nullptr;
    }

    void CheckSpace()
    {
        // TellFailure checks the space itself, so one of the two branches is enough.
        if (_isFailing)
            TellFailure();
        else
            _enoughSpaceModel->HasEnoughSpace(); // raises the events that open the popups
    }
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
    // The player may have freed some space meanwhile.
    void Refresh()
    {
        bool isCritical;
        _enoughSpaceModel->HasEnoughSpace(isCritical);
        // Only the exit view is withdrawn once the space is no longer critical. An open warning
        // stays until it is hidden in another way.
        if (!isCritical)
            _viewsSystem->Hide(_exit);
    }

    Injected<EnoughSpaceModel> _enoughSpaceModel;
    Injected<PlayerScenesModel> _playerScenesModel;
    Injected<Views::ViewsSystem> _viewsSystem;
    Injected<ApplicationCallbacksModel> _applicationCallbacksModel;
    Injected<Core::Storage::StorageModel> _storageModel;
    Injected<Models::LocalizationModel> _localizationModel;
    Ref<IView> _warning;
    Ref<IView> _exit;
    bool _isLittleSpaceKnown = false;
    bool _isFailing = false; // saving has failed
    bool _isFailureKnown = false;
};
REGISTER_TYPE(EnoughSpaceController)
} // namespace Game::Controllers
