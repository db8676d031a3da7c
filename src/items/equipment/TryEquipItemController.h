#pragma once

#include "core/controllers/IController.h"
#include "items/service/InventoryOperationsModel.h"

namespace Game::Controllers
{
// Puts an item into the player's hand when a state of the game begins. Derived classes give its name.
class TryEquipItemController : public Core::Controllers::Controller
{
public:
    void Enable() override { _inventoryOperationsModel->TryEquipItem(ItemName()); }

protected:
    virtual std::string ItemName() const = 0;

private:
    Injected<Models::InventoryOperationsModel> _inventoryOperationsModel;
};
} // namespace Game::Controllers
