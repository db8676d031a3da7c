#pragma once

#include "engine/object/Event.h"
#include "engine/scene/Component.h"
#include "ui/messages/Refusal.h"

namespace Game
{
class CellModel;
class ItemsContainer;
class SavableItem;
} // namespace Game

namespace Game::Models
{
// Asks for the item in a cell to be used. Windows do so for the selected item, and so does the hot bar.
class ApplyItemModel : public Component
{
public:
    static constexpr std::array RoastMeat{
        "food_meat_chicken_coocked", "food_meat_pork_coocked", "food_meat_bear_cooked"};
    void ApplyItem(ItemsContainer& container, CellModel& cell);
    // The same, unless the item would be wasted, or is poisonous and hasn't been asked for twice: then the player is
    // told so, and false is returned.
    bool TryApplyItem(ItemsContainer& container, CellModel& cell);
    // Asks for food, drink and medicine whether it would help in no way, as what the player has taken already is
    // enough.
    static MaybeRefusal WhyWasted(const SavableItem& item);
    Event<ItemsContainer&, CellModel&> OnPreApplyItem; // before it is used up
    Event<ItemsContainer&, CellModel&> OnApplyItem;

private:
    bool WarnsOfPoison(const SavableItem& item); // not once he has read it and insists

    int _poisonousId = -1; // of the item that the player was warned of
    double _warnedAt = 0;  // unscaled; or when he last ate it all the same
};
} // namespace Game::Models
