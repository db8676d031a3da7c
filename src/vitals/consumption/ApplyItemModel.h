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
// Asks for an item in a cell to be used, as windows do for the one that is selected, and the hot bar.
class ApplyItemModel : public Component
{
public:
    void ApplyItem(ItemsContainer& container, CellModel& cell);
    Event<ItemsContainer&, CellModel&> OnPreApplyItem; // before it is used up
    Event<ItemsContainer&, CellModel&> OnApplyItem;
};
} // namespace Game::Models
