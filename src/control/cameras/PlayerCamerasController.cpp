/*
 * Chooses which cameras run, from whether a cinematic plays, whether the player is dead and
 * whether windows block the HUD. Both events lead to the same method, which reads the whole state
 * again, so it doesn't matter which of them comes first. The views' camera and the cinematic one
 * take opposite values, while the world's camera may run beside either.
 */
#include "control/cameras/PlayerCameras.h"
#include "core/controllers/IController.h"
#include "engine/camera/Camera.h"
#include "engine/camera/CameraBrain.h"
#include "ui/cinematic/CinematicCameraModel.h"
#include "ui/cinematic/CinematicModel.h"
#include "ui/views/state/ViewsLayerModels.h"
#include "ui/views/state/ViewsStateModel.h"
#include "vitals/health/PlayerHealthModel.h"

namespace Game::Controllers
{
using Models::CinematicModel;
using Models::ViewsStateModel;

// Stops drawing the world while a window covers it. No list contains this, as the game's windows cover only a part.
class PlayerCamerasController : public Core::Controllers::Controller
{
public:
    void Enable() override
    {
        Listen(_viewsStateModel->OnIsHUDBlockedChanged, &PlayerCamerasController::ProcessState);
        Listen(_cinematicModel->OnCinematicActiveStateChanged, &PlayerCamerasController::ProcessState);
    }

private:
    void ProcessState()
    {
        const bool isCinematic = _cinematicModel->CinematicStarted();
        _viewsSystemCameraModel->SetVisible(!isCinematic);
        _cinematicCameraModel->SetCameraActive(isCinematic);
        // Counts only outside a cinematic: for a dead player this is false, yet a cinematic keeps
        // the world drawn.
        const bool isPlayed = !_playerHealthModel->IsDead() && !_viewsStateModel->IsHUDBlocked_ByWindows();
        // The brain and its camera get the same value, so that neither is left on without the
        // other.
        _playerCameras->Brain()->SetEnabled(isCinematic || isPlayed);
        _playerCameras->CameraWorld()->SetEnabled(isCinematic || isPlayed);
    }

    Injected<ViewsStateModel> _viewsStateModel;
    Injected<PlayerCameras> _playerCameras;
    Injected<Models::PlayerHealthModel> _playerHealthModel;
    Injected<CinematicModel> _cinematicModel;
    Injected<Models::ViewsSystemCameraModel> _viewsSystemCameraModel;
    Injected<Models::CinematicCameraModel> _cinematicCameraModel;
};
REGISTER_TYPE(PlayerCamerasController)
} // namespace Game::Controllers
