/*
 * Passes engine callbacks on as events, and calls an action whenever the fixed clock has reached a
 * stored due time.
 */
#include "core/update/UpdateModels.h"

#include "core/Order.h"
#include "engine/time/Time.h"

namespace Game::Models
{
REGISTER_TYPE(GameUpdateModel, Order::GameUpdate)
REGISTER_TYPE(GameLateUpdateModel, Order::Model)
REGISTER_TYPE(ApplicationCallbacksModel, Order::Model)

void ApplicationCallbacksModel::OnApplicationQuit()
{
    _isApplicationQuitting = true;
    ApplicationQuit();
}
} // namespace Game::Models

namespace Core
{
DelayedUpdater::DelayedUpdater(float updateRate, std::function<void()> onUpdate, float initialDelay)
    : UpdateRate(updateRate),
      _onUpdate(std::move(onUpdate)),
      _timeToGo(Time::FixedNow() + initialDelay)
{
}

void DelayedUpdater::Tick()
{
    if (Time::FixedNow() < _timeToGo)
        return;
    if (_onUpdate)
        _onUpdate();
    // Counts from now, not from the missed due time: with a rate of 1, an action due at 5 but
    // ticked at 8 is next due at 9. This also replaces a wait that the action itself set.
    SetNextTime(UpdateRate);
}

void DelayedUpdater::SetNextTime(float wait)
{
    _timeToGo = Time::FixedNow() + wait;
}
} // namespace Core
