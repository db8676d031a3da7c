/*
 * Keeps a flag that makes the inventory button pulse, and runs the button's view. Setting the flag
 * raises an event, on which the view's controller plays the pulse or the default animation;
 * opening the window clears the flag again. A second controller answers requests for the button's
 * object through the view model.
 */
#include "items/windows/InventoryButton.h"

#include "core/ids/PlayerActions.h"
#include "core/ids/ViewConfigID.h"
#include "core/Order.h"
#include "vitals/health/AliveHudController.h"

namespace Game::Models
{
REGISTER_TYPE(InventoryButtonViewModel, Order::Model)

void InventoryButtonViewModel::SetPulseAnimation(bool isPulsing)
{
    _pulseAnimation = isPulsing;
    // UpdatePulse reads the flag back instead of getting it as an argument, so the flag is stored
    // before this. Setting the same value again raises the event too.
    OnPulseAnimationChanged();
}
} // namespace Game::Models

namespace Game::Views
{
REGISTER_TYPE(InventoryInteractView)

class InventoryInteractViewController
    : public WindowButtonController<InventoryInteractView, ViewConfigID::InventoryPlayer, PlayerActions::Inventory>
{
protected:
    void Show() override
    {
        WindowButtonController::Show();
        Listen(_inventoryButtonViewModel->OnPulseAnimationChanged, &InventoryInteractViewController::UpdatePulse);
        // The event reports later changes, so a flag that was set before the view was shown is
        // applied here.
        UpdatePulse();
    }
    void OnOpen() override { _inventoryButtonViewModel->SetPulseAnimation(false); }

private:
    void UpdatePulse()
    {
        if (_inventoryButtonViewModel->PulseAnimation())
            View()->PlayPulse();
        else
            View()->PlayDefault();
    }

    Injected<Models::InventoryButtonViewModel> _inventoryButtonViewModel;
};
REGISTER_TYPE(InventoryInteractViewController)
} // namespace Game::Views

namespace Game::Controllers
{
class InventoryButtonController
    : public AliveHudController<Views::InventoryInteractView, ViewConfigID::InventoryInteract>
{
public:
    void Enable() override
    {
        Listen(_inventoryButtonViewModel->OnGetButton, &InventoryButtonController::GetButton);
        AliveHudController::Enable();
    }

private:
    Ref<GameObject> GetButton() { return View() ? View()->Button() : nullptr; }

    Injected<Models::InventoryButtonViewModel> _inventoryButtonViewModel;
};
REGISTER_TYPE(InventoryButtonController)
} // namespace Game::Controllers
