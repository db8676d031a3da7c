#include "control/cameras/PlayerCameras.h"
#include "control/scenes/PlayerScenesModel.h"
#include "core/controllers/IController.h"
#include "core/ids/ResourceIDs.h"
#include "core/ids/ViewConfigID.h"
#include "core/providers/ResourceProviders.h"
#include "core/update/CoroutineModel.h"
#include "engine/camera/Camera.h"
#include "engine/log/Log.h"
#include "engine/math/Math.h"
#include "engine/object/Injected.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Template.h"
#include "persistence/StorageModel.h"
#include "story/tutorial/TutorialModel.h"
#include "ui/views/ViewsSystem.h"
#include "vitals/death/LoseViewModel.h"
#include "vitals/death/PlayerDeathHandler.h"
#include "vitals/death/PlayerDeathModel.h"
#include "vitals/death/tomb/TombsModel.h"
#include "vitals/food/PlayerFoodModel.h"
#include "vitals/health/PlayerHealthModel.h"
#include "vitals/status/StatBarViewModels.h"
#include "vitals/water/PlayerWaterModel.h"
#include "world/objects/WorldObjectsModel.h"
#include "world/time/GameTimeModel.h"

namespace Game::Controllers
{
using namespace Models;

// Leads from a death to the next life. At first the player may still get up where they fell. When the time for that is
// over, the death is final: a tomb keeps their things, and they begin anew. In the tutorial they just try again. The
// saves tell which state the player is in, so a game that was closed in one resumes there.
class LoseController : public Core::Controllers::Controller
{
public:
    void Start() override;
    void Disable() override;

private:
    enum class State
    {
        Alive,
        TutorialDead,
        PreDead, // the player may still get up
        FinallyDead,
    };

    void OnEnvironmentLoaded();
    void Resume();
    bool IsTutorialCase() const { return !_tutorialModel->IsComplete() && !_loseViewModel->HasTutorialResurrected(); }
    void OnDeath();
    void OnEndResurrectTime();
    void OnPreRevival();

    void StopTime();
    void FinalDeath();
    void RaiseAddonLevels();
    Ref<Transform> CreateTomb();
    void Run(Routine routine);
    Routine ShowScreen(ViewConfigID id);
    Routine ShowTomb(Ref<GameObject> tomb);
    void ShowTombCamera();
    void ShowCamera(const Vector3& target, const Vector3& right, const Vector3& up, const Vector3& forward);
    void HideCamera();
    void HideScreen();

    Injected<GameTimeModel> _gameTimeModel;
    Injected<PlayerHealthModel> _playerHealthModel;
    Injected<PlayerFoodModel> _playerFoodModel;
    Injected<PlayerWaterModel> _playerWaterModel;
    Injected<PlayerHealthBarViewModel> _playerHealthBarViewModel;
    Injected<PlayerFoodBarViewModel> _playerFoodBarViewModel;
    Injected<PlayerWaterBarViewModel> _playerWaterBarViewModel;
    Injected<PlayerDeathModel> _playerDeathModel;
    Injected<PlayerDeathHandler> _playerDeathHandler;
    Injected<LoseViewModel> _loseViewModel;
    Injected<TombsModel> _tombsModel;
    Injected<TutorialModel> _tutorialModel;
    Injected<PlayerScenesModel> _playerScenesModel;
    Injected<WorldObjectsModel> _worldObjectsModel;
    Injected<Core::Storage::StorageModel> _storageModel;
    Injected<CoroutineModel> _coroutineModel;
    Injected<Views::ViewsSystem> _viewsSystem;
    Injected<PlayerCameras> _playerCameras;
    Injected<WorldCameraModel> _worldCameraModel;
    Injected<Providers::PrefabsProvider> _prefabsProvider;

