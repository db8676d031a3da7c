#pragma once

#include "engine/math/Vectors.h"
#include "ui/views/ViewBase.h"

class Dropdown;
class Image;
class Label;
class Slider;

namespace Game::Views
{
// The settings window: the player's choices, and buttons to begin the game anew or to travel home.
class SettingsView : public ViewBase
{
public:
    // The player's actions. Levels are 0..1.
    Event<> OnSave, OnClose, OnReset;
    Event<> OnSwitchGraphicLeft, OnSwitchGraphicRight;
    Event<> OnSwitchFramesLeft, OnSwitchFramesRight;
    Event<float> OnChangeAudioLevel, OnChangeSensativityLevel;
    Event<int> OnSwitchLanguage; // the index of the option
    Event<> OnInvisiableButtonClick, OnTeleportButtonClick;
    Event<> OnShowView; // nothing raises it

    void SetVolumeLevel(float level);
    void SetSensativityLevel(float level);
    void SetGraphicLevelText(std::string_view text);
    void SetFramesLevelText(std::string_view text);
    void SetIsVisibleFramesLevelText(bool isVisible);
    void SetIsVisibleInfinityFramesLevelIcon(bool isVisible);
    void SetFramesLevelIcon(std::string_view sprite);
    void SetTeleportButtonActive(bool isActive);

    bool IsDropDownInitialized() const;
    void InitDropDown(std::vector<std::string> languages, int current);

    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

private:
    void ChangeAudioLevel(float value);
    void ChangeSensativityLevel(float value);

    Ref<Label> _graphicLeveltext, _frameRateLeveltext;
    Ref<Image> _frameRateLevelIcon, _infinityFrameRateLevelIcon;
    Ref<Slider> _volumeSlider, _sensativitySlider;
    Ref<Dropdown> _languageDropdown;
    Ref<GameObject> _teleportObject;
};

// The button in the HUD that opens the settings.
class SettingsButtonView : public ViewBase
{
public:
    Event<> OnDown; // raised by the press, not the release
    static void Methods(MethodList& list);
};
} // namespace Game::Views
