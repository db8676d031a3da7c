/*
 * Registers the model of animal kills with the order that models share.
 */
#include "creatures/AnimalsModel.h"

#include "core/Order.h"

namespace Game::Models
{
REGISTER_TYPE(AnimalsModel, Order::Model)
} // namespace Game::Models
