/*
 * Switches the world camera between the cinematic rig and the player. SetCameraActive stores the
 * state and raises an event; the controller answers by switching the rig and, when the cinematic
 * ends, resetting the camera. The field of view it restores is the one read when the controller
 * was enabled.
 */
#include "ui/cinematic/CinematicCameraModel.h"

#include "core/controllers/IController.h"
#include "core/Order.h"
#include "engine/camera/Camera.h"
#include "engine/object/Injected.h"

namespace Game::Models
{
REGISTER_TYPE(CinematicCameraModel, Order::Model)

void CinematicCameraModel::Init()
{
    _playerCameraFOV = _worldCamera->fieldOfView;
}

void CinematicCameraModel::SetCameraActive(bool isActive)
{
    _cameraActive = isActive;
    OnActiveChanged();
}

void CinematicCameraModel::Describe(Fields& fields)
{
    fields("_cinematicBrain", _rig);
    fields("_worldCamera", _worldCamera);
}
} // namespace Game::Models

namespace Game::Controllers
{
using Models::CinematicCameraModel;

// Hands the world camera to the cinematics' rig, and back to the player as it was.
class CinematicCameraController : public Core::Controllers::Controller
{
public:
    void Enable() override
    {
        Listen(_model->OnActiveChanged, &CinematicCameraController::OnActiveChanged);
        _model->Init();
    }

private:
    void OnActiveChanged()
    {
        // The rig is switched off before the camera is reset below.
        if (_model->Rig())
            _model->Rig()->SetEnabled(_model->CameraActive());
        if (_model->CameraActive())
            return;
        Camera& camera = *_model->WorldCamera();
        // The camera returns to its parent's origin, wherever the cinematic left it.
        camera.GetTransform().SetLocalPosition({0, 0, 0});
        camera.GetTransform().SetLocalRotation(Quaternion(1, 0, 0, 0));
        camera.fieldOfView = _model->PlayerCameraFOV();
    }

    Injected<CinematicCameraModel> _model;
};
REGISTER_TYPE(CinematicCameraController)
} // namespace Game::Controllers
