#include "control/input/TouchpadModel.h"
#include "core/controllers/ControllersModel.h"
#include "core/ids/AudioID.h"
#include "core/ids/ControllersStateID.h"
#include "core/ids/LocalizationKeyID.h"
#include "core/ids/LocalizationLanguageID.h"
#include "core/ids/ViewConfigID.h"
#include "core/Order.h"
#include "persistence/autosave/AutosaveModel.h"
#include "persistence/StorageModel.h"
#include "services/analytics/AnaliticsUserIDModel.h"
#include "services/community/DiscordButton.h"
#include "story/tutorial/TutorialModel.h"
#include "ui/audio/AudioSystem.h"
#include "ui/localization/LocalizationModel.h"
#include "ui/popups/PopupViews.h"
#include "ui/quality/QualityModel.h"
#include "ui/settings/SettingsView.h"
#include "ui/settings/SettingsViewModel.h"
#include "ui/views/ViewsSystem.h"
#include "ui/views/WindowViewControllerBase.h"
#include "world/time/GameTimeModel.h"

namespace Game::Models
{
REGISTER_TYPE(SettingsViewModel, Order::Model)
} // namespace Game::Models

namespace Game::Views
{
using Models::GameTimeModel;
using Models::LocalizationModel;
using Models::QualityModel;
using Models::SettingsViewModel;

// The pause menu. Changes take effect at once, and are saved when the menu closes. It also offers to reset the game to
// its beginning.
class SettingsViewController : public WindowViewControllerBase<SettingsView>
{
protected:
    void Show() override
    {
        WindowViewControllerBase::Show();
        _audioSystem->PlayOnce(AudioID::WindowOpen);
        View()->SetVolumeLevel(_qualityModel->AudioLevel());
        View()->SetSensativityLevel(_touchpadModel->SensativityModificator());

        Listen(View()->OnSave, &SettingsViewController::OnSave);
        Listen(View()->OnClose, &SettingsViewController::OnClose);
        Listen(View()->OnReset, &SettingsViewController::AskForRestart);
        Listen(View()->OnSwitchGraphicLeft, &SettingsViewController::OnSwitchGraphicLeft);
        Listen(View()->OnSwitchGraphicRight, &SettingsViewController::OnSwitchGraphicRight);
        Listen(View()->OnSwitchFramesLeft, &SettingsViewController::OnSwitchFramesLeft);
        Listen(View()->OnSwitchFramesRight, &SettingsViewController::OnSwitchFramesRight);
        Listen(View()->OnChangeAudioLevel, &SettingsViewController::OnChangeAudioLevel);
        Listen(View()->OnChangeSensativityLevel, &SettingsViewController::OnChangeSensativityLevel);
        Listen(View()->OnSwitchLanguage, &SettingsViewController::OnSwitchLanguage);
        Listen(View()->OnInvisiableButtonClick, &SettingsViewController::OnInvisiableButtonClick);
        Listen(_qualityModel->OnChangeQuality, &SettingsViewController::SetGraphicLevel);
        Listen(_qualityModel->OnChangeFrameRate, &SettingsViewController::SetFrameRate);
        Listen(_localizationModel->OnChangeLanguage, &SettingsViewController::OnChangeLanguage);
        Listen(_settingsViewModel->OnResetGame, &SettingsViewController::ResetGame);
        Listen(_storageModel->OnSaveAll, &SettingsViewController::OnSaved);

        FillLanguages();
        SetFrameRate();
        SetTexts();
        if (!_discordModel->URL().empty())
            _communityButton = _viewsSystem->Show(ViewConfigID::DiscordButton);
        _invisiableButtonCliksCounter = 0;
        View()->SetTeleportButtonActive(false);
    }
    void Hide() override
    {
        CloseRestartPopup();
        WindowViewControllerBase::Hide();
        _viewsSystem->Hide(std::exchange(_communityButton, nullptr));
        _qualityModel->SaveData();
        _touchpadModel->SaveData();
        _localizationModel->SaveData();
    }

private:
    static constexpr int invisiableButtonsRequiaredCliks = 5;

    void PlayButton() { _audioSystem->PlayOnce(AudioID::Button); }

