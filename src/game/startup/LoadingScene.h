#pragma once

#include "core/ids/LocalizationLanguageID.h"
#include "engine/scene/Component.h"
#include "ui/localization/LocalizationModel.h"
#include "ui/views/ViewBase.h"

class CanvasGroup;
class Image;
class Label;
class Slider;

// The loading scene: it brings the core scene, and goes.
namespace Game
{
namespace Models
{
class EnoughSpaceModel;

// The player's language before the game's own models are there, for the texts of the loading scene.
class LoadingModel : public Component
{
public:
    // In the saved language; in that of the scene if there is none.
    std::string GetString(LocalizationKeyID key);
    // The player has read that there is little room for saves.
    bool HasConfirmedNoSpace() const { return _hasConfirmedNoSpace; }
    void ConfirmNoSpace() { _hasConfirmedNoSpace = true; }
    void Describe(Fields& fields) override;

private:
    Ref<Providers::LocalizationLanguageProvider> _languageProvider;
    LocalizationLanguageID _language = LocalizationLanguageID::English;
    bool _isLanguageRead = false;
    bool _hasConfirmedNoSpace = false;
};
} // namespace Models

namespace Views
{
// The picture and the bar of the loading scene.
class StartupView : public ViewBase
{
public:
    void SetSliderValue(float value) { _sliderValue = value; } // bar and number glide there
    void SetImageAmount(float amount);
    void SetAlpha(float alpha);
    void Update() override;
    void Describe(Fields& fields) override;

private:
    Ref<CanvasGroup> _canvasGroup;
    Ref<Slider> _loadingSlider;
    Ref<Label> _sliderText;
    Ref<Image> _backgroundImage;
    float _sliderValue = 0;
};
} // namespace Views

// Loads the core scene behind the loading view, fades that out and removes its scene. On a device that is nearly full
// it stays: a popup tells the player.
class StartupController : public Component
{
public:
    static constexpr int k_loadingSceneIndex = 2;
    static constexpr int k_coreSceneIndex = 3;

    void Start() override;
    void Describe(Fields& fields) override;

private:
    Routine LoadGame();
    Routine LoadCoreScene();
    Routine Fade();

    float _timeFade = 0;
    float _delayBeforeFade = 0;
    Ref<Models::EnoughSpaceModel> _enoughSpaceModel;
    Ref<Views::StartupView> _startupView;
};
} // namespace Game
