#pragma once

#include "engine/object/Event.h"
#include "engine/scene/Component.h"

namespace Game::Models
{
// The named place where the player is; places without a name don't count.
class ZoneModel : public Component
{
public:
    const std::string& PlayerZone() const { return _playerZone; }
    bool PlayerZoneIsSet() const { return _playerZoneIsSet; }
    void PlayerEnterZone(const std::string& zoneID); // the name, as it is shown
    Event<> OnPlayerEnterZone;                       // a new one

private:
    std::string _playerZone;
    bool _playerZoneIsSet = false;
};
} // namespace Game::Models
