/*
 * Brings a dead player back, or starts the player at a respawn point. Playing again after a loss,
 * or an environment load while the start flag is set, leads to RespawnPlayer, which picks a point,
 * moves the player there and saves the place. A routine then waits until the region is loaded
 * before it revives the player and tells the respawn model. A second, small controller keeps the
 * start flag set while it is enabled.
 */
#include "base/shelter/ShelterAttackModeModel.h"
#include "base/shelter/SheltersModel.h"
#include "control/cameras/CameraSettings.h"
#include "control/player/PlayerEventHandler.h"
#include "control/player/PlayerRespawnPoints.h"
#include "control/player/PlayerRespawnPointsModel.h"
#include "control/scenes/PlayerScenesModel.h"
#include "core/controllers/IController.h"
#include "core/Order.h"
#include "engine/object/Injected.h"
#include "engine/scene/Streaming.h"
#include "story/tutorial/TutorialModel.h"
#include "vitals/death/LoseViewModel.h"
#include "vitals/death/PlayerDeathHandler.h"
#include "vitals/death/PlayerDeathModel.h"

namespace Game
{
namespace Models
{
REGISTER_TYPE(PlayerRespawnPointsModel, Order::Model)
}

namespace Controllers
{
using namespace Models;

// Puts the player back into the world after a death, and brings them to life once the ground there is loaded.
class PlayerRespawnPointsController : public Core::Controllers::Controller
{
public:
    void Enable() override
    {
        Listen(_loseViewModel->OnPlayAgain, &PlayerRespawnPointsController::RespawnPlayer);
        Listen(_playerScenesModel->OnEnvironmentLoaded, &PlayerRespawnPointsController::OnEnvironmentLoaded);
    }

    void RespawnPlayer()
    {
        // Chosen before the move, because the closest point is measured from where the player is
        // now.
        const Ref<Transform> point = ChoosePoint();
        _player->SetPosition(point->Position());
        _player->SetRotation(point->Rotation());
        _player->SaveCurrentPlayerPosition(); // a game that is killed now goes on here, not where the player died
        _cameraSettings->LookAhead();
        _player->StartRoutine(Revive());
    }

private:
    void OnEnvironmentLoaded()
    {
        // Holds for each environment load while the flag is set, not just the first.
        if (_playerRespawnPointsModel->RespawnPlayerOnGameStart())
            RespawnPlayer();
    }

    Ref<Transform> ChoosePoint() const
    {
        if (_playerScenesModel->PlayerIsOnMainLocation())
        {
            // While the tutorial is unfinished the first point is used, until the lose view's
            // model reports a tutorial resurrection.
            if (!_loseViewModel->HasTutorialResurrected() && !_tutorialModel->IsComplete())
                return _playerRespawnPoints->InitPlayerPoint();
            // An active shelter is used only while attack mode is off; otherwise the closest point
            // below is taken.
            if (_sheltersModel->ShelterActive() != ShelterModelID::None && !_shelterAttackModeModel->AttackModeActive())
                return _playerRespawnPoints->PointShelter();
        }
        return _playerRespawnPoints->GetClosestRespawnPoint(_player->GetTransform().Position());
    }

    Routine Revive()
    {
        const Ref<RegionLoader> region = _player->GetGameObject().GetComponentInChildren<RegionLoader>();
        // Without this frame the loader could still report the region of the old place as loaded.
        co_await NextFrame();
        // A player without a loader is revived right after that one frame.
        while (region && !region->IsRegionLoaded())
            co_await NextFrame();
        _playerDeathHandler->Respawn(_playerDeathModel->ImunitetDuration());
        // Comes last, as the ground fix casts its ray after the respawn and needs the ground to be
        // loaded.
        _playerRespawnPointsModel->PlayerRespawnedAndChunksAreLoaded();
    }

    Injected<PlayerScenesModel> _playerScenesModel;
    Injected<SheltersModel> _sheltersModel;
    Injected<Sundrift::PlayerEventHandler> _player;
    Injected<Vantor3D::CameraSettings> _cameraSettings;
    Injected<LoseViewModel> _loseViewModel;
    Injected<PlayerDeathHandler> _playerDeathHandler;
    Injected<PlayerDeathModel> _playerDeathModel;
    Injected<PlayerRespawnPointsModel> _playerRespawnPointsModel;
    Injected<PlayerRespawnPoints, Again> _playerRespawnPoints; // those of the scene where the player is
    Injected<TutorialModel> _tutorialModel;
    Injected<ShelterAttackModeModel> _shelterAttackModeModel;
};
REGISTER_TYPE(PlayerRespawnPointsController)

// While it runs, the player begins at a point of the scene instead of where they were.
class RespawnPlayerOnGameStart : public Core::Controllers::Controller
{
public:
    // The flag is read when an environment has loaded, so this must be enabled before then to have
    // an effect on that load.
    void Enable() override { _playerRespawnPointsModel->SetRespawnPlayerOnGameStart(true); }
    void Disable() override { _playerRespawnPointsModel->SetRespawnPlayerOnGameStart(false); }

private:
    Injected<PlayerRespawnPointsModel> _playerRespawnPointsModel;
};
REGISTER_TYPE(RespawnPlayerOnGameStart)
} // namespace Controllers
} // namespace Game
