#pragma once

class Transform;

namespace Game
{
// For a press of the key that uses things where nothing can be used. Finds what the player meant, and tells him why
// nothing comes of it: too far away, empty, only for blows, or no use at all. Returns false if nothing is ahead of him.
bool TellWhyNothingIsUsed(const Transform& player);
} // namespace Game
