#include "crafting/BoostButtons.h"

#include "core/ids/LocalizationKeyID.h"
#include "core/ModelsSystem.h"
#include "engine/scene/GameObject.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Selectable.h"
#include "ui/messages/SpesialMessagesModel.h"

namespace Game::Views
{
REGISTER_TYPE(BoostButtonWatchView)
REGISTER_TYPE(BoostButtonGoldView)

void BoostButtonWatchView::SetBoost(std::optional<float> remaining, bool canBuy)
{
    _button->SetInteractable(canBuy && !remaining);
    _handler->SetActive(remaining.has_value());
    _fill->SetFillAmount(remaining.value_or(1));
    _hasNothingToDo = !canBuy && !remaining;
}

void BoostButtonWatchView::OnPointerClick(PointerData& pointer)
{
    if (_hasNothingToDo && pointer.button == MouseButton::Left)
        Core::Model<Models::SpesialMessagesModel>()->Refuse(
            "bolt", LocalizationKeyID::Why_NoBoost, LocalizationKeyID::Why_NoBoost_Help);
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
