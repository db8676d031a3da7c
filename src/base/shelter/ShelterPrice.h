#pragma once

#include "crafting/craft/CraftViews.h"

namespace Game
{
struct ShelterCost;
}

// What the shelter, or its next level, costs: for the windows that show it.
namespace Game::ShelterPrice
{
// None at the top level.
const std::vector<ShelterCost>& Items();
// Of one of them, with how much the player has.
Views::ResourceCellData Cell(const ShelterCost& cost);
// Of the thing that the quest wants for it. Only while it does.
Views::ResourceCellData QuestItemCell();
} // namespace Game::ShelterPrice
