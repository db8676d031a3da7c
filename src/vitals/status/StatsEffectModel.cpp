/*
 * Registers the model type with the engine, in the model order.
 */
#include "vitals/status/StatsEffectModel.h"

#include "core/Order.h"

namespace Game::Models
{
REGISTER_TYPE(StatsEffectModel, Order::Model)
} // namespace Game::Models
