#pragma once

#include "engine/object/Event.h"
#include "engine/scene/Component.h"
#include "engine/time/Time.h"

namespace Game::Models
{
// Reports which items the player has picked up from the ground.
class PickUpsModel : public Component
{
public:
    void PickUp(const std::string& itemName, int count)
    {
        _latestAt = Time::Now();
        OnPickUp(itemName, count);
    }
    Event<const std::string&, int> OnPickUp;
    double LatestAt() const { return _latestAt; } // seconds, in the game's time

private:
    double _latestAt = -60;
};
} // namespace Game::Models
