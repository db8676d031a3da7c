#include "items/windows/InventoryButton.h"

#include "control/input/InputModel.h"
#include "core/Order.h"
#include "engine/animation/Animator.h"
#include "engine/ui/Selectable.h"
#include "ui/hud/AliveHudController.h"
#include "ui/views/ViewControllerBase.h"

namespace Game::Models
{
REGISTER_TYPE(InventoryButtonViewModel, Order::Model)

void InventoryButtonViewModel::SetPulseAnimation(bool isPulsing)
{
    _pulseAnimation = isPulsing;
    OnPulseAnimationChanged();
}
} // namespace Game::Models

namespace Game::Views
{
REGISTER_TYPE(InventoryInteractView)

void InventoryInteractView::SetIsInteractable(bool isInteractable)
{
    _button->SetInteractable(isInteractable);
}
void InventoryInteractView::PlayPulse()
{
    _animator->SetTrigger("Pulse");
}
void InventoryInteractView::PlayDefault()
{
    _animator->SetTrigger("Default");
}
Ref<GameObject> InventoryInteractView::Button() const
{
    return _button->GetGameObject();
}

void InventoryInteractView::Describe(Fields& fields)
{
    fields("_button", _button);
    fields("_animator", _animator);
}

void InventoryInteractView::Methods(MethodList& list)
{
    ViewBase::Methods(list);
    list("OpenInventoryView", &InventoryInteractView::OpenInventoryView);
}

class InventoryInteractViewController : public ViewControllerBase<InventoryInteractView>
{
protected:
    void Show() override
    {
        Listen(View()->OnClick, &InventoryInteractViewController::OpenInventory);
        Listen(_inputModel->OnInput, PlayerActions::Inventory, &InventoryInteractViewController::OpenInventory);
        Listen(_inventoryButtonViewModel->OnPulseAnimationChanged, &InventoryInteractViewController::UpdatePulse);
        UpdatePulse();
        View()->SetIsInteractable(!_window);
    }

private:
    void UpdatePulse()
    {
        if (_inventoryButtonViewModel->PulseAnimation())
            View()->PlayPulse();
        else
            View()->PlayDefault();
    }

    void OpenInventory()
    {
        if (_window)
            return;
        View()->SetIsInteractable(false);
        _inventoryButtonViewModel->SetPulseAnimation(false);
        _window = _viewsSystem->Show(ViewConfigID::InventoryPlayer);
        if (_window)
            _window->OnHide.Add(this, &InventoryInteractViewController::OnWindowHidden);
        else
            View()->SetIsInteractable(true);
    }
    void OnWindowHidden(Ref<IView>)
    {
        _window->OnHide.Remove(this, &InventoryInteractViewController::OnWindowHidden);
        _window = nullptr;
        View()->SetIsInteractable(true);
    }

    Injected<Models::InventoryButtonViewModel> _inventoryButtonViewModel;
    Injected<Models::InputModel> _inputModel;
    Injected<ViewsSystem> _viewsSystem;
    Ref<IView> _window; // while it is open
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
