#include "control/cursors/CursorIdentifier.h"
#include "control/cursors/CursorViews.h"
#include "control/input/InputModel.h"
#include "control/look/RaycastData.h"
#include "control/player/PlayerEventHandler.h"
#include "core/controllers/IController.h"
#include "items/world/ItemPickup.h"
#include "items/world/ItemPickUpTimeDelay.h"
#include "items/world/LootObject.h"
#include "ui/views/state/ViewsStateModel.h"
#include "ui/views/ViewsSystem.h"
#include "world/activators/ObjectsActivator.h"
#include "world/drops/DropsOnDeath.h"

REGISTER_TYPE(CursorIdentifier)

namespace Game::Controllers
{
using namespace Models;
using namespace Views;

namespace
{
// What has no cursor of its own shows the dot.
ViewConfigID CursorFor(const Ref<GameObject>& target)
{
    const Ref<CursorIdentifier> identifier = target ? target->GetComponent<CursorIdentifier>() : nullptr;
    switch (identifier ? identifier->CursorID() : CursorID::None)
    {
    case CursorID::ItemPickupCursor:
        if (target->GetComponent<ItemPickup>())
            return ViewConfigID::PickUpCursor;
        break;
    case CursorID::LootObjectCursor:
        if (const Ref<LootObject> loot = target->GetComponent<LootObject>(); loot && loot->IsCanOpen())
            return ViewConfigID::OpenLootCursor;
        break;
    case CursorID::DestroyableCursor:
        if (target->GetComponent<Sundrift::DestroyableObject>())
            return ViewConfigID::DestroyableCursor;
        break;
    case CursorID::ActivateObjectsCursor:
        if (target->GetComponent<ObjectsActivator>())
            return ViewConfigID::ActivateObjectsCursor;
        break;
    case CursorID::PickupTimeDelayCursor:
        if (target->GetComponent<ItemPickUpTimeDelayController>())
            return target->GetComponentInParent<ItemPickUpTimeDelayModel>()->IsHasItem()
                       ? ViewConfigID::PickUpTimeDelayCursor
                       : ViewConfigID::PickUpTimeDelayTimerCursor;
        break;
    default:
        break;
    }
    return ViewConfigID::DotCrosshair;
}
} // namespace

// Shows the cursor of what the player looks at.
class CursorController : public Core::Controllers::Controller
{
public:
    void Enable() override;
    void Disable() override;

private:
    void Evaluate();
    void Hide();
    void OnHideAll() { _cursorView = nullptr; }
    bool CanInteract() const { return _cursorView && !_viewsStateModel->WindowOpened(); }
    void OnInteractionInput();
    void OnInteractionAlternativeInput();

    Injected<Sundrift::PlayerEventHandler> _playerEventHandler;
    Injected<ViewsSystem> _viewsSystem;
    Injected<ViewsStateModel> _viewsStateModel;
    Injected<InputModel> _inputModel;

    Ref<GameObject> _target;
    ViewConfigID _cursor{};
    Ref<CursorViewBase> _cursorView;
};
REGISTER_TYPE(CursorController)

void CursorController::Enable()
{
    Listen(_playerEventHandler->RaycastData.OnChange, &CursorController::Evaluate);
    Listen(_viewsSystem->OnHideAll, &CursorController::OnHideAll);
    Listen(_inputModel->OnInput, PlayerActions::Interact, &CursorController::OnInteractionInput);
    Listen(_inputModel->OnInput, PlayerActions::InteractAlternative, &CursorController::OnInteractionAlternativeInput);
    Evaluate();
}

void CursorController::Disable()
{
    Hide();
}

void CursorController::Evaluate()
{
    const Ref<Sundrift::RaycastData> look = _playerEventHandler->RaycastData.Value();
    const Ref<GameObject> target = look ? look->HitObject() : nullptr;
    const ViewConfigID cursor = CursorFor(target);
    // Another object gets a new cursor, which looks at it afresh.
    const bool isSame = cursor == _cursor && target.Identity() == _target.Identity();
    _target = target;
    if (_cursorView && isSame)
        return;
    Hide();
    _cursor = cursor;
    _cursorView = _viewsSystem->Show<CursorViewBase>(cursor);
}

void CursorController::Hide()
{
    if (_cursorView && _viewsSystem)
        _viewsSystem->Hide(_cursorView);
    _cursorView = nullptr;
}

void CursorController::OnInteractionInput()
{
    if (CanInteract())
        _cursorView->Interact();
}

void CursorController::OnInteractionAlternativeInput()
{
    if (CanInteract())
        _cursorView->InteractAlternative();
}
} // namespace Game::Controllers
