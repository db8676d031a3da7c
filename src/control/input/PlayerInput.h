#pragma once

#include "engine/scene/Component.h"

// The player's commands to the figure in this frame, given by keys, mouse or the controls on the screen. Code that
// follows them asks here. While the player has no control, everything reads as no input.
//
// A finger on the screen brings the controls on the screen, until the mouse is used again. F8 brings them to stay; then
// the mouse serves as a finger, too. Otherwise walking, looking round or a click into the world catches the mouse, and
// holding Alt lets it go. Shift runs, Ctrl walks slowly.
class PlayerInput : public Component
{
public:
    // None until the core scene is there.
    static Ref<PlayerInput> Instance();

    Vector2 MoveInput() const { return IsFree() ? _movement : Vector2(0, 0); } // right and ahead, -1..1
    Vector2 CameraInput() const { return IsFree() ? _camera : Vector2(0, 0); } // how far to turn in this frame
    bool JumpInput() const { return IsFree() && _jump; }                       // as long as it is held
    bool RunInput() const { return IsFree() && _run; }                         // as long as the key is held
    bool AimInput() const { return IsFree() && _aimInput; }
    // Presses of the mouse button, the sword and the view. PressDispatcher tells what each of them is for.
    bool AttackTap() const { return IsFree() && _attackTap; }
    bool AttackBegins() const { return IsFree() && _attackBegins; }
    bool AttackHeld() const { return IsFree() && _attackHeld; }
    bool AttackEnds() const { return IsFree() && _attackEnds; }
    bool RotateTap() const { return IsFree() && _rotateTap; }
    bool RotateHeld() const;
    // Cells of the hot bar to go on by, or the one whose number was pressed, from 0, or -1.
    int HotBarStep() const { return IsFree() ? _hotBarStep : 0; }
    int HotBarCell() const { return IsFree() || (IsHotBarFree && HaveControl()) ? _hotBarCell : -1; }
    bool IsHotBarFree = false; // the number keys of the hot bar work, though the player can't move

    // Two independent ways to block the input. For each of them, the last call counts.
    bool PlayerControllerInputBlocked = false;
    bool HaveControl() const { return !_externalInputBlocked; }
    bool IsFree() const { return !PlayerControllerInputBlocked && !_externalInputBlocked; }
    void ReleaseControl() { _externalInputBlocked = true; }
    void GainControl() { _externalInputBlocked = false; }

    bool IsMobileInput() const { return _mobileInput; }
    void SetMobileInput(bool isMobile);

    void Awake() override;
    void Start() override;
    void Update() override;
    void OnDisable() override;
    void Describe(Fields& fields) override { fields("_mouseSensitivity", _mouseSensitivity); }

private:
    static constexpr float ATTACK_MAX_TAP_DELTA_POSITION = 20; // pixels

    void ReadTouchControls();
    void ReadMouse();
    void ReadHotBar();
    void FollowHands();

    float _mouseSensitivity = 0.1f;
    Vector2 _camera{0, 0};
    Vector2 _movement{0, 0};
    Vector2 _startTapPos{0, 0}; // of the pointer, when the button went down
    bool _jump = false;
    bool _run = false;
    bool _aimInput = false;
    bool _attackTap = false;
    bool _attackBegins = false;
    bool _attackHeld = false;
    bool _attackEnds = false;
    bool _rotateTap = false;
    bool _mobileInput = false;
    bool _yieldsToMouse = false; // the controls on the screen disappear when the mouse is used
    double _lastTouch = 0;       // unscaled
    float _mouseWay = 0;
    bool _externalInputBlocked = false;
    bool _isTapping = false;
    bool _isMouseCaught = false;
    int _hotBarStep = 0;
    int _hotBarCell = -1;
};
