#pragma once

#include "crafting/craft/CraftViews.h"

namespace Game
{
class ItemData;
struct ShelterCost;
} // namespace Game

// The price of the shelter, or of its next level, for the windows that show it.
namespace Game::ShelterPrice
{
// Empty at the top level.
const std::vector<ShelterCost>& Items();
// While the story wants the ship's next level: the first part of the price that is missing and can be crafted, or
// rather one whose materials are there. None if there is no such part.
const ItemData* FindThingToCraft();
// The cell for one item of the price, with the number that the player has.
Views::ResourceCellData Cell(const ShelterCost& cost);
// The cell for the item that the quest requires. Call it only while a quest requires one.
Views::ResourceCellData QuestItemCell();
} // namespace Game::ShelterPrice
