#include "base/village/HouseBuildingView.h"
#include "base/village/HouseBuildingViewModel.h"
#include "core/ids/AudioID.h"
#include "core/ids/LocalizationKeyID.h"
#include "core/update/UpdateModels.h"
#include "engine/text/Format.h"
#include "items/definitions/ItemData.h"
#include "items/definitions/ItemsDB.h"
#include "items/info/Sources.h"
#include "story/tutorial/TutorialHilight.h"
#include "ui/audio/AudioSystem.h"
#include "ui/localization/LocalizationModel.h"
#include "ui/messages/SpesialMessagesModel.h"
#include "ui/views/state/ViewsLayerModels.h"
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
        for (const auto& cells : {View()->ResourceCells(), View()->NextCells()})
            for (const Ref<ResourceCellView>& cell : cells)
                Listen(cell->OnClick, &Self::TellSource);
        Listen(View()->CitizensCell()->OnClick, &Self::TellOfNeighbours);
        Listen(_viewModel->OnIsBuildButtonHilightChanged, &Self::UpdateHilights);
        Listen(_viewModel->OnSkipButtonHilightChanged, &Self::UpdateHilights);
        Listen(Data()->OnViewDataChanged, &Self::UpdateView);
        Listen(_localizationModel->OnChangeLanguage, &Self::UpdateCaptions);
        _audioSystem->PlayOnce(AudioID::WindowOpen);
        UpdateView();
        UpdateTimer();
        UpdateCaptions();
    }

private:
    void UpdateView()
    {
        const HouseViewData& data = Data()->ViewData();
        View()->SetData(data);
        View()->SetLevelText(
            Text::Format(_localizationModel->GetString(LocalizationKeyID::LoseMenu_ShelterLvl), data.level));
    }
    void UpdateCaptions()
    {
        View()->SetCaptions(
            _localizationModel->GetString(LocalizationKeyID::Text_Build),
            _localizationModel->GetString(LocalizationKeyID::Text_Skip));
    }
    void UpdateTimer()
    {
        if (const auto [success, time] = Data()->buildingUpgradeTimerRequets(); success)
            View()->SetTimerText(time);
    }
    void UpdateHilights()
    {
        TutorialHilightAndAnimation::Set(*View()->SkipButton(), _viewModel->IsSkipButtonHilight());
        TutorialHilightAndAnimation::Set(*View()->BuildButton(), _viewModel->IsBuildButtonHilight());
        // Whoever is shown how to skip the wait reads that it costs nothing.
        _overrideUISortingModel->SetOverrideSorting("Wait", View()->Timer(), _viewModel->IsSkipButtonHilight());
    }

    void Close() { Data()->userInput.closeViewRequest(); }
    void Build()
    {
        Data()->userInput.buildRequest();
        _viewModel->BuildClick();
    }
    void Skip()
    {
        Data()->userInput.skipBuildRequest();
        _viewModel->SkipClick();
    }
    void Restore() { Data()->userInput.restoreRequest(); }
    void TellOfNeighbours(CraftCellBase&)
    {
        _messagesModel->Refuse("people", LocalizationKeyID::Text_Neighbours, LocalizationKeyID::Why_People_Help);
    }
    void TellSource(CraftCellBase& cell) { Game::TellSource(_itemsDB->GetItem(cell.ItemId)); }

    Injected<Models::GameUpdateModel> _gameUpdateModel;
    Injected<Models::ItemsDB> _itemsDB;
    Injected<Models::HouseBuildingViewModel> _viewModel;
    Injected<Models::LocalizationModel> _localizationModel;
    Injected<Models::OverrideUISortingModel> _overrideUISortingModel;
    Injected<Models::SpesialMessagesModel> _messagesModel;
};
REGISTER_TYPE(HouseBuildingViewController)
} // namespace Game::Views
