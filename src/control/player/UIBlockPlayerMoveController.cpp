#include "control/player/PlayerMovementModel.h"
#include "core/controllers/IController.h"
#include "engine/object/Injected.h"
#include "ui/cinematic/CinematicModel.h"
#include "ui/views/state/ViewsStateModel.h"

namespace Game::Controllers
{
using Models::CinematicModel;
using Models::ViewsStateModel;

// Holds the player while a window or popup is open. A cinematic holds them too: whichever ends last lets go.
class UIBlockPlayerMoveController : public Core::Controllers::Controller
{
public:
    void Enable() override
    {
        Listen(_viewsStateModel->OnOpenWindowsChanged, &UIBlockPlayerMoveController::UpdateBlock);
        Listen(_viewsStateModel->OnOpenPopupsChanged, &UIBlockPlayerMoveController::UpdateBlock);
        Listen(_cinematicModel->OnCinematicActiveStateChanged, &UIBlockPlayerMoveController::UpdateBlock);
    }

private:
    void UpdateBlock()
    {
        _playerMovementModel->SetBlockPlayerMovement(
            _viewsStateModel->WindowOrPopupOpened() || _cinematicModel->CinematicStarted());
    }

    Injected<Models::PlayerMovementModel> _playerMovementModel;
    Injected<ViewsStateModel> _viewsStateModel;
    Injected<CinematicModel> _cinematicModel;
};
REGISTER_TYPE(UIBlockPlayerMoveController)
} // namespace Game::Controllers
