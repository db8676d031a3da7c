#pragma once

class GameObject;

// Kinds of things that blows are for, besides trees, rocks and creatures.
namespace Game
{
bool IsBarrel(GameObject& thing); // or whatever else breaks open
bool IsBuried(GameObject& thing); // a spade digs it up; it lies at the player's feet, where nobody aims
} // namespace Game
