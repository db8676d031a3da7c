#pragma once

#include "engine/object/Event.h"
#include "ui/views/ViewBase.h"

class Image;
class Label;
class Slider;

namespace Game
{
class CellModel;
class ItemsContainer;
class SavableItem;
} // namespace Game

// The popups that item windows ask for: to split a stack, to throw it away, and to say that there is no room. Each one
// acts only on the item that it was opened for.
namespace Game::Models
{
class DivideItemsModel : public Component
{
public:
    void ShowDividePopup(ItemsContainer& container, CellModel& cell) { OnShowDividePopup(container, cell); }
    void ItemSplitted(const std::shared_ptr<SavableItem>& item) { OnItemSplitted(item); }
    void HideDividePopup() { OnHideDividePopup(); }

    Event<ItemsContainer&, CellModel&> OnShowDividePopup;
    Event<const std::shared_ptr<SavableItem>&> OnItemSplitted; // the new stack isn't in any container yet
    Event<> OnHideDividePopup;
};

class DeleteItemModel : public Component
{
public:
    void ShowDeletePopup(ItemsContainer& container, int cellId) { OnShowDeletePopup(container, cellId); }
    Event<ItemsContainer&, int> OnShowDeletePopup;
};

class FullInventoryModel : public Component
{
public:
    void ShowFullPopup() { OnShowFullPopup(); }
    void HideFullPopup() { OnHideFullPopup(); }
    Event<> OnShowFullPopup;
    Event<> OnHideFullPopup;
};
} // namespace Game::Models

namespace Game::Views
{
// A slider between the number that stays, on its left, and the number that is taken out.
class DividePopupView : public ViewBase, public IBackView
{
public:
    void SetCountItems(int count);
    void SetValue(int value);
    int ValueLeft() const;
    int ValueRigth() const;
    void ValueChange();
    void SetIconItem(std::string_view sprite);
    void SetIconLeft(std::string_view sprite);
    void SetIconRigth(std::string_view sprite);
    void SetCountLeft(std::string_view text);
    void SetCountRigth(std::string_view text);
    void SetTextTitle(std::string_view text);
    void SetTextApplyButton(std::string_view text);

    Event<> OnApply;
    Event<> OnClose;
    void Apply() { OnApply(); }
    void Close() { OnClose(); }
    void Back() override { Close(); }

    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

private:
    Ref<Label> _countLeft, _countrigth;
    Ref<Image> _iconLeft, _iconRigth;
    Ref<Slider> _slider;
    Ref<Label> _title, _applyButtonText;
};

// Says that there is no room. If the inventory can grow, the player can buy more room, for coins or an advert.
class InventoryIsFillPopupView : public ViewBase, public IBackView
{
public:
    void SetIsVisibleExpandGoldButton(bool isVisible);
    void SetIsVisibleExpandWatchButton(bool isVisible);
    void SetCountCoin(std::string_view text);
    void SetTextMessageText(std::string_view text);
    void SetTextBackButton(std::string_view text);
    void SetTextExpandGoldButton(std::string_view text);
    void SetTextExpandWatchButton(std::string_view text);

    Event<> OnBack;
    Event<> OnExpand;
    void Back() override { OnBack(); }
    void Expand() { OnExpand(); }

    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

private:
    Ref<Label> _countCoin, _messageText, _backButtonText, _expandGoldButtonText, _expandWatchButtonText;
    Ref<GameObject> _expandButtonGoldObject, _expandButtonWatchObject;
};
} // namespace Game::Views
