/*
 * Supplies tool_hook as the item name for the inherited equip controller.
 */
#include "items/equipment/TryEquipItemController.h"

namespace Game::Controllers
{
class TryEquipHookController : public TryEquipItemController
{
protected:
    std::string ItemName() const override { return "tool_hook"; }
};
REGISTER_TYPE(TryEquipHookController)
} // namespace Game::Controllers
