/*
 * Turns keys, mouse and gamepad buttons into player actions, and carries out actions. Tick polls
 * the devices once per call and passes what it finds to the input model, with one set of actions
 * while a window is open and another during play. Do is the other half: given an action, it opens
 * or closes a window, equips a cell, or drives the player and the models for moving, looking and
 * aiming. The halves share _isAttacking, which Do sets and Tick reads to repeat the attack.
 */
#include "control/input/GamepadActions.h"

#include "base/placement/PlacementModel.h"
#include "control/combat/ranged/AimModel.h"
#include "control/input/JoystickModel.h"
#include "control/input/TouchpadModel.h"
#include "control/look/RaycastData.h"
#include "control/player/PlayerEventHandler.h"
#include "control/player/PlayerRunModel.h"
#include "core/ids/ViewConfigID.h"
#include "core/InputModel.h"
#include "engine/input/Input.h"
#include "engine/log/Log.h"
#include "engine/math/Math.h"
#include "items/containers/HotBarModel.h"
#include "items/containers/ItemsContainer.h"
#include "items/service/InventoryOperationsModel.h"
#include "items/world/ItemPickUpTimeDelay.h"
#include "items/world/LootObject.h"
#include "ui/audio/AudioIdentifier.h"
#include "ui/views/state/ViewsStateModel.h"
#include "ui/views/ViewsSystem.h"
#include "vitals/stamina/PlayerStaminaModel.h"

