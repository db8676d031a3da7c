#pragma once

#include "engine/object/Object.h"
#include "ui/messages/Refusal.h"

#include <string>
#include <vector>

namespace Game
{
class ItemData;
struct RequiredItem;

// Where the player can get a material, in a sentence; empty if there is nothing to say.
std::string SourceOf(const ItemData& item);
// Shows what a material is called and where to get it, for players who look for it in vain.
void TellSource(const ItemData& item);
// The first material of the price of which the player hasn't enough, or none.
Ref<const ItemData> FirstMissing(const std::vector<RequiredItem>& price);
// That one, how much of it he has, and where to get it: "Cloth 4/10. Weave it from cotton on a loom, or look in
// chests." Empty if he has enough of everything.
std::string TellMissing(const std::vector<RequiredItem>& price);
} // namespace Game
