#pragma once

#include "engine/ui/PointerEvents.h"
#include "items/windows/PurchaseButton.h"

class Image;
class Label;
class Selectable;

namespace Game::Views
{
// Sells a boost for watching an advert, and shows how much of the running boost is left.
class BoostButtonWatchView : public PurchaseButtonView, public IPointerClickHandler
{
public:
    // `remaining` is the share of the boost that is left; none while there is no boost.
    void SetBoost(std::optional<float> remaining, bool canBuy);
    void OnPointerClick(PointerData& pointer) override; // says why it can't be bought
    void Describe(Fields& fields) override;

private:
    Ref<Selectable> _button;
    Ref<Image> _fill;
    Ref<GameObject> _handler; // visible while a boost runs
    bool _hasNothingToDo = false;
};

// The same for coins.
class BoostButtonGoldView : public BoostButtonWatchView
{
public:
    void SetPrice(std::string_view coins) override;
    void Describe(Fields& fields) override;

private:
    Ref<Label> _count;
};
} // namespace Game::Views
