#include "control/player/PlayerMovementModel.h"

#include "core/Order.h"

namespace Game::Models
{
REGISTER_TYPE(PlayerMovementModel, Order::Model)

void PlayerMovementModel::SetBlockPlayerMovement(bool block)
{
    _blockPlayerMovement = block;
    OnBlockPlayerMovement(block);
}
} // namespace Game::Models
