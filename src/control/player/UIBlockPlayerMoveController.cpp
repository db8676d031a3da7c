/*
 * Ties the player's movement to the open views: each change of the windows or popups makes the
 * controller ask whether one is open and pass the answer on, with itself as the source.
 */
#include "control/player/PlayerMovementModel.h"
#include "core/controllers/IController.h"
#include "engine/object/Injected.h"
#include "ui/views/state/ViewsStateModel.h"

namespace Game::Controllers
{
using Models::ViewsStateModel;

// Holds the player while a window or popup is open.
class UIBlockPlayerMoveController : public Core::Controllers::Controller
{
public:
    void Enable() override
    {
        Listen(_viewsStateModel->OnOpenWindowsChanged, &UIBlockPlayerMoveController::UpdateBlock);
        Listen(_viewsStateModel->OnOpenPopupsChanged, &UIBlockPlayerMoveController::UpdateBlock);
    }

private:
    // Both kinds are asked about together, so closing a popup over a window that is still open
    // passes true again.
    void UpdateBlock() { _playerMovementModel->SetBlockPlayerMovement(this, _viewsStateModel->WindowOrPopupOpened()); }

    Injected<Models::PlayerMovementModel> _playerMovementModel;
    Injected<ViewsStateModel> _viewsStateModel;
};
REGISTER_TYPE(UIBlockPlayerMoveController)
} // namespace Game::Controllers
