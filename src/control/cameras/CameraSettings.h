#pragma once

#include "engine/scene/Component.h"

class FreeLookCamera;

namespace Vantor3D
{
// Sets up the cameras that circle the player, and tells which one is in use.
class CameraSettings : public Component
{
public:
    NAMED_ENUM_IN_CLASS(InputChoice, KeyboardAndMouse, Controller)
    struct InvertSettings
    {
        bool invertX = false, invertY = false;
        void Describe(Fields& fields);
    };

    Ref<Transform> follow, lookAt;
    InputChoice inputChoice = InputChoice::KeyboardAndMouse;
    InvertSettings keyboardAndMouseInvertSettings, controllerInvertSettings;
    bool allowRuntimeCameraSettingsChanges = false;

    Ref<FreeLookCamera> Current() const;
    // Puts the camera behind its target at once, as after a teleport.
    void LookAhead();

    void Awake() override { UpdateCameraSettings(); }
    void OnEnable() override;
    void Update() override;
    void Describe(Fields& fields) override;

private:
    void UpdateCameraSettings();
    void Cut();

    Ref<FreeLookCamera> keyboardAndMouseCamera, controllerCamera;
};
} // namespace Vantor3D
