#pragma once

#include "engine/scene/SceneEvent.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/PointerEvents.h"

// Whether listeners are told when code sets a value.
enum class Notify : bool
{
    No,
    Yes,
};

// The base of all controls: it knows whether it may react, and shows its state by tinting a graphic.
class Selectable : public Component,
                   public IPointerEnterHandler,
                   public IPointerExitHandler,
                   public IPointerDownHandler,
                   public IPointerUpHandler,
                   public ISelectHandler
{
public:
    struct Tints
    {
        Color normal{1, 1, 1, 1};
        Color highlighted{0.9f, 0.9f, 0.9f, 1};
        Color pressed{0.75f, 0.75f, 0.75f, 1};
        Color disabled{0.6f, 0.6f, 0.6f, 0.6f};
        float fadeSeconds = 0.1f; // runs even at time scale 0
        void Describe(Fields& fields);
    };

    // Whether it and all groups above it allow it to react.
    bool IsInteractable() const;
    void SetInteractable(bool interactable);
    const Tints& GetTints() const { return _tints; }
    void SetTints(const Tints& tints);
    void Refresh(bool atOnce = false); // shows the current state

    void OnPointerEnter(PointerData& pointer) override;
    void OnPointerExit(PointerData& pointer) override;
    void OnPointerDown(PointerData& pointer) override;
    void OnPointerUp(PointerData& pointer) override;
    void OnSelect() override {}
    void OnDeselect() override {}
    void OnEnable() override;
    void OnDisable() override;
    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

protected:
    bool CanReact(const PointerData& pointer) const; // true for the left button and fingers

private:
    bool _interactable = true;
    Ref<Graphic> _target; // none: the graphic of the same object
    Tints _tints;
    bool _isHovered = false;
    bool _isPressed = false;
};

class Button : public Selectable, public IPointerClickHandler
{
public:
    SceneEvent OnClick;

    void OnPointerClick(PointerData& pointer) override;
    void Describe(Fields& fields) override;
};

// A switch that is on or off. In a group (an object above with a ToggleGroup), at most one is on.
class Toggle : public Selectable, public IPointerClickHandler
{
public:
    BoundEvent<bool> OnValueChanged;

    bool IsOn() const { return _isOn; }
    void SetIsOn(bool isOn, Notify notify = Notify::No);

    void OnPointerClick(PointerData& pointer) override;
    void OnEnable() override;
    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

private:
    void ShowValue();
    void SetBound(bool isOn) { SetIsOn(isOn); }

    bool _isOn = false;
    Ref<Graphic> _checkmark; // visible while it is on
    Ref<Graphic> _colored;   // gets one of the two colours
    Color _onColor, _offColor;
};

class ToggleGroup : public Component
{
public:
    bool AllowsNone() const { return _allowNone; }
    void Describe(Fields& fields) override { fields("allowNone", _allowNone); }

private:
    bool _allowNone = false;
};
