/*
 * Puts the texts, icons and numbers of the two item popups on the screen and registers their
 * models and views. The split view keeps no stack size of its own: it is held in the slider's
 * maximum, so SetCountItems has to run before the numbers are read. Both parts are derived from
 * the slider, and ValueChange copies them to the labels. The full inventory view just passes
 * values on to its labels and objects.
 */
#include "items/windows/ItemPopups.h"

#include "core/Order.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"

namespace Game::Models
{
REGISTER_TYPE(DivideItemsModel, Order::Model)
REGISTER_TYPE(DeleteItemModel, Order::Model)
REGISTER_TYPE(FullInventoryModel, Order::Model)
} // namespace Game::Models

namespace Game::Views
{
REGISTER_TYPE(DividePopupView)
REGISTER_TYPE(InventoryIsFillPopupView)

void DividePopupView::SetCountItems(int count)
{
    // The maximum is one less than the stack, so that even at the upper end one item is taken out.
    // The minimum stays what the slider already has.
    _slider->SetRange(_slider->Min(), static_cast<float>(count - 1), true);
}
void DividePopupView::SetValue(int value)
{
    _slider->SetValue(static_cast<float>(value));
}
int DividePopupView::ValueLeft() const
{
    return static_cast<int>(_slider->Value());
}
int DividePopupView::ValueRigth() const
{
    // Adds back the one that SetCountItems took off, so that both parts make up the stack: for 10
    // items the maximum is 9, and with 4 on the left there are 6 on the right.
    return static_cast<int>(_slider->Max()) + 1 - ValueLeft();
}
// SetValue itself writes no labels, so DivideItemsController calls this after it.
void DividePopupView::ValueChange()
{
    SetCountLeft(std::to_string(ValueLeft()));
    SetCountRigth(std::to_string(ValueRigth()));
}
void DividePopupView::SetIconItem(std::string_view sprite)
{
    SetIconLeft(sprite);
    SetIconRigth(sprite);
}
void DividePopupView::SetIconLeft(std::string_view sprite)
{
    _iconLeft->SetSprite(sprite);
}
void DividePopupView::SetIconRigth(std::string_view sprite)
{
    _iconRigth->SetSprite(sprite);
}
void DividePopupView::SetCountLeft(std::string_view text)
{
    _countLeft->SetText(text);
}
void DividePopupView::SetCountRigth(std::string_view text)
{
    _countrigth->SetText(text);
}
void DividePopupView::SetTextTitle(std::string_view text)
{
    _title->SetText(text);
}
void DividePopupView::SetTextApplyButton(std::string_view text)
{
    _applyButtonText->SetText(text);
}

void DividePopupView::Describe(Fields& fields)
{
    // The names are plain strings: renaming a member doesn't change them, and the compiler doesn't
    // compare the two.
    fields("_countLeft", _countLeft);
    fields("_countrigth", _countrigth);
    fields("_iconLeft", _iconLeft);
    fields("_iconRigth", _iconRigth);
    fields("_slider", _slider);
    fields("_title", _title);
    fields("_applyButtonText", _applyButtonText);
}

void DividePopupView::Methods(MethodList& list)
{
    // Methods is static and hides the one of the base class, so the base entries are added only
    // through this call.
    ViewBase::Methods(list);
    list("ValueChange", &DividePopupView::ValueChange);
    list("Apply", &DividePopupView::Apply);
    list("Close", &DividePopupView::Close);
}

void InventoryIsFillPopupView::SetIsVisibleExpandGoldButton(bool isVisible)
{
    _expandButtonGoldObject->SetActive(isVisible);
}
void InventoryIsFillPopupView::SetIsVisibleExpandWatchButton(bool isVisible)
{
    _expandButtonWatchObject->SetActive(isVisible);
}
void InventoryIsFillPopupView::SetCountCoin(std::string_view text)
{
    _countCoin->SetText(text);
}
void InventoryIsFillPopupView::SetTextMessageText(std::string_view text)
{
    _messageText->SetText(text);
}
void InventoryIsFillPopupView::SetTextBackButton(std::string_view text)
{
    _backButtonText->SetText(text);
}
void InventoryIsFillPopupView::SetTextExpandGoldButton(std::string_view text)
{
    _expandGoldButtonText->SetText(text);
}
void InventoryIsFillPopupView::SetTextExpandWatchButton(std::string_view text)
{
    _expandWatchButtonText->SetText(text);
}

void InventoryIsFillPopupView::Describe(Fields& fields)
{
    fields("_countCoin", _countCoin);
    fields("_messageText", _messageText);
    fields("_backButtonText", _backButtonText);
    fields("_expandGoldButtonText", _expandGoldButtonText);
    fields("_expandWatchButtonText", _expandWatchButtonText);
    fields("_expandButtonGoldObject", _expandButtonGoldObject);
    fields("_expandButtonWatchObject", _expandButtonWatchObject);
}

void InventoryIsFillPopupView::Methods(MethodList& list)
{
    ViewBase::Methods(list);
    list("Back", &InventoryIsFillPopupView::Back);
    list("Expand", &InventoryIsFillPopupView::Expand);
}
} // namespace Game::Views
