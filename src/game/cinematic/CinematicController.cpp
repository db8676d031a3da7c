/*
 * Switches the game into and out of cinematic mode as the cinematic model announces start and end.
 * OnStart() and OnEnd() mirror each other across cameras, views, input and damage, and the model's
 * CinematicStarted flag keeps them paired: a second start or a stray end does nothing. A change
 * added to one of them needs its counterpart in the other.
 */
#include "base/building/BuildingModeModel.h"
#include "control/cameras/PlayerCameras.h"
#include "control/input/TouchpadModel.h"
#include "control/player/PlayerMovementModel.h"
#include "control/scenes/PlayerScenesModel.h"
#include "core/controllers/IController.h"
#include "engine/object/Injected.h"
#include "ui/cinematic/CinematicCameraModel.h"
#include "ui/cinematic/CinematicModel.h"
#include "ui/views/state/ViewsLayerModels.h"
#include "vitals/health/PlayerHealthModel.h"

namespace Game::Controllers
{
using Models::CinematicModel;

// Suspends the player during a cinematic: no views, no controls, no damage.
class CinematicController : public Core::Controllers::Controller
{
public:
    void Enable() override
    {
        Listen(_cinematicModel->OnStartCinematic, &CinematicController::OnStart);
        Listen(_cinematicModel->OnEndCinematic, &CinematicController::OnEnd);
        Listen(_playerScenesModel->OnEnvironmentChange, &CinematicController::OnEnd); // cinematics end with their scene
    }

private:
    void OnStart()
    {
        if (_cinematicModel->CinematicStarted())
            return;
        _cinematicModel->SetCinematicStarted(true);
        _cinematicCameraModel->SetCameraActive(true);
        _viewsSystemCameraModel->SetVisible(false);
        SetInputBlocked(true);
        // Must be read before the flag is changed. If the player was already invulnerable,
        // _godMode is true and neither start nor end touches the setting, so that protection
        // outlasts the cinematic.
        _godMode = _playerHealthModel->IsCantRecieveDamage;
        if (!_godMode)
            _playerHealthModel->CantRecieveDamage(true);
        LeaveBuildingMode();
    }
    void OnEnd()
    {
        // The environment change calls this even when no cinematic runs. Without the check it
        // would lift input blocks and use a stale _godMode.
        if (!_cinematicModel->CinematicStarted())
            return;
        _cinematicCameraModel->SetCameraActive(false);
        _playerCameras->ShowAllCameras();
        _viewsSystemCameraModel->SetVisible(true);
        SetInputBlocked(false);
        if (!_godMode)
            _playerHealthModel->CantRecieveDamage(false);
        LeaveBuildingMode();
        _cinematicModel->SetCinematicStarted(false);
    }
    // Start and end go through the same three calls, so whatever is blocked is also released.
    // Movement and views are told who blocks them, so both calls must come from the same object.
    void SetInputBlocked(bool isBlocked)
    {
        _playerMovementModel->SetBlockPlayerMovement(this, isBlocked);
        _touchpadModel->SetBlockRotation(isBlocked);
        _viewsInputModel->BlockInput(this, isBlocked);
    }
    void LeaveBuildingMode()
    {
        if (_buildingModeModel->BuildingActive())
            _buildingModeModel->SetBuildingActive(false);
    }

    Injected<CinematicModel> _cinematicModel;
    Injected<Models::PlayerScenesModel> _playerScenesModel;
    Injected<PlayerCameras> _playerCameras;
    Injected<Models::CinematicCameraModel> _cinematicCameraModel;
    Injected<Models::ViewsSystemCameraModel> _viewsSystemCameraModel;
    Injected<Models::ViewsInputModel> _viewsInputModel;
    Injected<Models::PlayerMovementModel> _playerMovementModel;
    Injected<Models::TouchpadModel> _touchpadModel;
    Injected<Models::PlayerHealthModel> _playerHealthModel;
    Injected<Models::BuildingModeModel> _buildingModeModel;
    bool _godMode = false; // the player was already invulnerable before
};
REGISTER_TYPE(CinematicController)
} // namespace Game::Controllers
