/*
 * Ties a panel's buttons and sliders to the drawing settings and passes its presets on to the
 * touchpad. Each slider handler writes one value into the current quality settings and shows it in
 * a label, while the increase and decrease buttons go through the quality model. A resolution
 * preset also locks the frame rate and then raises OnQualityChanged, from which
 * DevSensitivityController sets the touchpad's preset. TestSensitivityController works without the
 * panel and reads a sensitivity from a text field.
 */
#include "debug/testing/QualityControl.h"

#include "control/input/TouchSensitivity.h"
#include "core/ModelsSystem.h"
#include "engine/render/Drawing.h"
#include "engine/scene/Scene.h"
#include "engine/text/Format.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "ui/quality/QualityModel.h"

#include <charconv>

namespace PerfomanceTesting
{
REGISTER_TYPE(QualityControl)

namespace
{
// Returns a reference, so the handlers change the live settings and not a copy.
Quality& Settings()
{
    return Drawing::Current().quality;
}
Game::Models::QualityModel& Levels()
{
    return *Core::Model<Game::Models::QualityModel>();
}
} // namespace

void QualityControl::IncreaseQuality()
{
    Levels().IncreaseQuality();
}

void QualityControl::DecreaseQuality()
{
    Levels().DecreaseQuality();
}

void QualityControl::OnLoadBiasChanged(float bias)
{
    Settings().detailBias = bias;
    loadBiaseTextField->SetText(Text::ToString(bias));
}

void QualityControl::OnLoadBiasChanged(const std::string& bias)
{
    // When the text doesn't start with a number, from_chars leaves its target alone, so the old
    // bias stays.
    std::from_chars(bias.data(), bias.data() + bias.size(), Settings().detailBias);
}

void QualityControl::OnShadowsChanged(float distance)
{
    Settings().shadowDistance = distance;
    shadowsDistanceValue->SetText(Text::ToString(distance));
}

void QualityControl::OnMaxLodLevelChanged(float level)
{
    // The cast drops the fraction, so 2.7 is stored as 2.
    Settings().maximumDetail = static_cast<int>(level);
    maxLodLevelValue->SetText(Text::ToString(level));
}

void QualityControl::LockFrameRate()
{
    Settings().waitsForScreen = false;
    Settings().targetFrameRate = 60;
}

// Changes the resolution at which the world is drawn, in rows. The window keeps its size.
void QualityControl::SetScreenSize(Preset preset, int rows)
{
    Settings().resolution = rows;
    LockFrameRate();
    // Raised last, so listeners that read the settings already find the new resolution and frame
    // rate.
    OnQualityChanged({preset});
}

void QualityControl::OnEnable()
{
    using Self = QualityControl;
    Listen(increaseButton->OnClick, &Self::IncreaseQuality);
    Listen(decreaseButton->OnClick, &Self::DecreaseQuality);
    Listen(lowScreenSize->OnClick, &Self::LowScreenSizePreset);
    Listen(midScreenSize->OnClick, &Self::MidScreenSizePreset);
    Listen(highScreenSize->OnClick, &Self::HighScreenSizePreset);
    // The cast picks the float overload; the bare name would be ambiguous, as there is also one
    // that takes a string.
    Listen(lodBiaseSlider->OnValueChanged, static_cast<void (Self::*)(float)>(&Self::OnLoadBiasChanged));
    Listen(shadowsSlider->OnValueChanged, &Self::OnShadowsChanged);
    Listen(maxLodLevelSlider->OnValueChanged, &Self::OnMaxLodLevelChanged);
    // A copy, because each SetValue below notifies a handler that writes to the same settings. The
    // handlers must be listening by now, since they also fill the labels with the first values.
    const Quality now = Settings();
    lodBiaseSlider->SetValue(now.detailBias, Notify::Yes);
    shadowsSlider->SetValue(now.shadowDistance, Notify::Yes);
    maxLodLevelSlider->SetValue(static_cast<float>(now.maximumDetail), Notify::Yes);
}

void QualityControl::Describe(Fields& fields)
{
    fields("increaseButton", increaseButton);
    fields("decreaseButton", decreaseButton);
    fields("lowScreenSize", lowScreenSize);
    fields("midScreenSize", midScreenSize);
    fields("highScreenSize", highScreenSize);
    fields("lodBiaseSlider", lodBiaseSlider);
    fields("shadowsSlider", shadowsSlider);
    fields("maxLodLevelSlider", maxLodLevelSlider);
    fields("loadBiaseTextField", loadBiaseTextField);
    fields("shadowsDistanceValue", shadowsDistanceValue);
    fields("maxLodLevelValue", maxLodLevelValue);
}

namespace
{
// Searches the scene at each call and keeps nothing, so callers must test the result before they
// use it.
Ref<TouchSensitivity> Touchpad()
{
    return SceneManager::Current().FindObjectOfType<TouchSensitivity>(true);
}
} // namespace

// Passes the panel's presets on to the touchpad.
class DevSensitivityController : public Component
{
public:
    void OnEnable() override
    {
        // Needs a QualityControl on the same object, as the result is used directly.
        Listen(GetComponent<QualityControl>()->OnQualityChanged, &DevSensitivityController::OnChange);
    }

private:
    void OnChange(const QualityControl::PresetChangedMessage& message)
    {
        // The cast carries over only the number, so both enums must give matching presets the same
        // value.
        if (const auto touchpad = Touchpad())
            touchpad->SetResolutionPreset(static_cast<SensativityPreset>(message.qualityPreset));
    }
};
REGISTER_TYPE(DevSensitivityController)

// Turns the view as far as a field says when a finger moves, until the player's own setting changes.
class TestSensitivityController : public Component
{
public:
    void OnEnable() override { Listen(sensitivityInputField->OnEndEdit, &TestSensitivityController::OnEndEdit); }
    void Describe(Fields& fields) override { fields("sensitivityInputField", sensitivityInputField); }

private:
    void OnEndEdit(std::string text)
    {
        float value = 0;
        // The whole text has to be a number: "1.5" is taken, but "1.5x" stops before the end and
        // is ignored, as is an empty field.
        const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
        const auto touchpad = Touchpad();
        if (error == std::errc() && end == text.data() + text.size() && touchpad)
            touchpad->SetSensitivity(value);
    }

    Ref<InputField> sensitivityInputField;
};
REGISTER_TYPE(TestSensitivityController)
} // namespace PerfomanceTesting
