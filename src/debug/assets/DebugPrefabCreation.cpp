/*
 * Creates the chosen debug templates once per enabling of the controller, as soon as the core
 * scene is the active one. Enable first merges the stored choices into the model's list, then
 * either spawns at once or waits for the scene to change. Spawning reads that list, so the merge
 * has to come before it. SetConfig changes a choice in the same data object.
 */
#include "debug/assets/DebugPrefabCreation.h"

#include "core/controllers/IController.h"
#include "core/EditorGameSettings.h"
#include "core/Order.h"
#include "debug/menu/DebugActionCollection.h"
#include "engine/log/Log.h"
#include "engine/object/Injected.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Template.h"
#include "persistence/StorageModel.h"

namespace Game
{
namespace Models
{
REGISTER_TYPE(DebugPrefabCreationModel, Order::Model)
REGISTER_TYPE_AS("DebugPrefabCreationModel.Data", DebugPrefabCreationModel::Data)

void DebugAssetConfig::Describe(Fields& fields)
{
    fields("debugAssetsName", debugAssetsName);
    fields("spawnOnStart", spawnOnStart);
}

void DebugPrefabCreationModel::Data::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("configs", configs);
}

void DebugPrefabCreationModel::SetConfig(const DebugAssetConfig& config)
{
    // The name is the key. An entry with an unknown name is logged and not added, and for a known
    // one only the flag is taken over.
    const auto known = std::ranges::find(_data->configs, config.debugAssetsName, &DebugAssetConfig::debugAssetsName);
    if (known == _data->configs.end())
        return Log::Error("Cant find match in configs");
    known->spawnOnStart = config.spawnOnStart;
    // Called after the flag is written, so that whatever reacts to the change finds the new value.
    _data->ChangeData();
}
} // namespace Models

namespace Controllers
{
// Creates these templates once the core scene is active.
class DebugPrefabCreationController : public Core::Controllers::Controller
{
public:
    void Enable() override
    {
        LoadConfigs();
        if (CoreIsActive())
            Spawn();
        else
            Listen(SceneManager::Current().OnActiveSceneChanged, &DebugPrefabCreationController::OnActiveSceneChanged);
    }

private:
    static constexpr const char* CoreSceneName = "CoreScene";

    static std::string ActiveSceneName()
    {
        const Ref<Scene> active = SceneManager::Current().ActiveScene();
        // Without an active scene the name is empty, which doesn't equal the core scene's name, so
        // the controller goes on waiting.
        return active ? active->Name() : std::string();
    }
    static bool CoreIsActive() { return ActiveSceneName() == CoreSceneName; }

    void OnActiveSceneChanged(Ref<Scene>, Ref<Scene>)
    {
        if (!CoreIsActive())
            return;
        // Listening ends before the spawning, so that later scene changes, even one caused by a
        // new object, don't create the templates again.
        StopListening();
        Spawn();
    }
    // Adds the tools that are newer than the save.
    void LoadConfigs()
    {
        auto& configs = _debugPrefabCreationModel->GetData()->configs;
        // This has to be a copy: configs refers to the list inside the very data object that is
        // handed to the storage, which may overwrite it.
        const std::vector<Models::DebugAssetConfig> known = configs;
        _storageModel->TryProcessing(_debugPrefabCreationModel->GetData());
        // Stored entries win, and known ones are added only if their name is missing. If the model
        // knows A and B and the storage yields only A, then A keeps its stored flag and B is
        // appended with its own.
        for (const Models::DebugAssetConfig& config : known)
            if (std::ranges::count(configs, config.debugAssetsName, &Models::DebugAssetConfig::debugAssetsName) == 0)
                configs.push_back(config);
    }
    void Spawn()
    {
        // The menu goes back to its default sections before anything is created, so a section that
        // a new object inserts isn't thrown away.
        DebugActions::DebugActionCollection::Instance().Reset();
        const BuildSettings& settings = EditorGameSettings::Instance()->settings;
        for (const Models::DebugAssetConfig& config : _debugPrefabCreationModel->Configs())
            if (config.spawnOnStart)
                Instantiate(
                    settings.DebugAssets()->GetPrefab(config.debugAssetsName), Vector3(0, 0, 0),
                    Quaternion(1, 0, 0, 0));
    }

    Injected<Models::DebugPrefabCreationModel> _debugPrefabCreationModel;
    Injected<Core::Storage::StorageModel> _storageModel;
};
REGISTER_TYPE(DebugPrefabCreationController)
} // namespace Controllers
} // namespace Game