namespace Game::Controllers
{
using enum PlayerActions;

void GamepadActions::Tick()
{
    Input& input = Input::Current();
    if (input.IsPressed(Key::Tab))
        input.LockPointer(!input.IsPointerLocked());
    // Do sets this flag on Attack and clears it on StopAttack; between the two, the continuous
    // attack is tried on every tick.
    if (_isAttacking)
        _player->AttackContinuously.Try();
    if (_viewsStateModel->WindowOpened())
        RaiseMenuActions();
    else
        RaisePlayActions();
}

void GamepadActions::RaiseMenuActions()
{
    static constexpr std::pair<const char*, PlayerActions> buttons[] = {
        {"X_Button", UIMenu_X},
        {"A_Button", UIMenu_A},
        {"B_Button", UIMenu_B},
        {"Y_Button", UIMenu_Y},
        {"UIMenu_CategoryRight", UIMenu_CategoryRight},
        {"UIMenu_CategoryLeft", UIMenu_CategoryLeft}};
    // Menu buttons count when they are released, unlike most play buttons, which count when
    // pressed.
    for (const auto& [button, action] : buttons)
        if (Input::Current().IsButtonReleased(button))
            _inputModel->Input(action);
}

void GamepadActions::RaisePlayActions()
{
    const Input& input = Input::Current();
    const auto raiseIf = [this](bool isAsked, PlayerActions action)
    {
        if (isAsked)
            _inputModel->Input(action);
    };
    const auto raiseOn = [&](const char* button, PlayerActions action)
    { raiseIf(input.IsButtonPressed(button), action); };

    // Raised on every tick while the pointer is locked and time runs, so the view stands still
    // when the time scale is 0 or the pointer is free.
    raiseIf(Time::TimeScale() != 0 && input.IsPointerLocked(), View);
    raiseIf(input.Axis("Vertical") != 0 || input.Axis("Horizontal") != 0, Movement);
    raiseIf(input.IsButtonPressed("Fire1") && input.IsPointerLocked(), Attack);
    // Unlike Attack, this doesn't ask for a locked pointer, so an attack still ends if the pointer
    // was freed while the button was down.
    raiseIf(input.IsButtonReleased("Fire1"), StopAttack);
    raiseIf(input.IsPressed(MouseButton::Right), PlayerActions::Aim);
    raiseOn("Jump", Jump);
    raiseIf(input.IsButtonPressed("Run") && _playerStaminaModel->Stamina() > 0, Run);
    raiseOn("Inventory", Inventory);
    RaisePushOf("DPadX", dPadXInUse, Craft, Inventory);
    RaisePushOf("DPadY", dPadYInUse, ConsturctionMode, Purchases);
    raiseOn("Craft", Craft);
    raiseOn("Purchases", Purchases);
    raiseOn("Settings", Settings);
    RaiseHotBarActions();
    if (input.IsPressed(Key::K))
        Input::Current().LockPointer(!input.IsPointerLocked());
    raiseOn("Action", Interact);
    raiseOn("ActionAlternative", InteractAlternative);
    raiseOn("Cancel", Cancel);
}

// Makes an axis act like a button. wasInUse keeps whether the axis was off zero on the last call,
// so each push counts once: the values 0, 1, 1, 0, -1 raise positive at the first 1, nothing at
// the second, and negative at -1. The axis has to return to 0 before it can raise again. Each axis
// needs its own flag.
void GamepadActions::RaisePushOf(const char* axis, bool& wasInUse, PlayerActions positive, PlayerActions negative)
{
    const float value = Input::Current().Axis(axis);
    const bool isNew = !std::exchange(wasInUse, value != 0);
    if (isNew && std::abs(value) == 1)
        _inputModel->Input(value > 0 ? positive : negative);
}

// Raises at most one action in each frame.
void GamepadActions::RaiseHotBarActions()
{
    const Input& input = Input::Current();
    // Relies on the digit keys and the HotbarSwitch actions both being numbered in sequence:
    // Digit1 + 2 gives HotbarSwitch3. The lowest digit wins if several are pressed at once, and
    // the shoulder buttons are then not looked at.
    for (int cell = 0; cell < 6; ++cell)
        if (input.IsPressed(static_cast<Key>(static_cast<int>(Key::Digit1) + cell)))
            return _inputModel->Input(static_cast<PlayerActions>(static_cast<int>(HotbarSwitch1) + cell));
    if (input.IsButtonPressed("JoystickRightButton"))
        _inputModel->Input(HotbarSwitchRight);
    else if (input.IsButtonPressed("JoystickLeftButton"))
        _inputModel->Input(HotbarSwitchLeft);
}

void GamepadActions::Do(PlayerActions action)
{
    static const std::map<PlayerActions, ViewConfigID> windows = {{Inventory, ViewConfigID::InventoryPlayer},
                                                                  {Craft, ViewConfigID::Craft},
                                                                  {Purchases, ViewConfigID::Purchases},
                                                                  {Settings, ViewConfigID::Settings},
                                                                  {Tomb, ViewConfigID::TombPopup},
                                                                  {Furnace, ViewConfigID::Furnace},
                                                                  {Campfire, ViewConfigID::CampFire},
                                                                  {Loom, ViewConfigID::Loom},
                                                                  {Shelter, ViewConfigID::ShelterPopup}};
    // Actions that stand for a window are settled first, then the range of hot bar cells, and the
    // switch gets the rest. A new window needs just an entry in the map.
    if (const auto window = windows.find(action); window != windows.end())
        return Toggle(window->second);
    // The actions count from 1 and the cells from 0, so HotbarSwitch4 equips cell 3.
    if (action >= HotbarSwitch1 && action <= HotbarSwitch6)
        return EquipCell(static_cast<int>(action) - static_cast<int>(HotbarSwitch1));
    switch (action)
    {
    case Movement:
        return Move();
    case View:
        return Look();
    case Attack:
        _player->AttackOnce.Try();
        _isAttacking = true;
        return;
    case StopAttack:
        _isAttacking = false;
        return;
    case PlayerActions::Aim:
        return Aim();
    case Jump:
        _player->Jump.TryStart();
        return;
    case Run:
        return _playerRunModel->RunStart();
    case HotbarSwitchLeft:
        Log::Info("Left" + std::to_string(_hotBarModel->EquipCellId() - 1));
        return EquipCell(_hotBarModel->EquipCellId() - 1);
    case HotbarSwitchRight:
        Log::Info("Right" + std::to_string(_hotBarModel->EquipCellId() + 1));
        return EquipCell(_hotBarModel->EquipCellId() + 1);
    case Loot:
        return OpenLoot();
    case WaterPickUp:
        return PickUp();
    case PlayerActions::Build:
        return Build();
    default:
        return; // windows listen to the other actions
    }
}

void GamepadActions::Move()
{
    const Vector2 push(Input::Current().Axis("Horizontal"), Input::Current().Axis("Vertical"));
    const float length = glm::length(push);
    // Any push beyond the tiny threshold gives the full radius, so a half push walks like a full
    // one: (0.3, 0.4) has length 0.5 and becomes (0.6, 0.8) times the radius. The threshold also
    // keeps a zero push from being divided by its length.
    const Vector2 axes = length < 0.00001f ? Vector2(0, 0) : push / length * _joystickModel->Radius();
    _joystickModel->SetAxes(axes.x, axes.y);
}

void GamepadActions::Look()
{
    const float scale = sensitivity * smoothing;
    _touchpadModel->SetAxes(Input::Current().Axis("Mouse X") * scale, Input::Current().Axis("Mouse Y") * scale);
}

void GamepadActions::Aim()
{
    // The same action starts and ends aiming. The model is flipped, while the player's own
    // activity is started or stopped by whether it is active.
    _aimModel->SetActive(!_aimModel->IsActive());
    if (_player->Aim.Active())
        _player->Aim.ForceStop();
    else
        _player->Aim.TryStart();
}

void GamepadActions::Toggle(ViewConfigID view)
{
    // IsShow has to be asked first: at() throws if the view has no entry, and front() needs at
    // least one instance. The first instance is the one hidden.
    if (_viewsSystem->IsShow(view))
        _viewsSystem->Hide(_viewsSystem->ActiveViews().at(view).front());
    else
        _viewsSystem->Show(view);
}

void GamepadActions::EquipCell(int cell)
{
    // Stepping left from cell 0 asks for -1 and stepping right from the last asks for the count;
    // both are ignored here, so the selection doesn't wrap round. The same check drops a digit key
    // beyond the last cell.
    if (cell < 0 || cell >= _hotBarModel->ItemsContainer().CountCells())
        return;
    // The new cell is equipped before EquipCell() is read, so that the player is handed the item
    // of that cell and not of the previous one.
    _hotBarModel->Equp(cell);
    _player->ChangeEquippedItem.Try(_hotBarModel->EquipCell().Item().get(), false);
}

void GamepadActions::OpenLoot()
{
    const Ref<Sundrift::RaycastData> look = _player->RaycastData.Value();
    const auto loot = look && look->HitObject() ? look->HitObject()->GetComponent<LootObject>() : nullptr;
    if (loot)
        loot->Open();
}

void GamepadActions::PickUp()
{
    const Ref<Sundrift::RaycastData> look = _player->RaycastData.Value();
    const auto spot = look && look->HitObject() ? look->HitObject()->GetComponent<ItemPickUpTimeDelayModel>() : nullptr;
    // Without this check an empty spot would still give its item and start its spawn again.
    if (!spot || !spot->IsHasItem())
        return;
    _inventoryOperationsModel->AddItemToPlayer(spot->ItemName(), spot->ItemCount(), _player->GetTransform());
    if (const auto sounds = spot->GetComponent<AudioIdentifier>())
        sounds->PlayAny(look->HitInfo().point);
    // Comes last, after the item's name and count have been read from the spot and the sound, if
    // it has one, has been played where the look hit it.
    spot->StartSpawn();
}

void GamepadActions::Build()
{
    const CellModel& cell = _hotBarModel->EquipCell();
    // An empty cell ends it here, before its item is dereferenced below.
    if (!cell.IsHasItem())
        return;
    // The placement model is told which item is meant before the player tries to place it, and the
    // id is read while the item is still in the cell, as one is removed from there at the end.
    _placementModel->PlaceItem(cell.Item()->Id);
    _player->PlaceObject.Try();
    _hotBarModel->ItemsContainer().RemoveItemsFromCell(_hotBarModel->EquipCellId(), 1);
}
} // namespace Game::Controllers
