/*
 * Sets up two orbiting cameras, one for each kind of input, and turns the view by the player's
 * input. CameraSettings hands both cameras their targets and axis directions and picks one by
 * priority, while CameraController feeds speeds to the axes of its own freeLook camera.
 */
#include "control/cameras/CameraSettings.h"

#include "control/cameras/UpdateFollow.h"
#include "control/input/PlayerInput.h"
#include "control/player/PlayerEventHandler.h"
#include "core/Order.h"
#include "engine/camera/VirtualCamera.h"
#include "engine/time/Time.h"

namespace Vantor3D
{
REGISTER_TYPE(CameraSettings)
REGISTER_TYPE(UpdateFollow)

Ref<FreeLookCamera> CameraSettings::Current() const
{
    return inputChoice == InputChoice::KeyboardAndMouse ? keyboardAndMouseCamera : controllerCamera;
}

void CameraSettings::LookAhead()
{
    const Ref<FreeLookCamera> camera = Current();
    // The angle is set before Snap, so that the jump already ends behind the target. Only the
    // camera in use is turned.
    camera->x.value = follow->EulerAngles().y;
    camera->Snap();
}

// The camera follows a player who is put elsewhere by itself; callers only have to turn it, if they want that.
void CameraSettings::OnEnable()
{
    // The object to follow must be the one that carries the PlayerEventHandler.
    Listen(follow->GetComponent<Sundrift::PlayerEventHandler>()->OnPlaced, &CameraSettings::Cut);
}

void CameraSettings::Cut()
{
    Current()->Snap();
}

void CameraSettings::Update()
{
    // Without this flag the settings count only once, in Awake, and a later change of inputChoice
    // leaves the priorities as they are.
    if (allowRuntimeCameraSettingsChanges)
        UpdateCameraSettings();
}

void CameraSettings::UpdateCameraSettings()
{
    const auto setUp = [this](const Ref<FreeLookCamera>& camera, const InvertSettings& invert)
    {
        // Either camera may be left out here, but Cut and LookAhead need the current one.
        if (!camera)
            return;
        camera->follow = follow;
        camera->lookAt = lookAt;
        camera->x.isInverted = invert.invertX;
        camera->y.isInverted = invert.invertY;
        // With InputChoice::Controller the controller's camera gets 1 and the other 0.
        camera->priority = camera == Current() ? 1 : 0;
    };
    setUp(keyboardAndMouseCamera, keyboardAndMouseInvertSettings);
    setUp(controllerCamera, controllerInvertSettings);
}

void CameraSettings::InvertSettings::Describe(Fields& fields)
{
    fields("invertX", invertX);
    fields("invertY", invertY);
}

void CameraSettings::Describe(Fields& fields)
{
    fields("follow", follow);
    fields("lookAt", lookAt);
    fields("keyboardAndMouseCamera", keyboardAndMouseCamera);
    fields("controllerCamera", controllerCamera);
    fields("inputChoice", inputChoice);
    fields("keyboardAndMouseInvertSettings", keyboardAndMouseInvertSettings);
    fields("controllerInvertSettings", controllerInvertSettings);
    fields("allowRuntimeCameraSettingsChanges", allowRuntimeCameraSettingsChanges);
}
} // namespace Vantor3D

namespace Game::ThirdPerson::Camera
{
// Turns the view by the player's input.
class CameraController : public Component
{
public:
    void Update() override
    {
        // The input is the turn for this frame, but the camera's axes take speeds.
        const float time = Time::DeltaTime();
        // A turn of 3 in a frame of 0.02 seconds becomes a speed of 150. While time stands still
        // there is nothing to divide by, so the speed is 0.
        const Vector2 speed = time > 0 ? PlayerInput::Instance()->CameraInput() / time : Vector2(0, 0);
        freeLook->x.input = speed.x;
        freeLook->y.input = speed.y;
    }
    void Describe(Fields& fields) override { fields("freeLook", freeLook); }

private:
    Ref<FreeLookCamera> freeLook;
};
REGISTER_TYPE(CameraController, Order::GameUpdate + 1)
} // namespace Game::ThirdPerson::Camera
