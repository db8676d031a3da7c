/*
 * Controls when the dark screens of the tutorial appear and what a tap on them does. The view
 * controllers at the top act while their view is shown. Below, TutorialDarkScreenController opens
 * the controls screen on a start or revival and records that it was shown, while
 * TutorialSimpleDarkController decides again on each update whether the dark should be up. It
 * blocks the player's movement as long as the dark is shown.
 */
#include "base/building/BuildingHotBarModel.h"
#include "base/building/BuildingModeModel.h"
#include "control/player/PlayerEventHandler.h"
#include "control/player/PlayerMovementModel.h"
#include "core/controllers/IController.h"
#include "core/ids/ViewConfigID.h"
#include "core/update/UpdateModels.h"
#include "creatures/enemies/Dangers.h"
#include "engine/input/Input.h"
#include "engine/scene/GameObject.h"
#include "story/tutorial/TutorialDarkScreenModels.h"
#include "story/tutorial/TutorialHilight.h"
#include "story/tutorial/TutorialHouseModel.h"
#include "story/tutorial/TutorialModel.h"
#include "story/tutorial/TutorialSimpleDarkViewModel.h"
#include "tutorial/screens/DarkScreenViews.h"
#include "tutorial/screens/HintsViewController.h"
#include "ui/views/state/ViewsLayerModels.h"
#include "ui/views/state/ViewsStateModel.h"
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
        // Building mode is turned on before the hints are shown, so they appear over a hot bar
        // that is already in use.
        _buildingModeModel->SetBuildingActive(true);
        HintsViewController::Show();
    }
    void Advance() override
    {
        _buildingHotBarModel->SetSelectedCell(_tutorialHouseModel->SellectedCellFoundation());
        // Building mode is left and entered again after the cell is selected, so it starts afresh
        // with the foundation chosen. The view then hides on this first advance.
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
        // The model can ask for the fade again while the view stays open; the first fade is played
        // directly below.
        Listen(_tutorialSimpleDarkViewModel->OnPlayAnimation, &TutorialSimpleDarkViewController::Play);
        Play();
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
        // Comes first because IsOver reads this model. If the screen is over, no events are
        // listened to at all.
        _tutorialDarkScreenModel->Init();
        if (IsOver())
            return;
        Listen(_playerDeathModel->OnRevival, &Self::OnRevival);
        Listen(_playerDeathModel->OnRevivalPrelim, &Self::OnRevival);
        Listen(_tutorialModel->OnStart, &Self::Open);
    }
    void Start() override
    {
        // A living player may get no revival event, so the same check is made here. A dead one is
        // left to the events.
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
        // The screen belongs to one step, so a revival during any other step doesn't open it.
        if (_tutorialModel->IsStart() && _tutorialModel->Step() == _tutorialDarkScreenModel->StepToShowScreen())
            Open();
    }
    void Open()
    {
        // Several events lead here, and both revival events may come for one revival; the second
        // finds _view set and does nothing.
        if (_view || IsOver())
            return;
        _view = _viewsSystem->Show(ViewConfigID::TutorialDark);
        // If no view was given, _view stays null and a later event can try again.
        if (_view)
            _view->OnHide.Add(this, &Self::OnHide);
    }
    void OnHide(Ref<Views::IView>)
    {
        // The handler is removed through _view, so this must come before _view is cleared. However
        // the view came to be hidden, the screen counts as shown and the events are dropped.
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

// Darkens the screen around the controls that a lesson lights. The dark lifts when none of them can be pressed, when a
// few presses have led to nothing, and while an enemy is near. The button that closes the window on top stays in the
// light, too.
class TutorialSimpleDarkController : public ViewEnableController<Views::TutorialSimpleDarkView>
{
public:
    void Enable() override { Listen(_gameUpdateModel->OnUpdate, &TutorialSimpleDarkController::OnUpdate); }
    void Disable() override
    {
        Hide();
        // Gives the lit close button its usual sorting back, as no further update will do so.
        LightExit(nullptr);
    }

protected:
    enum ViewConfigID ViewConfigID() const override { return ViewConfigID::TutorialSimpleDarkConfig; }
    bool IsCanShow() const override
    {
        constexpr int patience = 3; // presses
        // With nothing lit, any_of is false, so the dark never covers a screen without a control
        // to press. The third press makes _presses 3 and lifts the dark; new lit controls set it
        // back to 0.
        return _tutorialSimpleDarkViewModel->Show() && _presses < patience && !IsInPeril() &&
               std::ranges::any_of(_lit, [](const auto& control) { return control->CanBePressed(); });
    }
    // The block is held under this controller as its key, so OnHideView must release it with the
    // same one.
    void OnShowView() override { _playerMovementModel->SetBlockPlayerMovement(this, true); }
    void OnHideView() override { _playerMovementModel->SetBlockPlayerMovement(this, false); }

private:
    // The dark holds the player, but only windows hold time.
    bool IsInPeril() const
    {
        return !_viewsStateModel->TopView() && IsAnEnemyNear(_playerEventHandler->GetTransform().Position());
    }
    void OnUpdate()
    {
        // Checked before the presses are counted, so a press in the same update as the change
        // counts towards the new controls.
        if (_lit != _tutorialHilightModel->Lit) // a press that helps lights something else
        {
            _lit = _tutorialHilightModel->Lit;
            _presses = 0;
        }
        for (const WindowEvent& event : Input::Current().Events())
            if (event.kind == WindowEvent::Kind::MouseDown || event.kind == WindowEvent::Kind::FingerDown)
                ++_presses;
        // Compares what is wanted with what is really on screen, so the view is updated only on a
        // difference, including when something else has hidden it.
        if (IsCanShow() != (View() && _viewsSystem->IsShown(View())))
            UpdateViewVisible();
        // Comes after the update of the view, as the close button is lit only while there is a
        // dark view.
        LightExit(View() ? _viewsStateModel->TopView() : nullptr);
    }
    void LightExit(const Ref<Views::IView>& window)
    {
        // The path must match the layout of the windows; one without such a button has no exit to
        // light. The cast is to a reference, so a view that isn't a Component throws.
        const Ref<Transform> exit =
            window ? dynamic_cast<Component&>(*window).GetTransform().Find("Panel/CloseButton") : nullptr;
        // Called on each update, so it stops here unless the button has changed.
        if (exit == _exit)
            return;
        // View() is set here: an exit is found only for a window, and OnUpdate passes one only if
        // the view exists.
        if (exit)
            View()->GetTransform().SetAsLastSibling(); // above this window, too
        // The exchange stores the new button and yields the old one, which loses its sorting
        // before the new one gets it. Either may be null, when a window opens or closes.
        for (const auto& [button, isLit] : {std::pair(std::exchange(_exit, exit), false), std::pair(exit, true)})
            if (button)
                _overrideUISortingModel->SetOverrideSorting("Exit", button->GetGameObject(), isLit);
    }

    // A copy of the controls lit at the last update, kept to notice when the lesson moves on.
    std::vector<Ref<TutorialHilight>> _lit;
    int _presses = 0; // since these are lit
    Ref<Transform> _exit;
    Injected<Models::GameUpdateModel> _gameUpdateModel;
    Injected<Models::OverrideUISortingModel> _overrideUISortingModel;
    Injected<Sundrift::PlayerEventHandler> _playerEventHandler;
    Injected<Models::PlayerMovementModel> _playerMovementModel;
    Injected<Models::TutorialHilightModel> _tutorialHilightModel;
    Injected<Models::TutorialSimpleDarkViewModel> _tutorialSimpleDarkViewModel;
    Injected<Models::ViewsStateModel> _viewsStateModel;
};
REGISTER_TYPE(TutorialSimpleDarkController)
} // namespace Game::Controllers
