#pragma once

#include "engine/object/Event.h"
#include "engine/scene/Component.h"

namespace Game::Models
{
// Tells when items come into the player's hands for the first time, so that what is moved about, given back or loaded
// isn't counted as collected again.
class ItemsOwnershipModel : public Component
{
public:
    void ItemOwnedByPlayer(int itemId, int count) { OnItemOwnedByPlayer(itemId, count); }
    Event<int, int> OnItemOwnedByPlayer; // item id, count
};
} // namespace Game::Models
