/*
 * Gives controls their shared states and builds buttons and toggles on them. Pointer events set
 * the hover and press flags, and Refresh turns these and the interactable state into one tint that
 * the graphic fades to. Clicks are checked with CanReact before they have an effect. A Toggle also
 * looks for a ToggleGroup above it and switches off the other toggles there when it goes on.
 */
#include "engine/ui/Selectable.h"

#include "engine/time/Time.h"
#include "engine/ui/EventSystem.h"

REGISTER_TYPE(Selectable)
REGISTER_TYPE(Button)
REGISTER_TYPE(Toggle)
REGISTER_TYPE(ToggleGroup)

void Selectable::Tints::Describe(Fields& fields)
{
    fields("normal", normal);
    fields("highlighted", highlighted);
    fields("pressed", pressed);
    fields("disabled", disabled);
    fields("fadeSeconds", fadeSeconds);
}

bool Selectable::IsInteractable() const
{
    return _interactable && CanvasGroup::IsInteractable(GetGameObject());
}

void Selectable::SetInteractable(bool interactable)
{
    if (std::exchange(_interactable, interactable) != interactable)
        Refresh();
}

void Selectable::SetTints(const Tints& tints)
{
    _tints = tints;
    Refresh(true);
}

void Selectable::Refresh(bool atOnce)
{
    // Nothing is lost by leaving here, as OnEnable refreshes at once.
    if (!IsActiveAndEnabled())
        return;
    const Ref<Graphic> graphic = _target ? _target : GetComponent<Graphic>();
    if (!graphic)
        return;
    // The first match wins: disabled, then pressed, then highlighted. A pressed control stays
    // pressed when the pointer leaves it, since OnPointerExit clears just the hover flag.
    const Color& tint = !IsInteractable() ? _tints.disabled
                        : _isPressed      ? _tints.pressed
                        : _isHovered      ? _tints.highlighted
                                          : _tints.normal;
    graphic->FadeTint(tint, atOnce ? 0 : _tints.fadeSeconds);
}

bool Selectable::CanReact(const PointerData& pointer) const
{
    return pointer.button == MouseButton::Left && IsActiveAndEnabled() && IsInteractable();
}

void Selectable::OnPointerEnter(PointerData& pointer)
{
    if (pointer.button != MouseButton::Left)
        return;
    // The flags are kept even while the control isn't interactable, so SetInteractable(true) shows
    // the right tint under a resting pointer.
    _isHovered = true;
    Refresh();
}

void Selectable::OnPointerExit(PointerData& pointer)
{
    if (pointer.button != MouseButton::Left)
        return;
    _isHovered = false;
    Refresh();
}

void Selectable::OnPointerDown(PointerData& pointer)
{
    if (pointer.button != MouseButton::Left)
        return;
    _isPressed = true;
    Refresh();
}

void Selectable::OnPointerUp(PointerData& pointer)
{
    if (pointer.button != MouseButton::Left)
        return;
    _isPressed = false;
    Refresh();
}

void Selectable::OnEnable()
{
    // The exit or release may have passed unnoticed while the control was off, so old flags can't
    // be relied on.
    _isHovered = _isPressed = false;
    Refresh(true);
}

void Selectable::OnDisable()
{
    // Another object's selection must survive when this one is disabled.
    if (EventSystem::Current().SelectedObject() == Ref<GameObject>(GetGameObject()))
        EventSystem::Current().Select({});
}

void Selectable::Describe(Fields& fields)
{
    fields("interactable", _interactable);
    fields("target", _target);
    fields("tints", _tints);
    if (fields.IsReading())
        Refresh(true);
}

void Selectable::Methods(MethodList& list)
{
    Component::Methods(list);
    list("SetInteractable", &Selectable::SetInteractable);
}

void Button::OnPointerClick(PointerData& pointer)
{
    if (CanReact(pointer))
        OnClick();
}

void Button::Describe(Fields& fields)
{
    Selectable::Describe(fields);
    fields("onClick", OnClick);
}

void Toggle::SetIsOn(bool isOn, Notify notify)
{
    // Also ends the chain in a group: toggles that are off already return here, and those switched
    // off don't go through the group again.
    if (_isOn == isOn)
        return;
    // Set before the others are switched off, so their listeners already see this toggle on. Its
    // own event comes last, when the group is settled.
    _isOn = isOn;
    ShowValue();
    const Ref<ToggleGroup> group = GetGameObject().GetComponentInParent<ToggleGroup>();
    if (isOn && group)
        for (const Ref<Toggle>& other : group->GetGameObject().GetComponentsInChildren<Toggle>(true))
            if (other && other.Get() != this)
                other->SetIsOn(false, notify);
    if (notify == Notify::Yes)
        OnValueChanged(isOn);
}

void Toggle::OnPointerClick(PointerData& pointer)
{
    if (!CanReact(pointer))
        return;
    const Ref<ToggleGroup> group = GetGameObject().GetComponentInParent<ToggleGroup>();
    // In a group that doesn't allow none, a click on the toggle that is on does nothing.
    // SetIsOn(false) from code isn't held back by this.
    if (!_isOn || !group || group->AllowsNone())
        SetIsOn(!_isOn, Notify::Yes);
}

void Toggle::ShowValue()
{
    if (_checkmark)
        _checkmark->SetEnabled(_isOn);
    if (_colored)
        _colored->SetColor(_isOn ? _onColor : _offColor);
}

void Toggle::OnEnable()
{
    Selectable::OnEnable();
    // Makes up for values that were read while the toggle was inactive.
    ShowValue();
}

void Toggle::Describe(Fields& fields)
{
    Selectable::Describe(fields);
    fields("isOn", _isOn);
    fields("checkmark", _checkmark);
    fields("colored", _colored);
    fields("onColor", _onColor);
    fields("offColor", _offColor);
    fields("onValueChanged", OnValueChanged);
    if (fields.IsReading() && IsActiveAndEnabled())
        ShowValue();
}

void Toggle::Methods(MethodList& list)
{
    Selectable::Methods(list);
    // SetBound takes the value alone and so changes the toggle without raising OnValueChanged.
    list("SetIsOn", &Toggle::SetBound);
}
