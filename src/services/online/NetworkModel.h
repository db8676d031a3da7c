#pragma once

#include "engine/object/Event.h"
#include "engine/scene/Component.h"

namespace Game::Models
{
// Whether the device is online, as the last check found. Nobody checks by himself: who needs to know, such as a window
// that offers an advert, asks for a new check and listens.
class NetworkModel : public Component
{
public:
    // Any that answers. Empty where the services stand within the program: then a network will do.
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
