/*
 * Keeps RealTimeModel supplied with a time. StartFetch is the entry for each trigger: it either
 * takes the device's clock or starts Fetch, which asks one server and perhaps the second, and lets
 * TakeReply check and store the answer. The outcome goes to the model as SetInternetTime or
 * UpdateTimeError. The request in _request also serves as the mark that a fetch is running.
 */
#include "core/controllers/IController.h"
#include "core/update/CoroutineModel.h"
#include "engine/device/Device.h"
#include "engine/files/Json.h"
#include "engine/log/Log.h"
#include "engine/net/HttpClient.h"
#include "services/online/NetworkModel.h"
#include "services/online/RealTimeModel.h"

namespace Game::Controllers
{
using Models::NetworkModel;
using Models::RealTimeModel;

// Fetches the server's time at the start, after DropTime, and when the device comes online. If the first server fails,
// the second is tried once. If no server is set, the device's clock is used.
class RealTimeController : public Core::Controllers::Controller
{
public:
    void Enable() override
    {
        Listen(_realTimeModel->OnTimeReset, &RealTimeController::StartFetch);
        Listen(_networkModel->OnInternetConnectionStateChange, &RealTimeController::OnConnectionChange);
        StartFetch();
    }

private:
    void OnConnectionChange()
    {
        // Nothing to do if online with a time, or offline without one. The two other cases are
        // online without a time, which needs a fetch, and offline with a time that has to be
        // dropped.
        if (_networkModel->IsHasConnection() == _realTimeModel->IsReady())
            return;
        // DropTime raises OnTimeReset, which leads to StartFetch as well. Without a server address
        // the model is therefore ready again at once, by the device's clock.
        if (_networkModel->IsHasConnection())
            StartFetch();
        else
            _realTimeModel->DropTime();
    }

    void StartFetch()
    {
        // The fetch that is under way serves this call, too.
        if (_request)
            return;
        if (_realTimeModel->GoogleUrl().empty())
        {
            // The same value is passed twice, so the model's offset is zero and Now() equals the
            // device's clock.
            const DateTime now = Device::Current().UtcNow();
            _realTimeModel->SetInternetTime(now, now);
        }
        else
            _coroutineModel->StartRoutine(Fetch());
    }

    Routine Fetch()
    {
        std::string error;
        _request = Ask(_realTimeModel->GoogleUrl());
        co_await Until(_request);
        if (TakeReply(error))
            co_return;
        // The flag is never reset, so the second server is asked once in the life of this
        // controller, not once in each fetch. Without a second address the flag stays untouched.
        if (!_realTimeModel->QuenvaleUrl().empty() && !std::exchange(_isFallbackUsed, true))
        {
            Log::Warning("The first time server failed, the second one is asked: " + error);
            _request = Ask(_realTimeModel->QuenvaleUrl());
            co_await Until(_request);
            if (TakeReply(error))
                co_return;
        }
        // Reports the failure of the server asked last; that of the first is then found only in
        // the warning above.
        _realTimeModel->UpdateTimeError(error);
    }

    // Reads the time from the reply to a finished request. Returns false, and the reason, if it contains none.
    bool TakeReply(std::string& error)
    {
        // Emptied before the reply is examined: listeners of SetInternetTime may ask for a new
        // fetch, which StartFetch would refuse while a request is set.
        const auto request = std::exchange(_request, nullptr);
        if (!request->IsSuccess())
        {
            // A transport error brings no usable HTTP status, so its own text is taken; otherwise
            // the reason reads like "HTTP status 503".
            error = request->IsTransportError() ? request->Reply().error
                                                : "HTTP status " + std::to_string(request->Reply().status);
            return false;
        }
        struct TimeJSON
        {
            std::string UTC;
            void Describe(Fields& fields) { fields("UTC", UTC); }
        } time;
        if (!Json::Read(request->Reply().body, time, error))
            return false;
        const auto now = DateTime::Parse(time.UTC);
        if (!now)
        {
            error = "Cant parse: " + time.UTC;
            return false;
        }
        _realTimeModel->SetInternetTime(*now, Device::Current().UtcNow());
        return true;
    }

    std::shared_ptr<HttpRequest> Ask(const std::string& url) const
    {
        const float seconds = _realTimeModel->RequestSeconds();
        return HttpClient::Current().Get(url, {.connectSeconds = seconds, .seconds = seconds, .bytes = 64 * 1024});
    }

    std::shared_ptr<HttpRequest> _request; // in flight
    bool _isFallbackUsed = false;
    Injected<RealTimeModel> _realTimeModel;
    Injected<NetworkModel> _networkModel;
    Injected<Models::CoroutineModel> _coroutineModel;
};
REGISTER_TYPE(RealTimeController)
} // namespace Game::Controllers
