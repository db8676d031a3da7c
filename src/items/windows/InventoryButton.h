#pragma once

#include "ui/hud/WindowButton.h"

namespace Game::Models
{
// Lets other code find the button that opens the inventory, and highlight it.
class InventoryButtonViewModel : public Component
{
public:
    Ref<GameObject> GetButton() const { return OnGetButton().value_or(nullptr); } // none while it isn't shown
    bool PulseAnimation() const { return _pulseAnimation; }
    void SetPulseAnimation(bool isPulsing);

    Hook<Ref<GameObject>()> OnGetButton;
    Event<> OnPulseAnimationChanged;

private:
    bool _pulseAnimation = false;
};
} // namespace Game::Models

namespace Game::Views
{
class InventoryInteractView : public WindowButtonView
{
};
} // namespace Game::Views
