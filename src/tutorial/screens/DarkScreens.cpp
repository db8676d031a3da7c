#include "base/building/BuildingHotBarModel.h"
#include "base/building/BuildingModeModel.h"
#include "control/player/PlayerEventHandler.h"
#include "control/player/PlayerMovementModel.h"
#include "core/controllers/IController.h"
#include "core/ids/LocalizationKeyID.h"
#include "core/ids/ViewConfigID.h"
#include "core/update/UpdateModels.h"
#include "creatures/enemies/Dangers.h"
#include "engine/input/Input.h"
#include "engine/scene/GameObject.h"
#include "engine/time/Time.h"
#include "engine/ui/RectTransform.h"
#include "items/windows/InventoryDragAndDropModel.h"
#include "story/tutorial/TutorialDarkScreenModels.h"
#include "story/tutorial/TutorialHilight.h"
#include "story/tutorial/TutorialHouseModel.h"
#include "story/tutorial/TutorialModel.h"
#include "story/tutorial/TutorialSimpleDarkViewModel.h"
#include "tutorial/screens/DarkScreenViews.h"
#include "tutorial/screens/HintsViewController.h"
#include "ui/localization/LocalizationModel.h"
#include "ui/messages/SpesialMessagesModel.h"
#include "ui/messages/TaskViewModel.h"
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
        Listen(View()->OnClick, &TutorialSimpleDarkViewController::PointToTheLight);
        Play();
    }
    void Play() { View()->PlayFadeAnimation(); }
    void PointToTheLight()
    {
        const auto text = [this](LocalizationKeyID key) { return _localizationModel->GetString(key); };
        _messagesModel->Refuse(
            "flag", text(LocalizationKeyID::Why_Lesson),
            _taskViewModel->IsShow() ? _taskViewModel->Message() : text(LocalizationKeyID::Why_Lesson_Help));
    }

    Injected<Models::LocalizationModel> _localizationModel;
    Injected<Models::SpesialMessagesModel> _messagesModel;
    Injected<Models::TaskViewModel> _taskViewModel;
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

// Darkens the screen around the controls that a lesson lights, only as long as one of them can be pressed and does
// something. Otherwise the dark lifts, whatever the lesson thinks, and waits until other controls are lit. The button
// that closes the window on top stays in the light, too.
class TutorialSimpleDarkController : public ViewEnableController<Views::TutorialSimpleDarkView>
{
public:
    using Self = TutorialSimpleDarkController;

    void Enable() override { Listen(_gameUpdateModel->OnUpdate, &Self::OnUpdate); }
    void Disable() override
    {
        Hide();
        LightExit(nullptr);
    }

protected:
    enum ViewConfigID ViewConfigID() const override { return ViewConfigID::TutorialSimpleDarkConfig; }
    bool IsCanShow() const override
    {
        return _tutorialSimpleDarkViewModel->Show() && !IsInPeril() &&
               (_viewsStateModel->PopupOpened() || // it lies above the dark, and can be closed
                std::ranges::any_of(
                    _lit, [this](const Lit& lit) { return !Contains(_idle, lit) && lit->CanBePressed(); }));
    }
    void OnShowView() override { _playerMovementModel->SetBlockPlayerMovement(this, true); }
    void OnHideView() override { _playerMovementModel->SetBlockPlayerMovement(this, false); }

private:
    using Lit = Ref<TutorialHilight>;

    // The dark holds the player, but not time.
    bool IsInPeril() const
    {
        return !_viewsStateModel->TopView() && IsAnEnemyNear(_playerEventHandler->GetTransform().Position());
    }

    bool IsDragging() const
    {
        const auto& window = _inventoryDragAndDropModel->InventoryCellsViewModel;
        return window && window->IsHasDrag();
    }

    static bool Contains(const std::vector<Lit>& controls, const Lit& control)
    {
        return std::ranges::find(controls, control) != controls.end();
    }

    void OnUpdate()
    {
        WatchPresses();
        const bool isShown = View() && _viewsSystem->IsShown(View());
        if (isShown != IsCanShow())
            UpdateViewVisible();
        if (View()) // what is dragged out of the light can be dropped wherever it fits
            View()->SetCatchesPointer(!IsDragging());
        LightExit(View() ? _viewsStateModel->TopView() : nullptr);
    }

    // A lesson lights other controls as soon as the right one was pressed. Where it doesn't, the control is idle.
    void WatchPresses()
    {
        constexpr float patience = 0.4f; // seconds
        if (_lit != _tutorialHilightModel->Lit)
        {
            _lit = _tutorialHilightModel->Lit;
            _pressed.clear();
            _idle.clear();
            return;
        }
        for (const WindowEvent& event : Input::Current().Events())
        {
            using enum WindowEvent::Kind;
            const bool isBegin = event.kind == MouseDown || event.kind == FingerDown;
            if (!isBegin && event.kind != MouseUp && event.kind != FingerUp)
                continue;
            for (const Lit& lit : _lit)
                if (lit->GetComponent<RectTransform>()->Contains(event.position))
                    _pressed.push_back(lit);
            _isHeld = isBegin;
            _sincePress = 0;
        }
        _sincePress += Time::UnscaledDeltaTime();
        if (!_isHeld && _sincePress > patience)
            std::ranges::move(std::exchange(_pressed, {}), std::back_inserter(_idle));
    }

    void LightExit(const Ref<Views::IView>& window)
    {
        const Ref<Transform> exit =
            window ? dynamic_cast<Component&>(*window).GetTransform().Find("Panel/CloseButton") : nullptr;
        if (exit == _exit)
            return;
        for (const auto& [button, isLit] : {std::pair(std::exchange(_exit, exit), false), std::pair(exit, true)})
            if (button)
                _overrideUISortingModel->SetOverrideSorting("Exit", button->GetGameObject(), isLit);
    }

    std::vector<Lit> _lit, _pressed, _idle;
    bool _isHeld = false;
    float _sincePress = 0;
    Ref<Transform> _exit;
    Injected<Models::GameUpdateModel> _gameUpdateModel;
    Injected<Models::InventoryDragAndDropModel> _inventoryDragAndDropModel;
    Injected<Models::OverrideUISortingModel> _overrideUISortingModel;
    Injected<Sundrift::PlayerEventHandler> _playerEventHandler;
    Injected<Models::PlayerMovementModel> _playerMovementModel;
    Injected<Models::TutorialHilightModel> _tutorialHilightModel;
    Injected<Models::TutorialSimpleDarkViewModel> _tutorialSimpleDarkViewModel;
    Injected<Models::ViewsStateModel> _viewsStateModel;
};
REGISTER_TYPE(TutorialSimpleDarkController)
} // namespace Game::Controllers
