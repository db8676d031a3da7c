/*
 * Turns fingers on the screen into values that game code polls by name: buttons with press,
 * release and click, joysticks and touchpads with two axes. Pointer events enter through a
 * control's handlers, where Take binds it to one finger and IsHeldBy turns others away until
 * ControlReset lets go. Between events, the frame updates refresh the touch phase, let axes and
 * knobs glide and clear a touchpad's travel. ControlReset and DrawAll are virtual, so that
 * switching off or recolouring in the base class reaches what derived controls add. QGPInput looks
 * a control up by type and identifier.
 */
#include "control/input/TouchControls.h"

#include "engine/input/Screen.h"
#include "engine/log/Log.h"
#include "engine/math/Math.h"
#include "engine/scene/Scene.h"
#include "engine/time/Time.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Image.h"

namespace Glidepad
{
REGISTER_TYPE(QGPButton)
REGISTER_TYPE(QGPJoystick)
REGISTER_TYPE(QGPTouchpad)
REGISTER_TYPE(QGPInput)

void ControllerBase::Awake()
{
    baseImage = GetComponent<Image>();
    UpdateEnabled();
}

void ControllerBase::SetIsEnable(bool value)
{
    enable = value;
    UpdateEnabled();
}

void ControllerBase::SetIsActive(bool value)
{
    active = value;
    UpdateEnabled();
}

void ControllerBase::SetIsVisible(bool value)
{
    visible = value;
    DrawAll();
}

// Fingers need both flags, but the image depends on enable alone, so an inactive control still
// shows, only paler.
void ControllerBase::UpdateEnabled()
{
    SetEnabled(enable && active);
    DrawAll();
}

void ControllerBase::FollowTouch(EUpdateMode when)
{
    if (when != updateMode)
        return;
    // Began and Ended, set by Take and ControlReset, last until the next pass here. With
    // updateMode OFF no pass matches, and they stay until the next touch or release.
    touchPhase = !IsHeld()                        ? ETouchPhase::NoTouch
                 : touchPosMag == prevTouchPosMag ? ETouchPhase::Stationary
                                                  : ETouchPhase::Moved;
    prevTouchPosMag = touchPosMag;
}

void ControllerBase::ControlReset()
{
    touchId = NoTouch;
    touchPhase = ETouchPhase::Ended;
}

void ControllerBase::OnDisable()
{
    // Without this a control switched off under a finger could keep its touchId, and Take would
    // then refuse new fingers.
    if (IsHeld())
        ControlReset();
}

bool ControllerBase::Take(const PointerData& pointer)
{
    if (IsHeld())
        return false;
    touchId = pointer.id;
    touchPhase = ETouchPhase::Began;
    MoveTouch(pointer);
    return true;
}

void ControllerBase::Draw(const Ref<Image>& image, Color color) const
{
    if (!image)
        return;
    if (!active)
        color = {color.r / 2, color.g / 2, color.b / 2, color.a / 2};
    // Only the alpha goes; the image and the component stay enabled, unlike with enable off.
    if (!visible)
        color.a = 0;
    image->SetColor(color);
    image->SetEnabled(enable);
}

void ControllerBase::Describe(Fields& fields)
{
    fields("identifier", identifier);
    fields("updateMode", updateMode);
    fields("enable", enable);
    fields("active", active);
    fields("visible", visible);
    fields("baseImageColor", baseImageColor);
}

void Axis::SetValue(float newValue)
{
    value = enabled ? static_cast<float>(Math::RoundHalfToEven(newValue, 3)) : 0;
}

void Axis::Describe(Fields& fields)
{
    fields("enabled", enabled);
    fields("inverse", inverse);
}

void AxesBasedController::SetAxes(const Vector2& axes)
{
    // Kept even without lag. With lag the values stay as they are here, and Update moves them
    // towards it.
    _target = {axisX.inverse ? -axes.x : axes.x, axisY.inverse ? -axes.y : axes.y};
    if (axesLag)
        return;
    axisX.SetValue(_target.x);
    axisY.SetValue(_target.y);
}

void AxesBasedController::SetShowTouchZone(bool value)
{
    showTouchZone = value;
    DrawAll();
}

void AxesBasedController::DrawAll()
{
    Draw(baseImage, showTouchZone ? baseImageColor : Color(0, 0, 0, 0));
}

void AxesBasedController::OnDisable()
{
    // For a held control this ends in SetAxes({0, 0}), which with lag moves only the target, so
    // the values still have to be cleared below.
    ControllerBase::OnDisable();
    axisX.value = axisY.value = 0; // nothing lets them glide back any more
}

void AxesBasedController::Update()
{
    ControllerBase::Update();
    if (!axesLag)
        return;
    const auto glide = [this](Axis& axis, float target)
    {
        // Each step covers only a share of the gap, so the value would never quite arrive without
        // this snap. At speed 10 and 0.016 s a frame the share is 0.16: from 0 towards 1 it goes
        // to 0.16, then about 0.294.
        const bool isThere = std::abs(axis.value - target) < 0.005f;
        axis.value = !axis.enabled ? 0
                     : isThere     ? target
                                   : Math::Lerp(axis.value, target, Time::SmoothDeltaTime() * axesLagSpeed);
    };
    glide(axisX, _target.x);
    glide(axisY, _target.y);
}

void AxesBasedController::ControlReset()
{
    ControllerBase::ControlReset();
    SetAxes({0, 0});
}

void AxesBasedController::Describe(Fields& fields)
{
    ControllerBase::Describe(fields);
    fields("sensitivity", sensitivity);
    fields("showTouchZone", showTouchZone);
    fields("axesLag", axesLag);
    fields("axesLagSpeed", axesLagSpeed);
    fields("axisX", axisX);
    fields("axisY", axisY);
}

bool QGPButton::Is(EActionEvent event) const
{
    // Pointer events may come before or after a caller's turn in a frame; a whole frame later the
    // answer is the same for each caller. A press in frame 100 is Down throughout 101.
    const std::int64_t lastFrame = Time::FrameCount() - 1;
    switch (event)
    {
    case EActionEvent::Down:
        return _pressedFrame == lastFrame;
    case EActionEvent::Press:
        return IsHeld() || _pressedFrame == Time::FrameCount(); // a tap may end within the frame
    case EActionEvent::Up:
        return _releasedFrame == lastFrame;
    case EActionEvent::Click:
        return _clickedFrame == lastFrame;
    }
    return false;
}

void QGPButton::OnPointerDown(PointerData& pointer)
{
    // It restarts the click time of the finger that holds the button: held since 1.0 s, touched by
    // another at 5.0 and let go at 5.1, it still clicks unless it was dragged.
    _pressedAt = Time::Now(); // a second finger counts, too
    if (!Take(pointer))
        return;
    _isDrag = false;
    _pressedFrame = Time::FrameCount();
    DrawAll();
}

void QGPButton::OnPointerUp(PointerData& pointer)
{
    if (!IsHeldBy(pointer))
        return;
    ControlReset();
    if (!_isDrag && Time::Now() - _pressedAt <= CLICK_THRESHOLD)
        _clickedFrame = Time::FrameCount();
}

void QGPButton::OnPointerExit(PointerData& pointer)
{
    // Without SwipeOut, sliding off counts as letting go, and may even click. The real release
    // later finds the button no longer held and changes nothing.
    if (!SwipeOut)
        OnPointerUp(pointer);
}

void QGPButton::OnDrag(PointerData& pointer)
{
    if (!IsHeldBy(pointer))
        return;
    // Stays set until the next press, so a finger that strays and comes back doesn't click.
    _isDrag |= EventSystem::HasStrayed(pointer);
    MoveTouch(pointer);
}

void QGPButton::ControlReset()
{
    // The base has to forget the finger first, or DrawAll would still paint the button pressed.
    // OnDisable also gets here, which marks a release but no click.
    ControllerBase::ControlReset();
    _releasedFrame = Time::FrameCount();
    DrawAll();
}

void QGPButton::DrawAll()
{
    Draw(baseImage, IsHeld() ? PressedColor : baseImageColor);
    if (const std::string& sprite = IsHeld() ? PressedSprite : NormalSprite; !sprite.empty() && baseImage)
        baseImage->SetSprite(sprite);
}

void QGPButton::Describe(Fields& fields)
{
    ControllerBase::Describe(fields);
    fields("NormalSprite", NormalSprite);
    fields("PressedSprite", PressedSprite);
    fields("PressedColor", PressedColor);
    fields("SwipeOut", SwipeOut);
}

void QGPJoystick::Awake()
{
    // Ring and knob must be found before the base Awake, because that draws, and DrawAll here uses
    // both.
    const Ref<Transform> ring = GetTransform().Child(0);
    backgroundRT = ring->GetComponent<RectTransform>();
    joystickRT = ring->Child(0)->GetComponent<RectTransform>();
    AxesBasedController::Awake();
}

void QGPJoystick::DrawAll()
{
    AxesBasedController::DrawAll();
    ShowImages(isStatic || IsHeld() ? 1 : 0);
}

void QGPJoystick::ShowImages(float strength)
{
    const auto show = [&](const Ref<RectTransform>& place, Color color)
    {
        color.a *= strength;
        Draw(place->GetComponent<Image>(), color);
    };
    show(backgroundRT, backgroundImageColor);
    show(joystickRT, joystickImageColor);
}

void QGPJoystick::OnPointerDown(PointerData& pointer)
{
    if (!Take(pointer))
        return;
    pointer.usesDragThreshold = false;
    if (!isStatic)
        backgroundRT->GetTransform().SetPosition({pointer.position, 0});
    ShowImages(1);
    // Puts the knob under the finger but also sets the axes, so they can be cleared only
    // afterwards.
    UpdatePosition(pointer);
    SetAxes({0, 0}); // a touch alone moves nothing yet
}

void QGPJoystick::UpdatePosition(const PointerData& pointer)
{
    if (!IsHeldBy(pointer))
        return;
    MoveTouch(pointer);
    Vector2 pull = backgroundRT->ToLocal(pointer.position);
    // A locked direction is dropped before the limit applies, or it would use up some of the
    // reach. With a limit of 25.85, a pull of (30, 40) with y locked gives (25.85, 0), not (15.5,
    // 0).
    if (!axisX.enabled)
        pull.x = 0;
    if (!axisY.enabled)
        pull.y = 0;
    // Half the ring's diagonal times borderSize sixteenths: a ring of 100 by 100 with 5.85 gives
    // 70.71 * 5.85 / 16, about 25.85. A pull that far or farther yields axes of length 1, times
    // sensitivity.
    const float limit = glm::length(backgroundRT->Size()) * 0.5f * borderSize * 0.0625f;
    const float length = glm::length(pull);
    if (length > limit)
        pull *= limit / length;
    joystickRT->SetAnchoredPosition(pull);
    SetAxes(pull / limit * sensitivity);
}

void QGPJoystick::OnPointerUp(PointerData& pointer)
{
    if (IsHeldBy(pointer))
        ControlReset();
}

void QGPJoystick::ControlReset()
{
    AxesBasedController::ControlReset();
    // Update brings the knob back, so this holds only while the control is enabled. A knob already
    // in the middle must go on below, since Update skips it and would never hide a floating ring.
    if (smoothReturn && IsActiveAndEnabled() && joystickRT->AnchoredPosition() != Vector2(0, 0))
        return;
    joystickRT->SetAnchoredPosition({0, 0});
    ShowImages(isStatic ? 1 : 0);
}

void QGPJoystick::Update()
{
    AxesBasedController::Update();
    const Vector2 place = joystickRT->AnchoredPosition();
    if (!smoothReturn || IsHeld() || place == Vector2(0, 0))
        return;
    const Vector2 next = Math::Lerp(place, Vector2(0, 0), smoothFactor * Time::SmoothDeltaTime());
    // Lerp alone only gets ever closer; the last unit is skipped so that the return ends.
    const bool isBack = glm::length(next) < 1;
    joystickRT->SetAnchoredPosition(isBack ? Vector2(0, 0) : next);
    // A floating ring fades with the knob's distance. As the default reach is about 0.18 of the
    // diagonal, the fade starts no higher than that.
    if (!isStatic)
        ShowImages(isBack ? 0 : glm::length(next) / glm::length(backgroundRT->Size()));
}

void QGPJoystick::Describe(Fields& fields)
{
    AxesBasedController::Describe(fields);
    fields("isStatic", isStatic);
    fields("borderSize", borderSize);
    fields("smoothReturn", smoothReturn);
    fields("smoothFactor", smoothFactor);
    fields("joystickImageColor", joystickImageColor);
    fields("backgroundImageColor", backgroundImageColor);
}

void QGPTouchpad::OnPointerDown(PointerData& pointer)
{
    if (Take(pointer))
        Begin(pointer);
}

void QGPTouchpad::Begin(PointerData& pointer)
{
    pointer.usesDragThreshold = false;
    // Must be cleared before Follow, which raises it. A finger taken over from another control is
    // already away from its pressPosition; counting that way as followed keeps the view from
    // jumping.
    _farthest = 0;
    _followed = Follow(pointer);
}

// How far the view has followed the finger by now, in pixels of an ordinary screen.
Vector2 QGPTouchpad::Follow(const PointerData& pointer)
{
    constexpr float gentle = 30; // pixels, after which the view has caught up
    const Vector2 way = (pointer.position - pointer.pressPosition) / Screen::Current().Fineness();
    _farthest = std::max(_farthest, glm::length(way));
    // The farthest distance counts, not the present one, so once 30 pixels are reached the view
    // follows fully, even on the way back. At 6 pixels the share is 0.2 and the view has gone 6 *
    // 0.2 * 1.8 = 2.16; at 15 it is 11.25, at 30 all 30.
    const float share = std::min(_farthest / gentle, 1.0f);
    return way * share * (2 - share);
}

void QGPTouchpad::OnDrag(PointerData& pointer)
{
    if (!IsHeldBy(pointer))
        return;
    MoveTouch(pointer);
    const Vector2 goal = Follow(pointer);
    // Only what is new since the last report: from 11.25 to 30 with sensitivity 1 gives 18.75 / 50
    // = 0.375.
    SetAxes((goal - std::exchange(_followed, goal)) * (sensitivity / 50));
}

// All listeners have read the travel of this frame. A finger that rests has none in the next.
void QGPTouchpad::LateUpdate()
{
    AxesBasedController::LateUpdate();
    SetAxes({0, 0});
}

void QGPTouchpad::OnPointerEnter(PointerData& pointer)
{
    const Ref<GameObject> pressed = pointer.pressObject;
    const Ref<ILetsFingersOut> origin = pressed ? pressed->GetComponentInParent<ILetsFingersOut>() : nullptr;
    // Take comes last because it already claims the finger; the other tests must have passed by
    // then.
    if (!origin || !origin->LetsFingersOut() || pressed == GetGameObject() || !Take(pointer))
        return;
    Begin(pointer);
    prevPointerPressGO = pressed;
    // Sends the finger's further drags and its release here, so the control it came from must be
    // remembered for OnPointerUp.
    pointer.pressObject = pointer.dragObject = GetGameObject();
}

void QGPTouchpad::OnPointerUp(PointerData& pointer)
{
    if (!IsHeldBy(pointer))
        return;
    // Hands the release on to the control where the finger came down, which is still held by the
    // same pointer. The exchange keeps a later touch from releasing it again.
    EventSystem::Execute<IPointerUpHandler>(std::exchange(prevPointerPressGO, nullptr), pointer);
    ControlReset();
}

Ref<QGPInput> QGPInput::Instance()
{
    static Ref<QGPInput> instance;
    // A search that finds nothing is repeated at the next call.
    if (!instance)
        instance = SceneManager::Current().FindObjectOfType<QGPInput>(true);
    return instance;
}

namespace
{
// Walks the components at each call and stops at the first match. The cast accepts derived types,
// so AxesBasedController finds joysticks and touchpads alike, and a name has to be unique only
// among controls of the type asked for.
template <class Control>
Ref<Control> Find(const GameObject& facade, const char* kind, std::string_view name)
{
    Ref<Control> found;
    facade.ForEachComponent(
        true,
        [&](Component& component)
        {
            auto* const control = dynamic_cast<Control*>(&component);
            if (control && control->Identifier() == name)
                found = control;
            return !found;
        });
    if (!found)
        Log::Error(kind + std::string(": ") + std::string(name) + " not found!");
    return found;
}
} // namespace

Vector2 QGPInput::GetAxis(std::string_view controllerName) const
{
    const auto control = Find<AxesBasedController>(GetGameObject(), "Controller", controllerName);
    return control ? control->Axes() : Vector2(0, 0);
}

bool QGPInput::GetAction(std::string_view buttonName, EActionEvent event) const
{
    // Switching off marks held buttons as released, and that frame number outlasts it; this keeps
    // it from being reported as Up. Axes need no such test, as OnDisable zeroes them.
    if (!IsActive())
        return false;
    const auto button = Find<QGPButton>(GetGameObject(), "Button", buttonName);
    return button && button->Is(event);
}

bool QGPInput::IsActive() const
{
    return IsActiveAndEnabled();
}

void QGPInput::SetActive(bool isActive)
{
    GetGameObject().SetActive(isActive);
}
} // namespace Glidepad