    void FillLanguages()
    {
        if (View()->IsDropDownInitialized())
            return;
        std::vector<std::string> names;
        for (const auto& [number, name] : NamesOf(LocalizationLanguageID::None))
            if (number != 0)
                names.push_back(_localizationModel->GetString(
                    static_cast<LocalizationLanguageID>(number), LocalizationKeyID::PauseMenu_Language_Current));
        View()->InitDropDown(std::move(names), static_cast<int>(_localizationModel->LanguageIDCurrent()) - 1);
    }
    void OnChangeLanguage()
    {
        PlayButton();
        SetTexts();
    }
    void SetTexts()
    {
        SetGraphicLevel();
        SetFrameRate();
    }
    void SetGraphicLevel()
    {
        constexpr std::array names{
            LocalizationKeyID::PauseMenu_Graphics_Low, LocalizationKeyID::PauseMenu_Graphics_Medium,
            LocalizationKeyID::PauseMenu_Graphics_High};
        const auto level = static_cast<std::size_t>(_qualityModel->QualityID());
        View()->SetGraphicLevelText(_localizationModel->GetString(names.at(level - 1)));
    }
    void SetFrameRate()
    {
        const bool isUnlimited = _qualityModel->VSyncCount() == _qualityModel->VSyncRateWithHigestFPSPossible();
        View()->SetIsVisibleFramesLevelText(!isUnlimited);
        View()->SetIsVisibleInfinityFramesLevelIcon(isUnlimited);
        const Providers::FrameRateData* const data = _qualityModel->TargetFrameRateData();
        View()->SetFramesLevelText(data ? data->Text : "");
        View()->SetFramesLevelIcon(data ? data->Icon : "");
    }

    void OnSave()
    {
        PlayButton();
        _storageModel->SaveAll();
    }
    // Lets the same note appear as after each automatic save.
    void OnSaved() { _autosaveModel->Save(); }
    void OnClose()
    {
        PlayButton();
        _viewsSystem->Hide(View());
    }
    void OnSwitchGraphicLeft()
    {
        PlayButton();
        _qualityModel->DecreaseQuality();
    }
    void OnSwitchGraphicRight()
    {
        PlayButton();
        _qualityModel->IncreaseQuality();
    }
    void OnSwitchFramesLeft()
    {
        PlayButton();
        _qualityModel->DecreaseFrameRate();
    }
    void OnSwitchFramesRight()
    {
        PlayButton();
        _qualityModel->IncreaseFrameRate();
    }
    void OnChangeAudioLevel(float level) { _qualityModel->SetAudioLevel(level); }
    void OnChangeSensativityLevel(float level) { _touchpadModel->SetSensativityModificator(level); }
    void OnSwitchLanguage(int index)
    {
        _localizationModel->SetLanguage(static_cast<LocalizationLanguageID>(index + 1));
    }
    void OnInvisiableButtonClick()
    {
        if (++_invisiableButtonCliksCounter < invisiableButtonsRequiaredCliks)
            return;
        _analiticsUserIDModel->ShowPoupup();
        _invisiableButtonCliksCounter = 0;
    }

    void AskForRestart()
    {
        PlayButton();
        if (_restartPopup)
            return;
        _restartPopup = _viewsSystem->Show<RestartGamePopupView>(ViewConfigID::RestartGamePopup);
        _restartPopup->OnClose.Add(this, &SettingsViewController::CloseRestartPopup);
        _restartPopup->OnApply.Add(this, &SettingsViewController::OnApplyRestart);
        _restartPopup->OnHide.Add(this, &SettingsViewController::OnHideRestartPopup);
    }
    void CloseRestartPopup() { _viewsSystem->Hide(_restartPopup); }
    void OnHideRestartPopup(Ref<IView>)
    {
        const Ref<RestartGamePopupView> popup = std::exchange(_restartPopup, nullptr);
        popup->OnClose.Remove(this, &SettingsViewController::CloseRestartPopup);
        popup->OnApply.Remove(this, &SettingsViewController::OnApplyRestart);
        popup->OnHide.Remove(this, &SettingsViewController::OnHideRestartPopup);
    }
    void OnApplyRestart()
    {
        CloseRestartPopup();
        _settingsViewModel->ResetGame();
    }
    // Deletes all saves that a reset doesn't keep, and loads the first scene. Until then nothing is saved.
    void ResetGame()
    {
        _gameTimeModel->ScaleNormal(0);
        _storageModel->SaveAll();
        if (!_tutorialModel->IsComplete())
            _tutorialModel->ResetTutorial();
        _storageModel->ClearForNewGame();
        _controllersModel->ApplyState(ControllersStateID::None);
        SceneManager::Current().Load(0);
    }

    Injected<GameTimeModel> _gameTimeModel;
    Injected<Core::Storage::StorageModel> _storageModel;
    Injected<Models::AutosaveModel> _autosaveModel;
    Injected<LocalizationModel> _localizationModel;
    Injected<SettingsViewModel> _settingsViewModel;
    Injected<QualityModel> _qualityModel;
    Injected<Core::Controllers::ControllersModel> _controllersModel;
    Injected<Models::TouchpadModel> _touchpadModel;
    Injected<Models::TutorialModel> _tutorialModel;
    Injected<Models::AnaliticsUserIDModel> _analiticsUserIDModel;
    Injected<Models::DiscordModel> _discordModel;

    Ref<RestartGamePopupView> _restartPopup;
    Ref<IView> _communityButton;
    int _invisiableButtonCliksCounter = 0;
};
REGISTER_TYPE(SettingsViewController)
} // namespace Game::Views
