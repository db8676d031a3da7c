#pragma once

#include "items/windows/PurchaseButton.h"

class Label;

// The ways in which the player buys more cells.
namespace Game::Models
{
// Asks for the button that expands the inventory, or for the purchase itself.
class ExpandInventoryModel : public Component
{
public:
    const Ref<Transform>& ButtonContainer() const { return _buttonContainer; } // in the open window
    void SetButtonContainer(Ref<Transform> container) { _buttonContainer = container; }
    void ShowExpandInventoryButton() { OnShowExpandInventoryButton(); }
    void HideExpandInventoryButton() { OnHideExpandInventoryButton(); }
    void UpdateExpandInventoryButton();
    void ExpandInventory() { OnExpandInventory(); } // by one level, for this life
    void TriggerExpandedCallback() { OnInventoryExpanded(true); }
    void TriggerNotExpandedCallback() { OnInventoryExpanded(false); }

    Event<> OnHideExpandInventoryButton;
    Event<> OnShowExpandInventoryButton;
    Event<> OnExpandInventory;
    Event<bool> OnInventoryExpanded; // false if it failed for any reason

private:
    Ref<Transform> _buttonContainer;
};
} // namespace Game::Models

namespace Game::Views
{
// Offers the next locked row: its cells can be bought for this life, or for good.
class UnlockSlotsView : public ViewBase
{
public:
    void SetTextExpandOnceButton(std::string_view text);
    void SetTextExpandForeverButton(std::string_view text);
    void SetTextExpandForeverCoin(std::string_view text);

    Event<> OnUnlockOnce, OnUnlockForever;
    void UnlockOnce() { OnUnlockOnce(); }
    void UnlockForever() { OnUnlockForever(); }

    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

private:
    Ref<Label> _expandOnceButtonTitle, _expandForeverButtonTitle, _expandForeverCoinValue;
};

// The cells for this life cost coins …
class UnlockSlotsGoldView : public UnlockSlotsView
{
public:
    void SetTextExpandOnceCoin(std::string_view text);
    void Describe(Fields& fields) override;

private:
    Ref<Label> _expandOnceCoinValue;
};

// … or an advert.
class UnlockSlotsWatchView : public UnlockSlotsView
{
};

// The button that opens one more cell of a chest or station, for an advert …
class AddCellWatchView : public PurchaseButtonView
{
};

// … or for coins.
class AddCellGoldView : public PurchaseButtonView
{
public:
    void SetPrice(std::string_view coins) override;
    void Describe(Fields& fields) override { fields("_goldValueText", _goldValueText); }

private:
    Ref<Label> _goldValueText;
};
} // namespace Game::Views
