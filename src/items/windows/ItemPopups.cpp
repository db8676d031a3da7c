#include "items/windows/ItemPopups.h"

#include "core/ids/LocalizationKeyID.h"
#include "core/ModelsSystem.h"
#include "core/Order.h"
#include "engine/files/Palette.h"
#include "engine/text/Format.h"
#include "engine/time/Time.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "items/definitions/ItemData.h"
#include "ui/localization/LocalizationModel.h"

namespace Game::Models
{
REGISTER_TYPE(DivideItemsModel, Order::Model)
REGISTER_TYPE(DeleteItemModel, Order::Model)
REGISTER_TYPE(FullInventoryModel, Order::Model)

void FullInventoryModel::NoteNoRoom()
{
    _lackedRoomAt = Time::UnscaledNow();
}

bool FullInventoryModel::HasJustLackedRoom() const
{
    constexpr double recent = 15; // seconds, with the time to read that
    return Time::UnscaledNow() - _lackedRoomAt < recent;
}
} // namespace Game::Models

namespace Game::Views
{
namespace
{
// Whoever has some of it in a slot learns why no more goes in there.
std::string NameOf(const ItemData& thing, bool hasSome)
{
    const auto text = [](LocalizationKeyID key) { return Core::Model<Models::LocalizationModel>()->GetString(key); };
    const std::string name = text(thing.DisplayNameKeyID);
    return hasSome && thing.StackSize > 1
               ? Text::Format(text(LocalizationKeyID::Why_StackFull_Help), name, thing.StackSize)
               : name;
}
} // namespace

REGISTER_TYPE(DividePopupView)
REGISTER_TYPE(InventoryIsFillPopupView)

void DividePopupView::SetCountItems(int count)
{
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
    return static_cast<int>(_slider->Max()) + 1 - ValueLeft();
}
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
    _message = text;
    ShowMessage();
}
void InventoryIsFillPopupView::SetThing(const Ref<const ItemData>& thing, bool hasSome)
{
    Color color(1, 1, 1, 1);
    if (!thing)
        Palette::Find("amber", color);
    _icon->SetColor(color);
    _icon->SetSprite(thing ? thing->Icon : "backpack");
    _thing = thing ? NameOf(*thing, hasSome) + '\n' : "";
    ShowMessage();
}
void InventoryIsFillPopupView::ShowMessage()
{
    _messageText->SetText(_thing + _message);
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
    fields("_icon", _icon);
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
