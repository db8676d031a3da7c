#pragma once

#include "core/ids/LocalizationLanguageID.h"
#include "engine/scene/Component.h"
#include "ui/localization/LocalizationModel.h"
#include "ui/views/ViewBase.h"

class CanvasGroup;
class Image;
class Label;
class Slider;

// The loading scene: it loads the core scene, and is then removed.
namespace Game
{
namespace Models
{
class EnoughSpaceModel;

// Provides the texts of the loading scene in the player's language, before the game's own models exist.
class LoadingModel : public Component
{
public:
    // Uses the saved language, or that of the scene if none is saved.
    std::string GetString(LocalizationKeyID key);
    // Whether the player has confirmed the message that there is little room for saves.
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
    void SetSliderValue(float value) { _sliderValue = value; } // the bar and the number move there gradually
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

// Loads the core scene behind the loading view, fades the view out and removes its scene. If the device is nearly full,
// the scene stays, and a popup tells the player.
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
