#pragma once

#include "engine/object/Event.h"
#include "engine/scene/Component.h"

namespace Game
{
class CellModel;
class ItemsContainer;

// Eats, drinks or takes what lies in a cell: all that its values promise happens to the player, and one sip of it, or
// one piece, is gone.
void UseItem(ItemsContainer& container, CellModel& cell);
} // namespace Game

namespace Game::Models
{
// Asks for an item in a cell to be used, as windows do for the one that is selected.
class ApplyItemModel : public Component
{
public:
    void ApplyItem(ItemsContainer& container, CellModel& cell);
    Event<ItemsContainer&, CellModel&> OnPreApplyItem; // before it is used up
    Event<ItemsContainer&, CellModel&> OnApplyItem;
};
} // namespace Game::Models
