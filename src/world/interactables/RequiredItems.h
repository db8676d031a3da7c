#pragma once

#include "items/definitions/ItemData.h"
#include "items/definitions/SavableItem.h"

namespace Game
{
// Turns the items named in scene data into those that ItemsRelatedInteractableBase::RequiredItems returns.
std::vector<std::shared_ptr<SavableItem>> MakeItems(const std::vector<RequiredItem>& items);
} // namespace Game
