/*
 * Holds a server's time together with the device's clock at that moment, and derives the present
 * from the two. Methods that change the status do so before they raise their event, so listeners
 * see the new state.
 */
#include "services/online/RealTimeModel.h"

#include "core/Order.h"
#include "engine/device/Device.h"
#include "ui/logging/SmartLogger.h"

namespace Game::Models
{
REGISTER_TYPE(RealTimeModel, Order::Model)

void RealTimeModel::Describe(Fields& fields)
{
    fields("GoogleUrl", _googleUrl);
    fields("QuenvaleUrl", _quenvaleUrl);
    fields("requestSeconds", _requestSeconds);
}

DateTime RealTimeModel::Now() const
{
    // If the server said 12:00 when the device showed 15:00, then at 15:10 on the device the
    // result is 12:10. A constant error of the device's clock cancels out.
    return IsReady() ? _onlineDateTime + (Device::Current().UtcNow() - _onSyncLocalTime) : DateTime();
}

void RealTimeModel::DropTime()
{
    _status = Status::disconnected;
    OnTimeReset();
}

void RealTimeModel::SetInternetTime(DateTime now, DateTime checkTime)
{
    _onlineDateTime = now;
    _onSyncLocalTime = checkTime;
    _status = Status::ready;
    OnTimeReady();
}

void RealTimeModel::UpdateTimeError(const std::string& error)
{
    // Doesn't raise OnTimeReset: RealTimeController answers that with a new fetch, so a lasting
    // failure would repeat without a pause.
    Infrastructure::SmartLogger::Logger::LogError(error);
    _status = Status::disconnected;
    OnTimeError(error);
}
} // namespace Game::Models
