/*
 * Registers the cooldown model as a type, in the order for models.
 */
#include "control/combat/WeaponCoolDownModel.h"

#include "core/Order.h"

namespace Game::Models
{
REGISTER_TYPE(WeaponCoolDownModel, Order::Model)
} // namespace Game::Models
