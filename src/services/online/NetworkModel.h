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
    const std::string& ServerAddress() const { return _serverAdress; } // any that answers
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
