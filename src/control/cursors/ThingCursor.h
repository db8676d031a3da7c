#pragma once

class GameObject;

namespace Game
{
// Whether the player can use the thing now, as its cursor shows. What is empty, picked or locked, and what is only for
// blows, doesn't count.
bool OffersItself(GameObject& thing);
// Whether it can be used again after some time.
bool NeedsTime(GameObject& thing);
// Whether items have to be given for using it now. Its sign shows them to whoever stands at it.
bool CostsItems(const GameObject& thing);
} // namespace Game
