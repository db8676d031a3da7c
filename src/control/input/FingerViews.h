#pragma once

#include "engine/ui/PointerEvents.h"
#include "ui/views/ViewBase.h"

class RectTransform;

namespace Game::Views
{
// A view that passes on what fingers do on it.
class FingerView : public ViewBase,
                   public IPointerDownHandler,
                   public IPointerUpHandler,
                   public IPointerEnterHandler,
                   public IDragHandler
{
public:
    Event<PointerData&> OnDownEvent;
    Event<PointerData&> OnUpEvent;
    Event<PointerData&> OnEnterEvent;
    Event<PointerData&> OnDragEvent;

    void OnPointerDown(PointerData& pointer) override { OnDownEvent(pointer); }
    void OnPointerUp(PointerData& pointer) override { OnUpEvent(pointer); }
    void OnPointerEnter(PointerData& pointer) override { OnEnterEvent(pointer); }
    void OnDrag(PointerData& pointer) override { OnDragEvent(pointer); }
};

// A stick that walks the player, by JoystickModel.
class JoystickView : public FingerView
{
public:
    const Ref<RectTransform>& Joystick() const { return _joystick; }
    const Ref<RectTransform>& Pivot() const { return _pivot; }
    void Describe(Fields& fields) override;

private:
    Ref<RectTransform> _joystick; // the knob
    Ref<RectTransform> _pivot;
};

// The area where a finger turns the view, and attacks by tapping.
class TouchpadView : public FingerView
{
public:
    const Ref<RectTransform>& HoldDownRect() const { return _holdDownRect; } // here a tap attacks
    void SetVisibleAttackImage(bool isOn);
    void Describe(Fields& fields) override;

private:
    Ref<Component> _attackImage;
    Ref<RectTransform> _holdDownRect;
};
} // namespace Game::Views
