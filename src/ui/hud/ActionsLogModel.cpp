/*
 * Registers ActionsLogModel under Order::Model; its behaviour is in the header's templates.
 */
#include "ui/hud/ActionsLogModel.h"

#include "core/Order.h"

namespace Game::Models
{
REGISTER_TYPE(ActionsLogModel, Order::Model)
} // namespace Game::Models
