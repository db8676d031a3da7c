#pragma once

#include "engine/object/Event.h"
#include "engine/scene/Component.h"

namespace Game::Models
{
// The named place where the player is. Places without a name don't count.
class ZoneModel : public Component
{
public:
    const std::string& PlayerZone() const { return _playerZone; }
    bool PlayerZoneIsSet() const { return _playerZoneIsSet; }
    void PlayerEnterZone(const std::string& zoneID); // the name that is shown, or the key of a text
    Event<> OnPlayerEnterZone;                       // only when the zone has changed

private:
    std::string _playerZone;
    bool _playerZoneIsSet = false;
};
} // namespace Game::Models
