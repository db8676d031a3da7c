#pragma once

#include "engine/object/Event.h"
#include "engine/scene/Component.h"

namespace Game
{
class CellModel;
class ItemsContainer;
} // namespace Game

namespace Game::Models
{
// Asks for the item in a cell to be used. Windows do so for the selected item, and so does the hot bar.
class ApplyItemModel : public Component
{
public:
    // Medicine that would change nothing is kept: then the player is told so, and false is returned.
    bool ApplyItem(ItemsContainer& container, CellModel& cell);
    Event<ItemsContainer&, CellModel&> OnPreApplyItem; // before it is used up
    Event<ItemsContainer&, CellModel&> OnApplyItem;
};
} // namespace Game::Models
