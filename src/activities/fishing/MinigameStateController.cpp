/*
 * Turns the minigame flag into its effects on the player. Each change of MiniGameStateModel runs
 * OnStateChange, which switches the controllers' modificator, the movement block and the exit
 * button together, so that entering and leaving mirror each other.
 */
#include "activities/fishing/MiniGameStateModel.h"
#include "activities/ShownView.h"
#include "control/player/PlayerMovementModel.h"
#include "core/controllers/ControllersModel.h"
#include "core/controllers/IController.h"
#include "core/controllers/Modificators.h"
#include "core/ids/EnvironmentSceneID.h"
#include "core/ids/ViewConfigID.h"
#include "engine/object/Injected.h"

namespace Game::Controllers
{
using namespace Models;
using Core::Controllers::MinigameModificatorProvider;

// Stops the player during a minigame, and shows a button to leave it.
class MinigameStateController : public Core::Controllers::Controller
{
public:
    void Enable() override { Listen(_miniGameStateModel->OnStateChange, &MinigameStateController::OnStateChange); }

private:
    void OnStateChange(bool isMinigame)
    {
        // Leaving applies the provider's null value in place of the fishing one, so this call is
        // needed in both directions.
        _controllersModel->ApplyModificator(
            isMinigame ? _modificatorProvider->Item(MinigameID::Fishing) : _modificatorProvider->GetNullValue());
        // The block is set and lifted with the same owner, this controller.
        _playerMovementModel->SetBlockPlayerMovement(this, isMinigame);
        _exitView.SetShown(*_viewsSystem, isMinigame);
    }

    Injected<MiniGameStateModel> _miniGameStateModel;
    Injected<Core::Controllers::ControllersModel> _controllersModel;
    Injected<MinigameModificatorProvider> _modificatorProvider;
    Injected<PlayerMovementModel> _playerMovementModel;
    Injected<Views::ViewsSystem> _viewsSystem;
    Views::ShownView _exitView{ViewConfigID::MiniGameExit};
};
REGISTER_TYPE(MinigameStateController)
} // namespace Game::Controllers
