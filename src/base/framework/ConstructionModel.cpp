/*
 * Registers ConstructionModel as a model; its behaviour is all in the header.
 */
#include "base/framework/ConstructionModel.h"

#include "core/Order.h"

namespace Game::Models
{
REGISTER_TYPE(ConstructionModel, Order::Model)
} // namespace Game::Models
