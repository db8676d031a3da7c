#pragma once

namespace Game
{
class SavableItem;

// Each item that comes out of a save goes through here: it finds its kind anew, and takes on the properties that this
// has got since. False if there is no such kind any more.
bool FindKind(SavableItem& item);
} // namespace Game
