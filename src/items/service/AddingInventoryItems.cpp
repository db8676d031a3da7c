#include "core/controllers/IController.h"
#include "core/Order.h"
#include "engine/object/Types.h"
#include "engine/scene/Component.h"

namespace Game
{
// Both are named in the controller lists and the core scene, but do nothing.
class AddingInventoryItemsModel : public Component
{
};
REGISTER_TYPE(AddingInventoryItemsModel, Order::Model)

class AddingInventoryItemsController : public Core::Controllers::Controller
{
};
REGISTER_TYPE(AddingInventoryItemsController)
} // namespace Game
