#include "control/scenes/PlayerScenesModel.h"

#include "core/Order.h"

namespace Game::Models
{
REGISTER_TYPE(PlayerScenesModel, Order::Model)
} // namespace Game::Models
