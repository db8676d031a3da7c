#pragma once

class Collider;

namespace Game
{
// Tells the player that he has to step closer, and shows for a moment to what.
void TellTooFar(const Collider& thing);
// The same if he has to turn round to it.
void TellToTurn(const Collider& thing);
} // namespace Game
