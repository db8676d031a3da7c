/*
 * Collects the player's commands in each update, from the keys and then from either the controls
 * on the screen or the mouse. Update clears the camera and attack values first, so the reading
 * methods only set what happened. The results stay in fields, which the getters hide while input
 * is blocked. FollowHands comes last: when it switches between mouse and screen, the other reading
 * method takes over in the next update.
 */
#include "control/input/PlayerInput.h"

#include "control/input/TouchControls.h"
#include "control/input/TouchpadModel.h"
#include "core/ModelsSystem.h"
#include "core/Order.h"
#include "engine/device/Device.h"
#include "engine/input/Input.h"
#include "engine/ui/EventSystem.h"

using Game::Models::TouchpadModel;
using Glidepad::EActionEvent;
using Glidepad::QGPInput;

REGISTER_TYPE(PlayerInput, Order::PlayerInput)

namespace
{
Ref<PlayerInput>& Reader()
{
    static Ref<PlayerInput> reader;
    return reader;
}
} // namespace

Ref<PlayerInput> PlayerInput::Instance()
{
    return Reader();
}

void PlayerInput::Awake()
{
    // The first instance stays the one that Instance returns. A second one disables itself before
    // it throws, so that two don't read the input side by side.
    if (Reader())
    {
        SetEnabled(false);
        throw std::runtime_error(
            "There cannot be more than one PlayerInput script.  The instances are " + Reader()->Name() + " and " +
            Name() + ".");
    }
    Reader() = this;
}

void PlayerInput::Start()
{
    SetMobileInput(Device::Current().platform != Platform::Desktop);
}

void PlayerInput::OnDisable()
{
    Input::Current().LockPointer(false);
}

void PlayerInput::SetMobileInput(bool isMobile)
{
    _mobileInput = isMobile;
    // Each switch clears this, so one made by F8 or at the start lasts. FollowHands sets it again
    // after a switch that a touch caused.
    _yieldsToMouse = false;
    if (const Ref<QGPInput> controls = QGPInput::Instance())
        controls->SetActive(isMobile);
}

void PlayerInput::Update()
{
    const Input& input = Input::Current();
    _movement = {input.Axis("Horizontal"), input.Axis("Vertical")};
    if (input.IsHeld(Key::LeftControl))
        _movement *= 0.5f; // a stick that is pushed half way: the figure walks
    _jump = input.IsButtonHeld("Jump") || input.IsButtonPressed("Jump"); // a tap may end within the frame
    _run = input.IsHeld(Key::LeftShift) || input.IsHeld(Key::RightShift);
    _camera = {0, 0};
    _aimInput = _attackTap = _attackBegins = false;
    // Clears the field but keeps its last value to find the end of a press. If the controls on the
    // screen are gone, nothing sets it again, and the attack ends.
    const bool wasHeld = std::exchange(_attackHeld, false);
    _rotateTap = input.IsButtonPressed("Rotate");
    if (_mobileInput)
        ReadTouchControls();
    else
        ReadMouse();
    _attackEnds = wasHeld && !_attackHeld;
    ReadHotBar();
    FollowHands();
}

void PlayerInput::FollowHands()
{
    const Input& input = Input::Current();
    if (input.IsPressed(Key::F8))
        return SetMobileInput(!_mobileInput);
    if (!input.Touches().empty())
    {
        _lastTouch = Time::UnscaledNow();
        _mouseWay = 0;
        if (!_mobileInput)
        {
            SetMobileInput(true);
            _yieldsToMouse = true;
        }
        return;
    }
    // Systems make mouse events out of touches, too: the pointer leaps to the finger and clicks there.
    constexpr double echo = 0.5; // seconds
    // The mouse takes over only from controls that a touch brought, and not until half a second
    // after the last touch.
    if (!_yieldsToMouse || Time::UnscaledNow() - _lastTouch < echo)
        return;
    // Nor does a mouse that twitches on a bumped table. All values are in steps of the axes, which are 10 pixels each:
    constexpr float leap = 1, twitching = 6, enough = 3; // in a frame, in a second, in all
    // However far the pointer leaps, a frame adds at most 1, while 6 drain away per second. At 60
    // frames a second, fast movement gains 0.9 a frame and passes 3 in the fourth; steps below 0.1
    // add up to nothing.
    const float step = std::min(glm::length(Vector2(input.Axis("Mouse X"), input.Axis("Mouse Y"))), leap);
    _mouseWay = std::max(_mouseWay + step - twitching * Time::UnscaledDeltaTime(), 0.0f);
    if (_mouseWay > enough || input.IsReleased(MouseButton::Left) || input.IsReleased(MouseButton::Right))
        SetMobileInput(false);
}

