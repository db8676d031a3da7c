#pragma once

#include "crafting/craft/CraftViews.h"

namespace Game
{
struct RequiredItem;
struct ShelterCost;
} // namespace Game

// The price of the shelter, or of its next level, for the windows that show it.
namespace Game::ShelterPrice
{
// Empty at the top level.
const std::vector<ShelterCost>& Items();
std::vector<RequiredItem> Materials(); // the same, as other prices have it
// The cell for one item of the price, with the number that the player has.
Views::ResourceCellData Cell(const ShelterCost& cost);
// The cell for the item that the quest requires. Call it only while a quest requires one.
Views::ResourceCellData QuestItemCell();
} // namespace Game::ShelterPrice
