/*
 * Signals when the extra scenes have gone, so that whatever waits for this can go on. On a change
 * of environment, and when the controller starts, it counts the loaded scenes beyond one and
 * listens for unloads. When that many have gone, it stops listening and raises the model's event.
 */
#include "control/scenes/UnloadUnusedAssets.h"

#include "control/scenes/PlayerScenesModel.h"
#include "core/controllers/IController.h"
#include "core/Order.h"
#include "engine/object/Injected.h"
#include "engine/scene/Scene.h"

namespace Game
{
using Models::PlayerScenesModel;
using Models::UnloadUnusedAssetsModel;

namespace Models
{
REGISTER_TYPE(UnloadUnusedAssetsModel, Order::Model)
}

namespace Controllers
{
// Waits at each change of environment, and at the start, until only the core scene is left. At the start it waits for
// the loading scene to go.
class UnloadUnusedAssetsController : public Core::Controllers::ComponentController
{
public:
    void Enable() override
    {
        Listen(_playerScenesModel->OnEnvironmentChange, &UnloadUnusedAssetsController::WaitForUnload);
    }
    void StartController() override { WaitForUnload(); }
    void Disable() override { StopWaiting(); }

private:
    void WaitForUnload()
    {
        // Drops a wait that is still running, so that one unload is not counted twice.
        StopWaiting();
        // One scene is to stay: with 3 loaded, 2 unloads are awaited; with 1, the signal goes out
        // at once.
        _scenesCountToUnload = static_cast<int>(SceneManager::Current().Scenes().size()) - 1;
        if (_scenesCountToUnload == 0)
            _unloadUnusedAssetsModel->SetUnusedSceneAssetsUnloaded();
        else
            SceneManager::Current().OnSceneUnloaded.Add(this, &UnloadUnusedAssetsController::OnSceneUnloaded);
    }
    void OnSceneUnloaded(std::string)
    {
        if (--_scenesCountToUnload > 0)
            return;
        // The old wait ends before the signal, so a new wait begun by a listener is not removed
        // here.
        StopWaiting();
        _unloadUnusedAssetsModel->SetUnusedSceneAssetsUnloaded();
    }
    void StopWaiting()
    {
        SceneManager::Current().OnSceneUnloaded.Remove(this, &UnloadUnusedAssetsController::OnSceneUnloaded);
    }

    Injected<UnloadUnusedAssetsModel> _unloadUnusedAssetsModel;
    Injected<PlayerScenesModel> _playerScenesModel;
    int _scenesCountToUnload = 0;
};
REGISTER_TYPE(UnloadUnusedAssetsController)
} // namespace Controllers
} // namespace Game
