/*
 * Recolours the Toggle on the same object as the pointer comes and goes, and leaves it alone while
 * it is on. Both handlers take a copy of the tints, change it and set it as a whole.
 */
#include "ui/localization/LanguageDropdownController.h"

#include "engine/scene/GameObject.h"
#include "engine/ui/Selectable.h"

REGISTER_TYPE(LanguageDropdownController)

void LanguageDropdownController::OnPointerEnter(PointerData&)
{
    const auto toggle = GetComponent<Toggle>();
    if (toggle->IsOn())
        return;
    auto tints = toggle->GetTints();
    tints.normal = tints.pressed = tints.disabled = DisableColor;
    tints.highlighted = ActiveColor;
    toggle->SetTints(tints);
}

void LanguageDropdownController::OnPointerExit(PointerData&)
{
    const auto toggle = GetComponent<Toggle>();
    if (toggle->IsOn())
        return;
    auto tints = toggle->GetTints();
    // Saved because the next line overwrites the whole colour. The pressed tint thus takes the new
    // colour but keeps its opacity: 0.5 stays 0.5 even if DisableColor is opaque.
    const float pressedAlpha = tints.pressed.a;
    tints.normal = tints.highlighted = tints.pressed = tints.disabled = DisableColor;
    tints.pressed.a = pressedAlpha;
    toggle->SetTints(tints);
}

void LanguageDropdownController::Describe(Fields& fields)
{
    fields("DisableColor", DisableColor);
    fields("ActiveColor", ActiveColor);
}
