#include "core/controllers/IController.h"
#include "core/EditorGameSettings.h"
#include "core/update/UpdateModels.h"
#include "engine/object/Injected.h"
#include "ui/cinematic/CinematicModel.h"
#include "ui/views/state/ViewsStateModel.h"
#include "world/time/GameTimeModel.h"
#include "world/time/GameUnscaledTimeModel.h"

namespace Game::Controllers
{
using namespace Models;

// Runs the clocks of the game. They stand still while the player is away or looks at a window, unless a cinematic runs.
class GameTimeController : public Core::Controllers::Controller
{
public:
    void Enable() override
    {
        if (_gameTimeModel->EnviroTicks() > _gameTimeModel->Ticks())
            _gameTimeModel->SetEnviroTicks(_gameTimeModel->Ticks());
        Listen(_gameUpdateModel->OnUpdate, &GameTimeController::OnUpdate);
        if (EditorGameSettings::Instance()->PauseGameOnRefocus())
            Listen(_applicationCallbacksModel->ApplicationFocus, &GameTimeController::UpdatePause);
        Listen(_applicationCallbacksModel->ApplicationPause, &GameTimeController::OnApplicationPause);
        Listen(_viewsStateModel->OnIsHUDBlockedChanged, &GameTimeController::UpdateWindowPause);
        Listen(_cinematicModel->OnCinematicActiveStateChanged, &GameTimeController::UpdateWindowPause);
    }

private:
    void OnUpdate()
    {
        _gameTimeModel->UpdateProcess(_gameUnscaledTimeModel->DeltaTime());
        if (!_gameTimeModel->IsEnviroTimePaused())
            _gameTimeModel->EnviroUpdateProcess();
    }
    void OnApplicationPause(bool isPaused) { UpdatePause(!isPaused); }
    // If a window had stopped time before the player left, time stays stopped when they come back.
    void UpdatePause(bool isInGame)
    {
        if (!isInGame && _gameTimeModel->IsInGame())
        {
            _gameTimeModel->OutGame();
            _isAway = true;
        }
        else if (isInGame && std::exchange(_isAway, false))
            _gameTimeModel->InGame();
    }
    // Doesn't depend on which came first, the window or the cinematic.
    void UpdateWindowPause()
    {
        const bool isPaused = _viewsStateModel->IsHUDBlocked() && !_cinematicModel->CinematicStarted();
        if (std::exchange(_isWindowPause, isPaused) != isPaused)
            _gameTimeModel->SetGameOnPause(isPaused);
    }

    Injected<GameTimeModel> _gameTimeModel;
    Injected<GameUnscaledTimeModel> _gameUnscaledTimeModel;
    Injected<GameUpdateModel> _gameUpdateModel;
    Injected<ApplicationCallbacksModel> _applicationCallbacksModel;
    Injected<ViewsStateModel> _viewsStateModel;
    Injected<CinematicModel> _cinematicModel;
    bool _isAway = false;        // this controller has stopped time because the player is away
    bool _isWindowPause = false; // or because a window is open
};
REGISTER_TYPE(GameTimeController)
} // namespace Game::Controllers
