/*
 * Connects the window of a house to its data and to the player. New data redraws the window, the
 * game's update refreshes the remaining time, and a change of language replaces the button
 * captions. Button presses go to the functions in userInput, and build and skip are then also
 * reported to the view model. The functions that are called here must be set beforehand, since
 * calling an empty std::function throws.
 */
#include "base/village/HouseBuildingView.h"
#include "base/village/HouseBuildingViewModel.h"
#include "core/ids/AudioID.h"
#include "core/ids/LocalizationKeyID.h"
#include "core/update/UpdateModels.h"
#include "engine/text/Format.h"
#include "story/tutorial/TutorialHilight.h"
#include "ui/audio/AudioSystem.h"
#include "ui/localization/LocalizationModel.h"
#include "ui/views/WindowViewControllerBase.h"

namespace Game::Views
{
// Draws the window of a house from what it is handed, and hands on what the player presses.
class HouseBuildingViewController : public WindowViewControllerBase<HouseBuildingView, HouseBuildingViewControllerData>
{
protected:
    void Show() override
    {
        using Self = HouseBuildingViewController;
        WindowViewControllerBase::Show();
        Listen(_gameUpdateModel->OnUpdate, &Self::UpdateTimer);
        Listen(View()->OnCloseButtonClick, &Self::Close);
        Listen(View()->OnBuildButtonClick, &Self::Build);
        Listen(View()->OnSkipButtonClick, &Self::Skip);
        Listen(View()->OnRestoreButtonClick, &Self::Restore);
        Listen(_viewModel->OnIsBuildButtonHilightChanged, &Self::UpdateHilights);
        Listen(_viewModel->OnSkipButtonHilightChanged, &Self::UpdateHilights);
        Listen(Data()->OnViewDataChanged, &Self::UpdateView);
        Listen(_localizationModel->OnChangeLanguage, &Self::UpdateCaptions);
        _audioSystem->PlayOnce(AudioID::WindowOpen);
        // The listeners above hear only later changes, so what is already there is drawn once
        // here.
        UpdateView();
        UpdateTimer();
        UpdateCaptions();
    }

private:
    void UpdateView()
    {
        const HouseViewData& data = Data()->ViewData();
        View()->SetData(data);
        // The localized text is itself the format: with a text such as "Level {0}", level 3 gives
        // "Level 3".
        View()->SetLevelText(Text::Format(_localizationModel->GetString(LocalizationKeyID::House_Level), data.level));
    }
    void UpdateCaptions()
    {
        View()->SetCaptions(
            _localizationModel->GetString(LocalizationKeyID::Text_Build),
            _localizationModel->GetString(LocalizationKeyID::Text_Skip));
    }
    void UpdateTimer()
    {
        // Without success the old text stays. Show calls this too, so the function must be set
        // before the window opens.
        if (const auto [success, time] = Data()->buildingUpgradeTimerRequets(); success)
            View()->SetTimerText(time);
    }
    void UpdateHilights()
    {
        // Both buttons are set whichever of the two events came, so one method serves for both.
        TutorialHilightAndAnimation::Set(*View()->SkipButton(), _viewModel->IsSkipButtonHilight());
        TutorialHilightAndAnimation::Set(*View()->BuildButton(), _viewModel->IsBuildButtonHilight());
    }

    void Close() { Data()->userInput.closeViewRequest(); }
    void Build()
    {
        // The request comes first, so listeners of the click find its effects already made. Its
        // result is not used: the click is reported even if nothing was built.
        Data()->userInput.buildRequest();
        _viewModel->BuildClick();
    }
    void Skip()
    {
        Data()->userInput.skipBuildRequest();
        _viewModel->SkipClick();
    }
    void Restore() { Data()->userInput.restoreRequest(); }

    Injected<Models::GameUpdateModel> _gameUpdateModel;
    Injected<Models::HouseBuildingViewModel> _viewModel;
    Injected<Models::LocalizationModel> _localizationModel;
};
REGISTER_TYPE(HouseBuildingViewController)
} // namespace Game::Views
