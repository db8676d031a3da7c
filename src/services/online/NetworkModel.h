#pragma once

#include "engine/object/Event.h"
#include "engine/scene/Component.h"

namespace Game::Models
{
// Whether the device was online at the last check. There are no regular checks: features that need to know, such as a
// window that offers an advert, ask for a new check and listen.
class NetworkModel : public Component
{
public:
    // Any server that answers. Empty if all services are part of the program: then having a network is enough.
    const std::string& ServerAddress() const { return _serverAdress; }
    bool IsHasConnection() const { return _isHasConnection; }
    void UpdateInternetConnectionStatus() { OnCheckConnection(); }
    void SetIsHasConnection(bool isHasConnection);

    Event<> OnCheckConnection;
    Event<> OnInternetConnectionStateChange;

    void Describe(Fields& fields) override { fields("_serverAdress", _serverAdress); }

private:
    std::string _serverAdress;
    bool _isHasConnection = false;
};
} // namespace Game::Models
