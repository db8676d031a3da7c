#include "game/startup/LoadingScene.h"

#include "core/ids/LocalizationLanguageID.h"
#include "engine/device/Device.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "persistence/space/EnoughSpaceModel.h"
#include "persistence/StorageFiles.h"
#include "ui/localization/LocalizationProviders.h"

namespace Game
{
namespace
{
// The progress of a scene that has been read, but whose objects don't exist yet.
constexpr float progressOfReadScene = 0.9f;
// The shortest time in which the bar fills, so that the player can see it move.
constexpr float fillingSeconds = 0.6f;
} // namespace

namespace Models
{
REGISTER_TYPE(LoadingModel)

std::string LoadingModel::GetString(LocalizationKeyID key)
{
    if (!std::exchange(_isLanguageRead, true))
        try
        {
            LocalizationModel::Data saved;
            Core::Storage::StorageMobile storage;
            if (storage.IsHasSave(saved))
                storage.Load(saved);
            if (saved.Language() != LocalizationLanguageID::None)
                _language = saved.Language();
        }
        catch (const std::exception&) // the storage has already logged it
        {
        }
    return (*(*_languageProvider)[_language])[key];
}

void LoadingModel::Describe(Fields& fields)
{
    fields("_languageProvider", _languageProvider);
    fields("LanguageIDCurrent", _language);
}
} // namespace Models

namespace Views
{
REGISTER_TYPE(StartupView)

void StartupView::SetImageAmount(float amount)
{
    _backgroundImage->SetFillAmount(amount);
}
void StartupView::SetAlpha(float alpha)
{
    _canvasGroup->SetAlpha(alpha);
}

void StartupView::Update()
{
    const float value = std::min(_sliderValue, _loadingSlider->Value() + Time::UnscaledDeltaTime() / fillingSeconds);
    _loadingSlider->SetValue(value);
    _sliderText->SetText(Text::Percent(value, Device::Current().numberFormat));
}

void StartupView::Describe(Fields& fields)
{
    fields("_canvasGroup", _canvasGroup);
    fields("_loadingSlider", _loadingSlider);
    fields("_sliderText", _sliderText);
    fields("_backgroundImage", _backgroundImage);
}
} // namespace Views

REGISTER_TYPE(StartupController)

void StartupController::Start()
{
    if (!_startupView)
        _startupView = SceneManager::Current().FindObjectOfType<Views::StartupView>();
    StartRoutine(LoadGame());
    Device::Current().sleepTimeout = Device::NeverSleep;
}

Routine StartupController::LoadGame()
{
    co_await NextFrame();
    co_await NextFrame();
    bool isCritical = false;
    _enoughSpaceModel->HasEnoughSpace(isCritical);
    if (isCritical)
        co_return;
    co_await LoadCoreScene();
    co_await RealSeconds(_delayBeforeFade);
    co_await Fade();
    co_await NextFrame();
    SceneManager::Current().Unload(GetGameObject().GetScene());
}

Routine StartupController::LoadCoreScene()
{
    const auto load = SceneManager::Current().Load(k_coreSceneIndex, LoadMode::Additive);
    for (bool isDone = false; !isDone; co_await NextFrame())
    {
        isDone = load->IsDone();
        _startupView->SetSliderValue(std::clamp(load->Progress() / progressOfReadScene, 0.0f, 1.0f));
    }
}

Routine StartupController::Fade()
{
    for (float remaining = _timeFade; remaining > 0;)
    {
        co_await NextFrame();
        remaining -= Time::UnscaledDeltaTime();
        _startupView->SetAlpha(std::clamp(remaining / _timeFade, 0.0f, 1.0f));
    }
}

void StartupController::Describe(Fields& fields)
{
    fields("_timeFade", _timeFade);
    fields("_delayBeforeFade", _delayBeforeFade);
    fields("_enoughSpaceModel", _enoughSpaceModel);
    fields("_startupView", _startupView);
}
} // namespace Game
