#include "debug/testing/QualityControl.h"

#include "control/input/TouchSensitivity.h"
#include "core/ModelsSystem.h"
#include "engine/render/Drawing.h"
#include "engine/scene/Scene.h"
#include "engine/text/Format.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "ui/quality/QualityModel.h"

#include <charconv>

namespace PerfomanceTesting
{
REGISTER_TYPE(QualityControl)

namespace
{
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
    std::from_chars(bias.data(), bias.data() + bias.size(), Settings().detailBias);
}

void QualityControl::OnShadowsChanged(float distance)
{
    Settings().shadowDistance = distance;
    shadowsDistanceValue->SetText(Text::ToString(distance));
}

void QualityControl::OnMaxLodLevelChanged(float level)
{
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
    Listen(lodBiaseSlider->OnValueChanged, static_cast<void (Self::*)(float)>(&Self::OnLoadBiasChanged));
    Listen(shadowsSlider->OnValueChanged, &Self::OnShadowsChanged);
    Listen(maxLodLevelSlider->OnValueChanged, &Self::OnMaxLodLevelChanged);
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

// Passes the panel's presets on to the touchpad.
class TouchSensitivityPresets : public Component
{
public:
    void OnEnable() override
    {
        Listen(GetComponent<QualityControl>()->OnQualityChanged, &TouchSensitivityPresets::OnChange);
    }

private:
    void OnChange(const QualityControl::PresetChangedMessage& message)
    {
        if (const auto touchpad = SceneManager::Current().FindObjectOfType<TouchSensitivity>(true))
            touchpad->SetResolutionPreset(static_cast<SensativityPreset>(message.qualityPreset));
    }
};
REGISTER_TYPE(TouchSensitivityPresets)
} // namespace PerfomanceTesting
