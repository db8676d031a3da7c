/*
 * Shows the state of a boost on its button: refusal, fill and, for coins, the price.
 */
#include "crafting/BoostButtons.h"

#include "core/ids/LocalizationKeyID.h"
#include "engine/scene/GameObject.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "ui/hud/CommonViews.h"

namespace Game::Views
{
REGISTER_TYPE(BoostButtonWatchView)
REGISTER_TYPE(BoostButtonGoldView)

void BoostButtonWatchView::SetBoost(std::optional<float> remaining, const MaybeRefusal& refusal)
{
    // A running boost overrides the caller's refusal. With 0.25 left the button is refused as
    // boosted and a quarter is filled; with none the caller's refusal stands and the fill is full.
    // A value of 0 still counts as running.
    _button->SetRefusal(remaining ? Refusal{"bolt", LocalizationKeyID::Why_Boosted} : refusal);
    _handler->SetActive(remaining.has_value());
    _fill->SetFillAmount(remaining.value_or(1));
}

void BoostButtonWatchView::Describe(Fields& fields)
{
    fields("_button", _button);
    fields("_fill", _fill);
    fields("_handler", _handler);
}

void BoostButtonGoldView::SetPrice(std::string_view coins)
{
    _count->SetText(coins);
}

void BoostButtonGoldView::Describe(Fields& fields)
{
    BoostButtonWatchView::Describe(fields);
    fields("_count", _count);
}
} // namespace Game::Views
