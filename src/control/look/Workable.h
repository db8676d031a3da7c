#pragma once

class GameObject;

// What blows are for, besides creatures.
namespace Game
{
// Trees, rocks and barrels, and what a blow sets in motion. What can be used, and the player's own things, aren't.
bool IsForBlows(GameObject& thing);
bool IsBarrel(GameObject& thing); // or whatever else breaks open
bool IsBuried(GameObject& thing); // a spade digs it up; it lies at the player's feet, where nobody aims
} // namespace Game
