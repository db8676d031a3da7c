#include "control/input/TouchSensitivity.h"

#include "control/input/TouchControls.h"
#include "control/input/TouchpadModel.h"
#include "core/ModelsSystem.h"
#include "engine/time/Time.h"

using Game::Models::TouchpadModel;

REGISTER_TYPE(TouchSensitivity)

void TouchSensitivity::SetResolutionPreset(SensativityPreset preset)
{
    sensitivityModifier = preset == SensativityPreset::Low   ? lowPreset
                          : preset == SensativityPreset::Mid ? midPreset
                                                             : highPreset;
}

void TouchSensitivity::Update()
{
    // The travel of a finger turns the view as far at every frame rate, and not at all while time stands.
    constexpr float factor = 100 / 60.0f;
    touchpad->sensitivity = Time::DeltaTime() > 0 ? sensitivity * sensitivityModifier * factor : 0;
}

void TouchSensitivity::Describe(Fields& fields)
{
    fields("touchpad", touchpad);
    fields("lowPreset", lowPreset);
    fields("midPreset", midPreset);
    fields("highPreset", highPreset);
}

// Hands the player's setting to the TouchSensitivity on its object.
class TouchSensitivityController : public Component
{
public:
    void OnEnable() override
    {
        _touchpadModel = Core::ModelsSystem::Instance()->Get<TouchpadModel>();
        _touchpadModel->OnSensativityModificatorChanged.Add(this, &TouchSensitivityController::ApplySetting);
    }
    void OnDisable() override
    {
        _touchpadModel.Remove(
            &TouchpadModel::OnSensativityModificatorChanged, this, &TouchSensitivityController::ApplySetting);
    }
    void Start() override
    {
        ApplySetting();
        GetComponent<ITouchSensitivity>()->SetResolutionPreset(SensativityPreset::High);
    }

private:
    void ApplySetting() { GetComponent<ITouchSensitivity>()->SetSensitivity(_touchpadModel->SensativityModificator()); }

    Ref<TouchpadModel> _touchpadModel;
};
REGISTER_TYPE(TouchSensitivityController)
