/*
 * Puts ready-made texts, pictures and numbers about an item into the widgets of an info panel,
 * with one class for each kind of panel. The setters choose no item and look up no text; they act
 * on their widgets at once, mostly without checks, so the widgets must be bound first. Derived
 * panels add their own widgets to those of their base, and each Describe override calls the
 * Describe of its base before it lists its own members. The bars go through Fill and GetGroup,
 * which turn a number into quarters.
 */
#include "items/info/InfoPanelViews.h"

#include "engine/scene/GameObject.h"
#include "engine/text/Format.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/RectTransform.h"

namespace Game::Views
{
// InfoPanelAbilitiesView and InfoPanelStrengthView aren't registered here, because they serve as
// bases for the panels in this list.
REGISTER_TYPE(InfoPanelView)
REGISTER_TYPE(InfoPanelDefenceView)
REGISTER_TYPE(InfoPanelFoodView)
REGISTER_TYPE(InfoPanelMedicineView)
REGISTER_TYPE(InfoPanelToolView)
REGISTER_TYPE(InfoPanelWeaponView)
REGISTER_TYPE(InfoPanelEquipmentView)

void InfoPanelView::SetItemName(std::string_view text)
{
    _itemName->SetText(text);
}

void InfoPanelView::SetItemDescription(std::string_view text)
{
    _itemDescription->SetText(text);
}

// Switches the whole object that carries the label. The decor isn't touched, so a caller that
// swaps one for the other has to call SetDecorActive too.
void InfoPanelView::SetDescriptionActive(bool isActive)
{
    _itemDescription->GetGameObject().SetActive(isActive);
}

void InfoPanelView::SetDecorActive(bool isActive)
{
    _decor->SetActive(isActive);
}

void InfoPanelView::SetPicture(std::string_view sprite)
{
    // The height is compared at the moment of the call: at 299 the picture is hidden, at 300 it is
    // shown. A later change of size has no effect until SetPicture is called again.
    constexpr float neededHeight = 300; // the panel beside a recipe is lower
    _picture->SetSprite(sprite);
    _picture->GetGameObject().SetActive(GetComponent<RectTransform>()->Size().y >= neededHeight);
}

void InfoPanelView::Describe(Fields& fields)
{
    fields("_itemName", _itemName);
    fields("_itemDescription", _itemDescription);
    fields("_decor", _decor);
    fields("_picture", _picture);
}

void InfoPanelDefenceView::SetDefenceHealth(std::string_view text)
{
    _defenceHealth->SetText(text);
}

void InfoPanelDefenceView::Describe(Fields& fields)
{
    // Without this call the name, description, decor and picture of the base would not reach the
    // visitor.
    InfoPanelView::Describe(fields);
    fields("_defenceHealth", _defenceHealth);
}

void InfoPanelAbilitiesView::Set(const AbilityRow& ability, std::string_view sprite, std::string_view text)
{
    // The text decides about the whole row, the sprite only about the icon. A text without a
    // sprite stays visible with no icon, while a sprite without a text is hidden with its row.
    ability.object->SetActive(!text.empty());
    ability.icon->GetGameObject().SetActive(!sprite.empty());
    ability.icon->SetSprite(sprite);
    ability.text->SetText(text);
}

void InfoPanelAbilitiesView::AbilityRow::Describe(Fields& fields)
{
    fields("object", object);
    fields("icon", icon);
    fields("text", text);
}

void InfoPanelAbilitiesView::Describe(Fields& fields)
{
    InfoPanelView::Describe(fields);
    fields("_firstAbility", _firstAbility);
    fields("_secondAbility", _secondAbility);
}

void InfoPanelFoodView::Stat::Describe(Fields& fields)
{
    fields("value", value);
    fields("icon", icon);
}

void InfoPanelFoodView::Set(const Stat& stat, int value) const
{
    // Zero means no effect: the text is blank and the icon grey. 5 gives a green text and -3 a red
    // one, both with a white icon; the red set for zero colours nothing.
    stat.value->SetText(value == 0 ? "" : Text::Format("{0:+#;-#}", value));
    stat.value->SetColor(value > 0 ? _green : _red);
    stat.icon->SetColor(value == 0 ? _grey : Color(1, 1, 1, 1)); // white keeps the colours of the picture
}

void InfoPanelFoodView::Describe(Fields& fields)
{
    InfoPanelAbilitiesView::Describe(fields);
    fields("_health", _health);
    fields("_hunger", _hunger);
    fields("_thirst", _thirst);
    fields("_grey", _grey);
    fields("_green", _green);
    fields("_red", _red);
}

void InfoPanelMedicineView::SetHealthAddon(std::string_view text)
{
    _healthAddon->SetText(text);
}

void InfoPanelMedicineView::Describe(Fields& fields)
{
    InfoPanelAbilitiesView::Describe(fields);
    fields("_healthAddon", _healthAddon);
}

// Expects thresholds in ascending order. The start of a range belongs to it and the end doesn't:
// with 10, 20, 30, 40 the value 20 fails 20 < 20, then passes 20 <= 20 < 30 and gives 3. A
// negative value gives 0, and 40 or more gives 4.
int InfoPanelStrengthView::GetGroup(float value, const std::vector<float>& thresholds)
{
    if (value < 0)
        return 0;
    float lower = 0;
    // The step copies the end of this range into lower before it moves i on, so the next range
    // starts where this one ended.
    for (std::size_t i = 0; i < thresholds.size(); lower = thresholds[i++])
        if (lower <= value && value < thresholds[i])
            return static_cast<int>(i) + 1;
    return static_cast<int>(thresholds.size());
}

void InfoPanelStrengthView::Fill(const Ref<Image>& image, const std::vector<float>& thresholds, float value)
{
    // Group 3 fills 0.75 of the bar. The divisor is fixed, so a list needs four thresholds for its
    // last group to fill the bar exactly.
    image->SetFillAmount(static_cast<float>(GetGroup(value, thresholds)) / 4);
}

// SetStrength(0) would still give group 1, a quarter of the bar, if the first threshold is above
// zero. An empty bar therefore has its own call.
void InfoPanelStrengthView::SetNoStrength()
{
    _strength->SetFillAmount(0);
}

void InfoPanelStrengthView::SetNoDurability()
{
    _durability->SetFillAmount(0);
}

void InfoPanelStrengthView::Describe(Fields& fields)
{
    InfoPanelAbilitiesView::Describe(fields);
    fields("_strength", _strength);
    fields("_durability", _durability);
    fields("_strengthGroups", _strengthGroups);
    fields("_durabilityGroups", _durabilityGroups);
}

void InfoPanelToolView::SetToolIcon(bool isForWood)
{
    _toolIconWood->SetActive(isForWood);
    _toolIconStone->SetActive(!isForWood);
    _toolIconGather->SetActive(false);
}

void InfoPanelToolView::Describe(Fields& fields)
{
    InfoPanelStrengthView::Describe(fields);
    fields("_toolIconWood", _toolIconWood);
    fields("_toolIconStone", _toolIconStone);
    fields("_toolIconGather", _toolIconGather);
}

// The bars don't follow from these texts; they are set apart, through SetStrength and
// SetDurability.
void InfoPanelWeaponView::SetNumbers(std::string_view damage, std::string_view durability)
{
    _damageNumber->SetText(damage);
    _durabilityNumber->SetText(durability);
}

void InfoPanelWeaponView::Describe(Fields& fields)
{
    InfoPanelStrengthView::Describe(fields);
    fields("_damageNumber", _damageNumber);
    fields("_durabilityNumber", _durabilityNumber);
}

void InfoPanelEquipmentView::Bonus::Show(
    std::string_view sprite, std::string_view valueText, std::string_view descriptionText) const
{
    object->SetActive(true);
    icon->SetSprite(sprite);
    value->SetText(valueText);
    description->SetText(descriptionText);
}

void InfoPanelEquipmentView::Bonus::Hide() const
{
    object->SetActive(false);
}

void InfoPanelEquipmentView::Bonus::Describe(Fields& fields)
{
    fields("object", object);
    fields("icon", icon);
    fields("value", value);
    fields("description", description);
}

// Changes colours only. Show and Hide leave the colours alone, so the last choice made here stays
// when the bonus is shown again.
void InfoPanelEquipmentView::SetEquipmentSetBonusActive(bool isActive)
{
    const Color& color = isActive ? _activeBonusColor : _disableBonusColor;
    _setBonus.icon->SetColor(color);
    _setBonus.value->SetColor(color);
    _setBonus.description->SetColor(color);
}

void InfoPanelEquipmentView::Describe(Fields& fields)
{
    InfoPanelView::Describe(fields);
    fields("_bonus", _bonus);
    fields("_setBonus", _setBonus);
    fields("_activeBonusColor", _activeBonusColor);
    fields("_disableBonusColor", _disableBonusColor);
}
} // namespace Game::Views
