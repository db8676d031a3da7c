#include "control/cameras/CameraSettings.h"
#include "control/player/PlayerEventHandler.h"
#include "control/player/TeleportActionGeneric.h"
#include "control/scenes/EnvironmentTransitions.h"
#include "control/scenes/PlayerScenesModel.h"
#include "control/scenes/SceneTransitionsModel.h"
#include "control/scenes/UnloadUnusedAssets.h"
#include "core/controllers/IController.h"
#include "core/EditorGameSettings.h"
#include "core/ids/ViewConfigID.h"
#include "core/injection/InjectionMapper.h"
#include "engine/log/Log.h"
#include "engine/math/Math.h"
#include "engine/navigation/Navigation.h"
#include "engine/object/Injected.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Scene.h"
#include "ui/views/state/ViewsLayerModels.h"
#include "ui/views/ViewsSystem.h"
#include "world/environment/ChunkLoaders.h"
#include "world/time/GameTimeModel.h"

namespace Game::Controllers
{
using Core::InjectionModel;
using Models::GameTimeModel;
using Models::PlayerScenesModel;
using Models::SceneTransitionsModel;
using Models::UnloadUnusedAssetsModel;
using Models::ViewsInputModel;
using Providers::EnvironmentTransition;
using Providers::EnvironmentTransitionProvider;
using Providers::SceneNamesProvider;
using Views::ViewsSystem;

// Carries out each change of environment, and the first load of a run: time stops and the loading view covers the
// screen; the old scene goes; the new one comes, with the player at the place of arrival; once everything around the
// player has streamed in, time goes on and OnEnvironmentLoaded is raised.
class PlayerScenesController : public Core::Controllers::Controller
{
public:
    void Enable() override;
    void Start() override { TearDown(); }
    void Disable() override;

private:
    void TearDown();
    void StartLoad();
    Routine LoadEnvironment();
    Routine BringEnvironment();
    void PlacePlayer();
    void Teleport(const Ref<Transform>& point);
    Ref<Transform> ArrivalPoint() const;
    std::string SceneNameToLoad() const
    {
        return (*_sceneNamesProvider)[_playerScenesModel->ActiveEnvironmentSceneID()];
    }

    static constexpr float ADDITIONAL_TIME_FOR_WAIT_LOAD_ENVIRONMENT = 0.5f;
    // A place of arrival without a zone is a fault of the scene; the player needn't wait for ever.
    static constexpr float longestWaitForZone = 5;

    Injected<PlayerScenesModel> _playerScenesModel;
    Injected<SceneNamesProvider> _sceneNamesProvider;
    Injected<GameTimeModel> _gameTimeModel;
    Injected<ViewsSystem> _viewsSystem;
    Injected<UnloadUnusedAssetsModel> _unloadUnusedAssetsModel;
    Injected<InjectionModel> _injectionModel;
    Injected<Models::ChunksLoadersModel> _chunksLoadersModel;
    Injected<EnvironmentTransitionProvider> _environmentTransitionProvider;
    Injected<ViewsInputModel> _viewsInputModel;
    Injected<Sundrift::PlayerEventHandler> _player;
    Injected<Vantor3D::CameraSettings> _cameraSettings;