    State _state = State::Alive;
    bool _isResumed = false;
    bool _isTimeStopped = false; // by this controller
    int _routine = 0;
    Ref<Views::IView> _screen;
    Ref<GameObject> _camera; // shows where the player fell
    Vector3 _cameraTarget;
};
REGISTER_TYPE(LoseController)

void LoseController::Start()
{
    Listen(_playerHealthModel->OnDeath, &LoseController::OnDeath);
    Listen(_loseViewModel->OnEndResurrectTime, &LoseController::OnEndResurrectTime);
    Listen(_playerDeathModel->OnPreRevival, &LoseController::OnPreRevival);
    Listen(_playerScenesModel->OnEnvironmentLoaded, &LoseController::OnEnvironmentLoaded);
    _state = State::Alive;
    _isResumed = false;
    if (!_playerScenesModel->SceneLoading())
        OnEnvironmentLoaded();
}

void LoseController::Disable()
{
    _coroutineModel->BreakeCoroutine(std::exchange(_routine, 0));
    HideScreen();
    HideCamera();
}

void LoseController::OnEnvironmentLoaded()
{
    if (!std::exchange(_isResumed, true) && _playerHealthModel->IsDead() && _state == State::Alive)
        Resume();
}

// Called when a game is loaded in which the player is dead.
void LoseController::Resume()
{
    StopTime();
    _playerDeathHandler->DisableObjects();
    if (IsTutorialCase())
    {
        _state = State::TutorialDead;
        _screen = _viewsSystem->Show(ViewConfigID::TutorialDeathPlayer);
    }
    else if (_loseViewModel->ShouldCreateTomb() || _loseViewModel->Pivot().PivotUp == Vector3(0, 0, 0))
        FinalDeath(); // the offer to get up isn't made again
    else
    {
        _state = State::FinallyDead;
        _playerDeathHandler->Bury();
        ShowTombCamera();
        _screen = _viewsSystem->Show(ViewConfigID::Lose);
    }
}

void LoseController::OnDeath()
{
    if (_state != State::Alive)
        return;
    StopTime();
    if (IsTutorialCase())
    {
        _state = State::TutorialDead;
        _playerDeathHandler->TutorialDeath();
        Run(ShowScreen(ViewConfigID::TutorialDeathPlayer));
        return;
    }
    _state = State::PreDead;
    _loseViewModel->SetShouldCreateTomb();
    _playerDeathHandler->PreDeath();
    Run(ShowScreen(ViewConfigID::DeathPlayer));
}

void LoseController::StopTime()
{
    if (std::exchange(_isTimeStopped, true)) // these rules were switched off and on meanwhile
        return;
    _gameTimeModel->ScaleSave();
    _gameTimeModel->ScaleStop(0);
}

void LoseController::OnEndResurrectTime()
{
    if (_state == State::PreDead)
        FinalDeath();
}

// Saves everything at once, so that there is exactly one tomb whenever the game is closed.
void LoseController::FinalDeath()
{
    _state = State::FinallyDead;
    _playerDeathHandler->Death();
    RaiseAddonLevels();
    const Ref<Transform> tomb = CreateTomb();
    _loseViewModel->SetPivot(tomb ? *tomb : _playerDeathHandler->GetTransform(), static_cast<bool>(tomb));
    _loseViewModel->ResetShouldCreateTomb();
    _storageModel->SaveChanged();
    Run(ShowTomb(tomb ? Ref<GameObject>(tomb->GetGameObject()) : nullptr));
}

void LoseController::RaiseAddonLevels()
{
    const auto raise = [](auto& model) { model->SetAddonLevel(model->AddonLevel() + 1); };
    raise(_playerFoodModel);
    raise(_playerWaterModel);
    raise(_playerHealthModel);
    raise(_playerFoodBarViewModel);
    raise(_playerWaterBarViewModel);
    raise(_playerHealthBarViewModel);
}

// Returns none on failure; then the player keeps what they carry.
Ref<Transform> LoseController::CreateTomb()
{
    try
    {
        if (const Ref<TombModel> tomb = _tombsModel->CreateTomb())
            return tomb->GetTransform();
        Log::Error("The tombs model made no tomb");
    }
    catch (...)
    {
        Log::Exception("There is no tomb: ");
    }
    return {};
}

void LoseController::Run(Routine routine)
{
    _coroutineModel->BreakeCoroutine(_routine);
    _routine = _coroutineModel->InitCoroutine(std::move(routine));
}

Routine LoseController::ShowScreen(ViewConfigID id)
{
    co_await NextFrame();
    const Transform& player = _playerDeathHandler->GetTransform();
    ShowCamera(player.Position(), player.Right(), player.Up(), player.Forward());
    _viewsSystem->HideAll();
    _screen = _viewsSystem->Show(id);
}

Routine LoseController::ShowTomb(Ref<GameObject> tomb)
{
    if (tomb)
        tomb->SetActive(false);
    co_await NextFrame();
    if (tomb)
    {
        tomb->SetActive(true);
        _playerDeathHandler->Bury();
    }
    ShowTombCamera();
    co_await RealSeconds(1);
    _screen = _viewsSystem->Show(ViewConfigID::Lose);
}

void LoseController::ShowTombCamera()
{
    const LoseViewModel::Data& pivot = _loseViewModel->Pivot();
    ShowCamera(pivot.PivotPosition, pivot.PivotRigth, pivot.PivotUp, pivot.PivotForward);
}

void LoseController::ShowCamera(const Vector3& target, const Vector3& right, const Vector3& up, const Vector3& forward)
{
    if (_camera && glm::distance(target, _cameraTarget) < 1)
        return;
    HideCamera();
    _cameraTarget = target;
    const Vector3 offset = _loseViewModel->CameraTombOffset;
    const Vector3 pivot = target + _loseViewModel->CameraPivotOffset;
    // Chooses the side with most room, so that the camera isn't inside a wall, a hillside or the player's killer.
    constexpr float drift = 1.8f; // metres that the camera drifts back
    Vector3 place = pivot;
    float most = -1;
    for (const float turn : {0.0f, 90.0f, -90.0f, 180.0f})
    {
        const Vector3 way =
            target + Math::AngleAxis(turn, up) * (right * offset.x + up * offset.y + forward * offset.z) - pivot;
        const float wanted = glm::length(way) + drift;
        RaycastHit hit;
        const bool isBlocked = Physics::SphereCast({pivot, way}, 0.3f, hit, wanted, Layers::Visible, Triggers::Ignore);
        const float free = isBlocked ? hit.distance : wanted;
        if (free <= most + 0.1f)
            continue;
        most = free;
        place = pivot + glm::normalize(way) * std::max(free - drift, std::clamp(free, 0.5f, 1.2f));
    }
    _playerCameras->HideAllCameras();
    _camera = Instantiate(
        _prefabsProvider->Item(PrefabID::TombCamera), place, Math::LookRotation(pivot - place),
        _worldObjectsModel->GetTransform());
    const Ref<Camera> camera = _camera->GetComponentInChildren<Camera>();
    // The body lies on the ground, perhaps with its head towards the camera, and all of it must be visible.
    constexpr float length = 1.2f;
    const Vector3 toEye = place - target;
    camera->subject = target + Math::Up + Math::Normalize({toEye.x, 0, toEye.z}) * length;
    _worldCameraModel->SetCamera(camera);
}

void LoseController::HideCamera()
{
    if (!_camera)
        return;
    ::Destroy(*_camera);
    _camera = nullptr;
    _worldCameraModel->SetCamera(_worldCameraModel->DefaultWorldCamera);
    _playerCameras->ShowAllCameras();
}

void LoseController::HideScreen()
{
    if (_screen)
        _viewsSystem->Hide(_screen);
    _screen = nullptr;
}

void LoseController::OnPreRevival()
{
    if (_state == State::Alive)
        return;
    _state = State::Alive;
    _coroutineModel->BreakeCoroutine(std::exchange(_routine, 0));
    _isTimeStopped = false;
    _gameTimeModel->ScaleRestore(0); // a window that has opened meanwhile still stops it
    HideCamera();
    HideScreen();
}
} // namespace Game::Controllers
