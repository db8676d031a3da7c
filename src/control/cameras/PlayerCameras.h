#pragma once

#include "engine/object/Event.h"
#include "engine/scene/Component.h"

class Camera;
class CameraBrain;

// The camera through which the player sees the world. It is hidden while another shows something else.
class PlayerCameras : public Component
{
public:
    void ShowAllCameras() { SetIsVisibleCameras(true); }
    void HideAllCameras() { SetIsVisibleCameras(false); }
    void SetIsVisibleCameras(bool isVisible);
    Ref<Camera> CameraWorld() const { return _cameraWorld; }
    Ref<CameraBrain> Brain() const { return _brain; }

    void Describe(Fields& fields) override;

private:
    Ref<Camera> _cameraWorld;
    Ref<CameraBrain> _brain;
};

namespace Game::Models
{
// Names the camera that shows the world now.
class WorldCameraModel : public Component
{
public:
    Ref<Camera> WorldCamera;
    Ref<Camera> DefaultWorldCamera;
    Event<> OnChangeCamera;

    void SetCamera(Ref<Camera> camera);
    void ResetCamera() { OnChangeCamera(); }

    void Describe(Fields& fields) override;
};
} // namespace Game::Models
