#pragma once

namespace Game
{
class CellModel;
class ItemsContainer;

// Eats, drinks or takes what lies in a cell: all that its values promise happens to the player, and one sip of it, or
// one piece, is gone.
void UseItem(ItemsContainer& container, CellModel& cell);
} // namespace Game
