/*
 * Registers the component that holds whether the sea is active.
 */
#include "world/environment/CoreEnvironmentModel.h"

#include "core/Order.h"

namespace Game::Models
{
REGISTER_TYPE(CoreEnvironmentModel, Order::Model)
} // namespace Game::Models
