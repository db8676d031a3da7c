/*
 * Puts finished texts and sprites into the widgets of the tomb window and turns its button actions
 * into events. The view calculates nothing about the tomb; it decides only whether a count is
 * worth showing and whether the shelter block is visible. Describe ties the widgets to names, and
 * Methods does the same for the actions.
 */
#include "vitals/death/tomb/TombPopupView.h"

#include "engine/scene/GameObject.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

namespace Game::Views
{
REGISTER_TYPE(TombPopupView)

void TombPopupView::ItemCell::Describe(Fields& fields)
{
    // These names are the keys of the stored fields, so a renamed one no longer finds what was
    // stored under the old name.
    fields("object", object);
    fields("icon", icon);
    fields("count", count);
}

void TombPopupView::ItemCell::Set(std::string_view sprite, int number) const
{
    icon->SetSprite(sprite);
    // A single item shows no number: 1 gives an empty label, 12 gives "12".
    count->SetText(number > 1 ? std::to_string(number) : "");
}

void TombPopupView::SetPlayer(std::string_view name, std::string_view sprite)
{
    _playerName->SetText(name);
    _playerImage->SetSprite(sprite);
}

void TombPopupView::SetTextTimeAliveValue(std::string_view text)
{
    _timeAliveValueText->SetText(text);
}

void TombPopupView::SetTextKilledValue(std::string_view text)
{
    _killedValueText->SetText(text);
}

void TombPopupView::SetShelter(std::string_view name, std::string_view level)
{
    // The name alone decides whether the block is visible. Both labels are set even when it is
    // hidden, so no text of an earlier shelter is left in them.
    _shelterInfoObject->SetActive(!name.empty());
    _shelterText->SetText(name);
    _shelterValueText->SetText(level);
}

void TombPopupView::SetTextTakeGoldButton(std::string_view text)
{
    _takeGoldButtonText->SetText(text);
}

void TombPopupView::SetTextTakeGoldButtonValue(std::string_view text)
{
    _takeGoldValueButtonText->SetText(text);
}

void TombPopupView::SetImageBonusItem(std::string_view sprite)
{
    _bonusItemIcon->SetSprite(sprite);
}

void TombPopupView::SetTextBonus(std::string_view text)
{
    _bonusText->SetText(text);
}

void TombPopupView::SetTextOtherItemsCountValue(std::string_view text)
{
    _otherItemsCountValueText->SetText(text);
}

void TombPopupView::Describe(Fields& fields)
{
    fields("_playerName", _playerName);
    fields("_playerImage", _playerImage);
    fields("_timeAliveValueText", _timeAliveValueText);
    fields("_killedValueText", _killedValueText);
    fields("_shelterText", _shelterText);
    fields("_shelterValueText", _shelterValueText);
    fields("_shelterInfoObject", _shelterInfoObject);
    fields("_takeGoldButtonText", _takeGoldButtonText);
    fields("_takeGoldValueButtonText", _takeGoldValueButtonText);
    fields("_bonusText", _bonusText);
    fields("_otherItemsCountValueText", _otherItemsCountValueText);
    fields("_bonusItemIcon", _bonusItemIcon);
    fields("_tombItemCells", _tombItemCells);
}

void TombPopupView::Methods(MethodList& list)
{
    // Adds the base class's actions to the list, which would be lost without this call.
    ViewBase::Methods(list);
    // The members listed here are events and not functions, so an action raises its event directly
    // and the listener does the work.
    list("ActionTakeWatch", &TombPopupView::OnTakeWatch);
    list("ActionTakeGold", &TombPopupView::OnTakeGold);
    list("ActionClose", &TombPopupView::OnClose);
}
} // namespace Game::Views
