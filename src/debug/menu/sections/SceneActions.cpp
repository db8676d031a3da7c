/*
 * Fills the page for restarting the game, moving between scenes and tuning how they load. The
 * restarts load a scene by name through the scene manager, while ordinary travel goes through
 * PlayerScenesModel, which also holds the loading options. Those options are changed directly in
 * the model's fields, so they apply to whatever reads them afterwards.
 */
#include "control/scenes/PlayerScenesModel.h"
#include "debug/menu/sections/NamedAction.h"
#include "engine/device/Device.h"
#include "engine/scene/Scene.h"
#include "persistence/StorageModel.h"

namespace DebugActions
{
namespace
{
using Game::Models::PlayerScenesModel;

class SceneActionGameFullRestart : public NamedAction
{
public:
    using NamedAction::NamedAction;
    void DoAction() override
    {
        // This erases all stored progress, so outside development builds the button does nothing.
        if (!Device::Current().isDevelopmentBuild)
            return;
        const auto storage = Core::Model<Core::Storage::StorageModel>();
        storage->ClearAll();
        storage->ClearAllWithImmortal();
        // Writing has to stop after the clearing and before the load. Otherwise a late save could
        // put the old state back, and the restarted game would find it.
        storage->StopWriting(); // everything that still runs has the old state
        SceneManager::Current().Load("LoadingScene");
    }
};

class SceneActionRestartCore : public NamedAction
{
public:
    SceneActionRestartCore(std::string name, bool restartFromLoadingScreen)
        : NamedAction(std::move(name)),
          _restartFromLoadingScreen(restartFromLoadingScreen)
    {
    }
    // Unlike the full restart, this leaves the storage alone, so saved progress is still there
    // afterwards.
    void DoAction() override { SceneManager::Current().Load(_restartFromLoadingScreen ? "LoadingScene" : "CoreScene"); }

private:
    bool _restartFromLoadingScreen;
};

// Scenes that don't exist lead to the default scene instead.
class SceneActionTransitionToScene : public NamedAction
{
public:
    SceneActionTransitionToScene(std::string name, EnvironmentSceneID sceneID)
        : NamedAction(std::move(name)),
          _sceneID(sceneID)
    {
    }
    void DoAction() override
    {
        const auto scenes = Core::Model<PlayerScenesModel>();
        // The check is made at the press and not when the page is built, so a scene can have a
        // button even while it can't be entered.
        scenes->TransitionToEnvironment(scenes->CanGoTo(_sceneID) ? _sceneID : scenes->DefaultSceneID(), true);
    }

private:
    EnvironmentSceneID _sceneID;
};

class ScenesActionToggleWaitForChunkLoadedOption : public NamedAction
{
public:
    using NamedAction::NamedAction;
    void DoAction() override
    {
        // The reference is essential: a plain bool would flip a copy and leave the model
        // unchanged.
        bool& waits = Core::Model<PlayerScenesModel>()->WaitForChunksOnLoad;
        waits = !waits;
    }
};

class SceneActionToggleSetPauseOnScenesTransition : public NamedAction
{
public:
    using NamedAction::NamedAction;
    void DoAction() override
    {
        bool& pauses = Core::Model<PlayerScenesModel>()->PauseGameOnLocationLoadStarted;
        pauses = !pauses;
    }
};

class ScenesActionChangeLoadingTime : public NamedAction
{
public:
    ScenesActionChangeLoadingTime(std::string name, float time) : NamedAction(std::move(name)), _time(time) {}
    void DoAction() override { Core::Model<PlayerScenesModel>()->PauseTimeAfterSceneLoaded = _time; }

private:
    float _time;
};
} // namespace

ActionsList ScenesSection::Actions() const
{
    ActionsList list;
    Add<SceneActionGameFullRestart>(list, "FullRestart");
    Add<SceneActionRestartCore>(list, "RestartCore", false);
    Add<SceneActionRestartCore>(list, "RestartGame", true);
    // The argument of NamesOf only selects the enum, and its value doesn't matter. A new scene ID
    // gets its button without a change here. None is skipped because it isn't a place to go.
    for (const auto& [id, name] : NamesOf(EnvironmentSceneID()))
        if (const auto scene = static_cast<EnvironmentSceneID>(id); scene != EnvironmentSceneID::None)
            Add<SceneActionTransitionToScene>(list, "Go to: " + std::string(name), scene);
    Add<ScenesActionToggleWaitForChunkLoadedOption>(list, "WaitForChunk(On/Off");
    Add<SceneActionToggleSetPauseOnScenesTransition>(list, "SetPauseOnTransitionStart(On/Off");
    // Offers whole values from 0 to 14. The label shows the integer, and the model receives it as
    // a float.
    for (int seconds = 0; seconds < 15; ++seconds)
        Add<ScenesActionChangeLoadingTime>(list, "loadTime:" + std::to_string(seconds), float(seconds));
    return list;
}
} // namespace DebugActions
