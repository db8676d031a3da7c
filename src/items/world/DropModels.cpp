#include "items/world/DropModels.h"

#include "core/Order.h"

namespace Game::Models
{
REGISTER_TYPE(DropItemModel, Order::Model)
REGISTER_TYPE(DropContainerModel, Order::Model)
} // namespace Game::Models
