#pragma once

#include "engine/scene/Component.h"
#include "engine/ui/PointerEvents.h"

class Image;
class RectTransform;

// Controls drawn on the screen for players without keys and a mouse. They stand under one QGPInput, which finds them by
// name.
namespace Glidepad
{
NAMED_ENUM(EActionEvent, Down, Press, Up, Click)
NAMED_ENUM(EUpdateMode, Normal, Late, Fixed, OFF = -1)
NAMED_ENUM(ETouchPhase, Began, Moved, Stationary, Ended, NoTouch = -1)

// Something that one finger holds at a time.
class ControllerBase : public Component
{
public:
    const std::string& Identifier() const { return identifier; }
    bool IsHeld() const { return touchId != NoTouch; }
    ETouchPhase TouchPhase() const { return touchPhase; }

    void SetIsEnable(bool value); // otherwise it is hidden
    void SetIsActive(bool value); // otherwise it is pale and ignores fingers
    void SetIsVisible(bool value);

    void Awake() override;
    void OnDisable() override;
    void Update() override { FollowTouch(EUpdateMode::Normal); }
    void LateUpdate() override { FollowTouch(EUpdateMode::Late); }
    void FixedUpdate() override { FollowTouch(EUpdateMode::Fixed); }
    void Describe(Fields& fields) override;

protected:
    static constexpr int NoTouch = -1;

    // Returns false if another finger holds the control.
    bool Take(const PointerData& pointer);
    bool IsHeldBy(const PointerData& pointer) const { return touchId == pointer.id && pointer.isPressed; }
    void MoveTouch(const PointerData& pointer) { touchPosMag = glm::length(pointer.position); }
    virtual void ControlReset();
    virtual void DrawAll() { Draw(baseImage, baseImageColor); }
    void Draw(const Ref<Image>& image, Color color) const;

    Ref<Image> baseImage;
    Color baseImageColor{1, 1, 1, 165 / 255.0f};

private:
    void FollowTouch(EUpdateMode when);
    void UpdateEnabled();

    EUpdateMode updateMode = EUpdateMode::Normal; // when the phase is updated
    ETouchPhase touchPhase = ETouchPhase::NoTouch;
    std::string identifier = "NONAME_Controller";
    int touchId = NoTouch;
    bool enable = true, active = true, visible = true;
    float touchPosMag = 0, prevTouchPosMag = 0;
};

// One direction of a control that has two.
struct Axis
{
    bool enabled = true;
    bool inverse = false;
    float value = 0;

    void SetValue(float newValue); // rounded to three decimals
    void Describe(Fields& fields);
};

class AxesBasedController : public ControllerBase
{
public:
    float sensitivity = 1;

    Vector2 Axes() const { return {axisX.value, axisY.value}; }
    void SetShowTouchZone(bool value);

    void OnDisable() override;
    void Update() override;
    void Describe(Fields& fields) override;

protected:
    void SetAxes(const Vector2& axes);
    void ControlReset() override;
    void DrawAll() override;

    Axis axisX, axisY;

private:
    bool showTouchZone = true; // draws its own image
    bool axesLag = false;      // the values glide to where they should be
    float axesLagSpeed = 10;
    Vector2 _target{0, 0};
};

// Implemented by controls that let a finger slide off them, or off a button in them, to turn the view with the
// touchpad.
class ILetsFingersOut
{
public:
    virtual ~ILetsFingersOut() = default;
    virtual bool LetsFingersOut() const { return true; }
};

// A button knows the frames in which it was pressed, released and clicked. It reports each of them one frame later.
class QGPButton : public ControllerBase,
                  public IPointerDownHandler,
                  public IPointerUpHandler,
                  public IPointerExitHandler,
                  public IDragHandler,
                  public ILetsFingersOut
{
public:
    bool Is(EActionEvent event) const;
    bool LetsFingersOut() const override { return SwipeOut; }

    void OnPointerDown(PointerData& pointer) override;
    void OnPointerUp(PointerData& pointer) override;
    void OnPointerExit(PointerData& pointer) override;
    void OnDrag(PointerData& pointer) override;
    void Describe(Fields& fields) override;

protected:
    void ControlReset() override;
    void DrawAll() override;

private:
    static constexpr double CLICK_THRESHOLD = 0.2; // seconds

    std::string NormalSprite, PressedSprite; // empty: the image keeps its own
    Color PressedColor{1, 1, 1, 165 / 255.0f};
    bool SwipeOut = false; // a finger may leave the button without letting it go
    std::int64_t _pressedFrame = -1, _releasedFrame = -1, _clickedFrame = -1;
    double _pressedAt = 0;
    bool _isDrag = false;
};

// A knob that a finger pulls out of its middle. Its first child is the ring, whose first child is the knob.
class QGPJoystick : public AxesBasedController,
                    public IPointerDownHandler,
                    public IPointerUpHandler,
                    public IDragHandler
{
public:
    void Awake() override;
    void Update() override;
    void OnPointerDown(PointerData& pointer) override;
    void OnPointerUp(PointerData& pointer) override;
    void OnDrag(PointerData& pointer) override { UpdatePosition(pointer); }
    void Describe(Fields& fields) override;

protected:
    void ControlReset() override;
    void DrawAll() override;

private:
    void UpdatePosition(const PointerData& pointer);
    void ShowImages(float strength);

    bool isStatic = true;     // otherwise it appears under the finger and follows it
    float borderSize = 5.85f; // how far the knob goes
    bool smoothReturn = false;
    float smoothFactor = 7;
    Color joystickImageColor{1, 1, 1, 165 / 255.0f}, backgroundImageColor{1, 1, 1, 165 / 255.0f};
    Ref<RectTransform> joystickRT, backgroundRT;
};

// Tells how far the view follows a finger in this frame: as far as the finger moves, but gently at first, so that a
// tap, which strays a little, hardly turns it. It takes over fingers that slide off a control which allows that; a
// button stays pressed until that finger is lifted.
class QGPTouchpad : public AxesBasedController,
                    public IPointerDownHandler,
                    public IPointerUpHandler,
                    public IPointerEnterHandler,
                    public IDragHandler
{
public:
    void LateUpdate() override;
    void OnPointerDown(PointerData& pointer) override;
    void OnPointerUp(PointerData& pointer) override;
    void OnPointerEnter(PointerData& pointer) override;
    void OnDrag(PointerData& pointer) override;

private:
    void Begin(PointerData& pointer);
    Vector2 Follow(const PointerData& pointer);

    float _farthest = 0;     // that the finger has been from where it came down
    Vector2 _followed{0, 0}; // the part of its way that has been reported
    Ref<GameObject> prevPointerPressGO;
};

// Finds the controls under its object by name.
class QGPInput : public Component
{
public:
    static Ref<QGPInput> Instance(); // also while it is switched off; none if the scene has none

    // Zero and false, and an error in the log, if there is no such control.
    Vector2 GetAxis(std::string_view controllerName) const;
    bool GetAction(std::string_view buttonName, EActionEvent event) const;

    bool IsActive() const;
    void SetActive(bool isActive); // shows or hides all of them
};
} // namespace Glidepad
