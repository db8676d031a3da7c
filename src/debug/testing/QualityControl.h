/*
 * Declares a panel whose handlers change graphics settings while the program runs. The three
 * preset methods share SetScreenSize, which tells other components about the choice through
 * OnQualityChanged.
 */
#pragma once

#include "engine/object/Event.h"
#include "engine/scene/Component.h"

class Button;
class Label;
class Slider;

namespace PerfomanceTesting
{
// A panel for trying out the cost of graphics settings.
class QualityControl : public Component
{
public:
    // DevSensitivityController casts these to the touchpad's presets by number, so a change of
    // order here must be matched there.
    NAMED_ENUM_IN_CLASS(Preset, Low, Mid, High)
    struct PresetChangedMessage
    {
        Preset qualityPreset = Preset::Low;
    };
    Event<const PresetChangedMessage&> OnQualityChanged;

    void IncreaseQuality();
    void DecreaseQuality();
    void OnLoadBiasChanged(float bias);
    void OnLoadBiasChanged(const std::string& bias);
    void OnShadowsChanged(float distance);
    void OnMaxLodLevelChanged(float level);
    void LowScreenSizePreset() { SetScreenSize(Preset::Low, 480); }
    void MidScreenSizePreset() { SetScreenSize(Preset::Mid, 720); }
    void HighScreenSizePreset() { SetScreenSize(Preset::High, 1080); }

    // Locks the frame rate even if no preset is ever chosen; each preset locks it again.
    void Awake() override { LockFrameRate(); }
    void OnEnable() override;
    void Describe(Fields& fields) override;

private:
    static void LockFrameRate();
    void SetScreenSize(Preset preset, int rows);

    Ref<Button> increaseButton, decreaseButton, lowScreenSize, midScreenSize, highScreenSize;
    Ref<Slider> lodBiaseSlider, shadowsSlider, maxLodLevelSlider;
    Ref<Label> loadBiaseTextField, shadowsDistanceValue, maxLodLevelValue;
};
} // namespace PerfomanceTesting
