/*
 * Switches the world camera on and off, announces which camera shows the world, and sets how far
 * the view reaches. WorldCameraModel stores the camera before it raises its event, so listeners
 * that read the field find the new one. PlayerFOV works out the distance afresh at each event, so
 * repeated events do no harm.
 */
#include "control/cameras/PlayerCameras.h"

#include "control/scenes/PlayerScenesModel.h"
#include "core/ids/EnvironmentSceneID.h"
#include "core/ModelsSystem.h"
#include "core/Order.h"
#include "engine/camera/Camera.h"
#include "engine/camera/CameraBrain.h"

REGISTER_TYPE(PlayerCameras, Order::Model)

void PlayerCameras::SetIsVisibleCameras(bool isVisible)
{
    _cameraWorld->GetGameObject().SetActive(isVisible);
}

void PlayerCameras::Describe(Fields& fields)
{
    fields("_cameraWorld", _cameraWorld);
    fields("_brain", _brain);
}

namespace Game::Models
{
REGISTER_TYPE(WorldCameraModel, Order::Model)

void WorldCameraModel::SetCamera(Ref<Camera> camera)
{
    // ResetCamera raises the same event without touching this field, so the event alone doesn't
    // prove that the camera is another one.
    WorldCamera = camera;
    OnChangeCamera();
}

void WorldCameraModel::Describe(Fields& fields)
{
    fields("WorldCamera", WorldCamera);
    fields("DefaultWorldCamera", DefaultWorldCamera);
}
} // namespace Game::Models

// Sets how far the player can see, which depends on the place.
class PlayerFOV : public Component
{
public:
    void OnEnable() override
    {
        // Has to come first, as SetFarClip reads the model through this field.
        _scenes = Core::Model<Game::Models::PlayerScenesModel>();
        Listen(_scenes->OnEnvironmentChange, &PlayerFOV::SetFarClip);
        Listen(_scenes->OnPreEnvironmentLoaded, &PlayerFOV::SetFarClip); // the place may have changed again
        SetFarClip();                                                    // the game may begin in any place
    }
    void Describe(Fields& fields) override
    {
        fields("_camera", _camera);
        fields("_farClip", _farClip);
        fields("_waterfallFarClip", _waterfallFarClip);
    }

private:
    void SetFarClip()
    {
        // Only the waterfall differs: with the defaults the view ends at 200 there and at 125 in
        // any other place.
        const bool isWaterfall = _scenes->ActiveEnvironmentSceneID() == EnvironmentSceneID::Waterfall;
        _camera->farClip = isWaterfall ? _waterfallFarClip : _farClip;
    }

    Ref<Camera> _camera;
    float _farClip = 125;
    float _waterfallFarClip = 200;
    Ref<Game::Models::PlayerScenesModel> _scenes;
};
REGISTER_TYPE(PlayerFOV)
