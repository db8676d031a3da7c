/*
 * Starts and stops an Activity: the Try methods ask the tryers first, and Set raises the matching
 * event only when the state really changes.
 */
#include "core/player/HubValues.h"

#include "engine/log/Log.h"

namespace Sundrift
{
bool Activity::TryStart()
{
    if (_active)
        return false;
    if (_startTryers.empty())
        Log::Warning("[Activity] - You tried to start an activity which has no tryer (if no one checks if the activity "
                     "can start, "
                     "it won't start).");
    if (!Agree(_startTryers))
        return false;
    Set(true);
    return true;
}

bool Activity::TryStop()
{
    if (!_active || !Agree(_stopTryers))
        return false;
    Set(false);
    return true;
}

bool Activity::Agree(const Tryers& tryers)
{
    const std::size_t count = tryers.size(); // a tryer may add others when it is called
    // The first refusal ends the loop, so later tryers aren't asked.
    for (std::size_t i = 0; i < count; ++i)
        if (tryers[i]() == false)
            return false;
    // An empty list counts as a refusal, which leaves only ForceStart or ForceStop.
    return count > 0;
}

void Activity::Set(bool active)
{
    if (std::exchange(_active, active) != active)
        (active ? OnStart : OnStop)();
}
} // namespace Sundrift
