/*
 * Registers the four outline switches as separate types, so each kind is switched by itself.
 */
#include "story/tutorial/OutLineModels.h"

#include "core/Order.h"

namespace Game::Models
{
REGISTER_TYPE(OutLineBlueBarrelModel, Order::Model)
REGISTER_TYPE(OutLineBanana, Order::Model)
REGISTER_TYPE(OutLineCoconutModel, Order::Model)
REGISTER_TYPE(OutLineBagPickupModel, Order::Model)
} // namespace Game::Models
