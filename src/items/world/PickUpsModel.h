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
    void NoteComing() { _latestAt = Time::Now(); } // something flies to him by itself, and is reported when it is there
    Event<const std::string&, int> OnPickUp;
    double LatestAt() const { return _latestAt; } // seconds, in the game's time; when something last came or was coming

private:
    double _latestAt = -60;
};
} // namespace Game::Models
