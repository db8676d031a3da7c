/*
 * Turns requests for a check into a result in NetworkModel. The model's OnCheckConnection starts a
 * coroutine here, which hands its finding to SetIsHasConnection, and the model tells its listeners
 * if the state has changed. Focus and pause events take the same path through the model instead of
 * starting a check themselves.
 */
#include "core/controllers/IController.h"
#include "core/update/CoroutineModel.h"
#include "core/update/UpdateModels.h"
#include "engine/device/Device.h"
#include "engine/net/HttpClient.h"
#include "services/online/NetworkModel.h"

namespace Game::Controllers
{
using Models::ApplicationCallbacksModel;
using Models::NetworkModel;

// Checks the connection on request, and when the player comes back to the game. The device is online if the server
// sends any answer. Only the latest request counts.
class NetworkController : public Core::Controllers::Controller
{
public:
    void Enable() override
    {
        Listen(_networkModel->OnCheckConnection, &NetworkController::OnCheckConnection);
        Listen(_applicationCallbacksModel->ApplicationFocus, &NetworkController::OnFocus);
        Listen(_applicationCallbacksModel->ApplicationPause, &NetworkController::OnPause);
    }
    void Disable() override { StopCheck(); }

private:
    void OnFocus(bool hasFocus)
    {
        // Coming back may raise both the focus and the pause event; the second then simply
        // replaces the check of the first.
        if (hasFocus)
            _networkModel->UpdateInternetConnectionStatus();
    }
    void OnPause(bool isPaused)
    {
        if (!isPaused)
            _networkModel->UpdateInternetConnectionStatus();
    }

    void OnCheckConnection()
    {
        // A check still waiting for a slow server has to end here, or its older result could
        // overwrite the newer one.
        StopCheck();
        _checkId = _coroutineModel->InitCoroutine(CheckConnection());
    }
    void StopCheck() { _coroutineModel->BreakeCoroutine(std::exchange(_checkId, none)); }

    Routine CheckConnection()
    {
        // Without a network the result is false at once, and no request is sent.
        bool isOnline = Device::Current().IsNetworkReachable();
        if (const std::string& server = _networkModel->ServerAddress(); isOnline && !server.empty())
        {
            const auto request = HttpClient::Current().Get(server);
            co_await Until(request);
            // An HTTP error such as status 404 still counts as online, because a server has
            // answered.
            isOnline = !request->IsTransportError();
        }
        _networkModel->SetIsHasConnection(isOnline);
    }

    static constexpr int none = -1;
    int _checkId = none;
    Injected<NetworkModel> _networkModel;
    Injected<ApplicationCallbacksModel> _applicationCallbacksModel;
    Injected<Models::CoroutineModel> _coroutineModel;
};
REGISTER_TYPE(NetworkController)
} // namespace Game::Controllers
