/*
 * Registers the model that holds the list of running crafts.
 */
#include "crafting/CraftModel.h"

#include "core/Order.h"

namespace Game::Models
{
REGISTER_TYPE(CraftModel, Order::Model)
} // namespace Game::Models
