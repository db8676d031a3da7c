#pragma once

namespace Game
{
class SavableItem;

// For each item from a save: looks up its definition again, and brings the item up to date with it.
// Returns false if there is no such definition any more.
bool FindKind(SavableItem& item);
} // namespace Game
