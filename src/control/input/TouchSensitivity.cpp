/*
 * Keeps a touchpad's sensitivity equal to the product of the player's setting, a factor for the
 * picture quality and a constant. The controller listens to the quality and touchpad models and
 * passes their values on through ITouchSensitivity. The setters only store them, and Update writes
 * the product to the touchpad, so a change reaches it at the next Update.
 */
#include "control/input/TouchSensitivity.h"

#include "control/input/TouchControls.h"
#include "control/input/TouchpadModel.h"
#include "core/ModelsSystem.h"
#include "engine/time/Time.h"
#include "ui/quality/QualityModel.h"

using Game::Models::QualityModel;
using Game::Models::TouchpadModel;

REGISTER_TYPE(TouchSensitivity)

void TouchSensitivity::SetResolutionPreset(SensativityPreset preset)
{
    // A preset other than Low or Mid gets highPreset.
    sensitivityModifier = preset == SensativityPreset::Low   ? lowPreset
                          : preset == SensativityPreset::Mid ? midPreset
                                                             : highPreset;
}

void TouchSensitivity::Update()
{
    // A finger's travel turns the view equally far at every frame rate, and not at all while time stands still.
    constexpr float factor = 100 / 60.0f;
    // With the setting at 0.5 and the default midPreset of 1.2 this gives 0.5 * 1.2 * 1.667 = 1.
    touchpad->sensitivity = Time::DeltaTime() > 0 ? sensitivity * sensitivityModifier * factor : 0;
}

void TouchSensitivity::Describe(Fields& fields)
{
    fields("touchpad", touchpad);
    fields("lowPreset", lowPreset);
    fields("midPreset", midPreset);
    fields("highPreset", highPreset);
}

// Hands the player's settings to the TouchSensitivity on its object.
class TouchSensitivityController : public Component
{
public:
    void OnEnable() override
    {
        _touchSensitivity = GetComponent<ITouchSensitivity>();
        _qualityModel = Core::Model<QualityModel>();
        _touchpadModel = Core::Model<TouchpadModel>();
        Listen(_qualityModel->OnChangeQuality, &TouchSensitivityController::ApplyPreset);
        Listen(_touchpadModel->OnSensativityModificatorChanged, &TouchSensitivityController::ApplySetting);
        // The events report only later changes, so the current values are fetched once here. Their
        // order doesn't matter, as each sets its own factor.
        ApplySetting();
        ApplyPreset();
    }

private:
    void ApplySetting() { _touchSensitivity->SetSensitivity(_touchpadModel->SensativityModificator()); }
    void ApplyPreset()
    {
        const QualityID quality = _qualityModel->QualityID();
        _touchSensitivity->SetResolutionPreset(
            quality == QualityID::Low      ? SensativityPreset::Low
            : quality == QualityID::Medium ? SensativityPreset::Mid
                                           : SensativityPreset::High);
    }

    Ref<ITouchSensitivity> _touchSensitivity;
    Ref<QualityModel> _qualityModel;
    Ref<TouchpadModel> _touchpadModel;
};
REGISTER_TYPE(TouchSensitivityController)
