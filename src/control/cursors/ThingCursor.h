#pragma once

class GameObject;

namespace Game
{
// Whether the player can use the thing now, as its cursor shows. What is empty, picked or locked, and what is only for
// blows, doesn't count.
bool OffersItself(GameObject& thing);
} // namespace Game