void PlayerInput::ReadTouchControls()
{
    Input::Current().LockPointer(false);
    const Ref<QGPInput> controls = QGPInput::Instance();
    if (!controls)
        return;
    // A stick at rest leaves the movement from the keys in place.
    if (const Vector2 stick = controls->GetAxis("Joystick"); stick != Vector2(0, 0))
        _movement = stick;
    _camera = controls->GetAxis("Touchpad");
    _jump |= controls->GetAction("jumpBtn", EActionEvent::Press);
    _attackTap =
        controls->GetAction("AttackButton", EActionEvent::Down) || controls->GetAction("Touchpad", EActionEvent::Click);
    // A click on the view begins and ends within one update, so it sets tap and begin but not
    // held, which follows the attack button alone.
    _attackBegins = _attackTap;
    _attackHeld = controls->GetAction("AttackButton", EActionEvent::Press);
}

void PlayerInput::ReadMouse()
{
    Input& input = Input::Current();
    const bool isLetGo = input.IsHeld(Key::LeftAlt) || !IsFree();
    // What lies under a locked pointer doesn't matter, so the UI is asked only while the pointer
    // is free.
    const bool isOnWorld = input.IsPointerLocked() || !EventSystem::Current().IsPointerOverUi();
    if (!isLetGo)
    {
        constexpr float slowest = 0.05f; // the slider's lower end must still allow a turn
        const float sensitivity = std::max(Core::Model<TouchpadModel>()->SensativityModificator(), slowest);
        _camera = Vector2(input.Axis("Mouse X"), input.Axis("Mouse Y")) * (_mouseSensitivity * sensitivity);
    }
    _aimInput = isOnWorld && input.IsPressed(MouseButton::Right);

    // A caught pointer stands still, so that a click counts however fast the player turns.
    if (input.IsButtonPressed("Fire1"))
    {
        _isTapping = input.IsPointerLocked() || !EventSystem::Current().WasPressOnUi();
        _startTapPos = input.PointerPosition();
    }
    _attackBegins = input.IsButtonPressed("Fire1") && _isTapping;
    _attackHeld = input.IsButtonHeld("Fire1");
    // A tap is known only on release: the press must have begun in the world and the pointer moved
    // less than 20 pixels. After a drag of 25 there is no tap, but _isTapping is cleared all the
    // same.
    if (input.IsButtonReleased("Fire1"))
        _attackTap = std::exchange(_isTapping, false) &&
                     glm::distance(_startTapPos, input.PointerPosition()) < ATTACK_MAX_TAP_DELTA_POSITION;
    // Once set, this stays set, so the pointer is caught again as soon as Alt is let go or control
    // returns.
    _isMouseCaught |= _isTapping || _movement != Vector2(0, 0) || _camera != Vector2(0, 0);
    input.LockPointer(_isMouseCaught && !isLetGo);
}

bool PlayerInput::RotateHeld() const
{
    return IsFree() && Input::Current().IsButtonHeld("Rotate");
}

void PlayerInput::ReadHotBar()
{
    const Input& input = Input::Current();
    const float wheel = input.Wheel().y;
    _hotBarStep = wheel > 0 ? -1 : wheel < 0 ? 1 : 0; // the wheel towards the player goes on to the right
    _hotBarCell = -1;
    // Key 1 gives cell 0 and key 9 gives cell 8, which relies on the digits following each other
    // in Key. If several are pressed in one frame, the highest wins.
    for (int i = 0; i < 9; ++i)
        if (input.IsPressed(static_cast<Key>(static_cast<int>(Key::Digit1) + i)))
            _hotBarCell = i;
}
