/*
 * Registers InputModel with Order::Model; its methods are defined in the class.
 */
#include "core/InputModel.h"

#include "core/Order.h"

namespace Game::Models
{
REGISTER_TYPE(InputModel, Order::Model)
} // namespace Game::Models
