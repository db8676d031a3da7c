#pragma once

#include "items/definitions/ItemData.h"
#include "items/definitions/SavableItem.h"

namespace Game
{
// The items that scene data names, as ItemsRelatedInteractableBase tells them.
std::vector<std::shared_ptr<SavableItem>> MakeItems(const std::vector<RequiredItem>& items);
} // namespace Game
