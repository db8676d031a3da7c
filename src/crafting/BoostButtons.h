#pragma once

#include "items/windows/PurchaseButton.h"
#include "ui/messages/Refusal.h"

class Image;
class Label;

namespace Game::Views
{
class GreyButton;

// Sells a boost for watching an advert, and shows how much of the running boost is left.
class BoostButtonWatchView : public PurchaseButtonView
{
public:
    // `remaining` is the share of the boost that is left; none while there is no boost. `refusal` says why none can be
    // bought.
    void SetBoost(std::optional<float> remaining, const MaybeRefusal& refusal);
    void Describe(Fields& fields) override;

private:
    Ref<GreyButton> _button;
    Ref<Image> _fill;
    Ref<GameObject> _handler; // visible while a boost runs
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