    Ref<Views::IView> _loadingView;
    RoutineId _loading{};
    bool _isArriving = false; // the player hasn't been placed in the new scene yet
};
REGISTER_TYPE(PlayerScenesController)

void PlayerScenesController::Enable()
{
    _playerScenesModel->Init();
    const Ref<EditorGameSettings> settings = EditorGameSettings::Instance();
    if (settings->startInSelectedEnvironment)
        _playerScenesModel->SetActiveEnvironmentSceneID(settings->debugStartEnvironment);

    Listen(_playerScenesModel->OnEnvironmentChange, &PlayerScenesController::TearDown);
    Listen(_injectionModel->OnSceneDependenciesInjected, &PlayerScenesController::PlacePlayer);
    Listen(_unloadUnusedAssetsModel->OnUnusedSceneAssetsUnloaded, &PlayerScenesController::StartLoad);
}

void PlayerScenesController::Disable()
{
    if (_playerScenesModel)
        _playerScenesModel->StopRoutine(_loading);
}

void PlayerScenesController::TearDown()
{
    _playerScenesModel->HoldsPlayer = true;
    if (_playerScenesModel->PauseGameOnLocationLoadStarted)
    {
        _gameTimeModel->ScaleSave();
        _gameTimeModel->ScaleStop(0);
    }
    _viewsInputModel->BlockInput(this, true);
    _loadingView = _viewsSystem->Show(ViewConfigID::ScenesTransition);

    SceneManager& scenes = SceneManager::Current();
    for (const auto& [id, name] : NamesOf(EnvironmentSceneID()))
    {
        const Ref<Scene> scene = scenes.Find((*_sceneNamesProvider)[static_cast<EnvironmentSceneID>(id)]);
        if (scene && scene->IsLoaded())
            scenes.Unload(scene);
    }
}

void PlayerScenesController::StartLoad()
{
    _isArriving = true;
    _loading = _playerScenesModel->StartRoutine(LoadEnvironment());
}

// Gives back time, input and the screen, whatever fails.
Routine PlayerScenesController::LoadEnvironment()
{
    try
    {
        co_await BringEnvironment();
    }
    catch (...)
    {
        Log::Exception("The scene " + SceneNameToLoad() + " isn't loaded as it should be: ");
    }
    _gameTimeModel->ScaleRestore(0);
    _viewsInputModel->BlockInput(this, false);

    // While time stands still, as under a window that has opened meanwhile, the player can't enter a zone yet.
    const auto isZoneToCome = [&] { return !_playerScenesModel->LoadedAnyZone && Time::TimeScale() > 0; };
    const double longestWait = Time::UnscaledNow() + longestWaitForZone;
    while (isZoneToCome() && Time::UnscaledNow() < longestWait)
        co_await NextFrame();
    if (isZoneToCome())
        Log::Error("The player arrived outside all zones of the scene " + SceneNameToLoad());
    co_await RealSeconds(ADDITIONAL_TIME_FOR_WAIT_LOAD_ENVIRONMENT);
    try
    {
        _playerScenesModel->EnvironmentLoaded();
    }
    catch (...)
    {
        Log::Exception("A listener to the arrival in " + SceneNameToLoad() + " failed: ");
    }
    _playerScenesModel->HoldsPlayer = false;
    _viewsSystem->Hide(std::exchange(_loadingView, nullptr));
}

Routine PlayerScenesController::BringEnvironment()
{
    SceneManager& scenes = SceneManager::Current();
    auto loading = scenes.Load(SceneNameToLoad(), LoadMode::Additive);
    while (!loading->IsDone())
        co_await NextFrame();
    if (!scenes.Find(SceneNameToLoad()) && !_playerScenesModel->PlayerIsOnMainLocation())
    {
        _isArriving = true;
        _playerScenesModel->ClearDestination();
        _playerScenesModel->MoveToDefaultTransitionPoint = true;
        _playerScenesModel->SetActiveEnvironmentSceneID(_playerScenesModel->DefaultSceneID());
        _chunksLoadersModel->ChangeChunkLoaderConfig(); // with the range for the main island
        loading = scenes.Load(SceneNameToLoad(), LoadMode::Additive);
        while (!loading->IsDone())
            co_await NextFrame();
    }

    // What lies around the player begins to stream in once the scene runs.
    co_await NextFrame();
    co_await NextFrame();
    while (_playerScenesModel->WaitForChunksOnLoad && !std::ranges::all_of(scenes.Scenes(), &Scene::IsLoaded))
        co_await NextFrame();
    while (!Navigation::Current().IsReady()) // creatures find their ways from the first moment
        co_await NextFrame();

    // A saved place may lie outside the world. Whoever is only below the ground is soon put on top of it.
    const auto isOver = [&](float height, int layers)
    {
        const Ray down{_player->GetTransform().Position() + Math::Up * height, -Math::Up};
        return Physics::Raycast(down, Physics::Endless, layers, Triggers::Ignore);
    };
    if (!isOver(1, Layers::Visible) && !isOver(1000, 1 << Layers::Terrain))
        Teleport(SceneTransitionsModel::DefaultPoint());

    co_await RealSeconds(_playerScenesModel->PauseTimeAfterSceneLoaded);
}

// Called as soon as the new scene's objects are set up, and again for objects that stream in later.
void PlayerScenesController::PlacePlayer()
{
    if (!std::exchange(_isArriving, false))
        return;
    const Ref<Transform> point = ArrivalPoint();
    _playerScenesModel->ClearDestination();
    Teleport(point);
    _cameraSettings->LookAhead();
}

void PlayerScenesController::Teleport(const Ref<Transform>& point)
{
    if (point)
    {
        const Vector3 rotation(0, point->EulerAngles().y, 0);
        DebugActions::TeleportActionGeneric("Teleport", point->Position(), rotation).DoAction();
        // Otherwise a game that ends before the next autosave would go on in this scene, but at a place of the old one.
        _player->SaveCurrentPlayerPosition();
    }
}

// None: the player stays where they were when the game was saved.
Ref<Transform> PlayerScenesController::ArrivalPoint() const
{
    const auto transitions = SceneManager::Current().FindObjectOfType<SceneTransitionsModel>();
    if (EditorGameSettings::Instance()->startInSelectedEnvironment || _playerScenesModel->MoveToDefaultTransitionPoint)
        return SceneTransitionsModel::DefaultPoint();

    Ref<EnvironmentTransition> destination = _playerScenesModel->DestinationPlace();
    const bool isOnTheWay = _playerScenesModel->SceneTransition();
    if (!destination && isOnTheWay && _playerScenesModel->HasDestinationIndex())
        destination = (*_environmentTransitionProvider)[_playerScenesModel->ActiveTransitionIndex()];
    if (destination && transitions)
        return transitions->TransitionPoint(destination);
    // The saved place belongs to the scene that was left, or there is none yet.
    if (isOnTheWay || !_player->HasSavedPlace())
        return SceneTransitionsModel::DefaultPoint();
    return {};
}
} // namespace Game::Controllers
