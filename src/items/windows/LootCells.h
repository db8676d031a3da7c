#pragma once

namespace Game
{
class LootObject;

// How many cells of a container can be used: those that are open from the start, and those that were bought.
int CountOpenCells(const LootObject& loot);
// Whether the player may put something into this cell of the container that the loot window shows.
bool CanPutIntoLoot(int cellId);
} // namespace Game
