/*
 * Connects the widgets of the settings window with the code that handles the settings. The setters
 * push values into labels, icons, sliders and the dropdown, while the entries in Methods lead the
 * other way, from named actions to the view's events. The view stores no settings apart from what
 * its widgets show, so its user has to fill it and listen to it.
 */
#include "ui/settings/SettingsView.h"

#include "engine/ui/Dropdown.h"
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"

namespace Game::Views
{
REGISTER_TYPE(SettingsView)
REGISTER_TYPE(SettingsButtonView)

void SettingsView::SetVolumeLevel(float level)
{
    _volumeSlider->SetNormalizedValue(level);
}
void SettingsView::SetSensativityLevel(float level)
{
    _sensativitySlider->SetNormalizedValue(level);
}
void SettingsView::SetGraphicLevelText(std::string_view text)
{
    _graphicLeveltext->SetText(text);
}
void SettingsView::SetFramesLevelText(std::string_view text)
{
    _frameRateLeveltext->SetText(text);
}
void SettingsView::SetIsVisibleFramesLevelText(bool isVisible)
{
    // Switches the label's game object and leaves its text as it is, so the text can be set while
    // hidden.
    _frameRateLeveltext->GetGameObject().SetActive(isVisible);
}
void SettingsView::SetIsVisibleInfinityFramesLevelIcon(bool isVisible)
{
    _infinityFrameRateLevelIcon->GetGameObject().SetActive(isVisible);
}
void SettingsView::SetFramesLevelIcon(std::string_view sprite)
{
    _frameRateLevelIcon->SetSprite(sprite);
}
void SettingsView::SetTeleportButtonActive(bool isActive)
{
    _teleportObject->SetActive(isActive);
}

bool SettingsView::IsDropDownInitialized() const
{
    // The options themselves serve as the flag, so a dropdown that was given an empty list still
    // counts as not initialized.
    return !_languageDropdown->Options().empty();
}
void SettingsView::InitDropDown(std::vector<std::string> languages, int current)
{
    // The options go in before the value, because the value is an index into them.
    _languageDropdown->SetOptions(std::move(languages));
    _languageDropdown->SetValue(current);
}

void SettingsView::ChangeAudioLevel(float)
{
    // The argument is ignored in favour of the normalized value, so the event uses the same scale
    // as SetVolumeLevel.
    OnChangeAudioLevel(_volumeSlider->NormalizedValue());
}
void SettingsView::ChangeSensativityLevel(float)
{
    OnChangeSensativityLevel(_sensativitySlider->NormalizedValue());
}

void SettingsView::Describe(Fields& fields)
{
    fields("_graphicLeveltext", _graphicLeveltext);
    fields("_frameRateLeveltext", _frameRateLeveltext);
    fields("_frameRateLevelIcon", _frameRateLevelIcon);
    fields("_infinityFrameRateLevelIcon", _infinityFrameRateLevelIcon);
    fields("_volumeSlider", _volumeSlider);
    fields("_sensativitySlider", _sensativitySlider);
    fields("_languageDropdown", _languageDropdown);
    fields("_teleportObject", _teleportObject);
}

void SettingsView::Methods(MethodList& list)
{
    ViewBase::Methods(list);
    // Most names are bound straight to an event. The two sliders go through a method instead,
    // which replaces the incoming value with the normalized one. Anything that refers to an action
    // by its string has to change along with it.
    list("Save", &SettingsView::OnSave);
    list("Close", &SettingsView::OnClose);
    list("Reset", &SettingsView::OnReset);
    list("SwitchGraphicLeft", &SettingsView::OnSwitchGraphicLeft);
    list("SwitchGraphicRight", &SettingsView::OnSwitchGraphicRight);
    list("SwitchFramesLeft", &SettingsView::OnSwitchFramesLeft);
    list("SwitchFramesRight", &SettingsView::OnSwitchFramesRight);
    list("ChangeAudioLevel", &SettingsView::ChangeAudioLevel);
    list("ChangeSensativityLevel", &SettingsView::ChangeSensativityLevel);
    list("SwitchLanguage", &SettingsView::OnSwitchLanguage);
    list("InvisiableButtonClick", &SettingsView::OnInvisiableButtonClick);
    list("TeleportButtonClick", &SettingsView::OnTeleportButtonClick);
}

void SettingsButtonView::Methods(MethodList& list)
{
    ViewBase::Methods(list);
    list("Down", &SettingsButtonView::OnDown);
}
} // namespace Game::Views
