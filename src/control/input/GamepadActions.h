#pragma once

#include "core/ids/Ids.h"
#include "core/ids/PlayerActions.h"
#include "engine/object/Injected.h"

namespace Sundrift
{
class PlayerEventHandler;
}
namespace Game::Views
{
class IView;
class ViewsSystem;
} // namespace Game::Views

namespace Game::Models
{
class AimModel;
class HotBarModel;
class InputModel;
class InventoryOperationsModel;
class JoystickModel;
class PlacementModel;
class PlayerRunModel;
class PlayerStaminaModel;
class TouchpadModel;
class ViewsStateModel;
} // namespace Game::Models

namespace Game::Controllers
{
// Controls the game by a gamepad: Tick reports presses to InputModel, and Do carries them out. Nothing runs it: Input
// reads no gamepad yet, and InputController and PlayerInput act on the keys that Tick reads as well.
class GamepadActions : public Object
{
public:
    void Tick(); // once a frame
    void Do(PlayerActions action);

private:
    void RaiseMenuActions();
    void RaisePlayActions();
    void RaiseHotBarActions();
    void RaisePushOf(const char* axis, bool& wasInUse, PlayerActions positive, PlayerActions negative);

    void Move();
    void Look();
    void Aim();
    void Toggle(ViewConfigID view);
    void EquipCell(int cell);
    void OpenLoot();
    void PickUp();
    void Build();

    float sensitivity = 2;
    float smoothing = 2;
    bool dPadYInUse = false, dPadXInUse = false;
    bool _isAttacking = false;

    Injected<Models::InputModel> _inputModel;
    Injected<Models::ViewsStateModel> _viewsStateModel;
    Injected<Views::ViewsSystem> _viewsSystem;
    Injected<Sundrift::PlayerEventHandler> _player;
    Injected<Models::PlayerRunModel> _playerRunModel;
    Injected<Models::PlayerStaminaModel> _playerStaminaModel;
    Injected<Models::JoystickModel> _joystickModel;
    Injected<Models::TouchpadModel> _touchpadModel;
    Injected<Models::AimModel> _aimModel;
    Injected<Models::HotBarModel> _hotBarModel;
    Injected<Models::InventoryOperationsModel> _inventoryOperationsModel;
    Injected<Models::PlacementModel> _placementModel;
};
} // namespace Game::Controllers
