#include "world/objects/WorldObjectsModel.h"

#include "core/Order.h"

namespace Game::Models
{
REGISTER_TYPE(WorldObjectsModel, Order::Model)
} // namespace Game::Models
