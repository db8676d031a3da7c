#pragma once

#include "engine/object/Event.h"
#include "engine/scene/Component.h"

class Camera;

namespace Game::Models
{
// The camera rig that shows cinematics, and whether it has the world camera.
class CinematicCameraModel : public Component
{
public:
    void Init(); // remembers the player's camera settings
    float PlayerCameraFOV() const { return _playerCameraFOV; }
    bool CameraActive() const { return _cameraActive; }
    void SetCameraActive(bool isActive);
    Event<> OnActiveChanged; // raised by each write, changed or not

    const Ref<Component>& Rig() const { return _rig; } // none in scenes without cinematics
    const Ref<Camera>& WorldCamera() const { return _worldCamera; }
    void Describe(Fields& fields) override;

private:
    Ref<Component> _rig;
    Ref<Camera> _worldCamera;
    float _playerCameraFOV = 60;
    bool _cameraActive = false;
};
} // namespace Game::Models
