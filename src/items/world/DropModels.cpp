/*
 * Registers the models for dropping and picking up items, all with Order::Model.
 */
#include "items/world/DropModels.h"

#include "core/Order.h"
#include "items/world/PickUpsModel.h"

namespace Game::Models
{
REGISTER_TYPE(DropItemModel, Order::Model)
REGISTER_TYPE(DropContainerModel, Order::Model)
REGISTER_TYPE(PickUpsModel, Order::Model)
} // namespace Game::Models
