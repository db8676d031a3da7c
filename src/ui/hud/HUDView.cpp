/*
 * Keeps the visibility of the HUD in a model and applies it to the view. The setters of the model
 * store a flag and raise an event, and the controller answers by reading both flags again. Awake
 * has to find the two components before OnEnable can listen to them and draw the first state.
 */
#include "ui/hud/HUDView.h"

#include "core/extensions/Extensions.h"
#include "core/Order.h"
#include "engine/ui/Canvas.h"

namespace Game::Models
{
REGISTER_TYPE(HUDViewModel, Order::Model)

void HUDViewModel::SetShow(bool isShown)
{
    // Stored before the event, as the listener reads the flag back through IsShow.
    _isShow = isShown;
    OnShowChanged();
}

void HUDViewModel::SetShowAimButton(bool isShown)
{
    _isShowAimButton = isShown;
    OnShowAimButtonChanged();
}
} // namespace Game::Models

namespace Game::Views
{
REGISTER_TYPE(HUDView, Order::Model)

void HUDView::Show(bool isShown)
{
    for (const Ref<CanvasGroup>& group : {_canvas, _extraCanvas})
        if (group)
        {
            // Opacity alone would leave unseen controls that still react, so both are switched
            // together.
            group->SetAlpha(isShown ? 1 : 0);
            group->SetInteractable(isShown);
        }
}

void HUDView::ShowAimButton(bool isShown)
{
    // Unlike the two groups, the aim button is switched as a whole object.
    Extensions::TrySetActive(_aimButton, isShown);
}

void HUDView::Describe(Fields& fields)
{
    fields("canvas", _canvas);
    fields("aimButton", _aimButton);
    fields("extraCanvas", _extraCanvas);
}
} // namespace Game::Views

namespace Game::Controllers
{
using namespace Models;

// Shows the HUD when its model says so. It is on the same object as both.
class HUDViewController : public Component
{
public:
    void Awake() override
    {
        _viewModel = GetComponent<HUDViewModel>();
        _view = GetComponent<Views::HUDView>();
    }
    void OnEnable() override
    {
        Listen(_viewModel->OnShowChanged, &HUDViewController::UpdateView);
        Listen(_viewModel->OnShowAimButtonChanged, &HUDViewController::UpdateView);
        // Catches up with flags that were set before the controller began to listen.
        UpdateView();
    }
    void OnDisable() override
    {
        // Hides the view without touching the model, so OnEnable can bring back the state that the
        // model still holds.
        if (_view)
            _view->Show(false);
    }

private:
    void UpdateView()
    {
        _view->Show(_viewModel->IsShow());
        // Also set while the HUD is hidden, so the button is right when the HUD comes back.
        _view->ShowAimButton(_viewModel->IsShowAimButton());
    }

    Ref<HUDViewModel> _viewModel;
    Ref<Views::HUDView> _view;
};
REGISTER_TYPE(HUDViewController)
} // namespace Game::Controllers
