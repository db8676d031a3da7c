#pragma once

#include "engine/object/Event.h"
#include "engine/scene/Component.h"

namespace Game::Models
{
// Reports items that come into the player's hands for the first time. Items that are moved, returned or loaded aren't
// counted as collected again.
class ItemsOwnershipModel : public Component
{
public:
    void ItemOwnedByPlayer(int itemId, int count) { OnItemOwnedByPlayer(itemId, count); }
    Event<int, int> OnItemOwnedByPlayer; // item id, count
};
} // namespace Game::Models
