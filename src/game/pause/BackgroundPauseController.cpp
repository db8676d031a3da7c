/*
 * Reacts to the application losing focus or being paused by showing the settings view. Both
 * callbacks lead to OpenSettings, which first checks that the view isn't already up and that
 * nothing in IsBusy forbids it. Whether the view is up is tracked through the events of
 * ViewsSystem, so it is also known when something else opened it.
 */
#include "core/controllers/IController.h"
#include "core/ids/ViewConfigID.h"
#include "core/update/UpdateModels.h"
#include "engine/object/Injected.h"
#include "services/adverts/AdvertisementsModel.h"
#include "services/purchases/PurchasesModel.h"
#include "ui/cinematic/CinematicModel.h"
#include "ui/views/ViewsSystem.h"
#include "vitals/health/PlayerHealthModel.h"

namespace Game::Controllers
{
using Models::ApplicationCallbacksModel;

// Opens the settings when the player leaves the game, so that the game is paused when they come back. Some situations,
// such as purchases and adverts, must not be interrupted.
class BackgroundPauseController : public Core::Controllers::Controller
{
public:
    void Enable() override
    {
        Listen(_viewsSystem->OnBeginShow, ViewConfigID::Settings, &BackgroundPauseController::OnBeginShowSettings);
        Listen(_viewsSystem->OnEndHide, ViewConfigID::Settings, &BackgroundPauseController::OnEndHideSettings);
        // One departure may raise both callbacks. The second finds _isShowing set and does
        // nothing.
        Listen(_applicationCallbacksModel->ApplicationPause, &BackgroundPauseController::OnPause);
        Listen(_applicationCallbacksModel->ApplicationFocus, &BackgroundPauseController::OnFocus);
    }

private:
    // Set at the beginning of showing and cleared at the end of hiding, so the settings aren't
    // requested again while they are still appearing or going away.
    void OnBeginShowSettings() { _isShowing = true; }
    void OnEndHideSettings() { _isShowing = false; }

    void OnPause(bool isPaused)
    {
        if (isPaused)
            OpenSettings();
    }
    void OnFocus(bool hasFocus)
    {
        // Coming back does nothing: the settings stay open until they are closed in the usual way.
        if (!hasFocus)
            OpenSettings();
    }
    void OpenSettings()
    {
        if (!_isShowing && !IsBusy())
            _viewsSystem->Show(ViewConfigID::Settings);
    }
    // Evaluated at the moment of leaving. If one of these holds, the request is dropped and not
    // made up for later, so a new situation that must not be covered by the settings belongs in
    // this list.
    bool IsBusy() const
    {
        return _purchasesModel->IsPurchasing() || _advertisementsModel->IsVideoInProcess() ||
               _playerHealthModel->IsDead() || _viewsSystem->IsShow(ViewConfigID::GameSparksAccount) ||
               _viewsSystem->IsShow(ViewConfigID::GameSparksStart) ||
               _viewsSystem->IsShow(ViewConfigID::NoSpaceForSaveExitConfig) ||
               _viewsSystem->IsShow(ViewConfigID::ScenesTransition) || _cinematicModel->CinematicStarted();
    }

    Injected<Models::PlayerHealthModel> _playerHealthModel;
    Injected<Models::PurchasesModel> _purchasesModel;
    Injected<Views::ViewsSystem> _viewsSystem;
    Injected<ApplicationCallbacksModel> _applicationCallbacksModel;
    Injected<Models::CinematicModel> _cinematicModel;
    Injected<Models::AdvertisementsModel> _advertisementsModel;
    bool _isShowing = false;
};
REGISTER_TYPE(BackgroundPauseController)
} // namespace Game::Controllers
