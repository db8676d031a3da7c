/*
 * Passes what the bar controllers decide on to the labels, images and buttons of the HUD bars. The
 * views hold no rules of their own: the controllers pick texts, colours and visibility, and clicks
 * go back to them through the OnAddAddon event.
 */
#include "vitals/status/StatBarViews.h"

#include "engine/scene/GameObject.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

namespace Game::Views
{
REGISTER_TYPE(HealthBarView)
REGISTER_TYPE(FoodBarView)
REGISTER_TYPE(WaterBarView)
REGISTER_TYPE(WarmBarView)
REGISTER_TYPE(StaminaBarView)

void StatBarView::SetValue(std::string_view value)
{
    _valueText->SetText(value);
}

void StatBarView::SetIsVisibleWatchVideoButton(bool isVisible)
{
    _watchVideoButton->SetActive(isVisible);
}

void StatBarView::SetIsVisibleBuyAddonButton(bool isVisible)
{
    _buyAddonButton->SetActive(isVisible);
}

void StatBarView::SetTextWatchGain(std::string_view gain)
{
    _watchGain->SetText(gain);
}

void StatBarView::SetTextBuyCoinsCount(std::string_view count)
{
    _buyCoinsCount->SetText(count);
}

void StatBarView::SetIsVisibleValueAddon(bool isVisible)
{
    // Switches the whole object of the image, so the extra part disappears whatever its fill
    // amount is.
    _addonFill->GetGameObject().SetActive(isVisible);
}

void StatBarView::SetValueAddonFillAmount(float amount)
{
    _addonFill->SetFillAmount(amount);
}

void StatBarView::Describe(Fields& fields)
{
    fields("_valueText", _valueText);
    fields("_watchVideoButton", _watchVideoButton);
    fields("_watchGain", _watchGain);
    fields("_buyAddonButton", _buyAddonButton);
    fields("_buyCoinsCount", _buyCoinsCount);
    fields("_addonFill", _addonFill);
}

void StatBarView::Methods(MethodList& list)
{
    // Keeps the methods of the base in the list; AddAddon is then added by name, for the buttons
    // to call.
    ViewBase::Methods(list);
    list("AddAddon", &StatBarView::AddAddon);
}

void HealthBarView::SetValueFillAmount(float amount)
{
    _fill->SetFillAmount(amount);
}

void HealthBarView::Describe(Fields& fields)
{
    // The base has to describe its own fields, or the labels and buttons shared by the bars would
    // be left out.
    StatBarView::Describe(fields);
    fields("_fill", _fill);
}

void ColouredBarView::SetValueTextColor(const Color& color)
{
    // The label is private to StatBarView, so it is reached through the protected accessor.
    ValueText()->SetColor(color);
}

void ColouredBarView::SetIconColor(const Color& color)
{
    _icon->SetColor(color);
}

void ColouredBarView::Describe(Fields& fields)
{
    StatBarView::Describe(fields);
    fields("_icon", _icon);
    fields("_normalColor", _normalColor);
    fields("_lowColor", _lowColor);
    fields("_normalIconColor", _normalIconColor);
    fields("_lowIconColor", _lowIconColor);
}

void StaminaBarView::SetAmount(float amount)
{
    _fill->SetFillAmount(amount);
}
} // namespace Game::Views
