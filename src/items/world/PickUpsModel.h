#pragma once

#include "engine/object/Event.h"
#include "engine/scene/Component.h"

namespace Game::Models
{
// Reports which items the player has picked up from the ground.
class PickUpsModel : public Component
{
public:
    void PickUp(const std::string& itemName, int count) { OnPickUp(itemName, count); }
    Event<const std::string&, int> OnPickUp;
};
} // namespace Game::Models
