#include "base/building/BuildingHotBarModel.h"
#include "base/building/BuildingModeModel.h"
#include "control/player/PlayerMovementModel.h"
#include "core/controllers/IController.h"
#include "core/ids/ViewConfigID.h"
#include "story/tutorial/TutorialDarkScreenModels.h"
#include "story/tutorial/TutorialHouseModel.h"
#include "story/tutorial/TutorialModel.h"
#include "story/tutorial/TutorialSimpleDarkViewModel.h"
#include "tutorial/screens/DarkScreenViews.h"
#include "tutorial/screens/HintsViewController.h"
#include "ui/views/ViewEnableController.h"
#include "vitals/death/PlayerDeathModel.h"
#include "vitals/health/PlayerHealthModel.h"

namespace Game::Views
{
class TutorialDarkViewController : public HintsViewController<TutorialDarkView>
{
    void Advance() override { AdvanceHints(*_tutorialDarkScreenModel); }

    Injected<Models::TutorialDarkScreenModel> _tutorialDarkScreenModel;
};
REGISTER_TYPE(TutorialDarkViewController)

// Selects the foundation in the building hot bar. The game doesn't use this view yet.
class TutorialFoundationViewController : public HintsViewController<TutorialFoundationView>
{
    void Show() override
    {
        _buildingModeModel->SetBuildingActive(true);
        HintsViewController::Show();
    }
    void Advance() override
    {
        _buildingHotBarModel->SetSelectedCell(_tutorialHouseModel->SellectedCellFoundation());
        _buildingModeModel->SetBuildingActive(false);
        _buildingModeModel->SetBuildingActive(true);
        _viewsSystem->Hide(View());
    }

    Injected<Models::BuildingModeModel> _buildingModeModel;
    Injected<Models::BuildingHotBarModel> _buildingHotBarModel;
    Injected<Models::TutorialHouseModel> _tutorialHouseModel;
};
REGISTER_TYPE(TutorialFoundationViewController)

class TutorialSimpleDarkViewController : public ViewControllerBase<TutorialSimpleDarkView>
{
    void Show() override
    {
        Listen(_tutorialSimpleDarkViewModel->OnPlayAnimation, &TutorialSimpleDarkViewController::Play);
    }
    void Play() { View()->PlayFadeAnimation(); }

    Injected<Models::TutorialSimpleDarkViewModel> _tutorialSimpleDarkViewModel;
};
REGISTER_TYPE(TutorialSimpleDarkViewController)
} // namespace Game::Views

namespace Game::Controllers
{
using Views::ViewsSystem;

// Shows the controls when a new player starts, only once for all games.
class TutorialDarkScreenController : public Core::Controllers::Controller
{
public:
    using Self = TutorialDarkScreenController;

    void Enable() override
    {
        _tutorialDarkScreenModel->Init();
        if (IsOver())
            return;
        Listen(_playerDeathModel->OnRevival, &Self::OnRevival);
        Listen(_playerDeathModel->OnRevivalPrelim, &Self::OnRevival);
        Listen(_tutorialModel->OnStart, &Self::Open);
    }
    void Start() override
    {
        if (!IsOver() && !_playerHealthModel->IsDead())
            OnRevival();
    }
    void Disable() override
    {
        if (_view)
            _viewsSystem->Hide(_view);
    }

private:
    bool IsOver() const { return _tutorialDarkScreenModel->HasShown() || _tutorialModel->IsComplete(); }
    void OnRevival()
    {
        if (_tutorialModel->IsStart() && _tutorialModel->Step() == _tutorialDarkScreenModel->StepToShowScreen())
            Open();
    }
    void Open()
    {
        if (_view || IsOver())
            return;
        _view = _viewsSystem->Show(ViewConfigID::TutorialDark);
        if (_view)
            _view->OnHide.Add(this, &Self::OnHide);
    }
    void OnHide(Ref<Views::IView>)
    {
        _view->OnHide.Remove(this, &Self::OnHide);
        _view = nullptr;
        _tutorialDarkScreenModel->SetHasShown(true);
        StopListening();
    }

    Injected<Models::TutorialModel> _tutorialModel;
    Injected<ViewsSystem> _viewsSystem;
    Injected<Models::TutorialDarkScreenModel> _tutorialDarkScreenModel;
    Injected<Models::PlayerHealthModel> _playerHealthModel;
    Injected<Models::PlayerDeathModel> _playerDeathModel;
    Ref<Views::IView> _view;
};
REGISTER_TYPE(TutorialDarkScreenController)

class TutorialSimpleDarkController : public ViewEnableController<Views::TutorialSimpleDarkView>
{
public:
    void Enable() override
    {
        Listen(_tutorialSimpleDarkViewModel->OnShowChanged, &TutorialSimpleDarkController::UpdateViewVisible);
        UpdateViewVisible();
    }
    void Disable() override { Hide(); }

protected:
    enum ViewConfigID ViewConfigID() const override { return ViewConfigID::TutorialSimpleDarkConfig; }
    bool IsCanShow() const override { return _tutorialSimpleDarkViewModel->Show(); }
    void OnShowView() override { _playerMovementModel->SetBlockPlayerMovement(this, true); }
    void OnHideView() override { _playerMovementModel->SetBlockPlayerMovement(this, false); }

private:
    Injected<Models::TutorialSimpleDarkViewModel> _tutorialSimpleDarkViewModel;
    Injected<Models::PlayerMovementModel> _playerMovementModel;
};
REGISTER_TYPE(TutorialSimpleDarkController)
} // namespace Game::Controllers
