/*
 * Caps the unscaled frame time: with the default limit of 1, a frame of 3 seconds counts as 1.
 */
#include "world/time/GameUnscaledTimeModel.h"

#include "core/Order.h"
#include "engine/time/Time.h"

namespace Game::Models
{
REGISTER_TYPE(GameUnscaledTimeModel, Order::Model)

float GameUnscaledTimeModel::DeltaTime() const
{
    return std::min(Time::UnscaledDeltaTime(), _maxDeltaTime);
}
} // namespace Game::Models
