#include "base/building/BuildingModeModel.h"
#include "control/input/PlayerInput.h"
#include "core/controllers/IController.h"
#include "core/ids/PlayerActions.h"
#include "core/ids/ViewConfigID.h"
#include "core/InputModel.h"
#include "core/update/UpdateModels.h"
#include "crafting/craft/CraftButtonViewModel.h"
#include "engine/input/Input.h"
#include "engine/object/Injected.h"
#include "engine/ui/Dropdown.h"
#include "items/windows/InventoryButton.h"
#include "story/tutorial/TutorialHilight.h"
#include "ui/views/state/ViewsLayerModels.h"
#include "ui/views/state/ViewsStateModel.h"
#include "ui/views/ViewsSystem.h"

namespace Game::Controllers
{
using Models::GameUpdateModel;

// Turns the keys of menus into actions: the same key closes an open list, else the window on top, ends building, and
// opens the settings when there is nothing to close. PlayerInput reads the keys that control the figure.
class InputController : public Core::Controllers::Controller
{
public:
    void Enable() override { Listen(_gameUpdateModel->OnUpdate, &InputController::OnUpdate); }

private:
    void OnUpdate()
    {
        if (_viewsInputModel->InputBlocked())
            return;
        if (Input::Current().IsButtonPressed("Inventory"))
            OnWindowKey(PlayerActions::Inventory);
        if (Input::Current().IsButtonPressed("Craft"))
            OnWindowKey(PlayerActions::Craft);
        if (Input::Current().IsButtonPressed("Interact"))
            OnUseKey(PlayerActions::Interact);
        if (Input::Current().IsButtonPressed("InteractAlternative"))
            OnUseKey(PlayerActions::InteractAlternative);
        if (Input::Current().IsButtonPressed("Build") && !Input::Current().IsHeld(Key::LeftAlt) && HasPlayerControl() &&
            !_viewsStateModel->WindowOrPopupOpened())
            _inputModel->Input(PlayerActions::ConsturctionMode);
        if (!Input::Current().IsButtonPressed("Cancel"))
            return;
        if (_viewsSystem->IsShow(ViewConfigID::ScenesTransition) || Dropdown::CloseOpen())
            return;
        if (const Ref<Views::IView> top = _viewsStateModel->TopView())
            Close(top);
        else if (_buildingModeModel->BuildingActive() && HasPlayerControl())
            _inputModel->Input(PlayerActions::ConsturctionMode);
        else if (
            HasPlayerControl() && _viewsSystem->IsShow(ViewConfigID::SettingsButton) &&
            !_viewsSystem->IsShow(ViewConfigID::MiniGameExit) && Time::TimeScale() > 0)
            _viewsSystem->Show(ViewConfigID::Settings);
    }

    void Close(const Ref<Views::IView>& top)
    {
        _inputModel->Input(PlayerActions::UIMenu_B);
        auto* const view = dynamic_cast<Views::IBackView*>(top.Get());
        if (view && !_inputModel->IsTaken)
            view->Back();
    }

    // The key that uses things also closes the windows that it opens.
    void OnUseKey(PlayerActions action)
    {
        using enum ViewConfigID;
        static constexpr std::array opened{InventoryLoot, CampFire, Furnace, Loom, Craft, ShelterPopup, TombPopup};
        const Ref<Views::IView> top = _viewsStateModel->TopView();
        const ViewConfigID window = top ? _viewsSystem->Config(top).ViewConfigID : None;
        const bool isOfBoth = window == HouseBuildingConfig; // the other key opens this window at a workshop
        if (isOfBoth || (action == PlayerActions::Interact && std::ranges::count(opened, window) > 0))
            Close(top);
        else
            _inputModel->Input(action);
    }

    // Also false while something holds the player that isn't counted as a window, like the wheels of a chest's lock.
    static bool HasPlayerControl() { return PlayerInput::Instance()->HaveControl(); }

    void OnWindowKey(PlayerActions action)
    {
        if (!HasPlayerControl())
            return;
        using enum ViewConfigID;
        const Ref<GameObject> button = action == PlayerActions::Craft ? _craftButtonViewModel->GetButton()
                                                                      : _inventoryButtonViewModel->GetButton();
        // Under the tutorial's dark screen the key of a lit button works, as the button does.
        if (!_viewsStateModel->WindowOrPopupOpened() || TutorialHilight::IsSet(button))
            return _inputModel->Input(action);
        const auto isShown = [this](ViewConfigID id) { return _viewsSystem->IsShow(id); };
        const bool isItsWindow =
            action == PlayerActions::Craft
                ? isShown(Craft)
                : std::ranges::any_of(std::array{InventoryPlayer, InventoryLoot, CampFire, Furnace, Loom}, isShown);
        if (isItsWindow)
            _inputModel->Input(PlayerActions::UIMenu_B); // the key that opened it closes it
    }

    Injected<GameUpdateModel> _gameUpdateModel;
    Injected<Models::InputModel> _inputModel;
    Injected<Models::BuildingModeModel> _buildingModeModel;
    Injected<Models::ViewsStateModel> _viewsStateModel;
    Injected<Models::ViewsInputModel> _viewsInputModel;
    Injected<Models::InventoryButtonViewModel> _inventoryButtonViewModel;
    Injected<Models::CraftButtonViewModel> _craftButtonViewModel;
    Injected<Views::ViewsSystem> _viewsSystem;
};
REGISTER_TYPE(InputController)
} // namespace Game::Controllers
