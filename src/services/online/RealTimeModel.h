#pragma once

#include "engine/object/Event.h"
#include "engine/scene/Component.h"
#include "engine/text/DateTime.h"

namespace Game::Models
{
// The time of a server, so that players can't cheat in offers and daily tasks by setting their clock. Between two
// answers the device's clock measures the time.
class RealTimeModel : public Component
{
public:
    NAMED_ENUM_IN_CLASS(Status, disconnected, connecting, ready)

    bool IsReady() const { return _status == Status::ready; }
    DateTime Now() const; // UTC; year 1 while it isn't ready
    // Forgets the time and has it fetched anew.
    void DropTime();

    const std::string& GoogleUrl() const { return _googleUrl; }     // asked first; empty: the device's clock is used
    const std::string& QuenvaleUrl() const { return _quenvaleUrl; } // asked if the first fails

    float RequestSeconds() const { return _requestSeconds; } // a server that takes longer has failed

    // Takes the server's time, and the device's clock at that moment.
    void SetInternetTime(DateTime now, DateTime checkTime);
    void UpdateTimeError(const std::string& error);

    Event<> OnTimeReady;
    Event<> OnTimeReset;
    Event<const std::string&> OnTimeError;

    void Describe(Fields& fields) override;

private:
    std::string _googleUrl;
    std::string _quenvaleUrl;
    float _requestSeconds = 10;
    Status _status = Status::disconnected;
    DateTime _onlineDateTime;
    DateTime _onSyncLocalTime;
};
} // namespace Game::Models
