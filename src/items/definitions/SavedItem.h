#pragma once

namespace Game
{
class SavableItem;

// For each item from a save: looks up its definition again, and adds the properties that the definition has got since.
// Returns false if there is no such definition any more.
bool FindKind(SavableItem& item);
} // namespace Game
